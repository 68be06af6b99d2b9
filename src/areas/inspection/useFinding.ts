// What was found at a risk point's item, where it is filed together with the item's result.
import { computed, watch } from 'vue'
import { getApp } from '@/App'
import type { InspectionItemContext } from '@/areas/ehs/inspection'
import {
  gradeChoice,
  methodChoice,
  type HiddenDangerLevel,
  type PunishStandard,
  type SafetyOfficer,
} from '@/areas/ehs/records'
import { AT_ONCE, withinAWeek } from '@/areas/ehs/rules'
import { officerChoice } from '@/areas/ehs/useUnits'
import { noViolator, useViolator, type ViolatorFields } from '@/areas/ehs/useViolator'
import { chinaTime, formatDate } from '@/common/date'
import { followDay } from '@/components/formRows/followDay'
import type { FormRow } from '@/components/formRows/formRows.vue'
import { useForm, type Check } from '@/components/formRows/useForm'
import { choiceOf, isLoading, STILL_LOADING, useList } from '@/components/formRows/useList'
import { request } from '@/http/request'

/** The possible results of an item: a violation, a hidden danger, or nothing. */
export const [VIOLATION, DANGER, CLEAN] = ['USA', 'CHN', 'BRA']

const resultChoices = [
  { title: '人的不安全行为', value: VIOLATION },
  { title: '物的不安全状态', value: DANGER },
  { title: '已检查无隐患', value: CLEAN },
]

interface ResultFields extends ViolatorFields {
  /** One of the above or, as soon as the grades are there, a grade. */
  result: string
  photos: string[]
  /** 1 a hidden danger, 2 a violation. */
  hiddenType: 1 | 2 | ''
  hiddenDangerName: string
  hiddenDangerContent: string
  principalId: string
  punishStandardId: string
  /** The user chose to have it mended at once. */
  atOnce: boolean
  rectifyTime: string
}

const noResult = (): ResultFields => ({
  ...noViolator(),
  result: CLEAN,
  photos: [],
  hiddenType: '',
  hiddenDangerName: '',
  hiddenDangerContent: '',
  principalId: '',
  punishStandardId: '',
  atOnce: false,
  rectifyTime: formatDate(chinaTime()),
})

/** The officer's own number, as the inspections' list names it. */
type Officer = SafetyOfficer & { principalId: string }

