import { beforeEach, expect, it, vi } from 'vitest'

const post = vi.fn(async (...[url]: [url: string, body: object]) => ({ code: '000000', data: [{ url }] }))
vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))
vi.mock('@/areas/crm/http', async load => ({ ...(await load<object>()), http: { post } }))

const { secure, storage } = await import('@/platform/storage')
const { isHaveAuth, store } = await import('.')
const login = (userId: string) => secure.set('crmToken', { userId, compId: '901', crmToken: 't', expiresIn: Infinity })

beforeEach(() => {
  store.forget()
  post.mockReset().mockImplementation(async url => ({ code: '000000', data: [{ url }] }))
  for (const level of ['info', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  login('u1')
})

it('fetches a list once for each user and keeps it in storage', async () => {
  await Promise.all([store.getCrmDepartmentList(), store.getCrmDepartmentList()])
  expect(await store.getCrmDepartmentList()).toEqual(storage.get('departmentList'))
  expect(post).toHaveBeenCalledTimes(1)
  store.forget()
  expect(storage.get('departmentList')).toBeUndefined()
  await store.getCrmDepartmentList()
  expect(post).toHaveBeenCalledTimes(2)
})

it('keeps the latest answer, and none for a user who has left', async () => {
  const answers: ((projects: string[]) => void)[] = []
  post.mockImplementation(
    () => new Promise(done => answers.push(projects => done({ code: '000000', data: projects } as any))),
  )
  const first = store.getCrmProjectList()
  const second = store.getCrmProjectList('anew')
  answers[1](['old', 'saved'])
  answers[0](['old'])
  await Promise.all([first, second])
  expect(await store.getCrmProjectList()).toEqual(['old', 'saved'])

  const late = store.getSaleAreaList()
  store.forget()
  answers[2](['theirs'])
  await late
  expect([storage.get('saleAreaList'), store.state.saleAreaList]).toEqual([undefined, []])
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
  store.forget()
  expect(isHaveAuth('311')).toBe(false)
})

it('changes nothing when the CRM sends no list', async () => {
  post.mockResolvedValueOnce({ code: '000001', data: undefined } as any)
  storage.set('saleAreaList', ['before'])
  await expect(store.getSaleAreaList()).rejects.toBeDefined()
  expect(storage.get('saleAreaList')).toEqual(['before'])
})
