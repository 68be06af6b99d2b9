import type { Page } from '@playwright/test'
import { expect, findLine, leaveAnyway, said, test, top } from '../house'

const scanned = (text: string) => ({ scanner: { scanCode: async () => text } })
const route = (page: Page, name: string) => expect(top(page)).toHaveAttribute('data-route', name)

test('a scanned OA code logs the employee in there', async ({ house, page, phone }) => {
  await phone(scanned, 'http://oa.example/login?a=1&loginkey=k-77')
  await house.login(page, '100001')
  const scan = top(page).getByRole('button', { name: '扫一扫' })
  await scan.click()
  await expect(top(page)).toContainText('OA登录确认')
  await top(page).getByRole('button', { name: '登 录' }).click()
  await expect(top(page)).toContainText('登录成功!')
  expect(house.calls('scanLoginOa').map(({ data }) => data)).toEqual([{ loginkey: 'k-77', employeeNo: '100001' }])
  await expect(top(page)).toContainText(/[123]秒后自动返回/)
  await route(page, 'pages/index/index')

  // Who leaves while the server is still thinking isn't taken back a second time.
  await house.tab(page, '我的').click()
  await top(page).getByRole('button', { name: '联系我们' }).click()
  const confirmHere = (text: string) =>
    page.evaluate(text => {
      const app = (document.querySelector('#app') as any).__vue_app__.config.globalProperties
      app.navTo('/pages/user/scanCode?url=' + encodeURIComponent(text))
    }, text)
  house.fault('scanLoginOa', { delay: 2500, times: 1 })
  await confirmHere('http://oa.example/?loginkey=k')
  await top(page).getByRole('button', { name: '登 录' }).click()
  await expect.poll(() => house.calls('scanLoginOa').length).toBe(2)
  await leaveAnyway(page)
  await route(page, 'pages/mine/contact')
  await expect.poll(() => house.calls('scanLoginOa')[1].status).toBe(200)

  // Back at once: the countdown doesn't go on.
  await confirmHere('x')
  await top(page).getByRole('button', { name: '取消登录' }).click()
  await expect(top(page)).toContainText('已取消登录')
  await top(page).getByRole('button', { name: '立即返回' }).click()
  await route(page, 'pages/mine/contact')
  await page.waitForTimeout(3500)
  await route(page, 'pages/mine/contact')
})

test('a scanned address is only called on servers of ours', async ({ house, page, phone }) => {
  await phone(() => ({ scanner: { scanCode: async () => (globalThis as any).code } }))
  await house.login(page, '100001')
  const confirm = async (code: string, question: string) => {
    await page.evaluate(code => ((globalThis as any).code = code), code)
    await top(page).getByRole('button', { name: '扫一扫' }).click()
    await expect(top(page)).toContainText(question)
    await top(page).getByRole('button', { name: '登 录' }).click()
  }
  const leave = () => top(page).getByRole('button', { name: '立即返回' }).click()

  await confirm(`${house.url}/erp/qozweb/applogin/erp?key=1`, 'ERP登录确认')
  await expect(top(page)).toContainText('登录成功!')
  await leave()

  const before = house.demo.journal.length
  const elsewhere: string[] = []
  page.on('request', request => elsewhere.push(request.url()))
  for (const code of [
    `${house.url}/ehs1/delete?id=1`,
    // Approving, paying and deleting are the app's own calls.
    `${house.url}/erp/qozweb/door/updateDoorInfo?id=delete`,
    'http://erp.example/approve?id=1',
    'javascript:alert(1)',
  ]) {
    await confirm(code, 'ERP登录确认')
    await expect(top(page)).toContainText('请求失败,请重试')
    await leave()
    await route(page, 'pages/index/index')
  }
  expect(elsewhere.filter(url => /delete|approve\?/.test(url))).toEqual([])
  expect(house.demo.journal.slice(before).filter(({ url }) => url.includes('delete'))).toEqual([])

  const training = `${house.outside}/training/pc?id=5&text=50%+1%23%26安全`
  await confirm(training, 'HR培训登录确认')
  await expect(top(page).locator('iframe')).toHaveAttribute('src', training + '&token=demo-100001')
  await expect(page.frameLocator('.page--top iframe').locator('body')).toContainText('demo-100001')
  await page.goBack()
  await expect(top(page).getByRole('button', { name: '登 录' })).toBeVisible()
})

