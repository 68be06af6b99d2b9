// First of all, so that the phone reads while the rest of the script starts.
import { storageLoaded } from '@/platform/storage'
import { createApp } from 'vue'
import '@/style/tokens.css'
import '@/style/base.css'
import login from '@/pages/user/login.vue'
import { getApp } from '@/App'
import { installServices } from '@/common/services'
import { installControls } from '@/components/everywhere'
import { mirrorHistory } from '@/platform/pages/history'
import pageHost from '@/platform/pages/pageHost.vue'
import { firstScreens, loadCatalogue } from '@/platform/pages/screens'
import { reLaunch } from '@/platform/pages/stack'
import { watchRenewal } from '@/platform/renewal'

firstScreens['pages/user/login'] = login

const app = createApp(pageHost)
installServices(app)
installControls(app)
storageLoaded.then(getApp().checkLogin)
reLaunch('/pages/user/login')
app.mount('#app')
mirrorHistory()
watchRenewal()
// The rest of the app's frame and the home tab arrive while the person types.
const loadMore = async () => {
  await (await loadCatalogue()).loadScreen('pages/index/index')
  await import('@/components/safeText/record')
}
setTimeout(() => loadMore().catch(() => undefined), 300)
