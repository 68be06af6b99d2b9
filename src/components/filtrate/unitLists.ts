// The dependent pickers of the filter panel: a unit's or type's choice fills the next list.
import { getApp } from '@/App'
import type { Choice } from '@/components/choiceField/choiceField.vue'
import { asChoice, none, noUnit, unitsBelow, type EhsDept } from '@/components/qozUserSelectDialog/units'
import { rowsOf } from '@/http/outcome'
import { request } from '@/http/request'
import type { WorkingItem } from './items'

export async function loadUnits(item: WorkingItem) {
  const { userId } = getApp().getGlobalData()
  const found = rowsOf<EhsDept>(await request('getNewDeptSelectData', {}, { userId })) ?? []
  // They came already, and the user may have chosen.
  if (item.depts.length) return
  item.depts = found
  const companies = item.depts.filter((unit: EhsDept) => Number(unit.deptLevel) === 1).map(asChoice)
  item.listCompany = [none(), ...companies]
  if (companies.length) chooseCompany(item, companies[0])
}

export function chooseCompany(item: WorkingItem, company: Choice) {
  const departments = company.value === '' ? [] : unitsBelow(item.depts, 2, company.value)
  const own = departments.findLast(unit => Number(unit.delFlag) === 1)
  item.curCompany = company
  item.listFactory = [none(), ...departments.map(asChoice)]
  chooseFactory(item, own ? asChoice(own) : noUnit())
}

// A choice ends those below it: they belong to the unit chosen before.
export function chooseFactory(item: WorkingItem, factory: Choice) {
  item.curFactory = factory
  if (item.type !== 'selectYHTZ') return
  item.listWorkArea = [none(), ...under(item, 3, factory)]
  chooseWorkArea(item, noUnit())
}

export function chooseWorkArea(item: WorkingItem, workArea: Choice) {
  item.curWorkArea = workArea
  item.listGroup = [none(), ...under(item, 4, workArea)]
  item.curGroup = noUnit()
}

const under = (item: WorkingItem, level: number, parent: Choice) =>
  parent.value === '' ? [] : unitsBelow(item.depts, level, parent.value).map(asChoice)

async function operationTypes(parentId: string | number) {
  const reply = await request('ehsDictionaryInterfaceGetehsOperationTypeList', { parentId })
  const types = rowsOf<{ id: string; certificateTypeName: string }>(reply) ?? []
  return [none(), ...types.map(({ id, certificateTypeName }) => ({ title: certificateTypeName, value: id }))]
}

export async function loadTypes(item: WorkingItem) {
  item.listType = await operationTypes('0')
}

/** What didn't come is asked for again when the panel opens. */
export function loadMissing(items: readonly WorkingItem[]) {
  for (const item of items) {
    if (item.depts?.length === 0) loadUnits(item)
    if (item.listType?.length === 1) loadTypes(item)
  }
}

export async function chooseType(item: WorkingItem, type: Choice) {
  item.curType = type
  item.curSubType = noUnit()
  const types = type.value === '' ? [none()] : await operationTypes(type.value)
  // The user may have gone on to another type.
  if (item.curType.value === type.value) item.listSubType = types
}

/**
 * A contract's invoices become the choices of the panel's second item. Until they come it has those that it began with: an invoice
 * of the contract chosen before would pass for one of this.
 */
export async function loadInvoices(item: WorkingItem, second: WorkingItem, first: readonly Choice[]) {
  const contract = item.data
  Object.assign(second, { data: first, current: undefined })
  const { _state, beans: customers } = await request('eqmcheckGetRizhi', { contractNo: contract.code })
  if (!_state || !customers?.length) return
  const customerCode = customers[0].code
  const invoices = await request('eqmcheckGetEqmList', { contractNo: contract.code, customerCode })
  if (!invoices._state || !invoices.beans?.length || item.data !== contract) return
  second.data = invoices.beans.map(({ code, desc }) => ({ title: desc, value: code }))
}
