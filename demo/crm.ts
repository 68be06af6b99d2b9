/*
 * Logs employees in to the CRM and gives them their menu, the dictionaries and the lists of people
 * and units. Login comes first: it registers the bearer token and notes which employee stands
 * behind the `userId` it hands out. The menu calls later go from that id to the employee, from
 * there to the job, and from the job to the tabs. Menus and dictionaries are constants shared by
 * all answers, so a handler must not change them.
 */
import { createHash, randomUUID } from 'node:crypto'
import { daysNow } from './account'
import { crmOk, crmRefuse, type Call, type Demo } from './kit'
import { unitName, units } from './people'

const leaf = (menuId: string, menuAppLink: string, menuMemo: string) => ({
  menuId,
  menuAppLink,
  menuMemo,
  menuIocn: '',
})
/**
 * The link goes out under two names. `responseDtos` holds the next level, so tabs nest: 300
 * contains 310, which contains the entries 311 to 315.
 */
const tab = (menuId: string, link: string, menuMemo: string, responseDtos: object[] = []) => ({
  menuId,
  menuLink: link,
  menuAppLink: link,
  menuMemo,
  responseDtos,
})

const business = tab('300', 'tabBusiness', '业务', [
  tab('310', 'preSale', '售前业务', [
    leaf('311', 'marketInfo', '市场信息'),
    leaf('312', 'bid', '投标'),
    leaf('313', 'payVisit', '拜访'),
    leaf('314', 'customer', '客户'),
    leaf('315', 'linkman', '联系人'),
  ]),
  tab('330', 'afterSale', '售后业务', [
    leaf('331', 'servDoc', '终端客户<br/>服务档案'),
    leaf('332', 'warrantyAudit', '报修审核'),
    leaf('333', 'warranty-xylb', '响应列表'),
    leaf('334', 'warranty-all', '报修及反馈<br/>（总）'),
    leaf('335', 'warranty-ycfk', '异常反馈'),
    leaf('336', 'repairAudit', '异常反馈审核'),
  ]),
])
const cockpit = tab('100', 'tabControlCabin', '驾驶舱')
const reports = tab('200', 'tabReport', '报表')
const assessment = tab('400', 'tabAssess', '考核')

/** The CRM menu goes by what a person does; most have none. */
const menuOfJob: Record<string, object[]> = {
  系统管理员: [cockpit, reports, business, assessment],
  分管领导: [cockpit, reports],
  销售员: [business, assessment],
  售后服务员: [business],
  售后主管: [business],
  劳资员: [assessment],
}

/**
 * Turns a plain object into numbered entries, WarrantyType-1 and so on. Keys such as 01 keep the
 * order in which they are written; a bare 1 would be sorted before them by the language.
 */
const dictionary = (filedName: string, entries: Record<string, string>) => ({
  filedName,
  filedValuesList: Object.entries(entries).map(([filedKey, filedValue], at) => ({
    filedId: `${filedName}-${at + 1}`,
    filedKey,
    filedValue,
  })),
})

const dictionaries = [
  dictionary('WarrantyType', { '01': '保内', '02': '保外' }),
  dictionary('repair_state', { '01': '现场解决', '02': '返厂维修', '03': '更换' }),
  dictionary('crm_prj_status', { '01': '跟踪', '02': '投标', '03': '中标', '04': '丢标' }),
  dictionary('mine_type', { '01': '国有', '02': '民营' }),
]

/** Login, permissions and dictionaries of the CRM server. */
export function crm(demo: Demo) {
  const { settings } = demo
  // Filled at login alone, from `crm` plus the number to the number itself. A user id that is not
  // in here leads to an empty menu.
  const users = new Map<string, string>()

  // The proof holds for one employee and one day, by the phone's own calendar.
  const proofs = (employeeNo: string) =>
    daysNow().map(day => createHash('md5').update([employeeNo, day, settings.crmAppWord].join('|')).digest('hex'))
  demo.route(`POST ${settings.crmLoginRoot}/base-service/AppLogin`, ({ data }) => {
    const person = demo.person(data.qozgh)
    if (!person || !proofs(person.employeeNo).includes(data.token)) return crmRefuse('登录验证失败')
    const token = randomUUID()
    // Stored with the word Bearer in front, while the phone gets the bare token and the type
    // separately.
    demo.tokens.add(`Bearer ${token}`)
    users.set(`crm${person.employeeNo}`, person.employeeNo)
    return crmOk({
      token_type: 'Bearer',
      access_token: token,
      userInfo: { userId: `crm${person.employeeNo}` },
      compIds: [
        { compId: '900', defaultFlag: '0' },
        { compId: '901', defaultFlag: '1' },
      ],
    })
  })

  // A job without an entry gets an empty menu. `findPermissions` flattens this by one level: a
  // salesperson's 300 is followed by 310 and 330, whose own entries stay nested inside them.
  const menu = ({ data }: Call) => menuOfJob[demo.person(users.get(data.userId))?.job ?? ''] ?? []
  demo.crm('POST /permission-service/findAppMenuPermissions', call => crmOk(menu(call)))
  demo.crm('POST /permission-service/findPermissions', call =>
    crmOk(menu(call).flatMap((node: any) => [node, ...node.responseDtos])),
  )

  // The same list for everyone. The call below it sends people for the key allempid, and for any
  // other key the units of level 2.
  demo.crm('POST /base-service/findFiledConfig', () => crmOk(dictionaries))
  demo.crm('POST /base-service/findFiledConfigAndBase', ({ data }) =>
    crmOk(
      data.fileKey === 'allempid'
        ? demo.people.map(({ employeeNo, name }) => ({ code: employeeNo, name, id: `crm${employeeNo}` }))
        : units
            .filter(({ deptLevel }) => deptLevel === '2')
            .map(({ deptId }) => ({ code: deptId, name: unitName(deptId), id: deptId })),
    ),
  )
}
