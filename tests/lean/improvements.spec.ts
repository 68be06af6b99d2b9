import { choose, setDay } from '../fields'
import { expect, said, test, top } from '../house'
import {
  addMember,
  button,
  confirmMember,
  dialog,
  fill,
  hold,
  menu,
  numberOf,
  photograph,
  pick,
  row,
  tab,
  told,
} from './steps'

test('a proposal has its number at once, its members on the server, and goes up with its pictures in one piece', async ({
  house,
  page,
}) => {
  const upload = '/erp/qozweb/leanhead/saveProposal'
  await house.login(page, '100109')
  house.fault('JYYW_leanheadSequencesID', { status: 500, times: 1 })
  await menu(house, page, '提案上报')
  await expect(row(page, '所属区域')).toContainText('车工工区')
  await expect(row(page, '单据编号')).not.toContainText('TA')

  // Without a number the members would belong to nobody.
  await tab(page, '参与人明细')
  await button(page, '添加人员信息').click()
  await confirmMember(page)
  await expect(said(page)).toHaveText('请输入正确权重')
  await fill(page, '权重', '1.5')
  await confirmMember(page)
  await expect(said(page)).toHaveText('请输入权重数值必须在0-1之间')
  await pick(page, '员工号', '韩铣工')
  await fill(page, '权重', '0.2')
  house.fault('JYYW_insertleanDetail', { lose: true, times: 1 })
  await confirmMember(page)
  await expect(said(page)).toHaveText('请求失败')
  // Corrected though it was taken, it closes its popup, and not the proposal.
  await fill(page, '权重', '0.3')
  await confirmMember(page)
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await expect(top(page)).toContainText('已添加人员信息明细(1)')
  await addMember(page, '陈车工', '0.7')

  // What is missing comes into view, on whichever tab it is.
  await button(page, '提交').click()
  await told(page, '【提案名称】不能为空!')
  await expect(row(page, '单据编号')).toContainText('TA270061')
  await fill(page, '提案名称', '砂轮 & 砂带分色存放')
  await fill(page, '改善前问题点', '常')
  await row(page, '改善前问题点').getByRole('textbox').press('End')
  await page.keyboard.press('Enter')
  await page.keyboard.type('拿错')
  await fill(page, '改善过程及效果', '按粒度分色')
  await photograph(page, '改善前照片', 10)
  await button(page, '提交').click()
  await told(page, '【改善后照片】没有上传!')
  await photograph(page, '改善后照片', 90)
  await button(page, '提交').click()
  await told(page, '【权重之和】不等于1!')
  await addMember(page, '邹班长', '0.1')
  await expect(top(page).getByRole('row', { name: '权重合计' })).toContainText('1')

  // The members that were counted are those that go along.
  let answer = () => {}
  const delay = new Promise<void>(resolve => (answer = resolve))
  house.fault(upload, { refuse: '单据正在维护', delay, times: 1 })
  await button(page, '提交').click()
  await expect.poll(() => house.calls(upload).length).toBe(1)
  await expect(button(page, '添加人员信息')).toBeDisabled()
  answer()
  await told(page, '单据正在维护')
  house.fault(upload, { reply: { returnCode: '0', object: 0 }, times: 1 })
  await button(page, '提交').click()
  await told(page, '图片上传服务器失败,请重新提交')
  // A draft that was taken without an answer isn't told as submitted.
  await tab(page, '基本信息')
  house.fault(upload, { lose: true, times: 1 })
  await button(page, '保存为草稿').click()
  await told(page, '确定要保存为草稿吗，确认？')
  await told(page, '上传失败,请重试')
  house.fault(upload, { lose: true, times: 1 })
  await button(page, '提交').click()
  await told(page, '上传失败,请重试')
  await expect(row(page, '提案名称').getByRole('textbox')).toHaveValue('砂轮 & 砂带分色存放')
  await button(page, '提交').click()
  await told(page, '提交成功')
  await expect(top(page)).toHaveAttribute('data-route', /service-menu/)

  const { raw, data, files } = house.calls(upload).at(-1)!
  expect(raw).toBe(
    'uploadkey_1,uploadkey_2,draftId,auditId,motionName,typeId,beforeImprove,beforeNote,afterImprove,afterNote,' +
      'deptName,workName,id,deptNo,workId,genEmp',
  )
  expect(data).toMatchObject({
    ...{ draftId: '', auditId: '0', motionName: '砂轮 & 砂带分色存放', typeId: '1', id: 'TA270061', genEmp: '100109' },
    beforeNote: '常拿错',
    beforeImprove: '_doc/beforeImprove.jpg',
    deptNo: '10005',
  })
  expect(files.map(({ type }) => type)).toEqual(['image/jpeg', 'image/jpeg'])
  // Refused twice, kept and submitted; what got no answer is not taken again.
  expect(house.calls(upload)).toHaveLength(4)
  expect(house.calls('JYYW_leanheadSequencesID')).toHaveLength(2)
  expect(house.calls('JYYW_insertleanDetail').map(call => call.data.leanId)).toEqual(Array(3).fill('TA270061'))
})

