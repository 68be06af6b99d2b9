import { expect, test, vi } from 'vitest'

vi.mock('@/common/config', () => ({ appConfig: { trainResourceUrl: '/files/' } }))
const { chaptersOf, resource } = await import('./course')

const plan = { chapters: [{}, {}, {}] } as any

test.each<[string, object, [progress: number, open: boolean, position: number][]]>([
  [
    'not started',
    { studyChapterNum: 0 },
    [
      [0, true, 0],
      [0, false, 0],
      [0, false, 0],
    ],
  ],
  [
    'in the second chapter',
    { studyState: 1, studyChapterNum: 2, studyProgress: 40, lastPlayProgress: 33 },
    [
      [100, true, 0],
      [40, true, 33],
      [0, false, 0],
    ],
  ],
  [
    'no progress yet',
    { studyState: '1', studyChapterNum: 1, studyProgress: null },
    [
      [0, true, 0],
      [0, false, 0],
      [0, false, 0],
    ],
  ],
  [
    'completed',
    { studyState: 2, studyChapterNum: 3, studyProgress: 40, lastPlayProgress: 33 },
    [
      [100, true, 0],
      [100, true, 0],
      [100, true, 0],
    ],
  ],
])('a plan that is %s', (_, state, chapters) => {
  const found = chaptersOf({ ...plan, ...state })
  expect(found.map(({ progress, open, lastPlayProgress }) => [progress, open, lastPlayProgress])).toEqual(chapters)
})

test.each([
  ['train/第1章#2.mp4', 'train/第1章%232.mp4'],
  ['合格率100%.pdf', '合格率100%25.pdf'],
  ['train/a%20b.pdf', 'train/a%20b.pdf'],
])('the file %s lies at %s', (name, path) => expect(resource(name)).toBe(`/files/${path}`))
