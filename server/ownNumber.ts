// The servers behind ours believe whatever number a call names. Where the endpoint table tells which field names the caller,
// it has to be whoever has logged in.
import type { FastifyRequest } from 'fastify'
import { plainPath } from '../src/common/paths'
import { ownCalls } from '../src/http/ownCalls'

type Field = [name: string, value: unknown]

interface Named {
  /** The fields that name the caller. */
  by: string[]
  inPath: Field[]
}

const calls = ownCalls.flatMap(({ by, path }) => (by ? [{ by: by.split(','), path }] : []))

/** How a call names its caller, however its path is spelled. */
export function callerIn(url: string): Named | undefined {
  const plain = plainPath(url)
  for (const { by, path } of calls) {
    const found = path.exec(plain)
    if (found) return { by, inPath: found.slice(1).map(piece => [by[0], piece]) }
  }
}

const formFields = (text: string): Field[] => [...new URLSearchParams(text.replaceAll(';', '&'))]

/** All fields of a body, at any depth; nothing where its reader may understand others. */
function fieldsOf(body: string, type = ''): Field[] | undefined {
  const [, kind] = /^application\/(json|x-www-form-urlencoded)(?:; ?charset=utf-8|;)?$/.exec(type.toLowerCase()) ?? []
  if (kind !== 'json') return kind ? formFields(body) : undefined
  const fields: Field[] = []
  try {
    const read = JSON.parse(body, (name, value) => (fields.push([name, value]), value))
    // A doubled field is read once.
    if (JSON.stringify(read) === body) return fields
  } catch {
    // Not even that.
  }
}

/** Servers may overlook upper case and signs in a name. */
const plain = (name: string) => name.toLowerCase().replace(/[^a-z]/g, '')

/** Whether a call names this employee as its caller, and nobody else. */
export function names(employeeNo: string, { by, inPath }: Named, { url, headers }: FastifyRequest, body?: Buffer) {
  const sent = body?.length ? fieldsOf(String(body), headers['content-type']) : []
  if (!sent) return false
  const fields = [...inPath, ...formFields(url.replace(/^[^?]*/, '')), ...sent]
  const isOwn = ([, value]: Field) => String(value).toLowerCase() === employeeNo.toLowerCase()
  return by.every(name => {
    const found = fields.filter(([other]) => plain(other) === plain(name))
    return found.some(([other]) => other === name) && found.every(isOwn)
  })
}
