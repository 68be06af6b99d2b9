// What a login leaves on the phone for the next start, and what a logout takes away again.
import { logOut } from '@/platform/loggedIn'
import { secure, storage } from '@/platform/storage'
import { store } from '@/store'

const LOGIN = 'qozerp_saveLoginInfo'
const USER = 'qozerp_saveGlobalData'
const MENUS = ['qozerp_approveList_menu', 'qozerp_queryList_menu', 'qozerp_serviceList_menu']
const DRAFT = 'qozerp_fkd_cache'

export interface LoginForm {
  username: string
  password: string
  /** The phone was confirmed once; no SMS check any more. */
  verify: boolean
  agreement: boolean
}

export const rememberedLogin = () => secure.get<LoginForm | ''>(LOGIN) || undefined

export function rememberLogin(form: LoginForm) {
  secure.set(LOGIN, form.agreement ? form : '')
}

/** The menu trees and the CRM's token belong to one login, the CRM's lists and what was typed to the user. */
export function dropMenus(nextUser?: string) {
  MENUS.forEach(storage.remove)
  secure.remove('crmToken')
  if (nextUser === secure.get(USER)?.userId) return
  store.forget()
  storage.remove(DRAFT)
}

/** What the phone knows about the user stays, but for what lets somebody log in. */
export function dropLogin() {
  secure.set(LOGIN, { ...rememberedLogin(), username: '', password: '', verify: false })
  const known = secure.get(USER)
  if (known) secure.set(USER, { ...known, password: undefined, user: { ...known.user, password: undefined } })
  dropMenus()
}

export function forgetLogin() {
  dropLogin()
  logOut()
}
