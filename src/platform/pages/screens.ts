import { shallowRef, type Component } from 'vue'
import type { PageEntry } from './stack'

type Catalogue = typeof import('./catalogue')

/** Screens that are part of the first download. */
export const firstScreens: Record<string, Component> = {}
export const catalogue = shallowRef<Catalogue>()

/** Set by its screen, known for its route, or else the name of the button that led there. */
export function titleOf({ title, route, name }: PageEntry): string | undefined {
  const { titleBar, navigationBarTitleText } = catalogue.value?.windowOf(route) ?? {}
  return title ?? ((titleBar && titleBar.titleText) || navigationBarTitleText || name)
}

export async function loadCatalogue(): Promise<Catalogue> {
  return (catalogue.value ??= await import('./catalogue'))
}
