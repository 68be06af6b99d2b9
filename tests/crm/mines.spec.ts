import { choose, setDay } from '../fields'
import { asked, expect, said, test, top } from '../house'
import { cards, isAt, line, tap } from '../steps'
import { business, enter, section, written } from './open'

const minePage = 'pages/crm/business/servDoc/coalDetail'

test('a face is added to a mine, offered to its repair requests, changed and deleted', async ({ house, page }) => {
  await enter(house, page, '100141', '终端客户服务档案')
  await expect(cards(page).last()).toContainText('未知区域')
  expect(house.calls(`${business}findCrmCustomerCoalmineAreaList`).at(-1)!.data).toEqual({
    coalmineName: '',
    compId: '901',
    employeeId: '100141',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 100,
  })
  const search = top(page).getByPlaceholder('煤矿名称')
  await search.fill('云岭一')
  await search.press('Enter')
  await expect(cards(page)).toHaveText('云岭一矿晋北区域')
  await cards(page).click()
  const faces = section(page, '工作面列表').getByRole('listitem')
  await expect(faces).toHaveCount(2)
  await tap(page, '新增工作面列表')
  for (const [label, message] of [
    ['工作面编号', '请填写工作面编号'],
    ['工作面名称', '请填写工作面名称'],
  ]) {
    await tap(page, '确定')
    await expect(said(page)).toHaveText(message)
    await top(page).getByLabel(label).fill('3105 & 100%#')
  }
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择服务档案')
  await choose(page, '服务档案', '云岭一矿二期支架服务')
  await choose(page, '支架型号', 'ZT9000/25/50D')
  await top(page).getByRole('textbox', { name: '支架型号' }).fill('ZT9000/25/50D改')
  await top(page).getByLabel('长度(米)', { exact: true }).fill('12.5米')
  await top(page).getByLabel('采高(米)').fill('4.20')
  await setDay(page, '试采时间', '2026-11-05')
  house.fault(`${business}addBatchCrmAsCoalmineWorkfield`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  // The CRM has the face; what is corrected now changes neither it nor another one.
  await top(page).getByLabel('硬度').fill('3')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls(`${business}modifyBatchCrmAsCoalmineWorkfield`)).toEqual([])
  await isAt(page, minePage)
  await expect(faces).toHaveCount(3)
  const added = written(house, 'addBatchCrmAsCoalmineWorkfield')
  expect(added).toMatchObject({
    workfieldCode: '3105 & 100%#',
    asServiceId: 'S102',
    bracketModel: 'ZT9000/25/50D改',
    miningLong: 12.5,
    miningHeight: '4.20',
    cutNumAvg: null,
    testExploitTime: '2026-11-05',
    descentTime: '',
    compId: '100',
    createEmpid: '100141',
    createEmpname: '苏工程',
  })

  const warrantyInfo = { warrantyBillId: '1', cdeptCode: added.coalmineId, bracketType: 'ZY' }
  await house.open(page, '/pages/crm/business/warranty/warrantyEdit', { addType: 1, warrantyInfo })
  await choose(page, '工作面', '3105 & 100%#')
  await page.goBack()

  await faces.filter({ hasText: '3105' }).click()
  await expect(line(page, '长度')).toHaveText('12.5米')
  await expect(line(page, '日产量')).toHaveText('')
  // The service archives don't come: the face keeps its own.
  house.fault(`${business}findCrmAsServiceDocAppList`, { refuse: '服务维护中', times: 1 })
  await tap(page, '编辑')
  await expect(said(page)).toHaveText('服务维护中')
  await expect(top(page).getByRole('button', { name: '服务档案：云岭一矿二期支架服务' })).toBeVisible()
  await expect(top(page).getByLabel('采煤机', { exact: true })).toHaveValue('采煤机')
  await top(page).getByLabel('工作面名称').fill('3105工作面')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('保存成功')
  const changed = written(house, 'modifyBatchCrmAsCoalmineWorkfield')
  const { createEmpid, createEmpname, ...kept } = added
  expect([createEmpid, createEmpname]).toEqual(['100141', '苏工程'])
  expect(changed).toEqual({
    ...kept,
    workfieldName: '3105工作面',
    miningMachine: '采煤机',
    scraperMachine: '刮板机',
    compId: '901',
    workfieldId: expect.any(String),
    updateEmpid: '100141',
  })

  await faces.filter({ hasText: '3105工作面' }).click()
  await tap(page, '删除')
  await asked(page).getByRole('button', { name: '取消' }).click()
  expect(house.calls(`${business}delLogicBatchCrmAsWorkfield`)).toHaveLength(0)
  house.fault(`${business}delLogicBatchCrmAsWorkfield`, {
    reply: { code: '000001', message: '工作面已报修' },
    times: 1,
  })
  for (const answer of ['工作面已报修', '删除成功']) {
    await tap(page, '删除')
    await expect(asked(page)).toContainText('确定删除吗？')
    await asked(page).getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(answer)
  }
  expect(written(house, 'delLogicBatchCrmAsWorkfield')).toEqual({ workfieldId: changed.workfieldId })
  await isAt(page, minePage)
  await expect(faces).toHaveCount(2)

  // A long name is cut.
  const { coalmineId } = added
  await house.open(page, `/${minePage}`, { coalmineId, coalmineName: '云岭煤业长河矿区北川第三煤矿' })
  await expect(top(page).getByRole('heading', { name: '云岭煤业长河矿区北川第三', exact: true })).toBeVisible()

  // A face whose service archive isn't among the mine's needs another.
  const workFieldInfo = { ...changed, asServiceId: 'S999' }
  await house.open(page, '/pages/crm/business/servDoc/workFieldAdd', { addType: 1, workFieldInfo })
  await expect(async () => {
    await tap(page, '确定')
    await expect(said(page)).toHaveText('请选择服务档案', { timeout: 1000 })
  }).toPass()
})

