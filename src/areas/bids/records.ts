// What the CRM keeps of a bid. Amounts are texts as somebody typed them, or numbers.

export interface CrmBid {
  prjBidId: string
  /** Other servers and the approvals know the bid by it. */
  billNo: string
  customerId: string
  customerName: string
  customerZdId: string
  customerZdShortname?: string
  customerZdName?: string
  /** "1" while its price is being measured, "2" once it is. */
  meaProgressFlag?: string
  [field: string]: any
}

/** A company that takes part in tenders: a competitor or, with the flag "Y", a design institute. */
export interface CrmTenderCustomer {
  tenderCustomerId: string
  customerName: string
  designFlag?: string
}

/** What belongs to a bid: a product of it, or one of those who bid. */
export interface BidPart {
  id: string
  compId: string
  prjBidId: string
  billNo: string
  [field: string]: any
}
export type CrmBidItem = BidPart
export type CrmBidOffer = BidPart

export interface CrmProductClass {
  productClassId: string | number
  productClassName: string
  /** What it is usually counted in, a key of "MaterielUnit". */
  productUnit?: string
}

export interface CrmPriceMeasure {
  /** Its number, by which it can be urged. */
  bh?: string
  [field: string]: any
}

export interface CrmAuditStep {
  id: string
  /** "Y" once it has passed. */
  auditId?: string
  auditName?: string
  auditNote?: string
  empName?: string
  deptName?: string
}

/** A loan for the bid's bond. */
export interface BidBondLoan {
  billId: string
  [field: string]: any
}

/** A part of such a loan that came back. */
export interface BidBondRepayment {
  id: string
  recTypeName: string
  [field: string]: any
}

/** A loan with the bank account that it went to. */
export interface BidLoanBill {
  billNo: string
  [field: string]: any
}