test('to-dos stand under their months and are read by being shown', async ({ house, page }) => {
  const mine = house.demo.messages.rows
  mine.splice(0)
  const targets: Record<number, object> = {
    19: { messageUrl: '/notice/guide.html', systemCode: 'WSBRY' },
    18: { messageUrl: 'javascript:parent.ran=1' },
    17: { systemCode: 'WSBRY' },
    16: { systemCode: 'ZLWT' },
  }
  // Twenty of May and April, so that the second page goes on with a month of the first.
  for (let day = 1; day <= 20; day++)
    house.demo.notify('100001', {
      title: `消息${day}`,
      messageContent:
        day === 20
          ? '<?xml:namespace prefix = o /><b>重要</b><o:p></o:p><img src="x" onerror="window.ran = 1"><script>window.ran = 1</script>'
          : '内容',
      launchTime: `2026-0${day > 10 ? 5 : 4}-${String(day).padStart(2, '0')} 08:00:00`,
      ...(targets[day] && { systemType: '2', ...targets[day] }),
    })
  await house.login(page, '100001')
  const dot = house.tab(page, '我的').getByLabel('有新消息')
  await expect(dot).toBeVisible()
  await house.tab(page, '我的').click()
  const entry = top(page).getByRole('button', { name: '待办提醒' })
  await expect(entry).toContainText('20')
  await entry.click()
  const cards = top(page).getByRole('article')
  await expect(cards).toHaveCount(15)
  house.fault('getPushMessageOfOwner', { status: 500, times: 1 })
  await page.mouse.move(200, 500)
  await page.mouse.wheel(0, 9000)
  await expect(said(page)).toHaveText('请求失败1')
  // The page asks by itself once the line is back, and the user taps for the same.
  house.fault('getPushMessageOfOwner', { delay: 500, times: 2 })
  await findLine(page)
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect.poll(() => house.calls('getPushMessageOfOwner').filter(({ status }) => status === 200).length).toBe(3)
  await expect(cards).toHaveCount(20)
  await expect(top(page).getByRole('heading', { level: 2 })).toHaveText(['2026-05', '2026-04'])
  await expect(cards.first().locator('b')).toHaveText('重要')
  // What a word processor leaves in a text is no part of it.
  await expect(cards.first()).not.toContainText('o:p')
  await expect(cards.first()).not.toContainText('xml')
  expect(await page.evaluate(() => (window as any).ran)).toBeUndefined()
  await expect.poll(() => mine.filter(({ isRead }) => isRead === '0').length).toBe(0)

  const goThere = (at: number) => top(page).getByRole('button', { name: '去查看' }).nth(at).click()
  for (const [at, shown, title] of [
    [0, '使用说明', '消息19'],
    [2, 'wh%2F%E6%9C%AA%E4%B8%8A', '消息17'],
    [3, '/system/OAPT', '消息16'],
  ] as const) {
    await goThere(at)
    await expect(page.frameLocator('.page--top iframe').locator('body')).toContainText(shown)
    await expect(top(page).getByRole('heading')).toHaveText(title)
    await page.goBack()
  }
  await goThere(1)
  await expect(top(page)).toContainText('该地址无法打开')
  await page.goBack()
  expect(await page.evaluate(() => (window as any).ran)).toBeUndefined()
  // For none, some servers leave the record empty.
  house.fault('getMyTodoBadge', { reply: { returnCode: '0', bean: {} } })
  await page.goBack()
  await expect(entry).toHaveText('待办提醒')
  house.fault('getMyTodoBadge', {})
  // The home tab puts the dot out, and lights it again when the server still counts messages.
  const counts = house.calls('getMyTodoBadge').length
  await house.tab(page, '首页').click()
  await expect.poll(() => house.calls('getMyTodoBadge')[counts]?.status).toBe(200)
  await page.waitForTimeout(300)
  await expect(dot).toBeHidden()
})

