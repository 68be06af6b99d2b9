import type { Page } from '@playwright/test'
import { expect, passTwoMinutes, said, test, top, type House } from '../house'

const home = (house: House, page: Page) => expect(house.tab(page, '首页')).toHaveAttribute('aria-current', 'page')

async function fill(page: Page, username: string, password = 'demo1234') {
  await top(page).getByLabel('员工号').fill(username)
  await top(page).getByLabel('密码', { exact: true }).fill(password)
}
const submit = (page: Page) => top(page).getByRole('button', { name: '登 录' }).click()

/** Everything that the browser keeps for the app, as text. */
const kept = (page: Page) =>
  page.evaluate(async () => {
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      })
    const texts = [JSON.stringify({ ...window.localStorage, ...window.sessionStorage })]
    for (const { name } of await indexedDB.databases()) {
      const db = await answer(indexedDB.open(name!))
      for (const store of db.objectStoreNames)
        for (const value of await answer(db.transaction(store).objectStore(store).getAll()))
          texts.push(value?.data ? new TextDecoder('latin1').decode(value.data) : JSON.stringify(value))
    }
    return texts.join('\n')
  })

test('the first login asks for a code, the next start goes home by itself', async ({ house, page }) => {
  await page.goto(house.url)
  // A server may say nothing of somebody who is no administrator.
  await page.route('**/applogin/login', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, json: { ...(await response.json()), bean: {} } })
  })
  await page.getByLabel('公司').selectOption('液压电控')
  await fill(page, '100002')
  await page.getByRole('checkbox').check()
  await page.getByLabel('员工号').press('Enter')
  await expect(page.getByLabel('密码', { exact: true })).toBeFocused()
  await page.keyboard.press('Enter')

  await expect(page.getByRole('heading', { name: '登录验证' })).toBeVisible()
  const [login] = house.calls('login')
  expect(login.url).toMatch(/applogin\/login$/)
  expect(login.data).toMatchObject({
    employeeNo: btoa('100002'),
    password: btoa('demo1234'),
    dataSource: 'dataSource3',
    companyCode: '105',
    flag: '1',
  })

  await top(page).getByPlaceholder('请输入验证码').fill('123456')
  await page.getByRole('button', { name: '提 交' }).click()
  await expect(page.getByText('请先发送验证码')).toBeVisible()
  house.fault('sendAppMes', { status: 500, times: 1 })
  await page.getByRole('button', { name: '发送' }).click()
  await expect(said(page)).toHaveText(/失败/)
  await expect(page.getByText('短信验证码已发送到')).toBeHidden()
  await page.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('短信验证码已发送到:13800000002')).toBeVisible()
  await page.getByRole('button', { name: '秒后重发' }).click({ force: true })
  await expect(page.getByText(/请于\d+秒后重发/)).toBeVisible()
  expect(house.sms).toHaveLength(1)
  await top(page).getByPlaceholder('请输入验证码').fill(house.sms[0].code)
  await page.getByRole('button', { name: '提 交' }).click()
  await home(house, page)

  await expect.poll(() => house.calls('insertPhoneInfo').length).toBe(1)
  const [push] = house.calls('insertPhoneInfo')
  expect(push.company).toEqual({ dataSource: 'dataSource3', companyCode: '105' })
  expect(push.data).toMatchObject({ userId: '100002', clientId: login.data.clientid })
  const later = () => house.calls('/erp/').slice(1)
  await expect.poll(() => later().length).toBeGreaterThan(3)
  for (const call of later()) expect(call.company, call.url).toEqual({ dataSource: 'dataSource3', companyCode: '105' })

  await page.reload()
  await home(house, page)
  expect(house.calls('login')).toHaveLength(2)
  expect(house.sms).toHaveLength(1)

  const traces = (await kept(page)) + house.console.join('\n')
  expect(traces).toContain('companyCode=100') // the search sees what it should
  // The "=" at the end of the Base64 may stand encoded.
  const secrets = ['demo1234', btoa('demo1234').replace('=', ''), house.sms[0].code]
  for (const secret of secrets) expect(traces).not.toContain(secret)
})

