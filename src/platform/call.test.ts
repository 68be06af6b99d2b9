import { beforeEach, expect, test, vi } from 'vitest'
import { fresh, asAction } from './actions'
import { call } from './call'
import { line } from './line'
import { answersAfterwards, awaitsTry, takeFate } from './tries'
import { nameCaller } from './loggedIn'

const keys: string[] = []
type Answered = number | string | Error | Response
let answers: Answered[] = []
/** What our server says of a lost call. */
let outcome = ''
beforeEach(() => {
  line.patience = 0
  keys.length = 0
  vi.stubGlobal('fetch', async (url: string, { headers }: { headers: Record<string, string> }) => {
    if (url.startsWith('/answers/'))
      return new Response('late', { headers: outcome ? { 'call-outcome': outcome } : undefined })
    keys.push(headers['Idempotency-Key'])
    const answer = answers.shift() ?? 200
    if (answer instanceof Error) throw answer
    if (answer instanceof Response) return answer
    return typeof answer === 'string' ? new Response(answer) : new Response('', { status: answer })
  })
})
const lost = new TypeError('Failed to fetch')

const send = (body: string | FormData) => call('/save', { method: 'POST', body }).catch(() => undefined)
const form = (file: string) => {
  const body = new FormData()
  body.append('file', new Blob([file]), 'photo.jpg')
  return body
}
/** Which of the calls had the key of an earlier one: 0 1 0 when the third repeats the first. */
const pattern = () => keys.map(key => keys.indexOf(key)).join(' ')

test('an action repeats a call that got no answer, until one comes', async () => {
  const page = {}
  answers = [lost, 504]
  for (const body of ['a', 'a', 'a', 'a']) await asAction(page, () => send(body))
  expect(pattern()).toBe('0 0 0 3')
})

test.each<[string, (page: object) => Promise<unknown>]>([
  ['another content', page => asAction(page, () => send('b'))],
  ['another page', () => asAction({}, () => send('a'))],
  ['outside of actions', () => send('a')],
  ['what is loaded by an action', page => asAction(page, () => fresh(() => send('a')))],
])('%s is another call', async (_, next) => {
  const page = {}
  answers = [lost]
  await asAction(page, () => send('a'))
  await next(page)
  expect(pattern()).toBe('0 1')
})

test('equal calls of one action stay apart, and files count by what they hold', async () => {
  const page = {}
  answers = [lost, lost, lost]
  await asAction(page, () => Promise.all([send('a'), send('a'), send(form('one'))]))
  await asAction(page, () => Promise.all([send('a'), send('a'), send(form('two')), send(form('one'))]))
  expect(keys.slice(3, 5).sort()).toEqual(keys.slice(0, 2).sort())
  expect(keys.slice(5).map(key => keys.indexOf(key))).toEqual([5, 2])
})

test('whoever taps without a line hears so at once, unlike one whose line breaks between two calls', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  line.patience = 2000
  answers = [lost]
  await asAction({}, () => send('a'))
  expect(keys).toHaveLength(1)
  answers = [200, lost]
  await asAction({}, () => send('a').then(() => send('b')))
  expect(pattern()).toBe('0 1 2 2')
  vi.stubGlobal('navigator', undefined)
})

test('of two pages that were busy, one repeats the call', async () => {
  const [one, two] = [{}, {}]
  answers = [lost]
  await asAction(one, () => asAction(two, () => send('a')))
  await asAction(two, () => send('a'))
  await asAction(one, () => send('a'))
  expect(pattern()).toBe('0 0 2')
})

const BEHIND = '上一次的内容已保存，之后的改动没有保存'
const UNKNOWN = '结果不明，请先查看列表'

const file = (body: string, options = {}) =>
  call('/file', { method: 'POST', body, adds: true, ...options }).then(
    ({ text }) => text || 'sent',
    error => error.message,
  )

test.each<[string, string, string, string[], string | undefined]>([
  ['taken, and corrected since', 'answered', 'b', [BEHIND, 'sent'], BEHIND],
  ['taken as it stands', 'answered', 'a', ['late', 'sent'], undefined],
  ['never came', 'never 60000', 'b', ['sent', 'sent'], undefined],
  ['perhaps older than what is remembered', 'never 0', 'b', [UNKNOWN, 'sent'], UNKNOWN],
  ['nobody knows', 'unknown', 'b', [UNKNOWN, 'sent'], UNKNOWN],
  ['our server can’t be reached', '', 'b', ['No answer: 200', 'No answer: 200'], undefined],
])('what is filed asks what became of the first try: %s', async (_, said, body, expected, fate) => {
  const page = {}
  outcome = said
  answers = [lost]
  await asAction(page, () => file('a'))
  const told = [await asAction(page, () => file(body))]
  expect(takeFate(page)).toBe(fate)
  told.push(await asAction(page, () => file(body)))
  expect(told).toEqual(expected)
  expect(new Set(keys).size).toBe(keys.length)
})

test('what was corrected goes out where the first try was refused', async () => {
  const page = {}
  outcome = 'answered'
  answers = [lost]
  await asAction(page, () => file('a'))
  expect(
    await asAction(
      page,
      () => file('b'),
      () => false,
    ),
  ).toBe('sent')
})

/** Files something while the line breaks for some seconds. */
async function acrossBreak(
  said: string,
  { first = lost as Answered, adds = true, start = (work: () => unknown) => work(), meanwhile = () => {} } = {},
) {
  vi.useFakeTimers()
  line.patience = 15_000
  outcome = ''
  answers = [first]
  const told = asAction({}, async () => start(() => file('a', { adds })))
  await vi.advanceTimersByTimeAsync(5000)
  outcome = said
  meanwhile()
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  return [await told, keys.length]
}

