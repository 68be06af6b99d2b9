/** What somebody earned in a month. Only the amounts of the own company's layout are sent. */
export type SalaryStatement = Partial<
  Record<'NAME' | 'DEPT_NAME' | 'WAGE_EMPNO' | 'WAGE_YEAR' | 'WAGE_MONTH', string> &
    Record<`GZ${number}`, number | string>
> & {
  /** Is paid for keeping secrets. */
  count?: unknown
  /** May choose any month, and see how the own work was scored. */
  isZg?: unknown
}

/** Some servers send 0 as a text. */
export const isSet = (flag: unknown) => !!flag && String(flag) !== '0'

interface Amount {
  label: string
  field: `GZ${number}`
  /** Points of a score, not money. */
  bare?: true
  when?: (statement: SalaryStatement) => unknown
}

/** The layout of company 150. */
const ofPoints: Amount[] = [
  { label: '固定工资：', field: 'GZ1' },
  { label: '绩效工资：', field: 'GZ4', bare: true },
  { label: '保密费：', field: 'GZ24', bare: true },
  { label: '加班补助：', field: 'GZ8', bare: true },
  { label: '公司奖励：', field: 'GZ80' },
  { label: '部门奖励：', field: 'GZ44' },
  { label: '扣款合计：', field: 'GZ39' },
  { label: '公积金：', field: 'GZ28' },
  { label: '养保：', field: 'GZ29' },
  { label: '医保：', field: 'GZ30' },
  { label: '失保：', field: 'GZ31' },
  { label: '大额：', field: 'GZ41' },
  { label: '本月税金：', field: 'GZ33' },
  { label: '其他扣除：', field: 'GZ47' },
  { label: '扣会团费：', field: 'GZ15' },
  { label: '实发工资：', field: 'GZ40' },
]

const usual: Amount[] = [
  { label: '应得工资：', field: 'GZ38' },
  { label: '公司奖励：', field: 'GZ80' },
  { label: '部门奖励：', field: 'GZ44' },
  { label: '扣款合计：', field: 'GZ39' },
  { label: '保密费：', field: 'GZ24', when: ({ count }) => isSet(count) },
  { label: '房费：', field: 'GZ25' },
  { label: '水电费：', field: 'GZ26' },
  { label: '公积金：', field: 'GZ28' },
  { label: '养保：', field: 'GZ29' },
  { label: '医保：', field: 'GZ30' },
  { label: '失保：', field: 'GZ31' },
  { label: '物管：', field: 'GZ32' },
  { label: '税金：', field: 'GZ33' },
  { label: '财务扣款：', field: 'GZ34' },
  { label: '采暖费：', field: 'GZ43' },
  { label: '扣会团费：', field: 'GZ15' },
  { label: '子女教育：', field: 'GZ3' },
  { label: '赡养老人：', field: 'GZ23' },
  { label: '住房贷款利息：', field: 'GZ19' },
  { label: '住房租金：', field: 'GZ37' },
  { label: '继续教育：', field: 'GZ48' },
  { label: '实发工资：', field: 'GZ40' },
]

const textOf = (amount: unknown, bare?: true) => (bare || amount == null || amount === '' ? amount : `${amount}元`)

/** The lines of a statement, as the company writes them. */
export const amountsOf = (companyCode?: string) =>
  (String(companyCode) === '150' ? ofPoints : usual).map(({ label, field, bare, when }) => ({
    label,
    value: (statement: SalaryStatement) => textOf(statement[field], bare),
    when,
  }))
