import { beforeEach, expect, test, vi } from 'vitest'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/App', () => ({ getApp: () => ({ getGlobalData: () => ({ userId: '100002' }) }) }))
vi.mock('@/http/request', () => ({ request, bare: (reply: unknown) => reply }))
const { chooseCompany, chooseFactory, chooseType, chooseWorkArea, loadInvoices, loadUnits } =
  await import('./unitLists')
const { makeItem } = await import('./items')

const unit = (deptId: number, deptLevel: string, parentId: number | string, delFlag = 0) => ({
  deptId,
  deptName: `U${deptId}`,
  deptLevel,
  parentId,
  delFlag,
})
const tree = [
  unit(1, '1', 0),
  unit(11, '2', '1', 1),
  unit(12, '2', 1, 1),
  unit(2, '1', 0),
  unit(21, '2', 2),
  unit(121, '3', 12),
  unit(1211, '4', 121),
]
const came = (rows: object[]) => Object.assign(rows, { _state: 1 })
const titles = (choices: { title: string }[]) => choices.map(choice => choice.title)

beforeEach(() => {
  request.mockReset()
})

test('the first company and the last own department are preselected; another company clears them', async () => {
  request.mockResolvedValue(came(tree))
  const item = makeItem({ type: 'selectYHTZ' })
  await loadUnits(item)
  expect(request).toHaveBeenCalledWith('getNewDeptSelectData', {}, { userId: '100002' })
  expect(titles(item.listCompany)).toEqual(['请选择', 'U1', 'U2'])
  expect([item.curCompany.value, item.curFactory.value]).toEqual([1, 12])
  expect(titles(item.listWorkArea)).toEqual(['请选择', 'U121'])
  chooseCompany(item, item.listCompany[2])
  expect([titles(item.listFactory), item.curFactory.value]).toEqual([['请选择', 'U21'], ''])
})

test('a unit chosen anew ends the choices below it', async () => {
  request.mockResolvedValue(came(tree))
  const item = makeItem({ type: 'selectYHTZ' })
  await loadUnits(item)
  const below = () => [item.curWorkArea.value, item.curGroup.value, titles(item.listGroup)]
  const chosen = () => {
    chooseFactory(item, item.listFactory[2])
    chooseWorkArea(item, item.listWorkArea[1])
    item.curGroup = item.listGroup[1]
  }
  chosen()
  expect(below()).toEqual([121, 1211, ['请选择', 'U1211']])
  chooseFactory(item, item.listFactory[1])
  expect(below()).toEqual(['', '', ['请选择']])
  chosen()
  chooseCompany(item, item.listCompany[2])
  expect(below()).toEqual(['', '', ['请选择']])
})

test('without a tree only "请选择" is on offer', async () => {
  request.mockResolvedValue({ code: 500 })
  const item = makeItem({ type: 'selectTZSB' })
  await loadUnits(item)
  expect([titles(item.listCompany), titles(item.listFactory), item.curCompany.value]).toEqual([
    ['请选择'],
    ['请选择'],
    '',
  ])
})

test('the sub-types of a type left meanwhile are dropped', async () => {
  const answers: ((rows: object[]) => void)[] = []
  request.mockImplementation(() => new Promise(resolve => answers.push(resolve)))
  const item = makeItem({ type: 'selectTZSB_type' })
  item.curSubType = { title: '叉车', value: 'c1' }
  const both = [chooseType(item, { title: 'A', value: 'a' }), chooseType(item, { title: 'B', value: 'b' })]
  answers[1](came([{ id: 'b1', certificateTypeName: '起重机' }]))
  answers[0](came([{ id: 'a1', certificateTypeName: '锅炉' }]))
  await Promise.all(both)
  expect(titles(item.listSubType)).toEqual(['请选择', '起重机'])
  expect(item.curSubType.value).toBe('')
})

test("a contract's invoices replace the second item's choices, a failed look-up doesn't", async () => {
  const second = makeItem({ type: 'select', data: [{ title: '旧', value: 0 }] })
  request.mockResolvedValueOnce({ _state: 1, beans: [{ code: 'K1' }] }).mockResolvedValueOnce({ _state: 1, beans: [] })
  await loadInvoices('H1', second)
  expect(titles(second.data)).toEqual(['旧'])
  request
    .mockResolvedValueOnce({ _state: 1, beans: [{ code: 'K1' }] })
    .mockResolvedValueOnce({ _state: 1, beans: [{ code: 7, desc: 'FP7' }] })
  await loadInvoices('H1', second)
  expect(request).toHaveBeenLastCalledWith('eqmcheckGetEqmList', { contractNo: 'H1', customerCode: 'K1' })
  expect(second.current).toEqual({ title: 'FP7', value: 7 })
})
