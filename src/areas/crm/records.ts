// The records that several screens of the CRM's sales side read. The server sends null for what is empty.

export interface CrmCustomer {
  customerId: string
  customerName: string
  customerShortname?: string
  customerCode?: string
  superCustomerId?: string
  detailedAddress?: string
  [field: string]: unknown
}

export interface CrmLinkman {
  crmLinkmanId: string
  linkmanName: string
  customerId: string
  customerName: string
  duties?: string
  mobileNo?: string
  [field: string]: any
}

/** A project, from the first hint on: "market information". */
export interface CrmProject {
  crmProjectId: string
  projectNo: string
  projectName: string
  customerId: string
  customerName: string
  salesEmpId?: string
  [field: string]: any
}
