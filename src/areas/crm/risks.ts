// The second assessment of the risk that a customer is. The server sends null for what is empty.

export interface CrmRiskAssess {
  crmRiskAssessId: string
  customerName: string
  customerZdName: string
  contractNo: string
  assessScore: string | number
  billNo: string
  bidBillNo: string
  assessStatusDesc: string
  crmDeptName: string
  salesEmpName: string
  updateEmpName: string
  updateDate: string
  empName: string
  auditDate: string
}

export interface CrmRiskAssessIndicator {
  crmRiskAssessDetailId: string
  level1Name: string
  level2Name: string
  level3Name: string
  stdScore: string | number
  scoringValue: string | number
}

export interface CrmRiskIndicatorGroup {
  id: string
  data: CrmRiskAssessIndicator[]
}

/** The sixteen indicators come in the order of their groups. */
export const indicatorGroups = (indicators: readonly CrmRiskAssessIndicator[]): CrmRiskIndicatorGroup[] =>
  [indicators.slice(0, 9), indicators.slice(9, 12), indicators.slice(12, 16)]
    .filter(({ length }) => length)
    .map(data => ({ id: data[0].level1Name, data }))
