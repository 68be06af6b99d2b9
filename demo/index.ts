import { defaultSettings, type AppSettings } from '../src/common/settings'
import { account } from './account'
import { approvals } from './approvals'
import { bids } from './bids'
import { crm } from './crm'
import { ehs } from './ehs'
import { home } from './home'
import { Demo } from './kit'
import { lean } from './lean'
import { menus } from './menus'
import { messages } from './messages'
import { anyOutsidePage, outside } from './outside'
import { relayed } from './relays'
import { reports } from './reports'

const areas = [account, home, messages, menus, crm, ehs, approvals, relayed, bids, lean, reports, outside]

/** The companies' servers with fresh data; `say` takes what they tell a person, such as the SMS texts. */
export function makeDemo(settings: Partial<AppSettings> = {}, say: (text: string) => void = () => {}): Demo {
  const demo = new Demo({ ...defaultSettings, ...settings }, say)
  for (const mount of areas) mount(demo)
  demo.page('/*', anyOutsidePage)
  return demo
}
