import { beforeEach, expect, test, vi } from 'vitest'

const toast = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ remark: toast }))
vi.mock('@/platform/pages', () => ({
  onReachBottom: vi.fn(),
  rowsMoved: vi.fn(),
  onSeen: vi.fn(),
  usePage: () => ({ entry: {}, remark: toast }),
}))
const { pagedList } = await import('./usePagedList')
const { usePagedTabs } = await import('./usePagedTabs')
const { changeCount } = await import('@/platform/actions')

beforeEach(() => toast.mockClear())

const numbers = (from: number, count: number) => Array.from({ length: count }, (_, at) => from + at)
/** Answers the pages of a list of the given length; remembers what was asked. */
const pages = (total: number, limit = 10) => {
  const asked: number[] = []
  return {
    asked,
    load: async (page: number) => {
      asked.push(page)
      const from = (page - 1) * limit
      return {
        total,
        bean: { totalPages: Math.ceil(total / limit) },
        rows: numbers(from, Math.max(0, Math.min(limit, total - from))),
      }
    },
    rows: (reply: { rows: number[] }) => reply.rows,
  }
}

test.each<[string, any, number, number[]]>([
  ['a short page ends it', 'short page', 12, [1, 2]],
  ['full pages ask once more', 'short page', 20, [1, 2, 3]],
  ['only an empty page ends it', 'empty page', 12, [1, 2, 3]],
  ['the pages are counted', 'counted pages', 20, [1, 2]],
  ['the rows are counted', 'counted rows', 20, [1, 2]],
  ['the reply tells', (reply: any, loaded: number) => loaded >= reply.total, 20, [1, 2]],
])('%s', async (_, end, total, asked) => {
  const server = pages(total)
  const list = pagedList({ ...server, end })
  await list.reload()
  for (let reach = 0; reach < 4; reach++) await list.more()
  expect(server.asked).toEqual(asked)
  expect(list.rows).toEqual(numbers(0, total))
  expect(toast).toHaveBeenCalledWith('没有更多了')
})

test.each([
  ['goes on to the next one with rows', 3, ['b'], 4],
  ['ends a list that never brings any', 1000, [], 21],
])('a page that brings nothing though there is more %s', async (_, comes, later, asked) => {
  const load = vi.fn(async (page: number) => (page === 1 ? ['a'] : page === comes + 1 ? ['b'] : []))
  const list = pagedList<string>({ load, rows: reply => reply, end: (_, loaded) => loaded === 2 })
  await list.reload()
  await list.more()
  expect(list).toMatchObject({ rows: ['a', ...later], ended: true, busy: false, failed: false })
  expect(load).toHaveBeenCalledTimes(asked)
})

test('one reply is shown in parts', async () => {
  const server = pages(45, 100)
  const list = pagedList({ ...server, end: 'one reply' })
  await list.reload()
  const shown = [list.rows.length]
  for (let reach = 0; reach < 3; reach++) {
    await list.more()
    shown.push(list.rows.length)
  }
  expect(shown).toEqual([20, 40, 45, 45])
  expect(server.asked).toEqual([1])
  expect(toast).toHaveBeenCalledExactlyOnceWith('没有更多了')
})

test('an empty list has nothing to say about its end', async () => {
  const list = pagedList({ ...pages(0), end: 'short page' })
  await list.reload()
  await list.more()
  expect(toast).not.toHaveBeenCalled()
})

test('a failed page keeps the rows and can be asked for again', async () => {
  const server = pages(15)
  let broken = false
  const list = pagedList<number>({
    load: async page => (broken ? { returnMessage: '服务器忙' } : server.load(page)),
    rows: reply => reply.rows,
    end: 'short page',
  })
  await list.reload()
  broken = true
  await list.more()
  expect([list.rows.length, list.failed, list.busy]).toEqual([10, true, false])
  expect(toast).toHaveBeenCalledWith('服务器忙')
  broken = false
  await list.more()
  expect([list.rows.length, list.failed]).toEqual([15, false])
})

test('a late answer never fills what was asked for later', async () => {
  const answers: ((rows: string[]) => void)[] = []
  const list = pagedList<string>({
    load: () => new Promise<string[]>(resolve => answers.push(resolve)),
    rows: reply => reply,
    end: 'one reply',
  })
  const first = list.reload()
  const second = list.restart()
  answers[1](['new'])
  answers[0](['old'])
  await Promise.all([first, second])
  expect(list.rows).toEqual(['new'])
})

test('after an action all shown pages are asked for once more, without a word', async () => {
  const server = pages(25)
  let removed = 0
  const list = pagedList<number>({
    load: server.load,
    rows: reply => (removed < 0 ? undefined : reply.rows.filter((row: number) => row !== removed)),
    end: 'counted pages',
  })
  await list.reload()
  await list.more()
  removed = 3
  await list.refresh()
  expect(server.asked).toEqual([1, 2])
  changeCount.value++
  const refreshed = list.refresh()
  // After a nap of the phone they can be used meanwhile.
  expect([list.old, list.rows.length]).toEqual([false, 19])
  await refreshed
  expect(server.asked).toEqual([1, 2, 1, 2])
  expect(list.rows).toEqual(numbers(0, 20).filter(row => row !== 3))

  removed = -1
  changeCount.value++
  await list.refresh()
  expect(list).toMatchObject({ rows: { length: 19 }, failed: true, old: true })
  expect(toast).not.toHaveBeenCalled()
  removed = 3
  await list.again()
  expect(list).toMatchObject({ rows: { length: 9 }, failed: false })
})

test('rows that come again are shown once, and end a list that brings no others', async () => {
  const page = (from: number) => numbers(from, 10)
  const answers = [page(0), page(9), page(9)]
  const list = pagedList<number>({
    load: async next => answers[next - 1],
    rows: reply => reply,
    end: 'short page',
    isSame: (one, other) => one === other,
  })
  await list.reload()
  await list.more()
  expect(list).toMatchObject({ rows: numbers(0, 19), ended: false })
  await list.more()
  expect(list).toMatchObject({ rows: numbers(0, 19), ended: true })
})

test('a tab shows its rows at once when it is opened again, and none of another search', async () => {
  let text = 'a'
  const load = vi.fn(async () => [text])
  const tabs = usePagedTabs<string>(2, () => ({ load, rows: reply => reply, end: 'one reply' }))
  const shown = () => vi.waitFor(() => expect([tabs.list.busy, tabs.list.rows]).toEqual([false, [text]]))
  await shown()
  tabs.pick(1)
  expect(tabs.list.rows).toEqual([])
  await shown()
  tabs.pick(0)
  expect([tabs.list.rows, tabs.list.busy]).toEqual([['a'], 'again'])
  await shown()
  text = 'b'
  tabs.restart()
  tabs.pick(1)
  expect(tabs.list.rows).toEqual([])
  await shown()
  expect(load).toHaveBeenCalledTimes(5)
})
