import type qozUserSelectDialog from '@/components/qozUserSelectDialog/qozUserSelectDialog.vue'
import type { HiddenDangerRow } from './records'

export type PersonDialog = InstanceType<typeof qozUserSelectDialog>
export type Place = Pick<
  HiddenDangerRow,
  'id' | 'companyId' | 'companyName' | 'factoryId' | 'factoryName' | 'deptId' | 'deptName' | 'deptLevel'
>

interface How {
  /** How many of the record's units are fixed. */
  level: number
  /** "1": from the whole company tree. */
  selectType: '0' | '1'
  isSelectSelf?: '0' | '1'
  /** Offers all work areas at once, and remembers who was found. */
  keeps?: boolean
}

/** Opens the picker of people at the place of a record. */
export function pickPerson(
  dialog: PersonDialog,
  place: Place,
  { level, selectType, isSelectSelf = '1', keeps = false }: How,
) {
  const { companyId, companyName = '', factoryId, factoryName = '', deptId, deptName = '' } = place
  if (level >= 1 && companyId) dialog.curCompany = { title: companyName, value: companyId }
  if (level >= 2 && factoryId) dialog.curFactory = { title: factoryName, value: factoryId }
  if (level >= 3 && deptId) dialog.curWorkArea = { title: deptName, value: deptId }
  Object.assign(dialog, { deptLevel: level, selectType, isSelectSelf, keeps, id: place.id })
  dialog.open()
}
