import '../server/zone'
import { afterEach, expect, test, vi } from 'vitest'
import { makeDemo } from './index'
import type { Demo } from './kit'

afterEach(() => void vi.useRealTimers())
const at = (...moment: [number, number, number, number, number]) => vi.setSystemTime(new Date(...moment))

async function ask(demo: Demo, method: string, url: string, data = '') {
  const headers = { 'content-type': 'application/x-www-form-urlencoded' }
  const answer = await demo.answer({ method, url, headers, body: new TextEncoder().encode(data) })
  return String(answer.body)
}

const company = '?dataSource=dataSource1&companyCode=100'
test.each([
  ['dangers', '/ehs1/app/ehsHiddenTroubleAccount/troubleList', 'principalId=100101&status=6', /"findTime":"(.+?)"/g],
  ['orders of the mines', `/erp/qozweb/app/warrantyBill/getList${company}`, 'limit=99', /"addTime":"(.+?)"/g],
])('just after midnight nothing has happened later: %s', async (_, url, data, times) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  at(2030, 4, 31, 0, 1)
  const found = [...(await ask(makeDemo(), 'POST', url, data)).matchAll(times)].map(([, time]) => time)
  expect(found.length).toBeGreaterThan(1)
  expect(found.filter(time => time > '2030-05-31 00:01:00')).toEqual([])
})

test('an exam is open until the end of its month', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  at(2030, 4, 31, 23, 59)
  const demo = makeDemo()
  const begin = () => ask(demo, 'GET', '/train/app/teQuestion/list?epId=fire')
  expect(await begin()).toContain('灭火')
  at(2030, 5, 1, 0, 0)
  expect(await begin()).toContain('考试已结束')
})
