import { onScopeDispose, shallowReactive } from 'vue'
import { http, refusal, rowsIn, type CrmReply } from '@/areas/crm/http'
import { log } from '@/common/log'
import { fresh } from '@/platform/actions'
import { onMissing } from '@/platform/pages'

export interface Figures<Data extends object = object> {
  /** None while they are on their way, or when they didn't come. */
  data?: Data
  failed: boolean
  /** Asks after a while, in milliseconds, unless it is called again before. */
  load(wait?: number): Promise<void>
}

/**
 * The figures of one place on a page. They belong to what was asked for: another question empties the place at once, and a
 * late answer to an older one is dropped. Nothing is asked once the place is gone.
 */
export function useFigures<Data extends object>(
  ask: () => [url: string, body: object],
  kind: 'list' | 'record' = 'list',
): Figures<Data> {
  let turn = 0
  let question = ''
  onScopeDispose(() => turn++)

  async function load(wait = 0) {
    const mine = ++turn
    const [url, body] = ask()
    const asked = JSON.stringify([url, body])
    if (asked !== question) figures.data = undefined
    question = asked
    figures.failed = false
    if (wait) await new Promise(done => setTimeout(done, wait))
    if (mine !== turn) return
    const data = await fresh(() => http.post<Data>(url, { ...body })).then(read, log.warn)
    if (mine !== turn) return
    if (data) figures.data = data
    figures.failed = !figures.data
  }

  function read(reply: CrmReply<any>): Data | undefined {
    if (kind === 'list') return rowsIn(reply) as Data | undefined
    const isFilled = Object.keys(reply.data ?? {}).length && !Array.isArray(reply.data)
    return isFilled ? reply.data : refusal(reply) ? undefined : ({} as Data)
  }

  const figures = shallowReactive<Figures<Data>>({ data: undefined, failed: false, load })
  onMissing(() => figures.failed && (() => load()))
  return figures
}
