import { beforeEach, expect, test, vi } from 'vitest'
import { asAction, type Action } from './actions'
import { call } from './call'
import { line } from './line'
import { BEHIND, UNKNOWN, wasTakenAfterwards } from './tries'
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

/** Files something; tells the answer, or why there is none. */
const file = (body: string, { adds = 'a record' as string | Blob, wasTaken = (): boolean => true } = {}) =>
  call('/file', { method: 'POST', body, once: { adds, wasTaken } }).then(
    ({ text }) => text || 'sent',
    error => error.message,
  )

test.each<[string, string, string, string[], string | undefined]>([
  ['taken, and corrected since', 'answered', 'b', ['late', 'sent'], BEHIND],
  ['taken as it stands', 'answered', 'a', ['late', 'sent'], undefined],
  ['never came', 'never', 'b', ['sent', 'sent'], undefined],
  ['nobody knows', 'unknown', 'b', [UNKNOWN, 'sent'], UNKNOWN],
  ['our server can’t be reached', '', 'b', ['No answer: 200', 'No answer: 200'], undefined],
])('what is filed asks what became of the first try: %s', async (_, said, body, expected, fate) => {
  const page = {}
  outcome = said
  answers = [lost]
  await asAction(page, () => file('a'))
  let second: Action | undefined
  const told = [await asAction(page, action => ((second = action), file(body)))]
  expect(second!.fate).toBe(fate)
  told.push(await asAction(page, () => file(body)))
  expect(told).toEqual(expected)
  expect(new Set(keys).size).toBe(keys.length)
})

test('what was corrected goes out where the first try was refused', async () => {
  const page = {}
  outcome = 'answered'
  answers = [lost]
  await asAction(page, () => file('a', { wasTaken: () => false }))
  expect(await asAction(page, () => file('b', { wasTaken: () => false }))).toBe('sent')
})

/** Files something while the line breaks for some seconds. */
async function acrossBreak(said: string, { first = lost as Answered, once = true, meanwhile = () => {} } = {}) {
  vi.useFakeTimers()
  line.patience = 15_000
  outcome = ''
  answers = [first]
  const told = asAction({}, async () => (once ? file('a') : send('a').then(() => 'sent')))
  await vi.advanceTimersByTimeAsync(5000)
  outcome = said
  meanwhile()
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  return [await told, keys.length]
}

test.each<[string, string, string, number]>([
  ['was taken', 'answered', 'late', 1],
  ['never came', 'never', 'sent', 2],
  ['nobody knows', 'unknown', '结果不明，请先查看列表', 1],
  ['our server stays away', '', 'No answer: 200', 1],
])('after a short break what is filed finds out by itself: %s', async (_, said, text, sent) => {
  expect(await acrossBreak(said)).toEqual([text, sent])
})

test('what is filed never goes out for the next person who logs in', async () => {
  const meanwhile = () => nameCaller({ again: async () => undefined, forget() {} })
  expect(await acrossBreak('never', { meanwhile })).toEqual(['No answer: 200', 1])
})

const brokeOff = new Response('', { status: 503, headers: { 'x-unreachable': 'lost' } })
test.each([504, '{"returnCode":"0", "ret', brokeOff])('no answer either: %s', async first => {
  expect(await acrossBreak('answered', { first })).toEqual(['late', 1])
})

test('after a short break anything else goes out by itself as the same call', async () => {
  expect(await acrossBreak('', { once: false })).toEqual(['sent', 2])
  expect(pattern()).toBe('0 0')
})

test('somebody who has left a page learns what was taken, without the photos', async () => {
  const page = {}
  answers = [lost, lost]
  await asAction(page, () => file('a'))
  await asAction(page, () => file('b', { adds: new Blob() }))
  outcome = 'answered'
  const ask = () => wasTakenAfterwards(page)
  // What still runs there needs to know of the earlier tries.
  const running = await asAction(page, ask)
  expect([running, await ask(), await ask()]).toEqual([false, true, false])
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
