import { shallowRef, type Component } from 'vue'

type Catalogue = typeof import('./catalogue')

/** Screens that are part of the first download. */
export const firstScreens: Record<string, Component> = {}
export const catalogue = shallowRef<Catalogue>()

export async function loadCatalogue(): Promise<Catalogue> {
  return (catalogue.value ??= await import('./catalogue'))
}
