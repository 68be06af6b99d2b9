import { expect, it, vi } from 'vitest'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))
const { secure, storage } = await import('@/platform/storage')
const { dropMenus, forgetLogin } = await import('./remembered')

it.each([
  ['stay for the same user', () => dropMenus('100002'), 1],
  ['go when somebody else logs in', () => dropMenus('100003'), 0],
  ['go with a logout', forgetLogin, 0],
])('the CRM’s lists %s', (_, happens, left) => {
  secure.set('qozerp_saveGlobalData', { userId: '100002' })
  storage.set('crmProjectList', [{ projectName: '云岭一矿' }])
  happens()
  expect(storage.get('crmProjectList') ?? []).toHaveLength(left)
})

it('a logout leaves no password on the phone', () => {
  secure.set('qozerp_saveGlobalData', {
    userId: '100002',
    password: 'p',
    user: { employeeNo: '100002', password: 'p' },
  })
  forgetLogin()
  expect(secure.get('qozerp_saveGlobalData')).toEqual({ userId: '100002', user: { employeeNo: '100002' } })
})
