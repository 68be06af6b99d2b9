import { expect, test, vi } from 'vitest'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/http/request', () => ({ request }))
const { useVehicles } = await import('./useVehicles')

test('cars that come at the second try only are found by everybody who waits for them', async () => {
  const beans = [{ carNo: '晋A10086', carType: '商务车' }]
  request.mockResolvedValueOnce({ _state: 0 }).mockResolvedValue({ _state: 1, returnCode: '0', beans })
  const { list, find } = useVehicles()
  const found = await Promise.all([find(''), find('商务')])
  expect(found.map(cars => cars?.length)).toEqual([1, 1])
  // Also while somebody has them loaded anew.
  list.again()
  expect(await find('商务')).toHaveLength(1)
})
