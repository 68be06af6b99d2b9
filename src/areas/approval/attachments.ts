// Files that approvals bring along: found in the server's markup, opened by buttons of ours.
import { isWebAddress } from '@/platform/runtime'
import { fileName } from './fileAddress'

export interface Attachment {
  url: string
  name: string
}

const call = /^downFile\(\s*(['"])(.*?)\1\s*(?:,\s*(['"])(.*?)\3\s*)?\)/

/** Only the first call counts: a long text full of half ones would keep the phone busy for minutes. */
const readCall = (text: string) => call.exec(text.slice(text.indexOf('downFile(')))

/** A handler would never run here, but the browser complains about every one that it meets. */
export const withoutHandlers = (text: string) => text.replace(/\sonclick\s*=/gi, ' data-call=')

/** Inside a template nothing runs or loads. */
function parse(text: string) {
  const template = document.createElement('template')
  template.innerHTML = withoutHandlers(text)
  return template
}

/** Takes the download calls out of a field's markup: `<a onclick="downFile(address, name)">`. */
export function takeDownloads(text: string): { text: string; files: Attachment[] } {
  if (!text.includes('downFile')) return { text, files: [] }
  const template = parse(text)
  const files: Attachment[] = []
  for (const element of template.content.querySelectorAll('*')) {
    const found = [...element.attributes].map(({ value }) => readCall(value)).find(Boolean)
    if (!found) continue
    const [, , url, , name] = found
    const label = element.textContent!.trim()
    if (isWebAddress(url)) files.push({ url, name: label || name || fileName(url) })
    element.replaceWith(isWebAddress(url) ? '' : label)
  }
  const { content } = template
  const isEmpty = !content.textContent!.trim() && !content.querySelector('img, table')
  return { text: isEmpty ? '' : template.innerHTML, files }
}

/** Takes the first link out of a description that points to one file. */
export function takeLink(text: string): { text: string; url: string } {
  const template = parse(text)
  const link = template.content.querySelector('a')
  const url = (link?.getAttribute('href') ?? link?.getAttribute('url') ?? '').trim()
  if (!link || !isWebAddress(url)) return { text, url: '' }
  link.replaceWith('见下方按钮')
  return { text: template.innerHTML, url }
}
