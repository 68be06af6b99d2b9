// Every screen and title bar of the app: loaded once, after the first screen.
import 'vant/lib/index.css'
import type { Component } from 'vue'

import { pageRegistry } from '@/pages/pageRegistry'

export { windowOf } from '@/pages/pageRegistry'
export const { globalStyle } = pageRegistry

const screens = import.meta.glob<{ default: Component }>('/src/pages/**/*.vue')

export const loadScreen = async (route: string): Promise<Component | undefined> =>
  (await screens[`/src/${route}.vue`]?.())?.default
