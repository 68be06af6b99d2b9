// The CRM's menu as its server sends it: which tabs and entries a person gets goes by what they do.
import type { Person } from '../kit'

/**
 * The keys are the words that accessOf grants, and the tabs are sent in this order.
 */
const tabs = { tabControlCabin: '驾驶舱', tabReport: '报表', tabBusiness: '业务', tabAssess: '考核' }

/**
 * The outer keys are granted in accessOf; the inner ones become menuId and menuAppLink, and by
 * them the waiting items are counted. The texts go out with their line breaks as they stand.
 */
const groups = {
  preSale: { marketInfo: '市场信息', bid: '投标', payVisit: '拜访', customer: '客户', linkman: '联系人' },
  onSale: { prodShipping: '产品发运计划', crmRiskAssessTwo: '二次风险评估' },
  afterSale: {
    servDoc: '终端客户<br/>服务档案',
    warrantyAudit: '报修审核',
    'warranty-xylb': '响应列表',
    'warranty-all': '报修及反馈<br/>（总）',
    'warranty-ycfk': '异常反馈',
    repairAudit: '异常反馈审核',
    'repairDeal-yw': '异常反馈办理<br/>（业务）',
    'repairDeal-zl': '异常反馈办理<br/>（质量）',
    warranties: '报修单汇总',
    repairs: '反馈单汇总',
    recallList: '召回清单维护',
  },
  intask: {
    prodShippingApprove: '产品发运计划<br/>审批',
    userCorrespondenceApproval: '产品计划补充<br/>(含变更)审批',
    randomSparePartApproval: '随机备件计划<br/>下发审批',
    supplementApproval: '补制件申请单<br/>审批',
    bindAudit: '客户绑定审核',
  },
}

const sales = 'tabBusiness tabAssess preSale onSale'
const service = 'tabBusiness afterSale'
/**
 * Job to granted words, parted by single spaces. A group shows in the menu just for a job that
 * also has tabBusiness, since menuOf hangs the groups under that tab.
 */
const accessOf: Record<string, string> = {
  系统管理员: [...Object.keys(tabs), ...Object.keys(groups)].join(' '),
  分管领导: 'tabControlCabin tabReport',
  销售经理: `tabControlCabin tabReport ${sales} intask`,
  销售员: sales,
  售后工程师: service,
  售后审核员: `${service} intask`,
  售后经理: `${service} intask`,
  质量员: service,
  劳资员: 'tabAssess',
}

/**
 * Takes a [link, text] pair as Object.entries gives it.
 */
const entry = ([link, menuMemo]: [string, string]) => ({ menuId: link, menuAppLink: link, menuMemo, menuIocn: '' })

/** The entries that a person gets, by their group; most people have none. */
export function entriesOf(person?: Person) {
  // Without a person or for a job not listed, ''.split(' ') gives [''], which matches no group, so
  // the result is an empty list.
  const granted = (accessOf[person?.job ?? ''] ?? '').split(' ')
  return Object.entries(groups)
    .filter(([group]) => granted.includes(group))
    .map(([group, entries]) => ({ group, entries: Object.entries(entries).map(entry) }))
}

export function menuOf(person?: Person) {
  // Tabs and groups share one list of words, so it is split here again for the tabs.
  const granted = (accessOf[person?.job ?? ''] ?? '').split(' ')
  const boxes = entriesOf(person).map(({ group, entries }) => ({
    menuId: group,
    menuAppLink: group,
    responseDtos: entries,
  }))
  // Tabs other than tabBusiness are sent with an empty responseDtos, not without one, so that
  // index.ts can spread it.
  return Object.entries(tabs)
    .filter(([link]) => granted.includes(link))
    .map(([link, menuMemo]) => ({
      menuId: link,
      menuLink: link,
      menuAppLink: link,
      menuMemo,
      responseDtos: link === 'tabBusiness' ? boxes : [],
    }))
}
