import type { Page } from '@playwright/test'
import { asked, expect, said, test, top } from '../house'
import { button, card, tab } from '../steps'
import { FIRST, openEntry } from './open'

const film = (page: Page) => top(page).locator('video')
const second = (page: Page) => film(page).evaluate((video: HTMLVideoElement) => Math.floor(video.currentTime))
const isPaused = (page: Page) => film(page).evaluate((video: HTMLVideoElement) => video.paused)
const seek = (page: Page, to: number) =>
  film(page).evaluate(
    (video: HTMLVideoElement, to) =>
      new Promise<void>(done => {
        video.addEventListener('timeupdate', () => done(), { once: true })
        video.currentTime = to
      }),
    to,
  )
const chapter = (page: Page, name: string) => top(page).getByRole('listitem').filter({ hasText: name })
const LONGEST = 90_000

test('a film goes on where its viewer left off, as long as somebody watches', async ({ house, page }) => {
  // The question comes as late as it can.
  await page.addInitScript('Math.random = () => 0.99')
  await page.clock.install()
  await house.login(page)
  house.fault('train_myTrain_types', { refuse: '系统维护中', times: 1 })
  await openEntry(house, page, FIRST, '我的培训')
  await expect(said(page)).toHaveText('系统维护中')
  await expect(top(page).getByText('10个任务')).toBeVisible()
  await button(page, '筛选').click()
  // The types are asked for once more.
  await button(page, '培训类型：全部').click()
  await page.getByRole('option', { name: '入厂教育' }).click()
  await button(page, '培训分类：全部').click()
  await page.getByRole('option', { name: '必修' }).click()
  await button(page, '确认').click()
  await expect(top(page).getByText('1个任务')).toBeVisible()
  expect(house.calls('train_myTrain_list').at(-1)!.data).toMatchObject({ isCompulsory: '1', pageNum: '1' })

  await card(page, '新员工入厂安全培训').click()
  await button(page, '保存进度').click()
  await expect(said(page)).toHaveText('请先播放视频')
  expect(house.calls('train_myTrain_edit')).toEqual([])
  await button(page, '立即学习').click()
  await expect.poll(() => isPaused(page)).toBe(false)
  await seek(page, 40)
  await page.clock.runFor(LONGEST)
  await expect(asked(page)).toContainText('请在6秒内点击按钮以确认您的培训状态')
  await asked(page).getByRole('button').click()
  await expect(said(page)).toHaveText('保存成功')
  const saved = house.calls('train_myTrain_edit').at(-1)!.data
  expect(Number(saved.lastPlayProgress)).toBeGreaterThanOrEqual(40)
  expect(await isPaused(page)).toBe(false)
  // Nobody is asked while the film waits for the line.
  await film(page).dispatchEvent('waiting')
  await page.clock.runFor(LONGEST)
  await expect(asked(page)).toBeHidden()
  await film(page).dispatchEvent('playing')

  await page.goBack()
  await expect(card(page, '新员工入厂安全培训')).toContainText('已学习')
  await card(page, '新员工入厂安全培训').click()
  await button(page, '立即学习').click()
  // It really plays again.
  await expect.poll(() => second(page)).toBeGreaterThan(Number(saved.lastPlayProgress))

  // Nobody answers.
  await page.clock.runFor(LONGEST + 6000)
  await expect
    .poll(() => house.calls('train_myTrain_edit').at(-1)!.data)
    .toMatchObject({
      lastPlayProgress: '0',
      studyProgress: '0',
    })
  await expect.poll(() => isPaused(page)).toBe(true)
  expect(await second(page)).toBe(0)
  const calls = house.calls('train_myTrain_edit').length
  await asked(page).getByRole('button').click()
  await page.clock.runFor(LONGEST)
  await expect(asked(page)).toBeHidden()
  expect(house.calls('train_myTrain_edit')).toHaveLength(calls)
  expect(house.console.filter(text => text.includes('TypeError'))).toEqual([])
})

