import type { App, Component } from 'vue'
import login from '@/pages/user/login.vue'
import { installServices } from '@/common/services'
import { installControls } from '@/components/everywhere'
import pageHost from '@/platform/pages/pageHost.vue'
import { firstScreens } from '@/platform/pages/screens'
import { reLaunch } from '@/platform/pages/stack'
import { isTold } from '@/platform/told'

/** The app at its login page. The build draws it as well, into index.html: there it can be read before this script runs. */
export function start(create: (root: Component) => App) {
  firstScreens['pages/user/login'] = login
  const app = create(pageHost)
  // Left to itself, the framework only notes them in the console.
  app.config.errorHandler = error => void (isTold(error) || reportError(error))
  installServices(app)
  installControls(app)
  reLaunch('/pages/user/login')
  return app
}
