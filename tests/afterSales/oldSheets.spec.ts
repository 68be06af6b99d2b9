import { expect, said, test, top } from '../house'
import { addPhotos, openButton, picture, thumbnails } from '../steps'

test('a processing sheet gets its result, an old feedback and two pictures; its list keeps its filter', async ({
  house,
  page,
}) => {
  const cards = top(page).getByRole('article')
  const button = (name: string) => top(page).getByRole('button', { name, exact: true })
  const result = top(page).getByLabel('处理结果')
  const search = async (field: string, text: string) => {
    await button('筛选').click()
    await top(page).getByPlaceholder(field).fill(text)
    await button('确认').click()
  }
  const upload = '/erp/qozweb/app/ExceptionInfo/doUpload'

  await house.login(page, '100131')
  await openButton(house, page, '售后服务', '旧单维护')
  await expect(cards).toHaveCount(10)
  expect(house.calls('SHGL_JDWH_getData')[0].data).toMatchObject({ pageNumber: '1', empNo: '100131' })
  await search('请输入执行部门', '装配')
  await expect(cards).toHaveCount(8)
  const billNo = /CD26\d+-2/.exec(await cards.first().innerText())![0]
  await cards.first().getByRole('button', { name: '修改' }).click()
  await expect(top(page)).toContainText(billNo)
  await expect(top(page)).toContainText('曹装配')
  await result.fill('缸底重新焊接，探伤合格。')

  await button('搜索').click()
  const asked = house.calls('SHGL_JDWH_getData').length
  await expect(cards.first()).toContainText('客户名称')
  const transNo = /CD26\d+/.exec(await cards.last().innerText())![0]
  await search('请输入传递单号', transNo)
  await expect(cards).toHaveCount(1)
  expect(house.calls('SHGL_JDWH_getData')).toHaveLength(asked)
  await cards.first().click()
  await expect(top(page)).toHaveAttribute('data-route', /update-feedback/)
  await expect(top(page)).toContainText(transNo)
  await expect(top(page)).toContainText('曹装配')
  await expect(result).toHaveValue('缸底重新焊接，探伤合格。')

  await addPhotos(page, [picture(10), picture(90)])
  await expect(thumbnails(page)).toHaveCount(2)
  house.fault('SHGL_JDWH_submit', { refuse: '反馈单已锁定', times: 1 })
  await button('提交').click()
  await expect(said(page)).toHaveText('反馈单已锁定')
  expect(house.calls(upload)).toEqual([])
  house.fault(upload, { status: 500, times: 1 })
  await button('提交').click()
  await expect(said(page)).toHaveText('上传失败~')
  // The server has both pictures, though its answer is lost: the next try doesn't bring them again.
  house.fault(upload, { lose: true, times: 1 })
  await button('提交').click()
  await expect.poll(() => house.calls(upload).length).toBe(2)
  await expect(said(page)).toHaveText('上传失败~')
  await addPhotos(page, [picture(50)])
  await expect(thumbnails(page)).toHaveCount(3)
  house.fault('SHGL_JDWH_submit', { delay: 400, times: 1 })
  await button('提交').dblclick()
  await expect(top(page)).toHaveAttribute('data-route', /afterSale-list-page/)
  expect(house.calls('SHGL_JDWH_submit')).toHaveLength(4)
  const sent = house.calls('SHGL_JDWH_submit').at(-1)!.data
  expect(sent).toMatchObject({ billNo, resultProcess: '缸底重新焊接，探伤合格。', empName: '曹装配' })
  expect(sent.eid).toBeTruthy()
  expect(house.calls(upload).at(-1)!.data).toMatchObject({ eid: transNo })
  expect(house.calls(upload).map(({ files }) => files.length)).toEqual([2, 2])
  await expect(cards).toHaveCount(8)
  expect(house.calls('SHGL_JDWH_getData').at(-1)!.data).toMatchObject({ deptName: '装配', pageNumber: '1' })

  house.fault('SHGL_cylb_getDetailByTransNo', { reply: { returnCode: '-1' }, times: 1 })
  await cards.filter({ hasText: billNo }).getByRole('button', { name: '详情' }).click()
  await expect(said(page)).toHaveText('加载数据失败')
  await top(page).getByRole('button', { name: '重新加载' }).click()
  for (const text of ['异常质量信息处理反馈单', transNo, '缸底重新焊接，探伤合格。'])
    await expect(top(page)).toContainText(text)
})