/** The form for an item's result. What was found has fields of its own once `chooseKind` has loaded its grades. */
export function useFinding(item: () => InspectionItemContext) {
  const own = (now: ResultFields) => now.deptType === '1'
  const isAct = () => item().riskClassifityName === '作业活动'
  const ofFinding: Check<ResultFields>[] = [
    [now => now.hiddenDangerName.trim(), '请输入隐患名称'],
    [now => now.photos.length, '请选择隐患图片'],
    [now => now.hiddenDangerContent.trim(), '隐患描述不能为空'],
    [now => !isAct() || now.deptType, '请选择违章人员部门'],
    [now => !isAct() || !own(now) || now.user_info.userId, '请输入正确的员工号再次查询'],
    [now => !isAct() || own(now) || now.ipt_weizhangName.trim(), '请输入违章人名字'],
    // What the lists preselect would be missing in the record.
    [() => ![officers, methods].some(isLoading), STILL_LOADING],
  ]
  const form = useForm(noResult, [
    [() => !isLoading(grades), STILL_LOADING],
    ...ofFinding.map(([holds, message]): Check<ResultFields> => [now => !grade.value || holds(now), message]),
  ])
  const { data } = form
  followDay(data, 'rectifyTime')

  const grades = useList<HiddenDangerLevel>()
  const methods = useList<PunishStandard>()
  const officers = useList<Officer>()
  const violator = useViolator(data, {
    find: userNo => request('setUserIdDeptByEmpNo', {}, { userNo }),
    firms: () => request('partyTheThird'),
    noUnit: '改员工在系统部门尚未录入',
    takesFirstFirm: true,
  })

  const grade = computed(() => grades.rows.find(({ hiddenDangerLevelId }) => hiddenDangerLevelId === data.result))

  /** What the kind of risk point makes of a finding: 1 a danger, 2 a violation. At a site the user says it. */
  const typeOr = <Other>(other: Other) => {
    const types: Record<string, number | ''> = { 设备设施: 1, 作业活动: 2, 作业场所: data.hiddenType }
    return types[item().riskClassifityName ?? ''] ?? other
  }

  function chooseKind(hiddenType: 1 | 2) {
    data.hiddenType = hiddenType
    methods.load(
      () => request('getEhsPunishStandardlist', { punishStandardType: typeOr('') }),
      ([first]) => (data.punishStandardId = first?.punishStandardId ?? ''),
    )
    grades.load(() => request('getEhsHiddenDangerLevellist', { levelType: hiddenType }))
  }
  // Now a grade can be chosen or, if none came, a kind again. What is shown until then is what would be sent.
  watch(
    () => isLoading(grades),
    now => now || (data.result = CLEAN),
  )

  const options = computed(() =>
    grades.rows.length
      ? [
          ...grades.rows.map(gradeChoice),
          { title: data.hiddenType === 2 ? '已检查无违章' : '已检查无隐患', value: CLEAN },
        ]
      : resultChoices,
  )

  const rows = computed((): FormRow<ResultFields>[] => {
    if (!grade.value) return []
    const [kindOfPerson, ...person] = violator.rows.value
    const required = isAct()
    return [
      { label: '隐患名称:', key: 'hiddenDangerName', required: true, hint: '请输入隐患名称' },
      {
        label: '安全员:',
        key: 'principalId',
        ...choiceOf(officers, officer => ({ ...officerChoice(officer), value: officer.principalId })),
      },
      ...(data.hiddenType === 2 || required ? [{ ...kindOfPerson, label: '违章人员部门:', required }, ...person] : []),
      { label: '隐患描述:', key: 'hiddenDangerContent', as: 'long', required: true, hint: '请填写隐患描述' },
      {
        label: '处理方式:',
        key: 'punishStandardId',
        ...choiceOf(methods, methodChoice),
        changed: (id: string) =>
          (data.atOnce =
            methods.rows.find(({ punishStandardId }) => punishStandardId === id)?.punishStandardName === AT_ONCE),
      },
      { label: '整改日期:', key: 'rectifyTime', ...withinAWeek(), when: now => !now.atOnce },
    ]
  })

  function record() {
    const { riskClassifityId, riskSubDeptId, riskBranchFactoryId, riskComponeyId } = item()
    const { user_info, ipt_weizhangName, firm, deptType } = data
    return {
      inspectionResult: grade.value!.hiddenDangerLevelName === '一般事故隐患' ? '2' : '3',
      hiddenDangerType: typeOr(3),
      hiddenDangerName: data.hiddenDangerName,
      hiddenDangerContent: data.hiddenDangerContent,
      hiddenDangerLevelId: '003',
      riskDangerTypeId: riskClassifityId,
      deptId: riskSubDeptId,
      factoryId: riskBranchFactoryId,
      companyId: riskComponeyId,
      acceptorId: data.principalId,
      punishStandardId: data.punishStandardId,
      rectifyTime: data.rectifyTime,
      findUser: getApp().getGlobalData().userId,
      ...(isAct() && {
        deptType,
        breakUserId: own(data) ? user_info.userId : ipt_weizhangName.trim(),
        breakDeptId: own(data) ? user_info.deptId : violator.isFirmShown() ? firm : '',
      }),
    }
  }

  return {
    form,
    options,
    rows,
    lists: [grades, methods, officers, ...violator.lists],
    chooseKind,
    start() {
      const { riskSubDeptId: deptId, riskId } = item()
      officers.load(
        () => request('selectAcceptorNames', { deptId, riskId }),
        ([first]) => (data.principalId = first?.principalId ?? ''),
      )
      if (isAct()) chooseKind(2)
    },
    /** What to send with the item's result, if anything was found. */
    found: () => grade.value && record(),
  }
}
