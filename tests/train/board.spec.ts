import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { addPhotos, button, card, openButton, picture, sentPhotos, tab, thumbnails } from '../steps'
import { FIRST, SECOND } from './open'

const groups = [
  { group: FIRST, company: '集团公司', unit: '机加工厂', readers: ['王整改', '赵验收'], numbers: ['100102', '100103'] },
  {
    group: SECOND,
    company: '液压电控',
    unit: '液压分厂',
    readers: ['杨整改', '朱验收'],
    numbers: ['105102', '105103'],
  },
] as const

for (const [at, { group, company, unit, readers, numbers }] of groups.entries())
  test(`a message with photos is pushed to colleagues, read and deleted: ${group}`, async ({
    house,
    page,
    phoneOf,
  }) => {
    const server = (['ehs1', 'ehs2'] as const)[at]
    // The administrator belongs to the second server's company, the employee to the first one's.
    await house.login(page, at ? '100001' : '100002')
    await openButton(house, page, group, '留言板信息')
    await tab(page, '我的留言').click()
    await button(page, '添加留言').click()
    await button(page, '添加').click()
    await expect(said(page)).toHaveText('请填写标题')
    const title = '周五 50% 停电 & 检修'
    await top(page).getByPlaceholder('请输入留言标题').fill(title)
    await top(page).getByPlaceholder('请输入留言内容：').fill('下午两点到四点\n请提前关机')
    await button(page, '添加').click()
    await expect(said(page)).toHaveText('请添加图片')
    const photos = [picture(10), picture(90), picture(170)]
    await addPhotos(page, photos)
    await expect(thumbnails(page)).toHaveCount(3)
    house.fault('LYB_addMessage', { lose: true, times: 1 })
    await button(page, '添加').click()
    await expect(said(page)).toHaveText('网络连接失败')
    await button(page, '添加').click()
    await expect(card(page, title)).toHaveCount(1)
    const [{ data }] = house.calls('LYB_addMessage')
    expect(data).toMatchObject({ biaoti: title, anonymous: '', imgName: '', leavingMessage: sentPhotos(photos) })

    await card(page, title).getByRole('button', { name: '推送' }).click()
    await button(page, '推送').click()
    await expect(said(page)).toHaveText('推送人不能位空')
    await choose(page, '部门', unit)
    await button(page, /^推送人：/).click()
    for (const name of readers) await top(page).getByRole('checkbox', { name }).click()
    await button(page, '确认').click()
    await expect(button(page, `推送人：${readers.join('  ')}  `)).toBeVisible()
    await button(page, '推送').click()
    await expect(said(page)).toHaveText('推送成功')
    expect(house.calls('LYB_pushMessage').at(-1)!.data.Jid).toBe(`${numbers.join()},`)

    const reader = await phoneOf(numbers[0], company)
    await openButton(house, reader, group, '留言板信息')
    await expect(card(reader, title)).toContainText('未读')
    await card(reader, title).click()
    await expect(thumbnails(reader)).toHaveCount(3)
    await reader.goBack()
    await tab(reader, '留言板').click()
    await expect(card(reader, title)).toContainText('已读')

    await card(page, title).click()
    await expect(top(page).getByText(`已推送:${readers.join()}`)).toBeVisible()
    await page.goBack()
    house.fault('LYB_removeMessage', { refuse: '系统维护中', times: 1 })
    for (const answer of ['系统维护中', undefined]) {
      await card(page, title).getByRole('button', { name: '删除' }).click()
      await top(page).getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
      if (answer) await expect(said(page)).toHaveText(answer)
    }
    await expect(card(page, title)).toBeHidden()
    await tab(reader, '留言板').click()
    await expect(card(reader, title)).toBeHidden()

    const calls = house.demo.journal.filter(({ names }) => names.some(name => name.startsWith('LYB_')))
    expect(new Set(calls.map(call => call.server))).toEqual(new Set([server]))
  })
