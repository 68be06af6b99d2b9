import { expect, test, vi } from 'vitest'
import { appConfig } from '@/common/config'
import { fileAddress, fileName, wholeAddress } from './fileAddress'

test.each([
  ['', '/qozweb/get?fileName=a b.pdf', 'http://ours/erp/qozweb/get?fileName=a b.pdf'],
  ['', 'get?id=1', 'http://ours/erp/qozweb/get?id=1'],
  ['', 'http://files/a.pdf', 'http://files/a.pdf'],
  ['http://erp/', '/qozweb/a.pdf', 'http://erp/qozweb/a.pdf'],
  ['http://erp/', '../files/a.pdf', 'http://erp/files/a.pdf'],
  ['http://erp/there/', '/there/files/a.pdf', 'http://erp/there/files/a.pdf'],
  ['http://erp/there/', '/files/a.pdf', 'http://erp/there/files/a.pdf'],
])('in a text of the ERP at "%s" %s means %s', (erp, address, whole) => {
  vi.stubGlobal('location', new URL('http://ours/'))
  appConfig.forwarded = erp ? { [erp]: '/erp/' } : undefined
  expect(wholeAddress(address)).toBe(whole)
})

test.each([
  [
    'blanks and letters beyond ASCII',
    'http://erp/get?fileName=说明 1.pdf',
    'http://erp/get?fileName=%25E8%25AF%25B4%25E6%2598%258E%25201.pdf',
  ],
  ['blanks before the name', 'http://erp/a b?id=1 &fileName=x.pdf', 'http://erp/ab?id=1&fileName=x.pdf'],
  ['a second mark ends the name', 'http://erp/get?fileName=x&fileName=y', 'http://erp/get?fileName=x%2526'],
  ['an address without a name', 'http://erp/files/x.pdf', 'http://erp/files/x.pdf'],
])('the address of a file: %s', (_, url, asked) => {
  expect(fileAddress(url)).toBe(asked)
})

test.each([
  ['http://erp/get?fileName=说明 1.pdf', '说明 1.pdf'],
  ['http://erp/files/%E8%AF%B4%E6%98%8E.pdf?id=1', '说明.pdf'],
  ['http://erp/get?fileName=50%.pdf', '50%.pdf'],
  ['http://erp/', '附件'],
])('the name of %s', (url, name) => {
  expect(fileName(url)).toBe(name)
})
