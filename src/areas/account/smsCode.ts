import { reactive, type Ref } from 'vue'
import { appConfig } from '@/common/config'
import { chinaTime, dateHelper } from '@/common/date'
import { isSuccess } from '@/http/outcome'
import { request } from '@/http/request'
import { toast } from '@/platform/messages'
import { usePage } from '@/platform/pages'

const WAIT = 60

const randomCode = () => 100_000 + (crypto.getRandomValues(new Uint32Array(1))[0] % 900_000)

/** The day's proof towards the SMS service: hash function and suffix are agreed with it. */
async function serviceToken() {
  const [{ md5, sha1 }, { sha256 }, { bytesToHex, utf8ToBytes }] = await Promise.all([
    import('@noble/hashes/legacy.js'),
    import('@noble/hashes/sha2.js'),
    import('@noble/hashes/utils.js'),
  ])
  const hash = { md5, sha1, sha256 }[appConfig.smsHash]
  if (!hash) throw new Error('unknown hash function: ' + appConfig.smsHash)
  return bytesToHex(hash(utf8ToBytes(dateHelper.formatDate(chinaTime()) + appConfig.smsSuffix)))
}

/**
 * A code that goes to a number and is compared with what the user types: by the phone, which makes it, at a login, by our
 * server, which replaces it, for a new password.
 */
export function useSmsCode(endpoint: 'sendAppMes' | 'sendSmsPassword', tel: Ref<string>) {
  const page = usePage()
  let stopCountdown = () => {}
  let code = 0
  let sentTo = ''

  const sms = reactive({
    inputCode: '',
    /** Seconds until the next code may be sent. */
    sec: 0,
    loading: false,
    made: false,
    /** The newest code is on its way to the user. */
    sent: false,
    send,
    entered,
    matches: () => entered() && (Number(sms.inputCode) === code || void toast('验证码错误')),
  })

  async function send() {
    if (sms.sec || sms.loading) return
    // Replaced at once: after a failed sending an older message doesn't count either.
    code = randomCode()
    sentTo = tel.value
    sms.made = true
    sms.sent = false
    sms.loading = true
    try {
      const reply = await request(endpoint, {
        phoneNo: '+86' + sentTo,
        code: String(code),
        token: await serviceToken(),
      })
      if (!isSuccess(reply)) return toast(reply._errMsg || '发送失败,请重试')
      sms.sent = true
      toast(reply.message)
      countDown()
    } finally {
      sms.loading = false
    }
  }

  function countDown() {
    stopCountdown()
    sms.sec = WAIT
    const end = Date.now() + WAIT * 1000
    // By the clock: a phone on which somebody looks for the message elsewhere counts no seconds here.
    const count = () => (sms.sec = Math.max(0, Math.ceil((end - Date.now()) / 1000))) || stopCountdown()
    stopCountdown = page.every(count, 1000)
  }

  /** Says what is missing, if anything. */
  function entered() {
    // A code proves only the number that it went to.
    if (!code || sentTo !== tel.value) toast('请先发送验证码')
    else if (!sms.inputCode) toast('请输入验证码')
    else return true
    return false
  }

  return sms
}
