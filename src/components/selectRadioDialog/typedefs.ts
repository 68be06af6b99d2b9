import type { DateRange } from '@/common/util'
import type { ErpReply } from '@/http/request'
import type { EndpointName } from '@/http/urls'

/** What a list type may use when it asks its server. */
export interface Asking {
  inputText: string
  /** The session user's department. */
  deptNo: string
  /** Kept for the life of the dialog. */
  tmp: { factoryId?: string | number }
}

type Size = { w: number } | { flex: string }

export interface ListType {
  selectType: 'radio' | 'checkbox'
  inputTitle?: string
  /** No search block. */
  notInput?: boolean
  title: string[]
  content: string[]
  size: Size[]
  date?: DateRange
  endpoint: EndpointName
  /** The call's parameters; none when the type still waits for its argument. */
  params: (this: ListType, asking: Asking, argument?: any) => object | undefined
  /** An empty list is an answer too. */
  mayBeEmpty?: boolean
  failure?: string
  /** Shown before the rows of the server. */
  first?: Record<string, unknown>
  /** The list is empty while a load runs. */
  clears?: boolean
  /** Every load covers the dialog. */
  busy?: boolean
  /** Loads the list: quietly or not, then with the type's own argument. Set by the dialog. */
  init?: (quiet: boolean, ...args: any[]) => Promise<void>
}

const rest: Size = { flex: '1 1 auto' }
const sized = (...widths: (number | undefined)[]): Size[] => widths.map(w => (w ? { w } : rest))
/** A search goes through all departments, an untouched list shows the user's own. */
const ownDept = ({ inputText, deptNo }: Asking) => (inputText ? '' : deptNo)

export const makeTypes = (): Record<string, ListType> => ({
  dept: {
    selectType: 'radio',
    inputTitle: '部门名称',
    title: ['部门编码', '部门名称'],
    content: ['deptNo', 'DEPT_NAME'],
    size: sized(180, undefined),
    endpoint: 'RSRJ_getDept',
    params: ({ inputText }) => ({ deptName: inputText }),
    mayBeEmpty: true,
    failure: '请求失败或无数据',
    first: { deptNo: '', DEPT_NAME: '全部' },
  },
  user: {
    selectType: 'radio',
    inputTitle: '员工号',
    title: ['员工号', '姓名', '工区名称'],
    content: ['userId', 'userName', 'workName'],
    size: sized(160, 160, undefined),
    endpoint: 'getUserList',
    params: asking => ({ empName: asking.inputText, deptNo: ownDept(asking) }),
    mayBeEmpty: true,
  },
  SGH: {
    selectType: 'radio',
    inputTitle: '施工号或合同号',
    title: ['施工号', '合同号'],
    content: ['code', 'desc'],
    size: sized(200, undefined),
    endpoint: 'eqmcheckGetInfo',
    params({ inputText }, range?: DateRange) {
      if (range?.startTime) this.date = range
      if (!this.date) return
      return { orderId: inputText.toUpperCase(), sDate: this.date.startTime, eDate: this.date.endTime }
    },
  },
  HTH_KH: {
    selectType: 'radio',
    inputTitle: '合同号或客户',
    title: ['合同号', '客户'],
    content: ['code', 'customername'],
    size: sized(200, undefined),
    endpoint: 'eqmcheckGetStatus',
    params: ({ inputText }) => ({ contractNo: inputText, operator: '' }),
  },
  leanketi: {
    selectType: 'radio',
    inputTitle: '课题名称',
    title: ['课题名称', '类型', '申请人'],
    content: ['PROJECTNAME', 'TYPE', 'GENEMP'],
    size: sized(undefined, 160, 180),
    endpoint: 'JYYW_getProjectName',
    params: asking => ({ projectName: asking.inputText, deptNo: ownDept(asking) }),
    mayBeEmpty: true,
  },
  score: {
    selectType: 'radio',
    notInput: true,
    title: ['分数', '标准定义'],
    content: ['score', 'NOTE'],
    size: sized(80, undefined),
    endpoint: 'JYYW_SP_getScoreData',
    params: (_, item?: { classId: unknown; selectId: unknown }) =>
      item && { classId: item.classId, selectId: item.selectId },
    busy: true,
  },
  area: {
    selectType: 'radio',
    notInput: true,
    title: ['区域'],
    content: ['desc'],
    size: [rest],
    endpoint: 'YSZK_getArea',
    params: () => ({}),
  },
  chubie: {
    selectType: 'checkbox',
    notInput: true,
    title: ['处别'],
    content: ['desc'],
    size: [rest],
    endpoint: 'getChuList',
    params: () => ({}),
  },
  saleor: {
    selectType: 'radio',
    notInput: true,
    title: ['销售员'],
    content: ['desc'],
    size: [rest],
    endpoint: 'getSaleorList',
    params: (_, chu?: string) => (chu ? { chu } : {}),
    clears: true,
    busy: true,
  },
  repairChangeUser: {
    selectType: 'radio',
    inputTitle: '员工姓名',
    notInput: true,
    title: ['员工号', '名称', '工区'],
    content: ['USERNAME', 'NAME', 'workDesc'],
    size: sized(140, 140, undefined),
    endpoint: 'WB_repair_queryWXemplyee',
    params({ inputText, deptNo, tmp }, factoryId?: string | number) {
      // The first factory holds for the life of the dialog.
      tmp.factoryId ??= factoryId || undefined
      if (!tmp.factoryId) return
      return { factoryId: tmp.factoryId, ...(inputText ? { empName: inputText } : { deptNo }) }
    },
  },
})

export interface Judgement {
  rows?: any[]
  said?: string
  /** Nothing matches: what was shown before goes. */
  nothing?: boolean
}

/** What a reply means for the list: its new rows, and what is said about it unless the load is quiet. */
export function judge(type: ListType, reply: ErpReply, inputText: string): Judgement {
  const { beans } = reply
  if (reply._state === 1 && beans && (beans.length || type.mayBeEmpty)) {
    const rows = type.first ? [type.first, ...beans] : beans
    return { rows: rows.map(row => ({ ...row, checked: false })) }
  }
  if (type.endpoint === 'eqmcheckGetInfo' && reply._state === 1 && beans) {
    return { nothing: true, said: `暂无关于"${inputText}"的数据` }
  }
  return { said: type.failure ?? '请求失败' }
}