test('the staff handbook is signed for once, then read under a watermark', async ({ house, page }) => {
  await house.login(page)
  await house.tab(page, '我的').click()
  const open = () => top(page).getByRole('button', { name: '员工手册' }).click()
  house.fault('getBookCount', { status: 500, times: 1 })
  await open()
  await expect(page.getByText('获取签名状态失败')).toBeVisible()
  await top(page).getByRole('button', { name: '返回' }).click()
  await open()
  const submit = top(page).getByRole('button', { name: '提交签名' })
  const pad = top(page).getByLabel('签名区')
  const stroke = async (y: number) => {
    const box = (await pad.boundingBox())!
    await page.mouse.move(box.x + 60, box.y + y)
    await page.mouse.down()
    await page.mouse.move(box.x + 220, box.y + y + 40, { steps: 8 })
    await page.mouse.up()
  }
  await submit.click()
  await expect(page.getByText('请签名')).toBeVisible()
  await stroke(40)
  await top(page).getByRole('button', { name: '撤 消' }).click()
  await submit.click()
  expect(house.calls('empBookSign')).toEqual([])

  await stroke(40)
  await stroke(90)
  house.fault('empBookSign', { refuse: '忙', times: 1 })
  await submit.click()
  await expect(page.getByText('签名失败')).toBeVisible()
  // Taken, but the answer got lost: another signature opens the handbook all the same.
  house.fault('empBookSign', { lose: true, times: 1 })
  await submit.click()
  await expect.poll(() => house.calls('empBookSign').length).toBe(2)
  await expect(page.getByText('签名失败')).toBeVisible()
  await stroke(140)
  await submit.click()

  const sheet = top(page).locator('.pdfView .page', { hasText: '员工手册' })
  await expect(sheet).toBeVisible()
  await expect(top(page).locator('.watermark')).toContainText('张伟100002')
  const picture = decodeURIComponent(house.calls('empBookSign').at(-1)!.data.sig)
  const { dark, width } = await page.evaluate(async url => {
    const bitmap = await createImageBitmap(await (await fetch(url)).blob())
    const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!
    context.drawImage(bitmap, 0, 0)
    const { data } = context.getImageData(0, 0, bitmap.width, bitmap.height)
    return { width: bitmap.width, dark: data.filter((value, at) => at % 4 === 0 && value < 60).length }
  }, picture)
  expect(width).toBeGreaterThanOrEqual(390)
  expect(dark).toBeGreaterThan(300)

  // Two fingers moving apart come one step nearer, one finger doesn't.
  const width0 = (await sheet.boundingBox())!.width
  const phone = await page.context().newCDPSession(page)
  const touch = (type: string, ...xs: number[]) =>
    phone.send('Input.dispatchTouchEvent', { type: type as any, touchPoints: xs.map((x, id) => ({ x, y: 300, id })) })
  await touch('touchStart', 180, 220)
  await touch('touchMove', 100, 300)
  await touch('touchEnd')
  await expect.poll(async () => (await sheet.boundingBox())!.width).toBeCloseTo(width0 * 1.25, -1)

  await page.goBack()
  await open()
  await expect(sheet).toBeVisible()
  await expect(pad).toBeHidden()
})

test('the personnel record, and what is left when it fails', async ({ house, page }) => {
  await house.login(page, '100001')
  const open = () => top(page).getByRole('button', { name: '个人信息' }).click()
  await open()
  await expect(top(page).getByRole('heading', { name: '管理员' })).toBeVisible()
  const born = (house.calls('getMyDetailInfo')[0].reply as any).object.CARD_NUMBER.slice(6, 14)
  await expect(top(page).locator('dl')).toContainText('生日' + born)
  await page.goBack()
  house.fault('getMyDetailInfo', { drop: true })
  await open()
  await expect(page.getByText('网络连接失败')).toBeVisible()
  await expect(top(page).getByRole('heading', { name: '姓名' })).toBeVisible()
})
