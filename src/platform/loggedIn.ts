// Who has logged in here. Our server knows them by a cookie, which all tabs of a browser share, so each call names its person.
import { modal } from './messages'
import { reLaunch } from './pages/stack'

interface Person {
  /** The name that our server has given them. */
  who?: string
  /** Logs them in anew; tells why that failed. */
  again(): Promise<string | undefined>
  /** Forgets on this phone with what they log in. */
  forget(): void
}

/**
 * In this header our server says that it has forgotten who has logged in ("none"), that they have logged out ("out"), or that
 * somebody else has logged in ("other").
 */
export const LOGIN = 'login'

let person: Person | undefined
let logins = 0
let loggingIn: Promise<string | undefined> | undefined

export function nameCaller(next?: Person) {
  person = next
}

/** Another person calls once this is another value. */
export const whoCalls = () => person

/** Makes a call. When our server has forgotten the login, the app logs in again by itself, once for all calls that wait. */
export async function asCaller(send: (headers: Record<string, string>) => Promise<Response>): Promise<Response> {
  const caller = person
  const headers: Record<string, string> = caller?.who ? { 'Logged-In-As': caller.who } : {}
  const before = logins
  const response = await send(headers)
  const why = response.headers.get(LOGIN)
  if (!why || !caller || caller !== person) return response
  if (why !== 'none') {
    person = undefined
    if (why === 'out') caller.forget()
    reLaunch('/pages/user/login?stay=1')
    modal({ content: `${why === 'out' ? '您已退出登录' : '其他人已在此浏览器登录'}，请重新登录`, showCancel: false })
    return response
  }
  if (before === logins) {
    loggingIn ??= caller.again().finally(() => (loggingIn = undefined))
    const words = await loggingIn
    if (words) return inWords(words)
    if (before === logins) logins++
  }
  return send(headers)
}

/** An answer that every screen shows as it would show why a server can't be reached. */
const inWords = (words: string) =>
  new Response(JSON.stringify({ returnMessage: words, msg: words, message: words }), {
    status: 401,
    headers: { 'x-unreachable': '1' },
  })

export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

/** Ends the login, also for our server. */
export async function logOut() {
  person = undefined
  await loggingIn
  const headers = { 'Idempotency-Key': newKey() }
  await fetch('/logout', { method: 'POST', headers, keepalive: true }).catch(() => undefined)
}
