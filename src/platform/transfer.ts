import { call, type CallOptions } from './call'
import { withTimeout } from './line'
import { asCaller } from './loggedIn'

export interface UploadTask {
  url: string
  files: { name: string; file: Blob; fileName?: string }[]
  fields?: Record<string, string | number>
  headers?: Record<string, string>
  /** Milliseconds; 0 waits for ever. */
  timeout?: number
  once?: CallOptions['once']
  onProgress?: (percent: number) => void
}

export interface DownloadTask {
  url: string
  /** Milliseconds without a piece of it; 0 waits for ever. */
  timeout?: number
  /** The app's own package, wherever it lies. */
  isOurs?: boolean
  onProgress?: (received: number) => void
}

/** A multipart POST, the files first. Any answer of the server counts as an answer; only no answer at all fails. */
export function upload({
  url,
  files,
  fields = {},
  headers,
  timeout,
  once,
  onProgress,
}: UploadTask): Promise<{ status: number; text: string }> {
  const body = new FormData()
  for (const { name, file, fileName } of files)
    body.append(name, file, fileName ?? (file instanceof File ? file.name : ownName(name, file)))
  for (const [name, value] of Object.entries(fields)) body.append(name, String(value))
  return call(url, { method: 'POST', headers, body, timeout, once, onSent: onProgress })
}

/** Addresses of files come from data, so they are asked for without the key that lets the app's own calls do something. */
export async function download({ url, timeout = 60_000, isOurs, onProgress }: DownloadTask) {
  const read = async (response: Response) => ({ status: response.status, file: await response.blob() })
  if (isOurs) return call(url, { timeout, onReceived: onProgress }, read)
  const ask = (headers: Record<string, string>) =>
    withTimeout(timeout, signal => fetch(url, { headers, signal }), onProgress)
  return read(await asCaller(ask))
}

let named = 0
/** Some servers keep files by their names, and phones call every photo alike. */
export const ownName = (name: string, { type }: Blob) =>
  `${name}-${Date.now()}-${++named}` + (type.startsWith('image/') ? '.' + type.slice(6).replace('jpeg', 'jpg') : '')
