import { expect, test, vi } from 'vitest'

vi.mock('@/areas/crm/http', () => ({}))
vi.mock('@/areas/crm/util', () => ({}))
const { inOrder, peopleOf } = await import('./areas')

const area = (asAreaId: string, asAreaName: string, superAsAreaId = '-') => ({ asAreaId, asAreaName, superAsAreaId })
const areas = [
  area('A11', '晋北', 'A1'),
  area('A2', '西部大区'),
  area('A1', '山西'),
  area('A12', '晋中区域', 'A1'),
  area('B1', '别处', 'B'),
]
const person = (employeeId: string, asAreaId: string) => ({ employeeId, employeeName: '', asAreaId })

test('areas stand below the large one that they belong to, with names of one length', () => {
  expect(inOrder(areas).map(({ asAreaName }) => asAreaName)).toEqual([
    '西部大区　',
    '山西　　　',
    '＞晋北　　',
    '＞晋中区域',
  ])
  expect(inOrder([])).toEqual([])
})

test.each([
  ['A1', ['1', '2']],
  ['A12', ['2']],
  ['A2', []],
  ['', []],
])('the people of area "%s"', (areaId, found) => {
  const people = [person('1', 'A11'), person('2', 'A12'), person('3', 'A1')]
  expect(peopleOf(areaId, areas, people).map(({ employeeId }) => employeeId)).toEqual(found)
})