test('without an approval flow a proposal stays a draft, which is opened, changed and saved again, and deleted', async ({
  house,
  page,
}) => {
  await house.login(page, '100124')
  await menu(house, page, '提案上报')
  await expect(row(page, '单据编号')).toContainText('TA')
  await fill(page, '提案名称', '车钥匙挂牌')
  await choose(top(page), '提案类别', '安全改善')
  await fill(page, '改善前问题点', '找钥匙')
  await fill(page, '改善过程及效果', '按车号挂牌')
  await photograph(page, '改善前照片', 10)
  await photograph(page, '改善后照片', 90)
  await tab(page, '参与人明细')
  await addMember(page, '章司机', '1')
  await expect(top(page)).toContainText('明细(1)')
  await tab(page, '基本信息')
  await button(page, '提交').click()
  await told(page, '该工区没有定义扩展审批不能生成审批流程请联系系统管理员')

  const save = async (name: string) => {
    await button(page, name).click()
    await told(page, '确定要保存为草稿吗，确认？')
    await told(page, '保存成功')
  }
  await button(page, '保存为草稿').click()
  await dialog(page).getByRole('button', { name: '取消' }).click()
  await expect(said(page)).toHaveText('您已取消')
  const upload = '/erp/qozweb/leanhead/saveProposal'
  const failToSave = async (words: string) => {
    await button(page, '保存为草稿').click()
    await told(page, '确定要保存为草稿吗，确认？')
    await told(page, words)
  }
  // Where nobody knows what became of it, nobody is told to try again.
  house.fault(upload, { drop: true })
  await failToSave('上传失败,请重试')
  house.fault(upload, {})
  await house.stop()
  await house.restart()
  await failToSave('结果不明，请先查看列表')
  // Corrected after a lost answer, it stays one draft.
  house.fault(upload, { lose: true, times: 1 })
  await failToSave('上传失败,请重试')
  await fill(page, '改善前问题点', '常找钥匙')
  await button(page, '保存为草稿').click()
  await told(page, '确定要保存为草稿吗，确认？')
  await told(page, '保存成功')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls(upload).filter(({ status }) => status === 200)).toHaveLength(1)

  await menu(house, page, '我的草稿')
  const draft = top(page).getByRole('article').filter({ hasText: '车钥匙挂牌' })
  await expect(draft).toContainText('类型: 提案')
  // The categories come after the stored one, and leave it as it is.
  house.fault('JYYW_getLeanType', { delay: 500, times: 1 })
  house.fault('JYYW_leanheadDraftData', { refuse: '单据已锁定', times: 1 })
  await draft.click()
  await expect(top(page)).toContainText('单据已锁定')
  await button(page, '重新加载').click()
  await expect(row(page, '提案名称').getByRole('textbox')).toHaveValue('车钥匙挂牌')
  await expect(row(page, '改善前照片').locator('img')).toHaveJSProperty('naturalWidth', 60)
  await tab(page, '参与人明细')
  await expect(top(page).getByRole('row', { name: '章司机' })).toBeVisible()
  await tab(page, '基本信息')
  await fill(page, '提案名称', '车钥匙按车号挂牌')
  await save('保存草稿')

  const [first, again] = [house.calls(upload)[0], house.calls('/erp/qozweb/leanhead/updateleanHead').at(-1)!]
  expect(first.data.auditId).toBe('2')
  expect(again.files).toEqual([])
  expect(again.data).toMatchObject({ draftId: first.data.id, id: first.data.id, typeId: '3' })
  expect(again.data.beforeImprove).toMatch(/^\/TA\d+-beforeImprove/)

  await hold(page, '车钥匙按车号挂牌')
  await dialog(page).getByRole('button', { name: '取消' }).click()
  await expect(said(page)).toHaveText('用户取消')
  await hold(page, '车钥匙按车号挂牌')
  await told(page, '确定要删除车钥匙按车号挂牌吗?')
  await told(page, '删除成功!')
  await expect(top(page)).toContainText('暂无数据')
  expect(house.calls('JYYW_deleteDraft_GX').map(({ data }) => data.id)).toEqual([first.data.id])
})

