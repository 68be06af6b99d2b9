// The records of the ERP's approvals, as the server sends them.
import { isReadable } from '@/http/outcome'
import type { ErpReply } from '@/http/reply'

/** How many items a list asks for; there are no further pages. */
export const MOST_ROWS = 20

/** An item in the list of its process. */
export interface ApprovalListRow {
  AID: string | number
  DEPT_NAME: string
  PROCESS_DETAIL: string
  EMP_NAME: string
  PROCESS_DATE: string
  BILL_NO?: string
  LINE_NO?: string
  LEVEL_NO?: string
  WAGE_EMPNO?: string
  SUM_APPLY?: string
  ORG_NO?: string
  ORG_DEPT?: string
  ORIID?: string
  EQUIPMENT_NO?: string
}

/** An item of a bid flow. */
export interface BidApprovalRow {
  ID: string
  PROCESS_DETAI: string
  DEPT_NAME: string
  EMP_NAME: string
  PROCESS_DATE: string
}

/** Rows that came count, whatever the code. An empty list may be null; without its field, or with a text there, none came. */
export function bidsIn(reply: ErpReply): BidApprovalRow[] | undefined {
  const { _state, object } = reply
  if (_state && Array.isArray(object) && object.length) return object
  return isReadable(reply) && 'object' in reply && typeof object !== 'string' ? [] : undefined
}

/** The keys by which the server knows an item; they travel in the detail page's address. */
export type ItemKeys = Record<string, string>

export interface ApprovalHeader {
  PROCESS_TITLE?: string
  PROCESS_DETAIL?: string
  DEPT_NAME?: string
  EMP_NAME?: string
  PROCESS_DATE?: string
  [field: string]: unknown
}

/** A line of the detail: the name of a header field or, with `isedit` "F", the text itself. */
export interface ApprovalField {
  name: string
  field: string
  isedit?: string
}

export interface AuditStep {
  EMP_NAME?: string
  /** "Y" approved, "N" still to come. */
  AUDIT_ID: string
  AUDIT_NOTE?: string
  AUDIT_DATE?: string
}

export type ChildKey = 'billNo' | 'processCode' | 'levelNo' | 'lineNo' | 'deptNo'

export interface ProcessOperation {
  /** An extra row under the fields. */
  text?: string
  /** Its tap opens the item's lines, asked for with these keys. */
  opens?: readonly ChildKey[]
  /** Its tap only says that the function is still to come. */
  soon?: true
  /** Its tap lets the approver name something that goes along with the approval. */
  choice?: 'unit' | 'departments'
  /** Without it the operation always holds. */
  when?(keys: ItemKeys, pending: boolean): boolean
  /** Texts of the decisions. Returning and rejecting are offered only where they have one. */
  pass?: string
  return?: string
  reject?: string
}

export interface FixedRows {
  link?: {
    text: string
    route: string
    query(keys: ItemKeys, header: ApprovalHeader): Record<string, unknown>
    /** Also offered to whoever started the item. */
    started?: true
  }
  heatTreatment?: true
  dates?: readonly (readonly [name: string, label: string])[]
  /** Marks the first of two price fields when it is above the second. */
  dearer?: readonly [price: string, before: string]
}

/** A title, which may hold line breaks, and the field under it. */
export type Column = readonly [title: string, field: string]

export interface ProcessDetailLayout {
  showType: 'list' | 'collapse' | 'img'
  pageTitle: string
  heading?: string
  content: readonly Column[]
  /** A sum over all lines. */
  total?: Column
}
