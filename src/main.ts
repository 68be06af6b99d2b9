// First of all, so that the phone reads while the rest of the script starts.
import { storageLoaded } from '@/platform/storage'
import { createApp } from 'vue'
import '@/style/tokens.css'
import '@/style/base.css'
import { getApp } from '@/App'
import { mirrorHistory } from '@/platform/pages/history'
import { loadCatalogue } from '@/platform/pages/screens'
import { watchRenewal } from '@/platform/renewal'
import { joinTaps } from '@/platform/taps'
import { start } from '@/start'

const app = start(createApp)
storageLoaded.then(getApp().checkLogin)
app.mount('#app')
mirrorHistory()
joinTaps()
watchRenewal()
// The rest of the app's frame and the home tab arrive while the person types.
const loadMore = async () => {
  await (await loadCatalogue()).loadScreen('pages/index/index')
  await import('@/components/safeText/record')
}
setTimeout(() => loadMore().catch(() => undefined), 300)
