import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { appConfig } from '@/common/config'
import { sources } from '../approval/sources'
import { callable, readCode } from './scannedCode'

beforeAll(() => {
  vi.stubGlobal('location', new URL('https://app.example/'))
  appConfig.hrTrainingSite = 'http://train.example:8081'
  appConfig.forwarded = {
    'http://erp.example:80/': '/erp/',
    'http://ehs.example/': '/ehs1/',
    'https://pc.example/login/': '/others/0/',
  }
})
afterAll(() => vi.unstubAllGlobals())

test.each([
  ['http://oa.example/x?loginkey=a1&loginkey2=b2=c', { kind: 'OA', loginkey: 'b2' }],
  ['http://oa.example/loginkey/x?a=1', { kind: 'ERP', address: 'http://oa.example/loginkey/x?a=1' }],
  ['http://train.example:8081/c?id=1', { kind: 'HR', address: 'http://train.example:8081/c?id=1' }],
  ['http://train.example:8082/', { kind: 'ERP', address: 'http://train.example:8082/' }],
  ['http://train.example:8081@evil.example/', { kind: 'ERP', address: 'http://train.example:8081@evil.example/' }],
  ['hello', { kind: 'ERP', address: 'hello' }],
])('%s is read', (text, login) => expect(readCode(text)).toEqual(login))

test.each([
  ['http://erp.example/qozweb/login?k=1', true],
  ['HTTP://ERP.example/qozweb/login', true],
  ['http://erp.example/qozweb/door/updateDoorInfo?id=1', false],
  ['http://erp.example/qozweb//x/../door/%75pdateDoorInfo.json;a=1', false],
  ['http://erp.example/qozweb/door/%2575pdateDoorInfo', false],
  ['http://erp.example/qozweb/door/updateDoorInfo.json/x', false],
  ['http://erp.example/qozweb/pxmOcr/invoiceOcr', false],
  ['http://erp.example/qozweb/bapuMes/scanned', true],
  ['https://app.example/erp/qozweb/login', true],
  ['https://pc.example/login/k', true],
  ['https://pc.example/login/../delete', false],
  ['https://app.example/erp/../ehs1/delete', false],
  ['https://app.example/ehs1/delete', false],
  ['http://ehs.example/delete', false],
  ['http://erp.example.evil.example/', false],
  ['http://erp.example@evil.example/', false],
  ['javascript:alert(1)', false],
  ['/erp/qozweb/delete', false],
  ['hello', false],
])('%s may be called: %s', (text, may) => expect(!!callable(text)).toBe(may))

test('no approval of an outside system can be scanned', () => {
  const paths = Object.values(sources).flatMap(({ list, address, batch }) =>
    [list, address, batch?.url].filter(Boolean),
  )
  expect(paths.length).toBeGreaterThan(9)
  for (const path of paths) expect(callable(`http://erp.example/qozweb/${path}.do`)).toBeUndefined()
})
