/** An invoice as the month's list has it. */
export interface InvoiceRecord {
  id: string
  invoiceTypeCode: string
  /** The file name of its photo. */
  invoiceImgName: string
  invoiceName: string
  /** Whether it was used for a claim, in words. */
  if_employ: string
  photoDate: string
  invoiceMoney: string
}
