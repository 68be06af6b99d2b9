// Requests for the spare parts of a repair: what they hold, how far they have come, and who takes them further.
import { isCode } from '@/areas/equipment/records'

/** Before a request is submitted it has no state. */
export enum RequestState {
  submitted = 0,
  agreed = 1,
  /** By the supervisor. */
  refused = 2,
  buying = 3,
  ready = 4,
  collected = 5,
  /** By the work area; the supervisor decides next. */
  passed = 6,
  /** By the work area. */
  returned = 7,
}

/** What a tab of the lists asks the server for. */
export enum ListSelector {
  toApprove = 1,
  decided = 2,
  toPrepare = 3,
  prepared = 4,
  toCollect = 5,
  buying = 6,
  inReview = 7,
  refused = 8,
  collected = 9,
}

export type Stage = 'request' | 'approval' | 'purchase' | 'pickup'

/** A state as it was sent: a number, a text, or nothing. */
export const stateOf = (sent: unknown): RequestState | undefined =>
  sent == null || sent === '' ? undefined : Number(sent)

export interface Move {
  at: Stage
  from: RequestState | undefined
  /** Its button. */
  name: string
  to: RequestState
}

const { submitted, agreed, refused, buying, ready, collected, passed, returned } = RequestState

/** All ways in which a request gets from one state to another. */
export const moves: readonly Move[] = [
  { at: 'request', from: undefined, name: '提交申购', to: submitted },
  { at: 'request', from: refused, name: '被驳回,点击重新提交', to: submitted },
  { at: 'request', from: returned, name: '被驳回,点击重新提交', to: submitted },
  { at: 'approval', from: submitted, name: '驳回', to: returned },
  { at: 'approval', from: submitted, name: '同意', to: passed },
  { at: 'approval', from: passed, name: '驳回', to: refused },
  { at: 'approval', from: passed, name: '申购', to: buying },
  { at: 'approval', from: passed, name: '同意', to: agreed },
  { at: 'purchase', from: agreed, name: '已同意，点击通知领取', to: ready },
  { at: 'purchase', from: buying, name: '通知领取', to: ready },
  { at: 'pickup', from: ready, name: '确认领取', to: collected },
]
export const movesFrom = (at: Stage, state: RequestState | undefined) =>
  moves.filter(move => move.at === at && move.from === state)

export type LineStep = '删除' | '修改' | '确认'

/** In which states the lines can be changed, and where. */
const lineSteps: Record<Stage, Partial<Record<LineStep, (RequestState | undefined)[]>>> = {
  request: { 删除: [undefined, refused, returned], 修改: [undefined, refused, returned] },
  approval: { 删除: [submitted, passed], 修改: [submitted, passed] },
  purchase: {},
  pickup: { 删除: [agreed, refused, returned], 修改: [refused, returned], 确认: [ready] },
}
export const lineStepsAt = (at: Stage, state: RequestState | undefined) =>
  (Object.keys(lineSteps[at]) as LineStep[]).filter(step => lineSteps[at][step]!.includes(state))
export const mayChangeLine = (step: LineStep, state: RequestState | undefined) =>
  Object.values(lineSteps).some(steps => steps[step]?.includes(state))

/** There is one for each repair order at most; before its first line it is empty. */
export interface SparePartRequest {
  id?: string
  states?: RequestState | string | null
  /** Of the last rejection. */
  reason?: string
  applicat?: string
  /** Who decided last. */
  verifier?: string
}

/** A request as the lists have it. */
export interface RequestRow {
  ID: string
  /** The repair order. */
  PRODUCT_ID: string
  MACHINE_ID: string
  STR01?: string
  REPAIR_DESC: string
  APPLICAT: string
  CREATE_TIME: string
  STATES: RequestState
}

/** Name, model and quantity of a part. */
export interface SparePart {
  bjname: string
  bjtype: string
  bjnumber: string | number
}

export interface SparePartLine extends SparePart {
  id: string
  productId: string
  /** 1: what was received is another part than was asked for. */
  isChange?: 0 | 1
  bjnameChange?: string
  bjtypeChange?: string
  bjnumberChange?: string | number
  /** 1: received. */
  isConfirm?: 0 | 1
}

/** What counts: the part received, else the one asked for. */
export const partOf = (line: SparePartLine): SparePart =>
  isCode(line.isChange, 1)
    ? {
        bjname: line.bjnameChange ?? '',
        bjtype: line.bjtypeChange ?? '',
        bjnumber: line.bjnumberChange ?? '',
      }
    : { bjname: line.bjname, bjtype: line.bjtype, bjnumber: line.bjnumber }
