import { expect, test } from 'vitest'
import { addressesOf, nextAddress } from './pictures'

test.each([
  ['http://a/x/["1.png","2.png","3.png"]', ['http://a/x/1.png', 'http://a/x/2.png', 'http://a/x/3.png']],
  ['http://a/x/[%22%E5%9B%BE.png%22]', ['http://a/x/图.png']],
  ['http://a/x/[1].png', ['http://a/x/[1].png']],
  ['http://a/x/1.png', ['http://a/x/1.png']],
])('%s stands for %j', (address, addresses) => {
  expect(addressesOf(address)).toEqual(addresses)
})

const [outer, inner] = ['http://out:81/p/', 'http://10.0.0.1/p/']
const rules = [
  { key: 'server2', url: outer, replace: inner },
  { key: 'server1', url: inner, replace: outer },
]

test.each([
  ['outer', outer, [inner]],
  ['inner', inner, [outer, inner]],
  ['other', 'http://else/p/', ['http://else/p/', 'http://else/p/']],
])('a picture of the %s server that never loads is tried elsewhere, and then given up', (_, base, bases) => {
  const marks = new Set<string>()
  const tried: string[] = []
  let address: string | undefined = base + '1.png'
  while ((address = nextAddress(address, marks, rules)) && tried.length < 9) tried.push(address)
  expect(tried).toEqual(bases.map(one => one + '1.png'))
})
