import type { CompanyType } from '@/App'
import { storage } from '@/platform/storage'

export interface Company {
  type: CompanyType
  name: string
  companyCode: string
  /** Names the company's database on the ERP server. */
  dataSource: string
}

export const companies: Company[] = [
  { type: 'JT', name: '集团公司', companyCode: '100', dataSource: 'dataSource1' },
  { type: 'YYDK', name: '液压电控', companyCode: '105', dataSource: 'dataSource3' },
  { type: 'GXGS', name: '供销公司', companyCode: '125', dataSource: 'dataSource4' },
]

/** From now on every call carries this company. */
export function chooseCompany({ dataSource, companyCode }: Company) {
  storage.set('qozerp_companyInfo', `dataSource=${dataSource}&companyCode=${companyCode}`)
}
