// The dependent pickers of the filter panel: a unit's or type's choice fills the next list.
import { getApp } from '@/App'
import type { Choice } from '@/components/choiceField/choiceField.vue'
import { asChoice, none, noUnit, unitsBelow, type EhsDept } from '@/components/qozUserSelectDialog/units'
import { rowsOf } from '@/http/outcome'
import { request } from '@/http/request'
import type { WorkingItem } from './items'

export async function loadUnits(item: WorkingItem) {
  const { userId } = getApp().getGlobalData()
  item.depts = rowsOf<EhsDept>(await request('getNewDeptSelectData', {}, { userId })) ?? []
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

export async function chooseType(item: WorkingItem, type: Choice) {
  item.curType = type
  item.curSubType = noUnit()
  const types = type.value === '' ? [none()] : await operationTypes(type.value)
  // The user may have gone on to another type.
  if (item.curType.value === type.value) item.listSubType = types
}

/** A contract's invoices become the choices of the panel's second item; without any, they stay as they were. */
export async function loadInvoices(contractNo: string, second?: WorkingItem) {
  const { _state, beans: customers } = await request('eqmcheckGetRizhi', { contractNo })
  if (!_state || !customers?.length || !second) return
  const invoices = await request('eqmcheckGetEqmList', { contractNo, customerCode: customers[0].code })
  if (!invoices._state || !invoices.beans?.length) return
  second.data = invoices.beans.map(({ code, desc }) => ({ title: desc, value: code }))
  second.current = second.data[0]
}
