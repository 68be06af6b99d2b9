import { isLoading, useList } from '@/components/formRows/useList'
import { request } from '@/http/request'
import type { FaultType, FaultTypeNode } from './records'

interface FaultData {
  category: string
  faultSubType: string
}

/** What can be wrong with a machine: categories of a type, and the faults of a category. */
export function useFaultTypes(data: FaultData) {
  const tree = useList<FaultTypeNode>()
  tree.load(() => request('getFaultTypeList'))

  const same = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')
  /** None while the tree is on its way. */
  const choices = (fits: (node: FaultTypeNode) => boolean) =>
    isLoading(tree) ? undefined : tree.rows.filter(fits).map(({ faultName, id }) => ({ title: faultName, value: id }))

  return {
    tree,
    categories: (type?: FaultType | string) =>
      choices(node => !node.parentId && !!type && same(node.faultSubType, type)),
    faults: () => choices(node => !!data.category && same(node.parentId, data.category)),
    /** What was chosen below a choice doesn't belong to the next one. */
    typeChanged: () => Object.assign(data, { category: '', faultSubType: '' }),
    categoryChanged: () => (data.faultSubType = ''),
  }
}
