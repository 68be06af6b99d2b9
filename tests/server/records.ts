import { Session } from 'node:inspector'
import { Collection, Demo } from '../../demo/kit'

type Fields = Record<string, unknown>
type Records = Map<object, { at: string; fields: Fields }>

/** Functions keep their data where only a debugger can look. */
function openClosures() {
  const session = new Session()
  session.connect()
  const ask = (method: string, params: object = {}) => {
    let answer: any
    session.post(method, params, (error, result) => {
      if (error) throw error
      answer = result
    })
    return answer
  }
  const ofDemo = new Set<string>()
  session.on('Debugger.scriptParsed', ({ params }) => params.url.includes('/demo/') && ofDemo.add(params.scriptId))
  ask('Debugger.enable')
  const box = globalThis as any
  const parts = (objectId: string) => ask('Runtime.getProperties', { objectId, ownProperties: true })
  function read(work: unknown): Fields[] {
    box.closure = work
    const inner = parts(ask('Runtime.evaluate', { expression: 'closure' }).result.objectId).internalProperties ?? []
    const part = (name: string) => inner.find((one: any) => one.name === name)?.value
    if (!ofDemo.has(part('[[FunctionLocation]]')?.value.scriptId)) return []
    return parts(part('[[Scopes]]').objectId)
      .result.filter(({ value }: any) => /^(Closure|Block|Module)/.test(value?.description))
      .map(({ value: { objectId } }: any) => {
        ask('Runtime.callFunctionOn', { objectId, functionDeclaration: 'function () { closure = { ...this.object } }' })
        return box.closure
      })
  }
  return { read, close: () => session.disconnect() }
}

/** What the functions of the demo can reach, by name: always the same. */
const reached = new WeakMap<object, Fields[]>()

/** Nothing runs because somebody looks. */
const valuesOf = (value: object) =>
  Object.entries(Object.getOwnPropertyDescriptors(value)).flatMap(([name, part]) =>
    'value' in part && part.enumerable ? [[name, part.value] as const] : [],
  )
const isPlain = (value: object) => [Object.prototype, null].includes(Object.getPrototypeOf(value))

/** Every record that the demo's servers keep, as it stands. */
export function recordsOf(demo: Demo): Records {
  const records: Records = new Map()
  const seen = new Set<unknown>([demo.journal, demo.sms])
  let closures: ReturnType<typeof openClosures> | undefined
  const left: [value: unknown, at: string][] = [[demo, '']]
  for (let next; (next = left.pop());) {
    const [value, at] = next
    if (Object(value) !== value || seen.has(value)) continue
    seen.add(value)
    const look = (parts: Iterable<readonly [unknown, unknown]>, inside = `${at}.`) => {
      for (const [name, part] of parts) left.push([part, inside + String(name)])
    }
    if (typeof value === 'function') {
      if (!reached.has(value)) reached.set(value, (closures ??= openClosures()).read(value))
      for (const scope of reached.get(value)!) look(valuesOf(scope), '')
    }
    if (value instanceof Map) look(value)
    else if (value instanceof WeakMap) left.push([value.get(demo), at])
    else if (value instanceof Set || Array.isArray(value)) for (const part of value) left.push([part, at])
    else if (isPlain(value!) || value instanceof Demo || value instanceof Collection) {
      const parts = valuesOf(value!)
      look(parts)
      if (isPlain(value!)) records.set(value!, { at, fields: Object.fromEntries(parts.flatMap(flat)) })
    }
  }
  closures?.close()
  return records
}

/** Lists of plain values belong to their record; what else lies in it is a record of its own. */
function flat([name, value]: readonly [string, unknown]) {
  const isFlat = Array.isArray(value) ? value.every(part => Object(part) !== part) : Object(value) !== value
  return isFlat ? [[name, Array.isArray(value) ? value.join() : value]] : []
}

/** Nothing is as good as an empty text, a number as its digits; forms with files write their lines otherwise. */
const asText = (value: unknown) => String(value ?? '').replaceAll('\r\n', '\n')

function difference(old: Fields, now: Fields) {
  const names = [...new Set([...Object.keys(old), ...Object.keys(now)])]
  return Object.fromEntries(
    names.filter(name => asText(old[name]) !== asText(now[name])).map(name => [name, asText(now[name])]),
  )
}

/** What becomes of the records of the demo's servers: `const changes = watchRecords(demo)`, and later `changes()`. */
export function watchRecords(demo: Demo) {
  const before = recordsOf(demo)
  return () => {
    const after = recordsOf(demo)
    const removed = [...before].filter(([record]) => !after.has(record)).map(([, known]) => known)
    const changed: Fields[] = []
    const added: Fields[] = []
    for (const [record, { at, fields }] of after) {
      // Some are replaced when they change.
      const replaced = before.has(record) ? -1 : removed.findIndex(one => one.at === at)
      const old = before.get(record) ?? removed.splice(replaced, replaced < 0 ? 0 : 1)[0]
      if (old) changed.push(difference(old.fields, fields))
      else added.push(fields)
    }
    return {
      changed: changed.filter(fields => Object.keys(fields).length),
      added,
      removed: removed.map(({ fields }) => fields),
    }
  }
}
