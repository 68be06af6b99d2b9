import type { InjectionKey, Ref } from 'vue'

export interface CollapseItem {
  name: string | number
  isOpen: Ref<boolean>
}

/** What a list of foldable items offers to each of them. */
export interface CollapseList {
  items: CollapseItem[]
  accordion: () => boolean
  changed: () => void
}

export const collapseList: InjectionKey<CollapseList> = Symbol('collapse')
