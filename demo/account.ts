/*
 * Answers the calls around signing in: passwords, one-key login, a person's photo and record, SMS
 * codes and app versions. Calling the function once registers the handlers on the demo, and they
 * then look people up there, so a new password counts from the next login on. One-key login takes
 * two calls: the first turns an authorisation into a number and remembers it, the second accepts
 * remembered numbers. The version calls share one build record and one way of making the download
 * address.
 */
import { createHash } from 'node:crypto'
import { auxOk, auxRefuse, companies, file, loginUser, ok, refuse, status, worksIn, type Call, type Demo } from './kit'
import { portrait } from './png'

/**
 * A missing field becomes an empty string before decoding, so callers can compare the result
 * without checking for null.
 */
const fromBase64 = (text: unknown) => Buffer.from(String(text ?? ''), 'base64').toString('utf8')

/** The day as "yyyy-MM-dd", wherever on earth the phone is: its tokens are made from its own date. */
export const daysNow = () =>
  [-12, 0, 14].map(hours => new Date(Date.now() + hours * 3_600_000).toISOString().slice(0, 10))

/** Signing in, the person's own record, SMS codes, versions. */
export default function account(demo: Demo) {
  const { settings } = demo

  demo.on('login', ({ data }) => {
    const company = companies.find(one => one.code === data.companyCode && one.dataSource === data.dataSource)
    if (!company) return refuse('请选择公司')
    const person = demo.person(fromBase64(data.employeeNo))
    // An unknown number, a person of another company and a wrong password get the same answer.
    if (!person || !worksIn(person, company.code) || person.password !== fromBase64(data.password))
      return refuse('员工号或密码错误')
    return demo.signIn(person, ok({ object: loginUser(person, company.code), bean: { isAdmin: person.isAdmin } }))
  })

  demo.on('resetPwd', ({ data }) => {
    const person = demo.people.find(one => one.officeTel === data.officeTel)
    if (!person) return refuse('该手机号未登记')
    if (String(data.password ?? '').length < 6) return refuse('密码长度不能少于六位')
    person.password = data.password
    return ok()
  })

  demo.on('insertPhoneInfo', ({ data }) => (demo.person(data.userId) ? ok() : refuse('员工号不存在')))

  // One-key login: the phone's authorisation, here "demo-" and the number anywhere in it, becomes the number; only such
  // a number may log in without a password.
  const confirmed = new Set<string>()
  demo.route(`POST ${settings.cloudBaseUrl}oneKeyLogin`, ({ raw }) => {
    // "demo-13900001111" gives 13900001111. The digit after the dash must be 1 and ten more must
    // follow; further digits are ignored.
    const phoneNumber = /demo-(1\d{10})/.exec(raw)?.[1]
    if (!phoneNumber) return { code: 40001, message: '授权无效' }
    confirmed.add(phoneNumber)
    return { code: 0, phoneNumber }
  })
  demo.on('oneKeyLogin', ({ data }) => {
    const company = companies.find(one => one.code === data.companyCode)
    const person = demo.people.find(one => one.officeTel === data.officeTel)
    // The set is filled by the route above, so that call has to come first. A number stays
    // confirmed as long as this demo lives.
    if (!company || !confirmed.has(data.officeTel)) return refuse('本机号码未确认')
    if (!person || !worksIn(person, company.code)) return refuse('该手机号未登记')
    return ok({ object: loginUser(person, company.code), bean: { isAdmin: person.isAdmin } })
  })

  demo.on('getUserPhoto', ({ data }) =>
    ok.bean({ photo: demo.person(data.empNo) ? portrait(data.empNo).toString('base64') : '' }),
  )
  demo.on('getPersonInfo', ({ data }) => {
    const person = demo.person(data.employeeNo)
    return person
      ? ok.object({ employeeNo: person.employeeNo, name: person.name, booAuth: true })
      : refuse('员工号不存在')
  })
  demo.on('getApproveBadge', call => ok.beans(demo.pendingApprovals(String(call.data.empNo), call)))

  // SMS: the service only delivers a code that the phone made; its token changes with the day.
  const sms = (words: (code: string) => string) => (call: Call) => {
    const { phoneNo, code, token } = call.data
    // At 11:00 UTC on the 10th the three days are the 9th, 10th and 11th, so a phone in any time
    // zone finds its own date among them. One hash is made per day and a match with one is enough.
    const tokens = daysNow().map(day =>
      createHash(settings.smsHash)
        .update(day + settings.smsSuffix)
        .digest('hex'),
    )
    // The hex digest is in small letters, so the token is lowered before it is compared.
    if (!tokens.includes(String(token).toLowerCase())) return auxRefuse('token无效')
    if (!/^\+861\d{10}$/.test(phoneNo) || !/^\d{6}$/.test(String(code))) return auxRefuse('手机号或验证码格式错误')
    const text = words(String(code))
    // Cutting three characters removes "+86", which the check above has made certain, and leaves
    // the eleven digits.
    demo.sms.push({ phoneNo: phoneNo.slice(3), code: String(code), text })
    demo.say(`SMS to ${phoneNo}: ${text}`)
    return auxOk(null, '发送成功')
  }
  demo.on(
    'sendAppMes',
    sms(code => `【禾杉岭集团】您的登录验证码为${code}，请勿告诉他人。`),
  )
  demo.on(
    'sendSmsPassword',
    sms(code => `【禾杉岭集团】您正在重置密码，验证码为${code}，请勿告诉他人。`),
  )

  demo.on('getIp', () => ({ status: 'success', country: '中国', query: '203.0.113.10' }))

  const packagePath = `${settings.distBaseUrl}package/app.apk`
  // The host comes from the request, so the link leads back to the address under which the phone
  // reached the demo.
  const packageAddress = (call: Call) => `http://${call.headers.host}${packagePath}`
  // The package is only zeros, as many as buildFileSize says, so the download has the announced
  // size.
  demo.route(`GET ${packagePath}`, () =>
    file(new Uint8Array(demo.build.buildFileSize), 'application/vnd.android.package-archive'),
  )

  // Versions: the installed build is the newest until a journey or a visitor says otherwise.
  demo.on('getNewVersion', call =>
    ok.object({
      versionCode: demo.build.versionCode,
      versionName: demo.build.buildVersion,
      versionDescribe: demo.build.buildUpdateDescription,
      platform: call.data.platform || 'android',
      apkAddress: packageAddress(call),
      appsize: demo.build.buildFileSize,
      update: false,
    }),
  )
  const keys = [settings.appKey, settings.appKeyIos]
  // The API key must fit and the app key may be either of the two.
  const keysFit = (data: Call['data']) => data._api_key === settings.apiKey && keys.includes(data.appKey)
  demo.route(`POST ${settings.distBaseUrl}apiv2/app/check`, call => {
    if (!keysFit(call.data)) return { code: 1002, message: '_api_key or appKey invalid' }
    return {
      code: 0,
      message: '',
      data: {
        ...demo.build,
        buildHaveNewVersion: isNewer(demo.build.buildVersion, String(call.data.buildVersion ?? '')),
        downloadURL: packageAddress(call),
      },
    }
  })
  demo.on('pgyerGetAppBuilds', ({ data }) =>
    keysFit(data)
      ? { code: 0, message: '', data: { list: [{ buildKey: 'demo-build', ...demo.build }] } }
      : { code: 1002, message: '_api_key or appKey invalid' },
  )
  demo.route(`GET ${settings.distBaseUrl}app/plist/{key}`, () => status(404, 'The demo has no iOS package'))
}

function isNewer(offered: string, installed: string) {
  // Parts are compared as numbers, not as text: 2.10.0 is newer than 2.9.3 because 10 > 9. Missing
  // or unreadable parts count as 0, so 1.2 and 1.2.0 are equal and an empty installed version is
  // older than 0.1.
  const [a, b] = [offered, installed].map(version => version.split('.').map(Number))
  for (let part = 0; part < Math.max(a.length, b.length); part++)
    if ((a[part] || 0) !== (b[part] || 0)) return (a[part] || 0) > (b[part] || 0)
  return false
}
