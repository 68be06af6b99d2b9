import type { Page } from '@playwright/test'
import { choose, setDay } from '../fields'
import { asked, expect, findLine, said, test, top } from '../house'
import { addPhotos, picture, thumbnails } from '../steps'

const press = (page: Page, name: string | RegExp) =>
  top(page).getByRole('button', { name, exact: true }).first().click()
const field = (page: Page, name: string) => top(page).getByRole('textbox', { name, exact: true })
const NOT_YET = '功能升级中'

const lastYear = `${new Date().getFullYear() - 1}-01-01`
/** All that was sold since then. */
async function lookBack(page: Page) {
  await press(page, '筛选')
  await setDay(top(page), '开始时间', lastYear)
  await press(page, '确认')
}

test('loans for bids show what came back; nothing is taken for saved', async ({ house, page }) => {
  await house.login(page, '125104', { company: '供销公司' })
  await house.open(page, '/pages/business/service/XSGL/bidcon')
  const view = top(page)
  const loan = view.getByRole('article').nth(1)
  // The filter as it stands narrows nothing.
  await expect(view.getByRole('article')).toHaveCount(30)
  await press(page, '筛选')
  await press(page, '确认')
  await expect.poll(() => house.calls('getBidConList').length).toBe(2)
  await expect(view.getByRole('article')).toHaveCount(30)
  await loan.getByRole('button', { name: /款单号/ }).click()
  await expect(field(page, '中标服务费')).toBeEnabled()
  await loan.getByLabel('中标', { exact: true }).check()
  await loan.getByLabel('中标', { exact: true }).uncheck()
  await expect(field(page, '中标服务费')).toBeDisabled()
  await loan.getByRole('button', { name: '保存' }).click()
  await expect(said(page)).toHaveText(NOT_YET)
  await loan.getByRole('button', { name: '回款明细' }).click()

  const total = view.getByText('合计回款金额')
  const lines = view.getByRole('article')
  await expect(lines).toHaveCount(20)
  await expect(total).toHaveText('合计回款金额50000')
  await lines.last().scrollIntoViewIfNeeded()
  await page.mouse.wheel(0, 5000)
  await expect(lines).toHaveCount(25)

  await press(page, '新增')
  await press(page, '添加')
  await expect(said(page)).toHaveText('回款金额必须大于0')
  await field(page, '回款金额').fill('')
  await press(page, '添加')
  await expect(said(page)).toHaveText('请输入回款金额')
  await field(page, '回款金额').fill('12.9')
  await press(page, '添加')
  await expect(total).toHaveText('合计回款金额50012.9')
  await lines.nth(1).getByRole('button').click()
  await lines.nth(1).getByRole('button', { name: '删除' }).click()
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(total).toHaveText('合计回款金额48012.9')
  await expect(lines).toHaveCount(25)
  await press(page, '保存')
  await expect(said(page)).toHaveText(NOT_YET)
  const writes = house.demo.journal.filter(({ url }) => /workorder\/(update|insert)/.test(url))
  expect(writes).toEqual([])
})

