// The shared services, installed on every component under the names that templates use.
import type { App } from 'vue'
import { http } from '@/areas/crm/http'
import { request } from '@/http/request'
import { isHaveAuth, store } from '@/store'
import { appConfig } from './config'
import { dateFormat, installDateFormat } from './date'
import { navBack, navTo, returnPage } from './nav'
import * as util from './util'
import * as userMsg from './utils/userMsg'

const services = {
  util,
  request,
  http,
  isHaveAuth,
  $store: store,
  userMsg,
  navTo,
  navBack,
  returnPage,
  $msg: util.msg,
  $repairImgUrl: appConfig.repairImgUrl,
  dateFormat,
}

type Services = typeof services

declare module 'vue' {
  interface ComponentCustomProperties extends Services {}
}

export function installServices(app: App) {
  installDateFormat()
  Object.assign(app.config.globalProperties, services)
}
