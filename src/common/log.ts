// The app's log: console output that never shows a password, a verification code or a token, wherever it stands.

const HIDDEN = '***'
const SECRET =
  'passw(?:or)?d|pwd|token|secret|authorization|cookie|api_?key|app_?key|loginkey|yzm|verif\\w*code|(?:sms|input)code'
const secretKey = new RegExp(SECRET, 'i')
const codeValue = /^\d{4,8}$/

// In texts a secret's name may stand in an address or in JSON, encoded any number of times ("%3D", "%253D"). Its value
// ends where the next field of the same level begins; where that can't be told, the rest of the text is hidden.
const NAME = `((?:${SECRET})[\\w-]*(?:\\]|%(?:25)*5D)*`
const inText: [RegExp, string][] = [
  [new RegExp(`${NAME}=)[^&\\n]*`, 'gi'), `$1${HIDDEN}`],
  [new RegExp(`${NAME}%((?:25)*)3D)(?:(?!%(?:\\2)26|&)[^\\n])*`, 'gi'), `$1${HIDDEN}`],
  [new RegExp(`${NAME}\\\\*["']\\s*:)[^]*`, 'gi'), `$1${HIDDEN}`],
  [new RegExp(`${NAME}%(?:25)*2[27](?:%(?:25)*20)*%(?:25)*3A)[^&]*`, 'gi'), `$1${HIDDEN}`],
  [/(\bcode(?:=|%(?:25)*3D|\\*"\s*:\s*\\*"?|%(?:25)*22%(?:25)*3A(?:%(?:25)*22)?))\d{6}(?!\d)/gi, `$1${HIDDEN}`],
  [/(bearer(?:\s|\+|%(?:25)*20)+)[^\s"&]+/gi, `$1${HIDDEN}`],
  [/(验证码\D{0,12})\d{4,8}/g, `$1${HIDDEN}`],
]

const suspicious = new RegExp(`${SECRET}|code|bearer|验证码`, 'i')

const LONG_TEXT = 4000
const LONG_LIST = 20
const DEEP = 8

function maskText(text: string): string {
  if (text.length <= LONG_TEXT && !suspicious.test(text)) return text
  if (/^\s*[[{]/.test(text) && text.length <= LONG_TEXT * 10) {
    try {
      return JSON.stringify(mask(JSON.parse(text)))
    } catch {
      // not JSON after all
    }
  }
  const shown = text.length > LONG_TEXT ? `${text.slice(0, 200)}… (${text.length})` : text
  return inText.reduce((masked, [pattern, by]) => masked.replace(pattern, by), shown)
}

/** A copy of anything for the log, without its secrets and shortened where it is long. */
export function mask(value: unknown, depth = 0): unknown {
  if (typeof value === 'string') return maskText(value)
  if (value instanceof Error) return maskText(value.stack || String(value))
  if (typeof value !== 'object' || value === null) return value
  if (depth > DEEP) return '…'
  if (Array.isArray(value)) {
    const shown = value.slice(0, LONG_LIST).map(item => mask(item, depth + 1))
    return value.length > LONG_LIST ? [...shown, `… (${value.length})`] : shown
  }
  if (Object.prototype.toString.call(value) !== '[object Object]') return maskText(String(value))
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => {
      const secret = secretKey.test(key) || (/^code$/i.test(key) && codeValue.test(String(item)))
      return [key, secret && item ? HIDDEN : mask(item, depth + 1)]
    }),
  )
}

const line =
  (level: 'info' | 'warn' | 'error') =>
  (...parts: unknown[]) =>
    console[level](...parts.map(part => mask(part)))

export const log = { info: line('info'), warn: line('warn'), error: line('error') }
