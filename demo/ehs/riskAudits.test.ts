/*
 * Sends requests to a demo server and follows one new risk point through both of its approvals. In
 * each round a stranger is refused, the right auditor is accepted and the same decision is refused
 * when repeated. The rounds depend on each other, as the second auditor has nothing to decide
 * before the first has passed it.
 */
import { expect, test } from 'vitest'
import { makeDemo } from '../index'

test('a new risk point is known when the department and the safety officer have passed it', async () => {
  const demo = makeDemo()
  const ask = async (method: string, path: string, data?: object, by = '') => {
    const headers = {
      'content-type': `application/${data ? 'json' : 'x-www-form-urlencoded'}; charset=utf-8`,
      'logged-in-as': `100/${by}`,
    }
    // Without data the encoder gets undefined and returns an empty body.
    const body = new TextEncoder().encode(data && JSON.stringify(data))
    const answer = await demo.answer({ method, url: `/ehs1/app/ehs/ehsRisk/${path}`, headers, body })
    return JSON.parse(String(answer.body))
  }
  const known = async () => (await ask('POST', 'list', { approvalStatus: 1, riskName: '23号车床' })).total
  const waiting = async (approvalUser: string) => (await ask('POST', 'list', { approvalUser })).total

  // The number is what still waits for the auditor afterwards: of three new risk points the first
  // has two left, the second had just this one.
  for (const [auditor, left] of [
    ['100104', 2],
    ['100101', 0],
  ] as const) {
    // Read anew in each round, because the open step is the last in the log and its id changes.
    const { ehsApprovalLogs } = await ask('GET', 'selectApprovalLogByRiskId/FX1901')
    const decision = {
      ...{ riskId: 'FX1901', id: ehsApprovalLogs.at(-1).id, approvalResult: '通过', remark: '' },
      realityApproval: auditor,
    }
    const decide = (by: string) => ask('POST', 'approvalRisk', decision, by)
    expect(await decide('100110')).toMatchObject({ code: 500 })
    expect(await known()).toBe(0)
    expect(await decide(auditor)).toMatchObject({ code: 0 })
    expect(await decide(auditor)).toMatchObject({ code: 500 })
    expect(await waiting(auditor)).toBe(left)
  }
  expect(await known()).toBe(1)
})
