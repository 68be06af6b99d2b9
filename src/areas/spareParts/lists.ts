// The lists of requests, each for those who take them further.
import { ListSelector, RequestState, type RequestRow } from './requests'

export interface RequestList {
  tabs: readonly [title: string, selector: ListSelector][]
  /** Only what concerns the user. */
  own?: boolean
  /** What the list calls the states; the others have no name there. */
  states: Partial<Record<RequestState, string>>
  /** Where a request is taken further, below the business pages. */
  page: string
  /** In these its requester corrects it first. */
  corrected?: readonly RequestState[]
}

const { submitted, agreed, refused, buying, ready, collected, passed, returned } = RequestState
const always = { [submitted]: '待审批', [buying]: '申购中', [ready]: '待领取', [collected]: '已完成' }

export const approvalList: RequestList = {
  tabs: [
    ['待审核', ListSelector.toApprove],
    ['已审核', ListSelector.decided],
  ],
  own: true,
  states: { ...always, [agreed]: '已同意', [refused]: '已驳回', [passed]: '工区同意', [returned]: '工区驳回' },
  page: 'replacementConsume/replacementConsumeDetail',
}

export const pickupList: RequestList = {
  tabs: [
    ['待领取', ListSelector.toCollect],
    ['申购中', ListSelector.buying],
    ['待审核', ListSelector.inReview],
    ['被驳回', ListSelector.refused],
    ['已完成', ListSelector.collected],
  ],
  states: {
    ...always,
    [agreed]: '已同意,待领取',
    [refused]: '主管驳回',
    [passed]: '待主管审核',
    [returned]: '工区驳回',
  },
  page: 'GUZHANG/fault_lq',
  corrected: [refused, returned],
}

export const purchaseList: RequestList = {
  tabs: [
    ['待处理', ListSelector.toPrepare],
    ['已处理', ListSelector.prepared],
  ],
  states: { ...always, [agreed]: '已同意,待领取', [refused]: '被驳回' },
  page: 'GUZHANG/fault_detail',
  corrected: [refused],
}

export const stateText = ({ states }: RequestList, { STATES }: RequestRow) => states[STATES] ?? '无'
