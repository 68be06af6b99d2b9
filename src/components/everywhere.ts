import { defineAsyncComponent, type App, type Component } from 'vue'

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
  const onError = (_: Error, retry: () => void) => void setTimeout(retry, 2000)
  for (const [name, loader] of Object.entries(controls)) app.component(name, defineAsyncComponent({ loader, onError }))
}
