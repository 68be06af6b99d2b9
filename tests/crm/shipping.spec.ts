import { asked, expect, said, test, top } from '../house'
import { card, cards, isAt, line, tab, tap } from '../steps'
import { business, enterAsManager, enterCrm, openEntry, pick, section, written } from './open'

const list = 'pages/crm/business/prodShipping/prodShipping$'

test('a plan keeps its customer and stays one plan when it is changed', async ({ house, page }) => {
  await enterCrm(house, page)
  await openEntry(page, '产品发运计划')
  await expect(cards(page)).toHaveCount(2)
  await tap(page, '新增')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择一个客户')
  // A branch whose name begins alike is found first.
  await pick(page, '客户名称', '云岭', '云岭煤业集团有限责任公司')
  house.fault(`${business}addShippings`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  // The server has the plan; what is corrected now doesn't make another one.
  await top(page).getByLabel('收货单位').fill('机电科')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await isAt(page, list)
  await expect(cards(page)).toHaveCount(3)
  const added = house.calls(`${business}addShippings`).at(-1)!.data
  expect(added).toEqual({
    compId: '901',
    createDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    createEmpId: '125104',
    createEmpName: '魏销售',
    crmDeptId: '12502',
    customerId: 'C501',
    customerName: '云岭煤业集团有限责任公司',
    deleteFlag: '0',
    receivingUnit: '',
    arrsta: '',
    bracketNo: '',
    contacts: '',
    shippingReq: '',
    salesEmpId: '125104',
    reserveId: expect.stringMatching(/.{30}/),
  })

  // It is filled before any look-up, and saved without one.
  await cards(page).first().click()
  await expect(section(page, '产品信息')).toContainText('暂无数据')
  house.fault(`${business}findCustomerList`, { refuse: '服务维护中', times: 1 })
  await tap(page, '编辑详情')
  await expect(top(page).getByRole('button', { name: '客户名称：云岭煤业集团有限责任公司' })).toBeVisible()
  await top(page).getByLabel('到站').fill('云岭 & 西站#2')
  await top(page).getByLabel('发运要求').fill('先发支架\n100%加盖篷布')
  house.fault(`${business}modifyShippings`, { delay: 300, times: 1 })
  await top(page).getByRole('button', { name: '确定' }).dblclick()
  await expect(said(page)).toHaveText('保存成功')
  await isAt(page, list)
  await expect(cards(page)).toHaveCount(3)
  const changes = house.calls(`${business}modifyShippings`).map(({ data }) => data)
  expect(changes).toEqual([
    {
      ...added,
      reserveId: undefined,
      arrsta: '云岭 & 西站#2',
      shippingReq: '先发支架\n100%加盖篷布',
      shippingZid: expect.any(String),
      updateEmpId: '125104',
      updateDate: added.createDate,
    },
  ])

  // The page below has what was saved, so nothing gets lost when it is changed once more.
  const refused = { reply: { code: '000001', message: '发运服务维护中', data: null }, times: 1 }
  house.fault(`${business}findShippingZList`, refused)
  await page.goBack()
  await expect(top(page)).toContainText('内容可能不是最新的：发运服务维护中')
  await tap(page, '重新加载')
  await expect(line(page, '到站')).toHaveText('云岭 & 西站#2')
  await tap(page, '编辑详情')
  await expect(top(page).getByLabel('发运要求')).toHaveValue('先发支架\n100%加盖篷布')

  // Where the server tells only a customer's name, that one is taken and not the branch.
  const prodShippingInfo = { shippingZid: '3100', cusName: '云岭煤业集团有限责任公司', customerId: null }
  await house.open(page, '/pages/crm/business/prodShipping/prodShippingAdd', { addType: 1, prodShippingInfo })
  // Until the customer is found the form asks for one.
  await expect(async () => {
    await tap(page, '确定')
    await expect(said(page)).toHaveText('保存成功', { timeout: 1000 })
  }).toPass()
  expect(house.calls(`${business}modifyShippings`).at(-1)!.data.customerId).toBe('C501')
})

test('a product is deleted after a question; its form says that it can’t be saved', async ({ house, page }) => {
  await enterCrm(house, page)
  await openEntry(page, '产品发运计划')
  await cards(page).last().click()
  const products = section(page, '产品信息').getByRole('listitem')
  await expect(products).toHaveText(['液压支架 × 40', '端头支架 × 6', '× 2'])
  await tap(page, '新增产品信息')
  const calls = house.demo.journal.length
  for (const [label, message] of [
    ['产品名称', '请填写产品名称'],
    ['规格型号', '请填写产品规格'],
    ['发运数量', '请填写产品数量'],
    ['运输方式', '请填写运输方式'],
    ['', '暂不支持在手机上保存产品信息'],
  ]) {
    await tap(page, '确定')
    await expect(said(page)).toHaveText(message)
    if (label) await top(page).getByLabel(label).fill('1')
  }
  expect(house.demo.journal).toHaveLength(calls)
  await tap(page, '取消')

  await products.nth(1).click()
  await expect(line(page, '运输方式')).toHaveText('汽运')
  await tap(page, '删 除')
  await asked(page).getByRole('button', { name: '取消' }).click()
  expect(house.calls(`${business}delShippingFs`)).toHaveLength(0)
  house.fault(`${business}delShippingFs`, { reply: { code: '000001', message: '产品已发运' }, times: 1 })
  for (const answer of ['产品已发运', '删除成功']) {
    await tap(page, '删 除')
    await expect(asked(page)).toContainText('确定删除吗？')
    await asked(page).getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(answer)
  }
  await isAt(page, list)
  expect(written(house, 'delShippingFs')).toEqual({
    compId: '100',
    shippingFid: expect.any(String),
    updateNameId: '125104',
    updateName: '魏销售',
  })
  await page.goBack()
  await expect(products).toHaveText(['液压支架 × 40', '× 2'])
})

test('a plan that was rejected comes back to its salesperson', async ({ house, page, phoneOf }) => {
  await enterAsManager(house, page)
  await openEntry(page, '产品发运计划审批')
  await expect(cards(page)).toHaveCount(4)
  expect(house.calls('/crm/api/message-service/findMessageList').at(-1)!.data).toMatchObject({
    messageFlag: '0',
    orderType: 'fyjh01',
    queryCode: '90',
    receiveEmpId: '125108',
  })
  await card(page, '魏销售').first().click()
  await expect(line(page, '是否处理')).toHaveText('未处理')
  await expect(line(page, '客户名称')).toHaveText('禾丰矿业')
  const id = await line(page, '单据ID').innerText()
  await section(page, '产品信息').getByRole('listitem').first().click()
  await expect(line(page, '产品名称')).toHaveText('液压支架')
  await page.goBack()
  house.fault(`${business}approvalShippings`, { reply: { code: '000001', message: '计划已撤回' }, times: 1 })
  await tap(page, '审批不通过')
  await expect(said(page)).toHaveText('审批失败：计划已撤回')
  await tap(page, '审批不通过')
  await expect(said(page)).toHaveText('审批不通过')
  await expect(cards(page)).toHaveCount(3)
  expect(written(house, 'approvalShippings')).toEqual({
    approveFlag: '01',
    compId: '100',
    empId: '125108',
    messageId: `M${id}`,
    nodeId: `FY${id}`,
    orderId: id,
    remark: '不批准',
  })

  const salesperson = await phoneOf('125104', '供销公司')
  await house.enterCrm(salesperson)
  await house.open(salesperson, '/pages/crm/business/prodShipping/prodShipping', { status: 3 })
  await expect(tab(salesperson, '审批不通过')).toHaveAttribute('aria-selected', 'true')
  await expect(card(salesperson, '禾丰矿业')).toBeVisible()

  await tab(page, '已审批').click()
  const answered = cards(page).filter({ hasText: '魏销售' }).first()
  await answered.click()
  await expect(line(page, '单据ID')).toHaveText(id)
  await expect(line(page, '更新消息')).toHaveText('不批准')
  await expect(top(page).getByRole('button', { name: /^审批/ })).toHaveText(['审批回退'])
  await tap(page, '审批回退')
  await expect(said(page)).toHaveText('回退成功')
  expect(house.calls(`${business}backShippings`).at(-1)!.data).toMatchObject({
    approveFlag: '0',
    compId: '901',
    remark: '退审',
    messageId: `M${id}`,
  })
  await expect(cards(page)).toHaveCount(4)
})
