// Who broke a rule: an employee, looked up by number or name while the user types, or a person of an outside firm.
import { computed } from 'vue'
import type { FormRow } from '@/components/formRows/formRows.vue'
import type { DialogOptions } from '@/components/qozDialog/qozDialog.vue'
import { bare, type EhsReply } from '@/http/request'
import { toast } from '@/platform/messages'
import { usePage } from '@/platform/pages'
import type { ThirdPartyUnit, ViolatorLookup } from './records'
import { useList } from './useList'

export interface ViolatorFields {
  /** "1" an employee, "2" an outside person. */
  deptType: string
  /** As typed. */
  employee: string
  found: ViolatorLookup
  userName: string
  deptName: string
  firm: string
  outsider: string
}

export const noViolator = (): ViolatorFields => ({
  deptType: '',
  employee: '',
  found: {},
  userName: '',
  deptName: '',
  firm: '',
  outsider: '',
})

export const violatorKinds = [
  { title: '本部门', value: '1' },
  { title: '第三方', value: '2' },
]

export interface ViolatorWays {
  /** Looks an employee up by what was typed. */
  find(typed: string): Promise<EhsReply>
  firms(): Promise<EhsReply>
  ask(options: DialogOptions): Promise<boolean>
  /** Said of an employee without a unit. */
  noUnit: string
  /** The confirmed employee's number takes the place of what was typed. */
  writesNumber?: boolean
}

export function useViolator(data: ViolatorFields, { find, firms, ask, noUnit, writesNumber }: ViolatorWays) {
  const page = usePage()
  const firmList = useList<ThirdPartyUnit>()
  let stopWaiting = () => {}
  let turn = 0

  const take = (found: ViolatorLookup) =>
    Object.assign(data, { found, userName: found.userName ?? '', deptName: found.deptName ?? '' })

  // Whoever was found before is not the one who is typed now.
  function typed() {
    stopWaiting()
    turn++
    take({})
    if (data.employee.trim()) stopWaiting = page.later(lookUp, 500)
  }

  async function lookUp() {
    const mine = turn
    const reply = await find(data.employee.trim())
    if (mine !== turn) return
    if (!reply._state) return toast(reply._errMsg || '请求失败')
    const found = bare<ViolatorLookup>(reply)
    take(found)
    if (!found.userId) return toast('未找到该员工')
    if (!found.deptId) return toast(noUnit)
    const lines = [
      `员工号: ${found.userId}`,
      `员工姓名: ${found.userName}`,
      `本年度违章次数: ${found.violationCount ?? 0}`,
    ]
    const confirmed = await ask({ text: lines.join('<br/>') })
    if (confirmed && writesNumber && mine === turn) data.employee = found.userId
  }

  const own = ({ deptType }: ViolatorFields) => deptType === '1'
  const outside = ({ deptType }: ViolatorFields) => deptType !== '' && deptType !== '1'

  const rows = computed<FormRow<ViolatorFields>[]>(() => [
    {
      label: '违章部门:',
      key: 'deptType',
      required: true,
      changed: kind => void (kind !== '1' && firmList.load(firms)),
    },
    { label: '违章员工号:', key: 'employee', hint: '请输入员工号', when: own, changed: typed },
    { label: '违章员工名:', key: 'userName', fixed: true, when: own },
    { label: '员工部门:', key: 'deptName', fixed: true, when: own },
    {
      label: '选择违章单位:',
      key: 'firm',
      as: 'choice',
      when: outside,
      hint: firmList.hint,
      options: firmList.rows.map(({ id, companyName }) => ({ title: companyName, value: id })),
    },
    { label: '违章人名:', key: 'outsider', hint: '请输入违章人名字', when: outside },
  ])

  return { rows, lists: [firmList] }
}

/** How a record names the person. */
export const violatorOf = ({ deptType, found, firm, outsider }: ViolatorFields) =>
  deptType === '1'
    ? { breakUserId: found.userId ?? '', breakDeptId: found.breakDeptId ?? found.deptId ?? '' }
    : { breakUserId: outsider.trim(), breakDeptId: firm }
