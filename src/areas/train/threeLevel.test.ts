import { expect, test, vi } from 'vitest'

vi.mock('@/common/config', () => ({ appConfig: { ehsBaseUrl: '/ehs2-ux/' } }))
vi.mock('@/common/util', () => ({}))
vi.mock('@/platform/images', () => ({
  // What isn't a picture has no size.
  imageInfo: async (file: Blob) => {
    if (!file.type.startsWith('image/')) throw new Error('no picture')
  },
  toDataUrl: async (file: Blob) => `data:image/png;base64,${await file.text()}`,
}))
const download = vi.hoisted(() => vi.fn())
vi.mock('@/platform/transfer', () => ({ download }))
const { may, photosToSend, storedPhotos, toResult } = await import('./threeLevel')

const ended = { isEnd: 1 }
const passedOn = { chargeDeptId3: '1050301' }
test.each<[number, string, object | undefined, string]>([
  [1, '1', {}, 'add rename save close'],
  [1, '2', {}, 'add save'],
  [1, '3', {}, 'add save'],
  [2, '2', passedOn, 'add rename save close'],
  [2, '3', {}, 'add rename save close'],
  [2, '1', passedOn, ''],
  [2, '1', {}, 'save'],
  [3, '1', passedOn, 'save'],
  [3, '2', {}, 'save'],
  [1, '1', ended, ''],
  [2, '3', ended, ''],
  [3, '1', ended, ''],
])('level %i of type %s, %j: %s', (level, type, trainee, rights) => {
  const all = ['add', 'rename', 'save', 'close'] as const
  expect(all.filter(right => may(right, String(level), type, trainee)).join(' ')).toBe(rights)
})

test('results', () => {
  expect([1, '1', 0, '0', '', null, undefined].map(toResult)).toEqual([
    '合格',
    '合格',
    '不合格',
    '不合格',
    '未考试',
    '未考试',
    '未考试',
  ])
})

test('stored photos lie on the server in use; only the first "\\" is one of their folders', () => {
  expect(storedPhotos('a\\b\\c.jpg,,d#1.jpg')).toEqual([
    '/ehs2-ux/profile/threelevel/a/b\\c.jpg',
    '/ehs2-ux/profile/threelevel/d%231.jpg',
  ])
  expect(storedPhotos(null)).toEqual([])
})

test.each([
  ['a missing photo', 404, 'image/png'],
  ['an error page', 200, 'text/html'],
])('nothing is sent with %s among the photos', async (_, status, type) => {
  download.mockResolvedValueOnce({ status: 200, file: new Blob(['old'], { type: 'image/png' }) })
  expect(await photosToSend(['/ehs1/a.png', 'data:image/png;base64,new'])).toBe('old,new')
  download.mockResolvedValueOnce({ status, file: new Blob(['x'], { type }) })
  await expect(photosToSend(['data:image/png;base64,new', '/ehs1/a.png'])).rejects.toThrow('照片加载失败')
})
