import { expect, test } from 'vitest'
import { mask } from './log'

const SECRET = 'Geh&eim"1 x'
const encoded = encodeURIComponent(SECRET)
const record = { user: 'li', password: SECRET, deep: [{ crmToken: SECRET, newPwd: SECRET }] }

test.each<[string, unknown]>([
  ['a record', record],
  ['JSON', JSON.stringify(record)],
  ['JSON in JSON', JSON.stringify({ text: JSON.stringify(record) })],
  ['JSON inside a text', '结果：' + JSON.stringify(record)],
  ['escaped JSON inside a text', '结果：' + JSON.stringify(JSON.stringify(record))],
  ['an address', `/pages/x?a=1&password=${encoded}&b=2`],
  ['an address in an address', `/pages/web?url=${encodeURIComponent(`http://h/?token=${encoded}&b=2`)}&c=3`],
  ['twice encoded', encodeURIComponent(encodeURIComponent(`http://h/?token=${encoded}&b=2`))],
  ['a record in an address', `/pages/x?data=${encodeURIComponent(JSON.stringify(record))}`],
  ['a form', `user%5Bpassword%5D=${encoded}&a=1`],
  ['an error', new Error(`login password=${encoded}`)],
])('%s shows no secret', (_, value) => {
  const shown = JSON.stringify(mask(value))
  expect(shown).not.toMatch(/Geh|eim/)
  expect(shown).toContain('***')
})

test('the rest stays readable', () => {
  expect(mask(record)).toEqual({ user: 'li', password: '***', deep: [{ crmToken: '***', newPwd: '***' }] })
  expect(mask(`/pages/x?a=1&password=${encoded}&b=2`)).toBe('/pages/x?a=1&password=***&b=2')
  expect(mask('/pages/web?url=h%3Ftoken%3Da%2526b%26c%3D3&d=4')).toBe('/pages/web?url=h%3Ftoken%3D***%26c%3D3&d=4')
  expect(mask({ code: 500, returnCode: '0', companyCode: '105' })).toEqual({
    code: 500,
    returnCode: '0',
    companyCode: '105',
  })
})

test('verification codes are hidden', () => {
  expect(mask({ phoneNo: '+8613800000002', code: '123456' })).toEqual({ phoneNo: '+8613800000002', code: '***' })
  expect(mask('您的验证码是 123456，请勿告诉他人')).toBe('您的验证码是 ***，请勿告诉他人')
  expect(mask('/pages/x?code=123456')).toBe('/pages/x?code=***')
})
