// The one way in which the app calls a server. Each call carries a key. When a line breaks, browsers send a call again by
// themselves; our server knows it by the key and doesn't pass it on a second time. Who calls says loggedIn.ts, for which tap
// actions.ts; line.ts has what a call does while the line is broken, tries.ts what becomes of one that got no answer.
import { forActions } from './actions'
import { asText, isOffline, line, retry, withTimeout, type Answer } from './line'
import { asCaller } from './loggedIn'
import { sendOnce, type Content } from './tries'

export interface CallOptions extends Content {
  headers?: Record<string, string>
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
  { headers, timeout, onSent, onReceived, ...content }: CallOptions = {},
  read: (response: Response) => Promise<Result> = asText as any,
): Promise<Result> {
  const { method, body } = content
  const send = (key: string, size: number) =>
    asCaller(caller => {
      const sent = { method, body, headers: { ...headers, ...caller, 'Idempotency-Key': key } }
      const ask = (signal: AbortSignal) =>
        onSent ? sendWatched(url, { ...sent, signal }, onSent) : fetch(url, { ...sent, signal })
      return withTimeout(timeout ?? 60_000 + size / SLOW_LINE, ask, onReceived)
    })
  return forActions((actions, isAwaited) => {
    // Whoever taps without a line hears so at once, unlike one whose line breaks between two calls.
    const hasLine = !isOffline() || actions.some(({ isAnswered }) => isAnswered)
    return retry(() => sendOnce(actions, url, content, send, read), isAwaited && hasLine ? line.patience : 0)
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
