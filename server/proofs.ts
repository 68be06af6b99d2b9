// Calls that prove who somebody is. Our server fills in the proof, for the word of a phone could be anybody's.
import { createHash, randomInt, randomUUID } from 'node:crypto'
import { addressOf } from './addresses'
import type { ServerSettings } from './settings'

const TEN_MINUTES = 600_000
const TRIES = 5
/** Between two codes for a number; the button waits a little longer. */
const PAUSE = 55_000
const NO_NUMBER = '请输入正确的手机号码'

export interface Caller {
  /** Whose login makes the call. */
  employeeNo?: string
  /** Where somebody logs in. */
  company?: string
  /** The telephone number whose owner gets a new password. */
  renewed?: string
  /** The telephone number that a code goes to. */
  texted?: string
}

export interface ProvenCall {
  /** Nothing else goes on: a server might read the number in "officetel" as well. */
  fields?: string[]
  /** Completes what goes to the server behind us; a text refuses it. */
  ask?(fields: Record<string, any>, caller: Caller): string | void
  /** Reads what the phone gets; tells whether it has changed that. */
  answer?(answer: Record<string, any>, caller: Caller): boolean | void
}

/** Eleven digits. Others would be further names of one phone, each with tries of its own. */
export const telephoneIn = (text: unknown) => /^(?:\+86)?(\d{11})$/.exec(String(text))?.[1]

/** Forgets its entries by itself. */
class Passing<Value> extends Map<string, Value> {
  override set(key: string, value: Value) {
    setTimeout(() => this.get(key) === value && this.delete(key), TEN_MINUTES).unref()
    return super.set(key, value)
  }
}

/** The day on which the CRM server checks a proof, wherever ours runs. */
const dayInChina = () => new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 10)

export function crmProof(employeeNo: string, word: string, day = dayInChina()) {
  return createHash('md5').update([employeeNo, day, word].join('|')).digest('hex')
}

/** The calls by their paths. */
export function provenCalls(settings: ServerSettings): Map<string, ProvenCall> {
  const codes = new Passing<{ code: string; wrong: number; used?: boolean; sent: number }>()
  const numbers = new Passing<string>()
  const logIn = (fields: Record<string, any>, caller: Caller) =>
    void (caller.company = String(fields.companyCode ?? ''))

  return new Map<string, ProvenCall>([
    [addressOf('login', settings), { ask: logIn }],

    // A new password needs the code that was sent to its owner.
    [
      addressOf('sendSmsPassword', settings),
      {
        fields: ['phoneNo', 'code', 'token'],
        ask(fields, caller) {
          const number = telephoneIn(fields.phoneNo)
          if (!number) return NO_NUMBER
          if (Date.now() - (codes.get(number)?.sent ?? 0) < PAUSE) return '验证码已发送，请稍后再试'
          caller.texted = number
          fields.code = String(randomInt(100_000, 1_000_000))
          // Another code brings no further tries.
          codes.set(number, { code: fields.code, wrong: codes.get(number)?.wrong ?? 0, sent: Date.now() })
        },
        answer({ success }, { texted }) {
          if (texted && !success) codes.get(texted)!.sent = 0
        },
      },
    ],
    [
      addressOf('resetPwd', settings),
      {
        fields: ['password', 'officeTel'],
        ask(fields, caller) {
          const number = telephoneIn(fields.officeTel)
          const sent = number && codes.get(number)
          if (!sent || sent.used) return '请先发送验证码'
          if (sent.wrong === TRIES) return '验证码错误次数过多，请十分钟后再试'
          if (fields.code !== sent.code) {
            sent.wrong++
            return '验证码错误'
          }
          sent.used = true
          caller.renewed = number
        },
        answer({ returnCode }, caller) {
          if (!caller.renewed || String(returnCode) === '0') return
          codes.get(caller.renewed)!.used = false
          delete caller.renewed
        },
      },
    ],

    // Of the number that the cloud has found the phone gets only a name, with which it logs in.
    [
      settings.cloudBaseUrl + 'oneKeyLogin',
      {
        answer(answer) {
          if (answer.code !== 0 || !answer.phoneNumber) return
          const name = randomUUID()
          numbers.set(name, String(answer.phoneNumber))
          answer.phoneNumber = name
          return true
        },
      },
    ],
    [
      addressOf('oneKeyLogin', settings),
      {
        fields: ['officeTel', 'companyCode', 'clientIp', 'clientType'],
        ask(fields, caller) {
          const number = numbers.get(fields.officeTel)
          if (!number) return '本机号码未确认'
          fields.officeTel = number
          logIn(fields, caller)
        },
      },
    ],

    [
      settings.crmLoginRoot + '/base-service/AppLogin',
      {
        ask(fields, { employeeNo = '' }) {
          fields.qozgh = employeeNo
          fields.token = crmProof(employeeNo, settings.crmAppWord)
        },
      },
    ],
  ])
}
