import { ability } from './ability'

export interface UploadTask {
  url: string
  files: { name: string; file: Blob; fileName?: string }[]
  fields?: Record<string, string | number>
  headers?: Record<string, string>
  /** Milliseconds; 0 waits for ever. */
  timeout?: number
  onProgress?: (percent: number) => void
}

export interface DownloadTask {
  url: string
  timeout?: number
  onProgress?: (received: number) => void
}

function send<T>(
  method: string,
  task: { url: string; timeout?: number; headers?: Record<string, string> },
  prepare: (xhr: XMLHttpRequest) => FormData | null,
  result: (xhr: XMLHttpRequest) => T,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest()
    xhr.open(method, task.url)
    xhr.timeout = task.timeout ?? 60_000
    for (const [name, value] of Object.entries(task.headers ?? {})) xhr.setRequestHeader(name, value)
    const body = prepare(xhr)
    xhr.onload = () => resolve(result(xhr))
    xhr.onerror = () => reject(new Error('网络连接失败'))
    xhr.ontimeout = () => reject(new Error('网络连接超时'))
    xhr.send(body)
  })
}

const { upload, download } = ability('transfer', {
  /** A multipart POST. Any answer of the server counts as an answer; only no answer at all fails. */
  upload(task: UploadTask): Promise<{ status: number; text: string }> {
    return send(
      'POST',
      task,
      xhr => {
        const body = new FormData()
        for (const [name, value] of Object.entries(task.fields ?? {})) body.append(name, String(value))
        for (const { name, file, fileName } of task.files)
          body.append(name, file, fileName ?? (file instanceof File ? file.name : name + extension(file.type)))
        xhr.upload.onprogress = event => task.onProgress?.(Math.floor((100 * event.loaded) / (event.total || 1)))
        return body
      },
      xhr => ({ status: xhr.status, text: xhr.responseText }),
    )
  },

  download(task: DownloadTask): Promise<{ status: number; file: Blob }> {
    return send(
      'GET',
      task,
      xhr => {
        xhr.responseType = 'blob'
        xhr.onprogress = event => task.onProgress?.(event.loaded)
        return null
      },
      xhr => ({ status: xhr.status, file: xhr.response as Blob }),
    )
  },
})

const extension = (type: string) => (type.startsWith('image/') ? '.' + type.slice(6).replace('jpeg', 'jpg') : '')

export { upload, download }
