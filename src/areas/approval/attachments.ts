// Files that approvals bring along: found in the server's markup, opened by buttons of ours.
import { attributesOf, readRecord, recordText } from '@/components/safeText/record'
import { fileName, wholeAddress } from './fileAddress'

export interface Attachment {
  url: string
  title: string
  /** It is kept under this, whose ending tells the phone how to open it. */
  name: string
}

const call = /^downFile\(\s*(['"])(.*?)\1\s*(?:,\s*(['"])(.*?)\3\s*)?\)/

/** Only the first call counts: a long text full of half ones would keep the phone busy for minutes. */
const readCall = (text: string) => call.exec(text.slice(text.indexOf('downFile(')))

const hasEnding = (name: string) => /\.\w{1,5}$/.test(name)

/** Takes the download calls out of a field's markup: `<a onclick="downFile(address, name)">`. */
export function takeDownloads(text: string): { text: string; files: Attachment[] } {
  if (!text.includes('downFile')) return { text, files: [] }
  const content = readRecord(text)
  const files: Attachment[] = []
  for (const element of content.querySelectorAll('*')) {
    const found = Object.values(attributesOf(element)).map(readCall).find(Boolean)
    if (!found) continue
    const [, , address, , name] = found
    const url = wholeAddress(address)
    const label = element.textContent!.trim()
    if (url) {
      const names = [label, name, fileName(url)].filter(Boolean)
      files.push({ url, title: names[0], name: names.find(hasEnding) ?? names[0] })
    }
    element.replaceWith(url ? '' : label)
  }
  const isEmpty = !content.textContent!.trim() && !content.querySelector('img, table')
  return { text: isEmpty ? '' : recordText(content), files }
}

/** Takes the first link out of a description that points to one file. */
export function takeLink(text: string): { text: string; url: string } {
  const content = readRecord(text)
  const link = content.querySelector('a')
  const { href, url = '' } = link ? attributesOf(link) : {}
  const address = wholeAddress((href ?? url).trim())
  if (!link || !address) return { text, url: '' }
  link.replaceWith('见下方按钮')
  return { text: recordText(content), url: address }
}
