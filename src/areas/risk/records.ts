// Risk points, what has to be checked at them, and who has audited them.

export interface RiskPointContent {
  riskInfluenceScope: string
  riskContent: string
  riskHazardousFactors: string
  /** How likely, how often, how grave. */
  lScore: number | string
  eScore: number | string
  cScore: number | string
  technicalInsuranceMeasures: string
  managementMeasure: string
  train: string
  safeguardProcedures: string
  emergencyMeasures: string
}

export interface RiskApprovalLog {
  id: string | number
  deptName: string
  userName: string
  /** None while the step waits. */
  approvalDate?: string | null
  approvalResult?: string | null
}

/** Lists and details each fill a part of the fields. */
export interface RiskPointRecord {
  riskId: string
  riskName: string
  chargePerson?: string
  chargePersonName?: string
  riskGrade?: number | string | null
  reportingTime?: string
  riskBranchFactory?: string
  riskWorkArea?: string
  riskTeam?: string
  riskClassifyName?: string
  assetsNo?: string
  ehsRiskContents?: RiskPointContent[] | null
  ehsApprovalLogs?: RiskApprovalLog[] | null
}

export interface RiskClassifyEntry {
  riskDangerTypeId: string
  riskDangerTypeName: string
}

/** Their codes count from 1. */
export const riskGrades = ['重大风险', '较大风险', '一般风险', '低风险']
export const gradeName = (code: unknown): string | undefined => riskGrades[Number(code) - 1]