test('corrected dates of a device leave all else as it was', async ({ house, page }) => {
  const devices = `${business}findCrmAsDevicedocAppList` as const
  await enter(house, page, '100141', '终端客户服务档案')
  await cards(page).first().click()
  await section(page, '设备档案列表').getByRole('listitem').first().click()
  const before = (house.calls(devices).at(-1)!.reply as any).data[0]
  const device = structuredClone(before)
  await expect(line(page, '设备分类2')).toHaveText('中部支架')
  await tap(page, '编辑基本信息')
  await setDay(page, '质保到期时间', '2027-03-05')
  house.fault(`${business}modifyCrmAsDevicedoc`, { refuse: '服务维护中', times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('服务维护中')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('保存成功')
  await isAt(page, minePage)
  const day = (field: string) => device[field].slice(0, 10)
  const dates = {
    levelFaDate: day('levelFaDate'),
    putintoDate: day('putintoDate'),
    lastPutintoDate: day('lastPutintoDate'),
    expireDate: '2027-03-05',
  }
  expect(house.calls(`${business}modifyCrmAsDevicedoc`).at(-1)!.data).toEqual({
    asDevicedocId: device.asDevicedocId,
    compId: '901',
    ...dates,
  })
  await expect(section(page, '设备档案列表')).toBeVisible()
  expect((house.calls(devices).at(-1)!.reply as any).data[0]).toEqual({ ...device, ...dates })
  await page.goBack()
  await expect(line(page, '质保到期时间')).toHaveText('2027-03-05')
})

test('a service archive is saved with every field of its form', async ({ house, page }) => {
  await enter(house, page, '100141', '终端客户服务档案')
  await cards(page).first().click()
  const services = section(page, '服务档案列表').getByRole('listitem')
  await services.first().click()
  await expect(line(page, '类型')).toHaveText('新购')
  const mine = house.calls(`${business}findCrmAsServiceDocAppList`).at(-1)!
  const [servDocInfo] = (mine.reply as any).data
  await house.open(page, '/pages/crm/business/servDoc/servDocAdd', { addType: 1, servDocInfo })
  await top(page).getByLabel('售后负责人').fill('潘工程')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('保存成功')
  expect(written(house, 'modifyBatchCrmAsServiceDoc')).toEqual({
    asServiceId: 'S101',
    customerId: 'C501',
    coalmineId: mine.data.coalmineId,
    contractNo: 'HT26000',
    serviceNo: 'FW260001',
    serviceName: '云岭一矿首套支架服务',
    projectNo: servDocInfo.projectNo,
    asWorkName: '澜栖公司',
    asEmployeeName: '潘工程',
    asType: '01',
    updateEmpid: '100141',
    updateDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  })

  // A new one chooses its customer, and with it among that customer's contracts and projects.
  const { coalmineId, coalmineName } = servDocInfo
  await house.open(page, '/pages/crm/business/servDoc/servDocAdd', { addType: 0, coalmineId, coalmineName })
  await top(page)
    .getByRole('button', { name: /^客户名称：/ })
    .click()
  await top(page).getByRole('searchbox').fill('禾丰')
  await top(page)
    .getByRole('option', { name: /^禾丰矿业/ })
    .click()
  await expect(top(page).getByRole('button', { name: /^合同号：HT/ })).toBeVisible()
  await choose(page, '项目号', /^禾丰煤矿乳化液泵站/)
  await top(page).getByLabel('服务档案编号').fill('FW269999')
  await tap(page, '确定')
  await expect(services).toHaveText([/^FW269999/, 'FW260001', 'FW260002'])
  expect(written(house, 'addBatchCrmAsServiceDoc')).toMatchObject({
    customerId: 'C503',
    coalmineId,
    asType: '01',
    createEmpName: '苏工程',
  })
})