test('a filed topic is picked for its report, which brings its category and members along', async ({ house, page }) => {
  await house.login(page, '100109')
  await menu(house, page, '课题备案')
  const filed = await numberOf(page)
  await fill(page, '课题名称', '减少刀片崩刃')
  await tab(page, '小组成员')
  await addMember(page, '韩铣工', '0.4')
  await addMember(page, '邹班长', '0.1')
  await addMember(page, '陈车工', '0.6')
  await hold(page, '邹班长')
  await told(page, '确定要删除邹班长吗?')
  await expect(top(page)).toContainText('明细(2)')
  house.fault('JYYW_leanketiSubmit', { delay: 500, times: 1 })
  await button(page, '提交').dblclick()
  await told(page, '提交成功!')
  const filings = house.calls('JYYW_leanketiSubmit').map(({ data }) => data)
  expect(filings).toEqual([expect.objectContaining({ genEmp: '100109', id: filed, taskId: '11' })])

  await menu(house, page, '课题上报')
  await expect(row(page, '类别')).toContainText('请选择')
  await row(page, '标准教育人').scrollIntoViewIfNeeded()
  await tab(page, '参与人明细')
  await button(page, '添加人员信息').click()
  await expect(said(page)).toHaveText('请先选择课题名称')
  expect(house.calls('JYYW_leanketiUsers')).toEqual([])
  await tab(page, '基本信息')
  await pick(page, '课题名称', '减少刀片崩刃')
  await expect(row(page, '类别')).toContainText('效率提升')
  await pick(page, '组长', '陈车工')
  await expect(button(page, '组长：陈车工(100109)')).toBeVisible()
  await pick(page, '发起人', '邹班长')
  await setDay(top(page), '成立时间', '2026-12-01')
  for (const label of ['II问题描述', 'III暂时措施', 'IV根本原因', 'V永久措施', 'VI效果把握'])
    await top(page).getByLabel(label, { exact: true }).fill(label)
  await photograph(page, '改善前照片', 10)
  await photograph(page, '改善后照片', 90)
  const reported = await numberOf(page)

  // The report has arrived, its members have not: nothing can be changed, and only they follow.
  house.fault('JYYW_leanketiSaveUserList', { refuse: '名单正在使用', times: 1 })
  await button(page, '保存为草稿').click()
  await told(page, '确定要保存为草稿吗，确认？')
  await expect(said(page)).toHaveText('名单正在使用')
  await expect(button(page, '提交')).toBeHidden()
  await expect(top(page).getByRole('textbox')).toHaveCount(0)
  await button(page, '保存为草稿').click()
  await told(page, '保存成功')
  const [first, ...more] = house.calls('/erp/qozweb/leanketi/saveKetirReport')
  expect(more).toEqual([])
  const copies = house.calls('JYYW_leanketiSaveUserList')
  expect(copies).toHaveLength(2)
  expect(copies[1].data).toMatchObject({ newLeanId: reported, id: filed })

  // Opened again, it has its own members.
  await menu(house, page, '我的草稿')
  await top(page).getByRole('article').filter({ hasText: '减少刀片崩刃' }).click()
  await expect(button(page, '组长：陈车工')).toBeVisible()
  await expect(row(page, '类别')).toContainText('效率提升')
  // An answer without a code is no refusal.
  house.fault('/erp/qozweb/leanketi/updateleanProject', { reply: { object: 1 }, times: 1 })
  await button(page, '提交').click()
  await told(page, '提交成功')
  const { beforeImprove, afterImprove, ...kept } = first.data
  const again = house.calls('/erp/qozweb/leanketi/updateleanProject')[0].data
  expect(again).toMatchObject({ ...kept, draftId: reported, auditId: '0' })
  expect([beforeImprove, afterImprove]).not.toContain(again.beforeImprove)
  expect(house.calls('JYYW_leanketiSaveUserList')).toHaveLength(2)
  expect(house.calls('JYYW_leanketiUsers').at(-1)!.data.id).toBe(reported)
})

test('who joined a topic without an answer can join another one too', async ({ house, page }) => {
  await house.login(page, '100109')
  await menu(house, page, '课题上报')
  const joined = top(page).getByRole('cell', { name: '王整改' })
  house.fault('JYYW_insertleanDetail', { lose: true, times: 1 })
  await pick(page, '课题名称', '缩短单件换刀时间')
  await tab(page, '参与人明细')
  await addMember(page, '王整改', '0.1')
  await expect(said(page)).toHaveText('请求失败')
  await button(page, '取消').click()
  await expect(joined).toBeVisible()

  await tab(page, '基本信息')
  await pick(page, '课题名称', '降低缸筒珩磨砂条消耗')
  await tab(page, '参与人明细')
  await expect(joined).toHaveCount(0)
  await addMember(page, '王整改', '0.1')
  await expect(joined).toBeVisible()
})

