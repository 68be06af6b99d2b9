// What a login leaves on the phone for the next start, and what a logout takes away again.
import { secure, storage } from '@/platform/storage'

const LOGIN = 'qozerp_saveLoginInfo'
const MENUS = ['qozerp_approveList_menu', 'qozerp_queryList_menu', 'qozerp_serviceList_menu']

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

/** The menu trees belong to the user and the company of one login. */
export const dropMenus = () => MENUS.forEach(storage.remove)

export function forgetLogin() {
  secure.set(LOGIN, { ...rememberedLogin(), username: '', password: '', verify: false })
  dropMenus()
  storage.remove('fieldConfig')
  secure.remove('crmToken')
}
