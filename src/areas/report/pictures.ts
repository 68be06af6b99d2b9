// The pictures of a report's records: several may share one address, and each stands on two servers.
import { appConfig } from '@/common/config'
import { reachable } from '@/http/forwarded'
import { ownAddress } from '@/platform/runtime'

/** The addresses in "http://server/folder/["a.jpg","b.jpg"]"; any other address is its own. */
export function addressesOf(address: string): string[] {
  const at = address.indexOf('[')
  if (at < 0) return [address]
  try {
    const names: unknown = JSON.parse(decodeURI(address.slice(at)))
    if (Array.isArray(names) && names.length) return names.map(name => address.slice(0, at) + name)
  } catch {
    // No list after all.
  }
  return [address]
}

export interface ImageServerRule {
  key: string
  /** Where a picture is moved to, and from where. */
  url: string
  replace: string
}

/** Where a picture that failed is tried next; `marks` are the rules it has been through. */
export function nextAddress(
  address: string,
  marks: Set<string>,
  rules: readonly ImageServerRule[],
): string | undefined {
  for (const { key, url, replace } of rules) {
    if (!address.startsWith(url) && !marks.has(key)) {
      marks.add(key)
      return address.replace(replace, () => url)
    }
    if (address.startsWith(url)) marks.add(key)
  }
}

function serverRules(): ImageServerRule[] {
  const [outer, inner] = [appConfig.reportImgOuterUrl, appConfig.reportImgInnerUrl].map(ownAddress)
  return [
    { key: 'server2', url: outer, replace: inner },
    { key: 'server1', url: inner, replace: outer },
  ]
}

export function disposeImg(content: DocumentFragment) {
  const rules = serverRules()
  const show = (image: HTMLImageElement, first: string) => {
    const marks = new Set<string>()
    let address = first
    image.addEventListener('error', () => {
      const next = nextAddress(address, marks, rules)
      if (next) image.src = reachable((address = next))
    })
    image.src = reachable(address)
  }
  for (const image of content.querySelectorAll('img')) {
    const [first, ...more] = addressesOf(image.getAttribute('src') ?? '')
    // The further pictures come before the first one, as the record's senders expect.
    for (const address of more) {
      const copy = image.cloneNode() as HTMLImageElement
      show(copy, address)
      image.before(copy)
    }
    show(image, first)
  }
}