test('an approver gives points and medals, the last one confirms a topic, and both are done with it', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await house.open(page, '/pages/business/approve/custom/backlog-list')
  const item = (text: string) => top(page).getByRole('article').filter({ hasText: text })
  await item('切削液集中回收').click()
  await expect(row(page, '提案名称')).toContainText('切削液集中回收')
  await expect(top(page).getByRole('textbox')).toHaveCount(0)
  await expect(button(page, '提交')).toHaveCount(0)
  await tab(page, '分数信息')
  house.fault('JYYW_SP_getMedalNum', { reply: { returnCode: '0', object: null }, times: 1 })
  await pick(page, '努力度', '明显改善')
  await expect(row(page, '提案得分')).toContainText('3 金奖章数 0')
  house.fault('JYYW_SP_getMedalNum', { reply: { returnCode: '-1' }, times: 2 })
  await pick(page, '努力度', '有改善')
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('金奖章数获取失败，请重试')
  await pick(page, '努力度', '明显改善')
  await pick(page, '成本', '可全公司推广')
  await expect(row(page, '提案得分')).toContainText('8 金奖章数 1')
  // The medals belong to the total in view, however late they come.
  house.fault('JYYW_SP_getMedalNum', { delay: 800, times: 1 })
  await pick(page, '安全', '有改善')
  house.fault('JYYW_SP_pass', { lose: true, times: 1 })
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('请求失败')
  await button(page, '同意').click()
  await told(page, '审核成功')
  expect(house.calls('JYYW_SP_pass')[0].data).toEqual({
    ...{ auditNote: '', id: 'TA270057', empNo: '100001', level: '30', scoreSum: '10', medal: '2' },
    ...{ cost: '5', person: '0', hours: '0', safe: '2', health: '0', quality: '0', area: '0' },
    ...{ use: '0', original: '0', effort: '3', dataSource: 'dataSource1', companyCode: '100' },
  })
  await expect(item('切削液集中回收')).toHaveCount(0)

  // Nobody decides twice.
  await house.open(page, '/pages/business/service/JYYW/leanhead-detail', {
    type: 'JYTASBSP',
    data: { draftId: 'TA270057' },
  })
  await tab(page, '分数信息')
  await button(page, '同意').click()
  await told(page, '当前账号无审批权限,请联系管理员')
  await page.goBack()

  await item('缸筒吊具').click()
  await tab(page, '分数信息')
  house.fault('JYYW_SP_reject', { refuse: '数据库忙', times: 1 })
  await button(page, '不同意').click()
  await expect(said(page)).toHaveText('数据库忙')
  await button(page, '不同意').click()
  await told(page, '驳回成功')
  expect(house.calls('JYYW_SP_reject')[0].data).toMatchObject({ auditNote: '', id: 'TA270052', empNo: '100001' })

  // Before the last level a topic gets points as well.
  await item('电镀挂具改为快插').click()
  await tab(page, '分数信息')
  await pick(page, '质量', '可全公司推广')
  house.fault('JYYW_SP_okMes', { lose: true, times: 1 })
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('请求失败')
  await button(page, '同意').click()
  await told(page, '审批通过')
  expect(house.calls('JYYW_SP_okMes')[0].data).toMatchObject({
    ...{ id: 'KT270009', empNo: '100001', level: '30', taskId: '11' },
    ...{ cost: '0', quality: '5', scoreSum: '5', medal: '1' },
  })

  await item('降低立柱镀铬返修率').click()
  await tab(page, '确认信息')
  const refused = async (text: string) => {
    await button(page, '同意').click()
    await told(page, text)
  }
  await refused('确认时间不能为空!')
  await setDay(top(page), '确认时间', '2026-12-28')
  await refused('效果记录不能为空!')
  await top(page).getByLabel('效果记录', { exact: true }).fill('返修率 1.8%')
  await refused('结论不能为空!')
  await top(page).getByLabel('结论', { exact: true }).fill('结题')
  await refused('确认者不能为空!')
  await pick(page, '确认者', '管理员')
  await button(page, '不同意').click()
  await told(page, '审批意见不能为空')
  await button(page, '同意').click()
  await told(page, '审批通过')
  await expect(item('降低立柱镀铬返修率')).toHaveCount(0)

  await top(page).getByRole('tab', { name: '已审批' }).click()
  await item('工具柜目视化').click()
  // Its pictures are only inside the group's network.
  await expect(row(page, '改善后照片').locator('img')).toHaveJSProperty('naturalWidth', 480)
  await tab(page, '分数信息')
  await expect(row(page, '提案得分')).toContainText(/[1-9]\d* 金奖章数 [1-9]/)
  await expect(button(page, /同意/)).toHaveCount(0)
})