test('an application for a bid bond knows the account of the borrower only', async ({ house, page }) => {
  await house.login(page, '125104', { company: '供销公司' })
  await house.open(page, '/pages/business/service/jiekuan/jiekuan')
  await expect(top(page).getByText(`${NOT_YET}，暂不能保存`)).toBeInViewport()
  await press(page, '保存')
  await expect(asked(page)).toContainText('借款额度不能为空或者0')
  await asked(page).getByRole('button').click()
  house.fault('personloanGetPersonInfo', { reply: { returnCode: '-1' }, times: 1 })
  await choose(top(page), '付款类型', '付给给借款人')
  await expect(said(page)).toHaveText('请求失败')
  await choose(top(page), '付款类型', '付给给借款人')
  await expect(field(page, '银行账号')).toHaveValue('622202170212510488')
  const bank = top(page).getByRole('button', { name: /^银行类型：/ })
  await expect(bank).toHaveText('工商银行')
  await choose(top(page), '付款类型', '付给单位')
  for (const name of ['往来单位', '开户行', '银行账号', '开户市']) await expect(field(page, name)).toHaveValue('')
  await expect(bank).toHaveText('请选择')

  // The borrower's account comes when the loan already goes to a company.
  let answer = () => {}
  house.fault('personloanGetPersonInfo', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await choose(top(page), '付款类型', '付给给借款人')
  await expect(top(page).getByRole('status')).toBeVisible()
  answer()
  await expect(field(page, '银行账号')).toHaveValue('622202170212510488')

  await field(page, '借款金额').fill('300000')
  await choose(top(page), '结算方式', '电汇')
  await field(page, '客户名(合同)').fill('禾丰矿业')
  await press(page, '保存')
  await expect(asked(page)).toContainText('测试系统可以额度为0:200000元！')
  await asked(page).getByRole('button').click()
  await expect(said(page)).toHaveText(NOT_YET)
  await expect(top(page).getByRole('status')).toHaveCount(0)
  expect(house.calls('personloanInsertPersonLoan')).toEqual([])
  // What the log holds of a call begins with its name.
  expect(house.console.join('\n')).toContain('[personloanGetCanLoanMoney]')
  expect(house.console.join('\n')).not.toMatch(/personloanGetPersonInfo|6222021702/)
})

test('contracts of another period are listed', async ({ house, page }) => {
  await house.login(page, '125104', { company: '供销公司' })
  await house.open(page, '/pages/business/service/saleContract/saleContract')
  const rows = top(page).locator('tbody.rows tr')
  await lookBack(page)
  await expect(rows.filter({ hasText: 'HT26035' })).toBeVisible()
  expect(house.calls('salecontractgetList').at(-1)!.data).toMatchObject({
    startDate: lastYear,
    contractCreateuser: '125104',
    limit: '10',
  })
  await rows.first().click()
  await expect(top(page).getByRole('checkbox', { checked: true })).toHaveCount(1)
  await rows.first().click()
  await expect(top(page).getByRole('checkbox', { checked: true })).toHaveCount(0)
  await press(page, '提交审批')
  await expect(said(page)).toHaveText(NOT_YET)
})

test('the day when goods were set to work is missed, then saved', async ({ house, page }) => {
  await house.login(page, '125104', { company: '供销公司' })
  house.fault('eqmcheckGetInfo1', { drop: true })
  await house.open(page, '/pages/business/my/dateinput')
  await expect(top(page)).toContainText('加载失败')
  house.fault('eqmcheckGetInfo1', {})
  await findLine(page)
  await expect(top(page).getByRole('article').first()).toBeVisible()
  await lookBack(page)
  const record = top(page).getByRole('article').nth(1)
  await record.getByRole('button', { name: /详情/ }).click()
  const save = record.getByRole('button', { name: '保存' })
  const refused = async (text: string) => {
    await save.click()
    await expect(asked(page)).toContainText(text)
    await asked(page).getByRole('button').click()
  }
  await record.getByLabel('确认').check()
  await refused('到矿验收合格日期不能为空!')
  await setDay(top(page), '到矿验收合格日期', '2026-12-30')
  await refused('到矿验收数量不能为空!')
  await record.getByLabel('到矿验收数量').fill('1.5')
  await refused('安装调试日期不能为空!')
  await setDay(top(page), '安装调试日期', '2026-12-31')
  await refused('到矿验收数量必须是正整数!')
  await record.getByLabel('到矿验收数量').fill('5')
  house.fault('eqmcheckUpdateDate', { refuse: '单据已结算', times: 1 })
  await save.click()
  await expect(said(page)).toHaveText('单据已结算')
  await save.click()
  await expect(said(page)).toHaveText('到矿/调试日期维护成功')
  expect(house.calls('eqmcheckUpdateDate').at(-1)!.data).toEqual({
    checkDate: '2026-12-30',
    entryPerson: '125104',
    checkNum: '5',
    debugDate: '2026-12-31',
    invoiceNo: 'TS10',
    queRen: '1',
  })
})

test('an invoice gets its posting date and its own scans', async ({ house, page }) => {
  await house.login(page, '125104', { company: '供销公司' })
  await house.open(page, '/pages/business/my/eqmcheck')
  const view = top(page)
  const find = async (contract: string, invoice: string) => {
    await press(page, '筛选')
    await press(page, /^合同号/)
    const dialog = view.getByRole('dialog').last()
    await dialog.getByRole('textbox').fill(contract)
    await dialog.getByRole('button', { name: '查询' }).click()
    await dialog.getByText(contract, { exact: true }).click()
    await dialog.getByRole('button', { name: /确/ }).click()
    await choose(view, '发票号', invoice)
    await press(page, '确认')
    await view.getByRole('button', { name: /详情/ }).first().click()
  }
  await find('HT26014', '04128621')
  await setDay(view, '发票挂账日期', '2026-12-28')
  const upload = '/erp/qozweb/app/affixUploadInfo/uploadAttachments'
  house.fault(upload, { refuse: '附件服务器忙', times: 1 })
  await addPhotos(page, [picture(10), picture(90)])
  await expect(said(page)).toHaveText('上传成功')
  await press(page, '保存')
  await expect(said(page)).toHaveText('第2张照片上传失败，请点击重试')
  expect(house.calls('eqmcheckUpdateInvoice')).toEqual([])
  await view.getByText('点击重试').click()
  await expect(view.getByRole('status')).toHaveCount(0)
  await press(page, '删除照片1')
  await press(page, '确定')
  await expect(thumbnails(page)).toHaveCount(1)
  await press(page, '保存')
  await expect(said(page)).toHaveText('保存成功')
  expect(house.calls('eqmcheckUpdateInvoice').map(({ data }) => data)).toEqual([
    { entryPerson: '125104', gzDate: '2026-12-28', invoiceNo: '04128621' },
  ])

  await find('HT26014', '04128620')
  await expect(thumbnails(page)).toHaveCount(0)
  await find('HT26014', '04128621')
  await expect(thumbnails(page)).toHaveCount(1)
  const uploads = house.calls(upload).filter(({ reply }) => (reply as any).returnCode === '0')
  expect(uploads.map(({ data, url }) => [data.billNo, data.userId, url.includes('?')])).toEqual([
    ['04128621', '125104', false],
    ['04128621', '125104', false],
  ])
})
