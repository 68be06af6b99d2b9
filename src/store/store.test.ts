import { beforeEach, expect, it, vi } from 'vitest'

const post = vi.fn(async (...[url]: [url: string, body: object]) => ({ code: '000000', data: [{ url }] }))
vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))
vi.mock('@/areas/crm/http', async load => ({ ...(await load<object>()), http: { post } }))

const { secure, storage } = await import('@/platform/storage')
const { isHaveAuth, store } = await import('.')
const login = (userId: string) => secure.set('crmToken', { userId, compId: '901', crmToken: 't', expiresIn: Infinity })

beforeEach(() => {
  post.mockClear()
  for (const level of ['info', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  login('u1')
})

it('fetches a list once for each user and keeps it in storage', async () => {
  await store.getCrmDepartmentList()
  expect(await store.getCrmDepartmentList()).toEqual(storage.get('departmentList'))
  expect(post).toHaveBeenCalledTimes(1)
  login('u2')
  await store.getCrmDepartmentList()
  expect(post).toHaveBeenCalledTimes(2)
})

it('keeps each base dictionary under its own key', async () => {
  await store.getFiledBaseConfig('allempid')
  await store.getFiledBaseConfig('alldept')
  expect(post.mock.calls.map(([, body]) => body)).toEqual([
    { compId: '100', fileKey: 'allempid' },
    { compId: '100', fileKey: 'alldept' },
  ])
  expect(storage.get('fieldBaseConfigalldept')).toHaveLength(1)
})

it('asks for permissions only with a CRM login, and forgets them with it', async () => {
  post.mockResolvedValueOnce({ code: '000000', data: [{ menuId: '311' }] } as any)
  await store.getCrmPermissionList()
  expect([isHaveAuth('311'), isHaveAuth('312')]).toEqual([true, false])

  secure.remove('crmToken')
  expect(await store.getCrmPermissionLists()).toBeUndefined()
  expect(post).toHaveBeenCalledTimes(1)
  expect(isHaveAuth('311')).toBe(false)
})

it('changes nothing when the CRM sends no list', async () => {
  post.mockResolvedValueOnce({ code: '000001', data: undefined } as any)
  storage.set('saleAreaList', ['before'])
  await expect(store.getSaleAreaList()).rejects.toBeDefined()
  expect(storage.get('saleAreaList')).toEqual(['before'])
})
