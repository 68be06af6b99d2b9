/*
 * Logs people in to the CRM and gives them their menu, the counts on its entries and the
 * dictionaries. A login stores the person under a new token in demo.crmLogins and returns a userId
 * of 'crm' plus the employee number, by which the menu calls find the person again. Dictionaries
 * are read at the time of the call.
 */
import { createHash, randomUUID } from 'node:crypto'
import { daysNow } from '../account'
import { crmOk, crmRefuse, unitName, units, type Call, type Demo } from '../kit'
import { entriesOf, menuOf } from './menu'
import { crmCompany } from './records'

/** Login, menu and dictionaries of the CRM server. */
export default function crm(demo: Demo) {
  const { settings } = demo

  // The proof holds for one employee and one day, by the phone's own calendar.
  const proofs = (employeeNo: string) =>
    daysNow().map(day => createHash('md5').update([employeeNo, day, settings.crmAppWord].join('|')).digest('hex'))
  demo.route(`POST ${settings.crmLoginRoot}/base-service/AppLogin`, ({ data }) => {
    const person = demo.person(data.qozgh)
    if (!person || !proofs(person.employeeNo).includes(data.token)) return crmRefuse('登录验证失败')
    const token = randomUUID()
    // Stored with the 'Bearer ' prefix, while the answer gives type and token apart.
    demo.crmLogins.set(`Bearer ${token}`, person)
    return crmOk({
      token_type: 'Bearer',
      access_token: token,
      userInfo: { userId: `crm${person.employeeNo}` },
      compIds: [
        { compId: '900', defaultFlag: '0' },
        { compId: crmCompany, defaultFlag: '1' },
      ],
    })
  })

  const menu = ({ data }: Call) => menuOf(demo.people.find(({ employeeNo }) => data.userId === `crm${employeeNo}`))
  demo.crm('POST /permission-service/findAppMenuPermissions', call => crmOk(menu(call)))
  // Lays the boxes beside their tabs, one level deep; the entries stay inside their box.
  demo.crm('POST /permission-service/findPermissions', call =>
    crmOk(menu(call).flatMap(node => [node, ...node.responseDtos])),
  )
  // Here employeeId is the bare number, without the 'crm' of userId.
  demo.crm('POST /base-service/findAppMenuResult', call =>
    crmOk(
      entriesOf(demo.person(call.data.employeeId)).map(({ group, entries }) => ({
        superMenuLink: group,
        appMenuResultList: entries.map(({ menuId }) => ({
          menuId,
          countNum: demo.waiting(menuId, call.data.employeeId, call),
        })),
      })),
    ),
  )

  // Keys are sorted as numbers, so '2' comes before '10'.
  demo.crm('POST /base-service/findFiledConfig', () =>
    crmOk(
      [...demo.crmDictionaries].map(([filedName, meanings]) => ({
        filedName,
        filedValuesList: Object.keys(meanings)
          .sort((one, other) => one.localeCompare(other, 'en', { numeric: true }))
          .map(filedKey => ({ filedId: `${filedName}-${filedKey}`, filedKey, filedValue: meanings[filedKey] })),
      })),
    ),
  )
  // Any fileKey other than 'allempid' gets the units of level 2.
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
