// Who broke a rule: an employee, looked up by number or name while the user types, or a person of an outside firm.
import { computed } from 'vue'
import { words } from '@/common/words'
import type { FormRow } from '@/components/formRows/formRows.vue'
import { choiceOf, useList } from '@/components/formRows/useList'
import { useLookUp } from '@/components/lookUp/useLookUp'
import type { DialogOptions } from '@/components/qozDialog/qozDialog.vue'
import { bareRecord } from '@/http/outcome'
import type { EhsReply } from '@/http/request'
import { toast } from '@/platform/messages'
import type { ThirdPartyUnit, ViolatorLookup } from './records'

export interface ViolatorFields {
  /** "1" an employee, "2" an outside person. */
  deptType: string
  /** The employee's number or name as typed. */
  ipt_val: string
  /** Who was found by it. */
  user_info: ViolatorLookup
  userName: string
  deptName: string
  firm: string
  /** The outside person's name. */
  ipt_weizhangName: string
}

export const noViolator = (): ViolatorFields => ({
  deptType: '',
  ipt_val: '',
  user_info: {},
  userName: '',
  deptName: '',
  firm: '',
  ipt_weizhangName: '',
})

const violatorKinds = [
  { title: '本部门', value: '1' },
  { title: '第三方', value: '2' },
]

const progress = { loading: '查询中…', failed: '查询失败', ready: '' }

export interface ViolatorWays {
  /** Looks an employee up by what was typed. */
  find(typed: string): Promise<EhsReply>
  firms(): Promise<EhsReply>
  /** Has the employee confirmed. */
  ask?(options: DialogOptions): Promise<boolean>
  /** Said of an employee without a unit. */
  noUnit: string
  /** The confirmed employee's number takes the place of what was typed. */
  writesNumber?: boolean
  /** The first firm of the list is chosen until the user chooses another. */
  takesFirstFirm?: boolean
}

export function useViolator(data: ViolatorFields, ways: ViolatorWays) {
  const { find, firms, ask, noUnit, writesNumber, takesFirstFirm } = ways
  const firmList = useList<ThirdPartyUnit>()

  const take = (user_info: ViolatorLookup) =>
    Object.assign(data, { user_info, userName: user_info.userName ?? '', deptName: user_info.deptName ?? '' })

  async function showFound([found]: ViolatorLookup[]) {
    take(found)
    if (!found.userId) return toast('未找到该员工')
    if (!found.deptId) return toast(noUnit)
    if (!ask) return
    const lines = [
      words`员工号: ${found.userId}`,
      words`员工姓名: ${found.userName}`,
      `本年度违章次数: ${found.violationCount ?? 0}`,
    ]
    const confirmed = await ask({ text: lines.join('<br/>') })
    // The keyboard may still be open behind the question.
    if (confirmed && writesNumber && data.user_info.userId === found.userId) data.ipt_val = found.userId
  }
  const lookUp = useLookUp<ViolatorLookup>(find, showFound, bareRecord)

  // Whoever was found before is not the one who is typed now.
  function typed(text: string) {
    take({})
    lookUp.typed(text)
  }

  const own = ({ deptType }: ViolatorFields) => deptType === '1'
  const outside = ({ deptType }: ViolatorFields) => deptType !== '' && deptType !== '1'
  const radioChange2 = (kind: string) =>
    void (kind !== '1' && firmList.load(firms, ([first]) => takesFirstFirm && (data.firm = first?.id ?? '')))

  const rows = computed<FormRow<ViolatorFields>[]>(() => [
    {
      label: '违章部门:',
      key: 'deptType',
      as: 'radio',
      required: true,
      options: violatorKinds,
      changed: radioChange2,
    },
    { label: '违章员工号:', key: 'ipt_val', hint: '请输入员工号', when: own, changed: typed },
    { label: '违章员工名:', key: 'userName', fixed: true, when: own, hint: progress[lookUp.state] },
    { label: '员工部门:', key: 'deptName', fixed: true, when: own },
    {
      label: '选择违章单位:',
      key: 'firm',
      when: outside,
      ...choiceOf(firmList, ({ id, companyName }) => ({ title: companyName, value: id })),
    },
    { label: '违章人名:', key: 'ipt_weizhangName', hint: '请输入违章人名字', when: outside },
  ])

  /** The outside firm counts only while its field shows it. */
  const isFirmShown = () => firmList.rows.some(({ id }) => String(id) === String(data.firm))

  return { rows, lists: [firmList, lookUp], isFirmShown }
}

/** How a record names the person. */
export const violatorOf = ({ deptType, user_info, firm, ipt_weizhangName }: ViolatorFields) =>
  deptType === '1'
    ? { breakUserId: user_info.userId ?? '', breakDeptId: user_info.breakDeptId || user_info.deptId || '' }
    : { breakUserId: ipt_weizhangName.trim(), breakDeptId: firm }