test.each<[string, string, string, number]>([
  ['was taken', 'answered', 'late', 1],
  ['never came', 'never 60000', 'sent', 2],
  ['nobody knows', 'unknown', '结果不明，请先查看列表', 1],
  ['our server stays away', '', 'No answer: 200', 1],
])('after a short break what is filed finds out by itself: %s', async (_, said, text, sent) => {
  expect(await acrossBreak(said)).toEqual([text, sent])
})

test('what is filed never goes out for the next person who logs in', async () => {
  const meanwhile = () => nameCaller({ again: async () => undefined, forget() {} })
  expect(await acrossBreak('never 60000', { meanwhile })).toEqual(['No answer: 200', 1])
})

const brokeOff = new Response('', { status: 503, headers: { 'x-unreachable': 'lost' } })
test.each([504, '{"returnCode":"0", "ret', brokeOff])('no answer either: %s', async first => {
  expect(await acrossBreak('answered', { first })).toEqual(['late', 1])
})

test.each([
  ['a correction goes out by itself as the same call', undefined, '0 0'],
  ['what an action needs to know is asked again', fresh, '0 1'],
])('after a short break %s', async (_, start, expected) => {
  expect(await acrossBreak('', { adds: false, start })).toEqual(['sent', 2])
  expect(pattern()).toBe(expected)
})

test('somebody who has left a page learns what was taken, without the photos', async () => {
  const page = {}
  answers = [lost, lost]
  await asAction(page, () => file('a'))
  await asAction(page, () => file('b', { adds: new Blob() }))
  outcome = 'answered'
  const ask = async () => (await answersAfterwards(page)).map(({ text }) => text)
  // What still runs there needs to know of the earlier tries.
  const running = await asAction(page, ask)
  expect([running, ...(await Promise.all([ask(), ask()]))]).toEqual([[], ['late'], []])
})

test.each<[string, object | undefined]>([
  ['there', undefined],
  ['on another page', {}],
])('what a page shows stays as it is for the next try, until the user does something else %s', async (_, other) => {
  const page = {}
  answers = [200, lost]
  await asAction(page, async () => [await send('a'), await file('b')])
  const waited = awaitsTry(page)
  await asAction(other ?? page, () => send('c'))
  outcome = 'answered'
  expect([waited, awaitsTry(page), await asAction(page, () => file('b'))]).toEqual([true, false, 'late'])
})

test('what is filed on one page is none of the tries that go on behind it', async () => {
  const [left, open] = [{}, {}]
  outcome = 'answered'
  answers = [lost]
  await asAction(left, () => file('a'))
  const again = asAction(left, () => file('a'))
  expect(await asAction(open, () => file('b'))).toBe('sent')
  expect(await again).toBe('late')
})

test.each([
  ['what was taken away is filed again', 'a car', 'sent'],
  ['what is filed stays known when another thing is taken away', 'a bike', 'late'],
])('%s', async (_, removes, expected) => {
  const page = {}
  outcome = 'answered'
  answers = [lost]
  await asAction(page, () => file('a', { adds: 'a car' }))
  await asAction(page, () => call('/remove', { removes }))
  expect(await asAction(page, () => file('a', { adds: 'a car' }))).toBe(expected)
})

test('a state that was changed since is sent again', async () => {
  const page = {}
  answers = [lost]
  for (const body of ['85', '90', '85']) await asAction(page, () => send(body))
  expect(pattern()).toBe('0 1 2')
})

test.each<[string | FormData, number | undefined, number]>([
  ['a', undefined, 60],
  ['a'.repeat(6_000_000), undefined, 360],
  [form('a'.repeat(6_000_000)), undefined, 360],
  ['a'.repeat(6_000_000), 10_000, 10],
])('a call waits as long as its photos need on a slow line (%#)', async (body, timeout, seconds) => {
  vi.useFakeTimers()
  const silent = (_: string, { signal }: RequestInit) =>
    new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason)))
  vi.stubGlobal('fetch', silent)
  let told = ''
  call('/save', { method: 'POST', body, timeout }).catch(error => (told = error.name))
  await vi.advanceTimersByTimeAsync(seconds * 990)
  const before = told
  await vi.advanceTimersByTimeAsync(seconds * 20)
  vi.useRealTimers()
  expect([before, told]).toEqual(['', 'TimeoutError'])
})

test.each<[string, number[], string | number]>([
  ['comes slowly is read to its end', [40, 80, 120], 3],
  ['stays away for a minute is given up', [40, 130], 'TimeoutError'],
])('an answer that %s', async (_, seconds, expected) => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    const start = (pieces: ReadableStreamDefaultController) => {
      signal!.addEventListener('abort', () => pieces.error(signal!.reason))
      for (const second of seconds)
        setTimeout(() => signal!.aborted || pieces.enqueue(new Uint8Array(1)), second * 1000)
      setTimeout(() => signal!.aborted || pieces.close(), seconds.at(-1)! * 1000 + 1)
    }
    return new Response(new ReadableStream({ start }))
  })
  const read = call('/file').then(
    ({ text }) => text.length,
    error => error.name,
  )
  await vi.advanceTimersByTimeAsync(200_000)
  vi.useRealTimers()
  expect(await read).toBe(expected)
})
