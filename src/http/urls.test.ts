import { expect, test } from 'vitest'
import { endpoint, endpointTemplates } from './urls'

test('every call has a method, a path and a type that servers know', () => {
  for (const { name, method, url, contentType } of endpointTemplates())
    expect([name, method, url, contentType]).toEqual([
      name,
      expect.stringMatching(/^(GET|POST)$/),
      expect.stringMatching(/^(\/?([\w.]+|{\w*}))+\/?(\?[\w=&{}-]+)?$/),
      expect.stringMatching(/^application\/(json|x-www-form-urlencoded)\b/),
    ])
})

test('calls of one address name their caller by the same field', () => {
  const all = endpointTemplates().map(({ url, by }) => ({ path: url.replace(/^\/|\?.*/g, ''), by }))
  for (const { path, by } of all) expect([path, all.find(one => one.path === path)!.by]).toEqual([path, by])
})

test.each<[string, unknown, string, string]>([
  ['get_height_ListToBeVoided', '100001', 'ehsBaseUrl', 'app/highRiskRecord/ListToBeVoided/100001'],
  ['selectDeptUser', 12, 'ehsBaseUrl', 'app/highRiskRecord/selectDeptUser/12'],
  ['gwzy_queryManagerUser', { type: '2', id: 3 }, 'ehsBaseUrl', 'app/ehsHiddenTroubleAccount/queryUserDept/3'],
  ['gwzy_queryManagerUser', { type: 1, id: 3 }, 'ehsBaseUrl', 'app/ehsHiddenTroubleAccount/queryUser/3'],
  ['getIntegrationUrl', { type: 'HRCCSQ', userId: 7 }, 'baseUrl', 'bapuAppTravel/getHRCCSQUrl?toUserId=7'],
  ['getIntegrationUrl', { type: 'YKTPT', userId: 7 }, 'baseUrl', 'bapuYktTerrace/getYktPTUrl?empNo=7'],
  ['WB_notice_detail', { infoId: 'a&b' }, 'baseUrl', 'product/notice/getById?id=a%26b'],
  ['LYB_getList', {}, 'ehsBaseUrl_qoz', 'app/ehs/ehsAppLiuyan/list'],
  [
    'ehsInspectionLogRefuse',
    { userId: 1, auditId: 2, rejectCause: '缺/少?\n见\\附件' },
    'ehsBaseUrl',
    'app/ehs/ehsInspectionLog/refuse/1/2/%E7%BC%BA%2F%E5%B0%91%3F%20%E8%A7%81%20%E9%99%84%E4%BB%B6',
  ],
])('%s with %j', (name, options, root, url) => {
  expect(endpoint(name, options)).toMatchObject({ root, url })
})

test('calls whose address the caller gives', () => {
  expect(endpoint('CUSTOM', { url: 'http://a/b' })).toMatchObject({ method: 'GET', url: 'http://a/b', company: true })
  expect(endpoint('CUSTOM', { url: 'b', method: 'POST', notCompany: true })).toMatchObject({
    method: 'POST',
    company: false,
  })
})

test.each(['toString', 'nothing'])('no endpoint is called %s', name => {
  expect(endpoint(name)).toBeUndefined()
})
