import { approve } from '../src/common/btnConfig/approve'
import { query } from '../src/common/btnConfig/query'
import { safety } from '../src/common/btnConfig/safety'
import { service } from '../src/common/btnConfig/service'
import type { ButtonRow } from '../src/common/btnConfig/types'
import { stateOf, type EhsState } from './ehs/state'
import { ok, refuse, type Call, type Demo } from './kit'
import { approveGroups, names, queryGroups, serviceGroups } from './menuTrees'

const trees = { APPSP: approveGroups, APPCX: queryGroups, APPYW: serviceGroups }
const companyOf: Record<string, string> = { '': '100', YYDK: '105', GXGS: '125' }

const titles: Record<string, Record<string, ButtonRow>> = {
  APPSP: approve,
  // The ledger of quality dangers is a report; its button of the same code in the business tab leads nowhere.
  APPCX: { ...query, ZLBYHTZ: service.ZLBYHTZ },
  APPYW: { ...service, ...safety },
}

function nameOf(tab: string, code: string) {
  const known = titles[tab][code] ? code : code.replace(/UX$/, '')
  return names[known] ?? titles[tab][known].title
}

/** Administrators don't offer what the business tab has no way for. */
function leads(tab: string, code: string) {
  const { to, outside, run }: ButtonRow = titles[tab][code] ?? titles[tab][code.replace(/UX$/, '')]
  return tab !== 'APPYW' || to || outside || (run && run !== 'nowhere')
}

// The fields in which the ERP server sends the business tab's counts, and the buttons they belong to.
const equipment = {
  yclb: 'YCLBCZG',
  dj: 'czg-ygdj',
  ycdj: 'excepchecklist',
  yclb2: 'exceplist',
  bx: 'czg-BX',
  wxxx: 'gly-WXG',
  xjgl: 'czg-xj',
  by: 'czg-by',
  bycz1: 'fccz-by',
  bycz2: 'sbzg',
  byzr: 'wxzr-by',
  bjsp: 'SBWBBJXH',
  bjcrk: 'SBWBBJSG',
  bjdlq: 'SBWBBJLQ',
}
const afterSales = {
  excepAuditBillCount: 'yhfksh',
  informationCount: 'BDSH',
  informationYACount: 'yybxsh',
  warrantyBillCount: 'bxsh',
}
const safetyWork = {
  myfuze: 'WFZYH',
  mytask: 'WDXJRW',
  myverify: 'FXSH',
  myhigh: 'WDGWZF',
  yhyqsh: 'YHYQSH',
  jjryqsq: 'JJRYQSQ',
}

/** The menus of the tabs, their counts, and the ways into outside systems. */
export default function menus(demo: Demo) {
  const safetyServers: EhsState[] = []
  demo.ehs(server => safetyServers.push(stateOf(demo, server)))
  /** Nobody is offered what a safety server would refuse them. */
  function mayUse(menuCode: string, userId: unknown) {
    const [isSafety, second] = /^YW_(?:AQ|XJ|GW|PX)(UX)?$/.exec(menuCode) ?? []
    return !isSafety || safetyServers.find(server => server.second === !!second)!.person(userId)
  }

  demo.on('queryMenusTree', ({ data }) => {
    const [, tab, company] = /^(APPSP|APPCX|APPYW)(YYDK|GXGS|)$/.exec(String(data.menuCode)) ?? []
    if (!tab || !demo.person(data.userId)) return refuse('没有菜单权限')
    const children = trees[tab as keyof typeof trees]
      .filter(([code, , companies]) => companies.includes(companyOf[company]) && mayUse(code, data.userId))
      .map(([menuCode, menuName, , buttons]) => ({
        menuCode,
        menuName,
        buttoninfo: buttons
          .split(' ')
          .filter(code => leads(tab, code))
          .map((butCode, at) => ({ id: `${menuCode}-${at + 1}`, butCode, butName: nameOf(tab, butCode) })),
      }))
      .filter(({ buttoninfo }) => buttoninfo.length)
    return ok.beans([{ menuCode: data.menuCode, children }])
  })

  const counts = (fields: Record<string, string>, call: Call) =>
    Object.fromEntries(
      Object.entries(fields).map(([field, code]) => [field, demo.waiting(code, call.data.empNo, call)]),
    )
  demo.on('badge_service', call =>
    ok({ object: { COUNT: demo.waiting('WDXX', call.data.empNo, call) }, bean: counts(equipment, call) }),
  )
  demo.on('badge_sh', call => ok.bean(counts(afterSales, call)))
  demo.on('badge_ehs', call => ok.bean(counts(safetyWork, call)))

  // The buttons that each person used last, the latest first.
  const recent = new Map<string, { typecode: string; btncode: string }[]>()
  demo.on('insertBapuAppZjcy', ({ data: { typecode, btncode, empno } }) => {
    if (!btncode || !demo.person(empno)) return refuse('参数错误')
    const others = (recent.get(empno) ?? []).filter(one => one.typecode !== typecode || one.btncode !== btncode)
    recent.set(empno, [{ typecode, btncode }, ...others].slice(0, 10))
    return ok()
  })
  demo.on('getZjcyByEmpNo', call => {
    const { empno } = call.data
    const approvals = new Map(demo.pendingApprovals(empno, call).map(row => [row.auditTypeCode, row.NUM]))
    const rows = recent.get(empno) ?? []
    return ok.beans(rows.map(row => ({ ...row, NUM: row.typecode === 'SP' ? (approvals.get(row.btncode) ?? 0) : 0 })))
  })

  demo.on('getIntegrationUrl', call => {
    const { url, query } = call
    const user = String(query.toUserId ?? query.empNo ?? '')
    if (!demo.person(user)) return refuse('该用户未开通此系统')
    const system = /\/get(\w+)Url/.exec(url)![1]
    return ok.object(demo.outside(call, `/system/${system}?user=${user}&from=app&token=demo-${user}`))
  })
}
