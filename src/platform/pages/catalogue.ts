// Every screen and title bar of the app: loaded once, after the first screen.
import 'vant/es/style/base.css'
import type { Component } from 'vue'

export { windowOf } from '@/pages/pageRegistry'

const screens = import.meta.glob<{ default: Component }>('/src/pages/**/*.vue')

export const loadScreen = async (route: string): Promise<Component | undefined> =>
  (await screens[`/src/${route}.vue`]?.())?.default