test('a failed login says why and keeps the form', async ({ house, page }) => {
  await page.goto(house.url)
  await fill(page, '100001', 'wrong')
  await submit(page)
  await expect(page.getByText('请阅读并勾选用户协议及隐私政策！')).toBeVisible()
  expect(house.calls('login')).toHaveLength(0)

  await page.getByRole('checkbox').check()
  await submit(page)
  await expect(page.getByText('员工号或密码错误')).toBeVisible()
  await expect(page.getByLabel('员工号')).toHaveValue('100001')

  await page.getByLabel('密码', { exact: true }).fill('demo1234')
  await house.stop()
  await submit(page)
  await expect(page.getByText('登录失败')).toBeVisible()
  await expect(page.getByLabel('密码', { exact: true })).toHaveValue('demo1234')

  await house.restart()
  // With a number as its code an answer stays as it is, also with `CARELESS=1`.
  house.fault('login', { reply: { returnCode: 0, object: { employeeNo: '100001' } }, times: 1 })
  await submit(page)
  await expect(page.getByText('登录错误，请和信息部联系，请附上此信息截图。')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()

  await submit(page)
  await home(house, page)
})

test('the mine tab shows who is signed in, and the logout forgets them', async ({ house, page }) => {
  await house.login(page, '100002')
  house.demo.notify('100002', { title: '通知', messageContent: '请查收' })
  const unread = house.demo.messages.rows.filter(({ acceptId, isRead }) => acceptId === '100002' && isRead === '0')
  await house.tab(page, '我的').click()
  await expect(top(page).getByRole('heading', { name: '张伟' })).toBeVisible()
  await expect(top(page).getByText('员工号: 100002')).toBeVisible()
  await expect(top(page).getByAltText('照片')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '待办提醒' })).toHaveText('待办提醒' + unread.length)

  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByLabel('员工号')).toHaveValue('')
  await expect(top(page).getByLabel('密码', { exact: true })).toHaveValue('')

  await page.reload()
  await expect(page.getByRole('checkbox')).toBeChecked()
  await expect(top(page).getByLabel('员工号')).toHaveValue('')
  expect(house.calls('login')).toHaveLength(1)
  await fill(page, '100002')
  await submit(page)
  await expect(page.getByRole('heading', { name: '登录验证' })).toBeVisible()
})

test('nothing of one person is left to the next', async ({ house, page }) => {
  await house.login(page, '100002')
  await house.tab(page, '查询').click()
  await expect(top(page).getByRole('button', { name: '工资收入' })).toBeVisible()
  // This menu comes when somebody else has logged in.
  house.fault('queryMenusTree', { delay: 3000, times: 1 })
  await house.tab(page, '审批').click()
  await expect.poll(() => house.calls('queryMenusTree').length).toBe(2)
  await house.tab(page, '我的').click()
  const todo = top(page).getByRole('button', { name: '待办提醒' })
  await expect(todo).toHaveText(/\d$/)
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()

  house.fault('getMyTodoBadge', { drop: true })
  await fill(page, '100001')
  await submit(page)
  await home(house, page)
  await house.tab(page, '我的').click()
  await expect(todo).toHaveText('待办提醒')
  await expect.poll(() => house.calls('queryMenusTree')[1].status).toBe(200)
  for (const tab of ['查询', '审批']) await house.tab(page, tab).click()
  const asked = () => house.calls('queryMenusTree').map(({ data }) => `${data.userId} ${data.menuCode}`)
  await expect.poll(asked).toEqual(['100002 APPCX', '100002 APPSP', '100001 APPCX', '100001 APPSP'])
})

test('a confirmed phone stands for its employee only', async ({ house, page }) => {
  await house.login(page, '100002')
  // The remembered password no longer holds, so the form stays open for the next person.
  house.demo.person('100002')!.password = 'another1'
  await page.reload()
  await expect(page.getByText('员工号或密码错误')).toBeVisible()
  await fill(page, '100101')
  await submit(page)
  await expect(page.getByRole('heading', { name: '登录验证' })).toBeVisible()
  await page.goBack()
  await fill(page, '100002', 'another1')
  await submit(page)
  await home(house, page)
})

