// Customers, their mines, and what they ordered: the same in all areas.
import { daysAgo } from './days'

export interface Customer {
  code: string
  name: string
  mines: string[]
}

export const customers: Customer[] = [
  { code: 'K1001', name: '云岭煤业集团有限责任公司', mines: ['云岭一矿', '云岭二矿', '长河三矿'] },
  { code: 'K1002', name: '北川能源有限公司', mines: ['北川煤矿'] },
  { code: 'K1003', name: '禾丰矿业', mines: ['禾丰煤矿'] },
  { code: 'K1004', name: '长河煤电股份有限公司', mines: ['长河一矿', '长河二矿'] },
  { code: 'K1005', name: '东源煤矿', mines: ['东源斜井'] },
]

/**
 * The customer is held as the shared object out of customers and not as its code, so a change to
 * that object shows in all its contracts.
 */
export interface Contract {
  contractNo: string
  customer: Customer
  day: string
  /** One for each kind of product. */
  constructionNos: string[]
  invoices: string[]
}

/**
 * The index gives all numbers. At index 2 the contract is HT26014 with SG26007 to SG26009 and
 * invoices 04128620 and 04128621; index 5 wraps round to the first customer. Three numbers are
 * reserved per contract, so construction numbers can't overlap while a contract has at most three.
 */
export const contracts: Contract[] = [0, 1, 3, 12, 25, 40, 75, 130, 200, 320].map((days, at) => ({
  contractNo: `HT${26000 + at * 7}`,
  customer: customers[at % customers.length],
  day: daysAgo(days),
  constructionNos: Array.from(
    { length: 1 + (at % 3) },
    (_, index) => `SG26${String(at * 3 + index + 1).padStart(3, '0')}`,
  ),
  invoices: Array.from({ length: at % 3 }, (_, index) => `0412${8600 + at * 10 + index}`),
}))
