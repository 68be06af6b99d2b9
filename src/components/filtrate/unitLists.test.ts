import { beforeEach, expect, test, vi } from 'vitest'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/App', () => ({ getApp: () => ({ getGlobalData: () => ({ userId: '100002' }) }) }))
vi.mock('@/http/request', () => ({ request, bare: (reply: unknown) => reply }))
const { chooseCompany, chooseFactory, chooseType, chooseWorkArea, loadInvoices, loadMissing, loadUnits } =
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

test('without a tree only "请选择" is on offer, until it comes', async () => {
  request.mockResolvedValue({ code: 500 })
  const item = makeItem({ type: 'selectTZSB' })
  await loadUnits(item)
  expect([titles(item.listCompany), titles(item.listFactory), item.curCompany.value]).toEqual([
    ['请选择'],
    ['请选择'],
    '',
  ])
  request.mockResolvedValue(came(tree))
  const second = loadUnits(item)
  await loadUnits(item)
  chooseCompany(item, item.listCompany[2])
  await second
  expect(item.curCompany.value).toBe(2)
  request.mockClear()
  loadMissing([item])
  expect(request).not.toHaveBeenCalled()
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

test('the choices are the invoices of the contract picked last, and never those of one before', async () => {
  const first = [{ title: '请选择', value: '' }]
  const second = makeItem({ type: 'select', data: first })
  const item = makeItem({ type: 'selectHTH_KH' })
  const pick = (code: string) => {
    item.data = { code }
    return loadInvoices(item, second, first)
  }
  request.mockImplementation(async (name: string, { contractNo }: { contractNo: string }) => {
    if (name === 'eqmcheckGetRizhi') return { _state: 1, beans: [{ code: 'K' + contractNo }] }
    return { _state: 1, beans: contractNo === 'H3' ? [] : [{ code: contractNo, desc: 'FP-' + contractNo }] }
  })
  await Promise.all([pick('H1'), pick('H2')])
  expect(request).toHaveBeenLastCalledWith('eqmcheckGetEqmList', { contractNo: 'H2', customerCode: 'KH2' })
  expect(titles(second.data)).toEqual(['FP-H2'])
  second.current = second.data[0]
  await pick('H3')
  expect([titles(second.data), second.current]).toEqual([['请选择'], undefined])
})
