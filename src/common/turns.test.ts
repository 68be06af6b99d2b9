import { expect, test } from 'vitest'
import { withoutTurns } from './turns'

test.each([
  ['合同\u202efdp.exe', '合同fdp.exe'],
  ['\u2066100.00\u2069', '100.00'],
  ['{"name":"a\\u202Eb\\n\\u2067"}', '{"name":"ab\\n"}'],
  ['{"path":"c:\\\\u202e"}', '{"path":"c:\\\\u202e"}'],
  ['a&#8238;b&#x202e;c&#x0002069d', 'abcd'],
  ['&#8230;\u200f', '&#8230;\u200f'],
])('%j reads %j', (text, shown) => expect(withoutTurns(text)).toBe(shown))