test('a forgotten password is replaced with a code for that very number', async ({ house, page }) => {
  await page.goto(house.url)
  await page.getByRole('button', { name: '忘记密码' }).click()
  const tel = page.getByPlaceholder('请输入手机号')
  const send = page.getByRole('button', { name: '发送' })
  const save = page.getByRole('button', { name: '提 交' })

  await tel.fill('12800000002')
  await send.click()
  await expect(page.getByText('请输入正确的手机号码')).toBeVisible()
  await tel.fill('13800000002')
  await send.click()
  await expect.poll(() => house.sms.length).toBe(1)
  // Whoever was away waiting for the message may ask for another one at once.
  await expect(page.getByRole('button', { name: '秒后重发' })).toBeVisible()
  await passTwoMinutes(page)
  await expect(send).toBeVisible()
  await page.getByPlaceholder('请输入验证码').fill(house.sms[0].code)
  await page.getByPlaceholder('请输入新密码').fill('fresh567')
  await page.getByPlaceholder('请重复输入新密码').fill('fresh56')
  await save.click()
  await expect(page.getByText('两次密码输入不一致')).toBeVisible()
  await page.getByPlaceholder('请重复输入新密码').fill('fresh567')

  // A colleague's number doesn't profit from my code.
  await tel.fill(house.demo.person('100101')!.officeTel)
  await save.click()
  await expect(page.getByText('请先发送验证码')).toBeVisible()
  expect(house.calls('resetPwd')).toHaveLength(0)

  await tel.fill('13800000002')
  await save.click()
  await expect(page.getByText('密码更新成功')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()

  // The browser's own button goes where the app's arrow goes.
  await expect(top(page).getByRole('button', { name: '登 录' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: '手机号验证' })).toBeVisible()
  await page.goBack()
  await fill(page, '100002', 'fresh567')
  await top(page).getByRole('checkbox').check()
  await submit(page)
  await expect(page.getByRole('heading', { name: '登录验证' })).toBeVisible()
})

test('an Android phone logs in by its own number', async ({ house, page, phone }) => {
  await phone(() => ({
    runtime: { platform: 'android', brand: 'Mi' },
    push: { pushClient: async () => ({ clientid: 'client-1', token: 'token-1' }) },
    oneKeyLogin: {
      preLogin: async () => {},
      login: async () => {
        const given = globalThis as any
        if (!given.refusedOnce) {
          given.refusedOnce = true
          throw { code: 30002, message: '用户取消。' }
        }
        return { access_token: 'demo-13800000002' }
      },
    },
  }))
  await page.goto(house.url)
  await page.getByLabel('公司').selectOption('液压电控')
  await page.getByRole('checkbox').check()
  const oneKey = page.getByRole('button', { name: '一键登录' })
  await oneKey.click()
  await expect(page.getByText('用户取消。请使用其他方式登录。')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await oneKey.click()
  await home(house, page)

  expect(house.calls('oneKeyLogin')[0].company).toEqual({ dataSource: 'dataSource3', companyCode: '105' })
  await expect.poll(() => house.calls('insertPhoneInfo').length).toBe(1)
  expect(house.calls('insertPhoneInfo')[0].data).toMatchObject({
    userId: '100002',
    clientId: 'client-1',
    deviceToken: 'token-1',
    phoneType: '0',
  })
  await page.reload()
  await home(house, page)
  expect(house.sms).toHaveLength(0)
})

test('an Android phone reads the code from the arriving message', async ({ house, page, phone }) => {
  await phone(() => ({
    runtime: { platform: 'android' },
    smsReader: { watchSms: (arrived: unknown) => (((globalThis as any).arrive = arrived), () => {}) },
  }))
  const arrive = (text: string) => page.evaluate(text => (globalThis as any).arrive(text), text)
  await page.goto(house.url)
  await expect(page.getByRole('button', { name: '一键登录' })).toBeHidden()
  await fill(page, '100002')
  await page.getByRole('checkbox').check()
  await submit(page)
  await page.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('发送成功')).toBeVisible()
  await arrive('【别家】验证码654321')
  await expect(page.getByPlaceholder('请输入验证码')).toHaveValue('')
  await arrive(house.sms[0].text)
  await home(house, page)
})

test('an application counts only when it got through', async ({ house, page }) => {
  await page.goto(house.url)
  await house.open(page, '/pages/user/register')
  await top(page).getByLabel('用户名').fill('visitor')
  await top(page).getByRole('checkbox').check()
  const register = page.getByRole('button', { name: '注册' })
  const answer = async (text: string) => {
    await register.click()
    await expect(page.getByText(text)).toBeVisible()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText(text)).toBeHidden()
  }
  house.fault('login', { drop: true })
  await answer('注册失败')
  house.fault('login', {})
  await answer('您的申请已提交,请耐心等待审核')
  await answer('当前用户已被申请')
})
