// The mines' repair orders: what they hold, how far they have come, and who moves them on.

/** 0 handed over to the hydraulics company, 1 raised, 2 given to an engineer, 3 refused, 4 the engineer has come, 5 solved,
 * 6 goods returned to the factory, 7 replacement shipped, 8 quality feedback filed. */
export type OrderState = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

/** "VQ" the after-sales company, "YY" the hydraulics company. */
export type ReviewCompany = 'VQ' | 'YY'
export const reviewCompanies: Record<ReviewCompany, string> = { VQ: '澜栖公司', YY: '液压公司' }

/** As the server sends it; what it has nothing to say about may be missing. */
export interface WarrantyBill {
  warrantyBillId: string
  state: OrderState
  areaName: string
  CUSTOMERNAME: string
  /** Names the customer's own record, together with the number. */
  cdeptCode: string
  customerId: string
  /** The model of the support. */
  bracketType: string
  problemDescription: string
  /** The customer's pictures: names of files, joined by ",". */
  attachmentInformation?: string
  ADDUSERNAME: string
  ADDUSERTEL: string
  addTime: string
  responseCompany: ReviewCompany
  responseCompanyName?: string
  auditorId?: string
  AUDITORNAME?: string
  auditOpinion?: string
  responseTime?: string
  afterSalePersonId?: string
  AFTERSALEPERSONNAME?: string
  afterSalePersonTel?: string
  /** "1" yes, "0" not decided yet. */
  isSceneOfSolve?: string
  solveContent?: string
  /** 1 to 5. */
  score?: number
  evaluationContent?: string
  evaluationTime?: string
  /** The number of the quality feedback filed for it; list rows have it as `transNo`. */
  TRANSNO?: string
  transNo?: string
  /** Markup. */
  APPROVALRECORD?: string
}

const later = { 3: '已拒绝', 4: '已到场', 5: '已解决', 6: '已返厂', 7: '已发运', 8: '已反馈' }
/** How the lists call a state; what one leaves out has no text there. */
const stateTexts = {
  /** Of an engineer's own orders. */
  response: { 1: '未响应', 2: '已响应', ...later },
  all: { 1: '已提交', 2: '已通过', ...later },
  filter: { 1: '已上报', 2: '已通过', ...later },
}
export const stateText = (list: keyof typeof stateTexts, state: unknown) =>
  (stateTexts[list] as Record<string, string>)[String(state)] ?? ''

/** Somebody has to act, it is done, or it was refused. */
export const stateTone = (state: unknown) =>
  (({ 0: 'waiting', 1: 'waiting', 3: 'bad', 5: 'done', 8: 'done' }) as const)[Number(state)] ?? 'plain'

/** To the reviewers everything that was passed on has been answered. */
export const reviewText = (state: unknown) => ({ 1: '未响应', 3: '已拒绝' })[Number(state)] ?? '已响应'

/** As the filters offer the states. */
export const stateChoices = [
  { title: '请选择', value: '' },
  ...([1, 2, 3, 4, 8, 5, 6, 7] as const).map(value => ({ title: stateTexts.filter[value], value })),
]

/** Texts in one, as far as they are there. */
export const joined = (between: string, ...texts: unknown[]) => texts.filter(Boolean).join(between)

/** What the customer's stars say. */
export const scoreText = (score: unknown) => ['', '非常差', '差', '一般', '好', '非常好'][Number(score)] ?? ''

/** Who moves an order on: from which states, and to which. */
export const moves = {
  VQ: { from: [1], to: [2, 3, 0] },
  YY: { from: [0, 1], to: [2, 3] },
  /** With the order's code the mine confirms that the engineer has come. */
  mine: { from: [2], to: [4] },
  engineer: { from: [4], to: [5] },
} satisfies Record<string, { from: OrderState[]; to: OrderState[] }>

export const mayMove = (who: keyof typeof moves, { state }: Pick<WarrantyBill, 'state'>) =>
  (moves[who].from as number[]).includes(Number(state))
