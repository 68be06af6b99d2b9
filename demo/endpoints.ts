import { defaultSettings } from '../src/common/settings'
import { endpointTemplates, type EndpointName } from '../src/http/urls'
import { pathPattern } from './paths'

export type { EndpointName } from '../src/http/urls'

export interface EndpointShape {
  name: EndpointName
  method: string
  contentType: string
  /** Whether the company query string belongs to it. */
  company: boolean
}

interface Found {
  shape: EndpointShape
  params: Record<string, string>
}

const fixed = new Map<string, EndpointShape[]>()
const byCall = new Map<string, Set<EndpointName>>()
const withPieces: { path: RegExp; pieces: string[]; shape: EndpointShape }[] = []

for (const { name, method, url, contentType, root, company } of endpointTemplates()) {
  const shape = { name, method: method.toUpperCase(), contentType, company }
  const path = url.split('?')[0]
  const call = [shape.method, root, path, shape.method === 'GET' || contentType.split(';')[0]].join(' ')
  byCall.set(call, (byCall.get(call) ?? new Set()).add(name))
  // Calls of the first EHS server may be sent to the second.
  const roots = root.startsWith('ehsBaseUrl') ? (['ehsBaseUrl_qoz', 'ehsBaseUrl_ux'] as const) : [root]
  for (const address of roots.map(one => defaultSettings[one as keyof typeof defaultSettings] + path)) {
    if (address.includes('{')) withPieces.push({ ...pathPattern(address), shape })
    else fixed.set(address, [...(fixed.get(address) ?? []), shape])
  }
}

/** The endpoints that a path on our own server can belong to; several names share some addresses. */
export function findEndpoints(path: string): Found[] {
  const exact = fixed.get(path)
  if (exact) return exact.map(shape => ({ shape, params: {} }))
  return withPieces.flatMap(({ path: pattern, pieces, shape }) => {
    const values = pattern.exec(path)?.slice(1)
    return values ? [{ shape, params: named(pieces, values) }] : []
  })
}

/** The other endpoints that are called just as this one is. */
export const sameAddress = (name: EndpointName) =>
  [...byCall.values()].flatMap(names => (names.has(name) ? [...names].filter(other => other !== name) : []))

export const named = (pieces: string[], values: string[]) =>
  Object.fromEntries(pieces.map((piece, index) => [piece, decoded(values[index])]))

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
