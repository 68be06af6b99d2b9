/*
 * Deletes a repair order through the demo's own calls and checks that the list of requests being
 * bought is empty afterwards.
 */
import { expect, test } from 'vitest'
import { ListSelector } from '../src/areas/spareParts/requests'
import { makeDemo } from './index'

test('a deleted repair order takes its request for spare parts along', async () => {
  const demo = makeDemo()
  const company = 'dataSource=dataSource1&companyCode=100'
  const ask = async (method: string, path: string, body = '') => {
    const headers = { 'content-type': 'application/x-www-form-urlencoded', 'logged-in-as': '100/100001' }
    const url = `/erp/qozweb/produce/${path}`
    const answer = await demo.answer({ method, url, headers, body: new TextEncoder().encode(body) })
    return JSON.parse(answer.body as string)
  }
  const requests = async () =>
    (await ask('GET', `subscri/repairList?${company}&states=${ListSelector.buying}&employeeNo=105116`)).beans

  // The list has to hold exactly one request: destructuring fails on none, and a second one would
  // still be there at the end.
  const [{ PRODUCT_ID }] = await requests()
  expect(await ask('POST', `repair/delRepairRecord?${company}`, `id=${PRODUCT_ID}`)).toMatchObject({ returnCode: '0' })
  expect(await requests()).toEqual([])
})
