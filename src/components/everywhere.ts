import { defineAsyncComponent, type App, type Component } from 'vue'
import { isOutdated } from '@/platform/renewal'

/** The controls that screens may use without importing them. They arrive with the first screen that shows one. */
const controls: Record<string, () => Promise<{ default: Component }>> = {
  navTab: () => import('./navTab/navTab.vue'),
  vrow: () => import('./vrow/vrow.vue'),
  vcol: () => import('./vcol/vcol.vue'),
  refresh: () => import('./refresh/refresh.vue'),
  mSidebar: () => import('./mSidebar/mSidebar.vue'),
  mSteps: () => import('./mSteps/mSteps.vue'),
  CcButton: () => import('./CcButton/CcButton.vue'),
}

export function installControls(app: App) {
  const onError = async (error: Error, retry: () => void) => void ((await isOutdated(error)) || setTimeout(retry, 2000))
  for (const [name, loader] of Object.entries(controls)) app.component(name, defineAsyncComponent({ loader, onError }))
}