test('chapters open one after another, and the server hears of each end', async ({ house, page }) => {
  await house.login(page)
  await openEntry(house, page, FIRST, '我的培训')
  await card(page, '新员工入厂安全培训').click()
  await tab(page, '章节').click()
  await chapter(page, '灭火器的使用').getByRole('button').click()
  await chapter(page, '入厂安全须知').getByRole('button').click()
  await expect.poll(() => isPaused(page)).toBe(false)
  expect(house.calls('train_myTrain_startStudy').map(({ data }) => data.studyChapterNum)).toEqual(['1'])

  // An end that got no answer or was refused is reported again before the next chapter begins, but doesn't hold it up for ever.
  house.fault('train_myTrain_finish', { lose: true, times: 1 })
  await seek(page, 94)
  await expect(said(page)).toHaveText('网络连接失败')
  await expect(chapter(page, '入厂安全须知')).toContainText('当前进度:100%')
  house.fault('train_myTrain_finish', { refuse: '系统维护中', times: 2 })
  await chapter(page, '员工安全手册').getByRole('button').click()
  await expect(page.locator('.canvasWrapper')).toBeVisible()
  await expect(said(page)).toHaveText('系统维护中')
  await page.goBack()

  expect(house.calls('train_myTrain_startStudy')).toHaveLength(2)
  // The next film has a position of its own, and none before it plays.
  house.fault('/ehs1/profile/train/extinguisher.webm', { status: 500 })
  await chapter(page, '灭火器的使用').getByRole('button').click()
  await expect(top(page).getByText('视频加载失败，请点击重试')).toBeVisible()
  expect(house.calls('train_myTrain_finish')).toHaveLength(3)
  await button(page, '保存进度').click()
  await expect(said(page)).toHaveText('请先播放视频')
  expect(house.calls('train_myTrain_edit')).toEqual([])
  house.fault('/ehs1/profile/train/extinguisher.webm', {})
  await button(page, '播放').click()
  await expect.poll(() => isPaused(page)).toBe(false)
  await seek(page, 3)
  await button(page, '保存进度').click()
  await expect(said(page)).toHaveText('保存成功')
  expect(Number(house.calls('train_myTrain_edit').at(-1)!.data.lastPlayProgress)).toBeLessThan(8)

  await page.goBack()
  await card(page, '新员工入厂安全培训').click()
  await tab(page, '章节').click()
  await expect(chapter(page, '入厂安全须知')).toContainText('100%')
  await expect(chapter(page, '员工安全手册')).toContainText('100%')
  await expect(chapter(page, '应急疏散要点')).toContainText('当前进度:0%')
  await chapter(page, '应急疏散要点').getByRole('button').click()
  expect(house.calls('train_myTrain_startStudy').map(({ data }) => data.studyChapterNum)).toEqual(['1', '2', '3'])
})

test('a chapter of sound holds up none of those after it', async ({ house, page }) => {
  await house.login(page)
  await openEntry(house, page, FIRST, '我的培训')
  await card(page, '机加工设备操作规程').click()
  await tab(page, '章节').click()
  const rules = chapter(page, '车床安全操作规程')
  // What didn't open isn't studied.
  house.fault('/ehs1/profile/train/lathe.pdf', { reply: {}, times: 1 })
  await rules.getByRole('button').click()
  await expect(page.getByText('文档没有打开')).toBeVisible()
  await page.goBack()
  await expect(rules).toContainText('当前进度:0%')
  await rules.getByRole('button').click()
  await expect(page.locator('.canvasWrapper')).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(rules).toContainText('当前进度:100%')
  await chapter(page, '劳保用品检查').getByRole('button').click()
  await chapter(page, '班前安全广播').getByRole('button').click()
  await chapter(page, '劳保用品检查').getByRole('button').click()
  await expect(page.locator('.canvasWrapper')).toBeVisible()
  expect(house.calls('train_myTrain_startStudy').map(({ data }) => data.studyChapterNum)).toEqual(['1', '1', '2', '3'])
})
