// Risk points are listed for everybody who reads the ledger, and for whoever has to audit them.
import { unitsAt, unitsBelow, type EhsDept } from '@/components/qozUserSelectDialog/units'

export interface RiskWay {
  /** Sent with every question. */
  asked(userId: string): Record<string, unknown>
  /** The page of one risk point. */
  detail: string
  company(units: readonly EhsDept[]): string | undefined
  departments(units: readonly EhsDept[]): EhsDept[]
  /** The filter begins with the first department. */
  choosesFirst?: boolean
  /** The name under which a work area is sent. */
  workArea: 'riskWorkAreaId' | 'deptId'
  /** Said when neither a department nor a name narrows the search. */
  tooWide?: string
}

const page = (name: string) => `/pages/business/service/fengxian/${name}`

export const riskWays = {
  ledger: {
    asked: () => ({ approvalStatus: 1 }),
    detail: page('fx_detail'),
    company: () => '有限公司',
    departments: units => unitsBelow(units, 2, 1),
    choosesFirst: true,
    workArea: 'riskWorkAreaId',
  },
  audit: {
    asked: userId => ({ employeeNo: userId, approvalUser: userId }),
    detail: page('fxsh/fxsh_detail'),
    company: ([first]) => first?.deptName,
    departments: units => unitsAt(units, 2),
    workArea: 'deptId',
    tooWide: '请至少选择一个部门或填写风险名称',
  },
} satisfies Record<string, RiskWay>
