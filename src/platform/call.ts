// The one way in which the app calls a server. Each call carries a key. When a line breaks, browsers send a call again by
// themselves, and so does an action; our server knows it by the key and doesn't pass it on a second time. Who calls says
// loggedIn.ts, for which tap actions.ts; line.ts has what a call does while the line is broken, tries.ts what may be done only once.
import { forActions } from './actions'
import { asText, isOffline, line, retry, withTimeout, type Answer } from './line'
import { asCaller, newKey } from './loggedIn'
import { sendOnce, type Once } from './tries'

export interface CallOptions {
  method?: string
  body?: string | FormData
  headers?: Record<string, string>
  /** For what may be done only once: a new record, a decision, a payment. */
  once?: Once
  /** Milliseconds without a piece of the answer; 0 waits for ever. When absent: a minute, and what photos in the body need on a slow line. */
  timeout?: number
  /** Told how much of the body has gone, in percent. */
  onSent?(percent: number): void
  /** Told how many bytes of the answer have come. */
  onReceived?(bytes: number): void
}

/** Calls a server and reads its answer. Fails when none came, or only a part of it. */
export function call<Result = Answer>(
  url: string,
  { method, body, headers, once, timeout, onSent, onReceived }: CallOptions = {},
  read: (response: Response) => Promise<Result> = asText as any,
): Promise<Result> {
  const parts = body instanceof FormData ? [...body].flat() : [body ?? '']
  const sizes = parts.map(part => (part instanceof Blob ? part.size : part.length))
  const size = sizes.reduce((sum, one) => sum + one, 0)
  const send = (key: string) =>
    asCaller(caller => {
      const sent = { method, body, headers: { ...headers, ...caller, 'Idempotency-Key': key } }
      const ask = (signal: AbortSignal) =>
        onSent ? sendWatched(url, { ...sent, signal }, onSent) : fetch(url, { ...sent, signal })
      return withTimeout(timeout ?? 60_000 + size / SLOW_LINE, ask, onReceived)
    })
  return forActions((actions, isAwaited) => {
    const key = newKey()
    // A file is told by its size.
    const content = [method, url, ...parts.map((part, at) => (part instanceof Blob ? sizes[at] : part))].join('\n')
    const work = () => (once && actions.length ? sendOnce(actions, once, content, send, read) : send(key).then(read))
    // Whoever taps without a line hears so at once, unlike one whose line breaks between two calls.
    const hasLine = !isOffline() || actions.some(({ isAnswered }) => isAnswered)
    return retry(work, isAwaited && hasLine ? line.patience : 0)
  })
}

/** Bytes that go out in a millisecond. */
const SLOW_LINE = 20

/** `fetch` can't tell how much of a body has gone. */
const sendWatched = (
  url: string,
  { method = 'GET', headers, body, signal }: CallOptions & { signal: AbortSignal },
  onSent: (percent: number) => void,
) =>
  new Promise<Response>((resolve, reject) => {
    const xhr = new XMLHttpRequest()
    xhr.open(method, url)
    xhr.responseType = 'blob'
    for (const [name, value] of Object.entries(headers ?? {})) xhr.setRequestHeader(name, value)
    xhr.upload.onprogress = ({ loaded, total }) => onSent(Math.floor((100 * loaded) / (total || 1)))
    xhr.onload = () => {
      const lines = xhr.getAllResponseHeaders().matchAll(/(.+?): (.*)\r\n/g)
      const headers = Array.from(lines, ([, name, value]): [string, string] => [name, value])
      resolve(new Response(xhr.response.size ? xhr.response : null, { status: xhr.status, headers }))
    }
    xhr.onerror = () => reject(new TypeError('Failed to send'))
    signal.addEventListener('abort', () => {
      xhr.abort()
      reject(signal.reason)
    })
    xhr.send(body)
  })
