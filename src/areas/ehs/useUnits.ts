// Where something was found: company, department, work area and group, each the choice of those below it, and the
// safety officers who answer for the lowest unit chosen.
import { computed, ref } from 'vue'
import { getApp } from '@/App'
import { words } from '@/common/words'
import type { Choice } from '@/components/choiceField/choiceField.vue'
import type { FormRow } from '@/components/formRows/formRows.vue'
import { choiceOf, isLoading, useList } from '@/components/formRows/useList'
import { asChoice, unitsBelow, type EhsDept } from '@/components/qozUserSelectDialog/units'
import { request } from '@/http/request'
import type { SafetyOfficer } from './records'

type UnitId = string | number

export interface UnitFields {
  companyId: UnitId
  factoryId: UnitId
  workAreaId: UnitId
  groupId: UnitId
  acceptorId: string
}

export const noUnits = (): UnitFields => ({
  companyId: '1',
  factoryId: '',
  workAreaId: '',
  groupId: '',
  acceptorId: '',
})

const isCompany = (unit: EhsDept) => Number(unit.deptLevel) === 1

export const officerChoice = ({ deptName, acceptorName, acceptorId }: SafetyOfficer): Choice => ({
  title: words`(${deptName})${acceptorName}`,
  value: acceptorId,
})

/** The rows change the given fields; `oneCompany` fixes the company to the one with the id 1. */
export function useUnits(data: UnitFields, { oneCompany = false } = {}) {
  const { userId } = getApp().getGlobalData()
  const companies = useList<EhsDept>()
  const tree = useList<EhsDept>()
  const officers = useList<SafetyOfficer>()
  const companyName = ref('有限公司')

  function clear(...fields: Exclude<keyof UnitFields, 'companyId'>[]) {
    for (const field of fields) data[field] = ''
  }
  function loadOfficers(deptId: UnitId) {
    clear('acceptorId')
    return officers.load(() => request('selectAcceptorName', { deptId }))
  }
  function treeCame(units: EhsDept[]) {
    const company = units.find(isCompany)
    if (company) {
      data.companyId = company.deptId
      companyName.value = company.deptName
    }
    loadOfficers(data.companyId)
  }

  function load() {
    if (oneCompany) loadOfficers(1)
    else companies.load(() => request('getComlist', {}, { userId }))
    tree.load(() => request('getNewDeptSelectData', {}, { userId }), oneCompany ? undefined : treeCame)
  }

  function companychange(comid: UnitId) {
    companyName.value = companyChoices.value.find(({ value }) => value === comid)?.title ?? ''
    clear('factoryId', 'workAreaId', 'groupId', 'acceptorId')
    officers.clear()
    tree.load(() => request('getahbDeptSelectData', {}, { comid }), treeCame)
  }

  const companyChoices = computed<Choice[]>(() => {
    const present = { title: companyName.value, value: data.companyId }
    if (oneCompany) return [present]
    const choices = companies.rows.filter(isCompany).map(asChoice)
    return choices.some(({ value }) => String(value) === String(data.companyId)) ? choices : [present, ...choices]
  })
  const unitChoices = (level: number, parent: UnitId) =>
    parent === '' ? [] : unitsBelow(tree.rows, level, parent).map(asChoice)

  const rows = computed<FormRow<UnitFields>[]>(() => [
    {
      label: '公司:',
      key: 'companyId',
      as: 'choice',
      fixed: oneCompany,
      options: companyChoices.value,
      changed: companychange,
    },
    {
      label: '部门:',
      key: 'factoryId',
      as: 'choice',
      hint: tree.hint,
      options: isLoading(tree) ? undefined : unitChoices(2, data.companyId),
      changed(id: UnitId) {
        clear('workAreaId', 'groupId')
        loadOfficers(id)
      },
    },
    {
      label: '工区:',
      key: 'workAreaId',
      as: 'choice',
      options: unitChoices(3, data.factoryId),
      changed(id: UnitId) {
        clear('groupId')
        loadOfficers(id)
      },
    },
    { label: '班组:', key: 'groupId', as: 'choice', options: unitChoices(4, data.workAreaId), changed: loadOfficers },
    {
      label: '安全员:',
      key: 'acceptorId',
      required: true,
      ...choiceOf(officers, officerChoice),
      // A company's officers are asked for once its units have come.
      ...(isLoading(tree) && !oneCompany && { hint: tree.hint, options: undefined }),
    },
  ])

  return { load, rows, lists: [companies, tree, officers] }
}
