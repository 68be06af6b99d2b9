import purify from 'dompurify'

const written = new WeakMap<Element, Record<string, string>>()

/** What the sender wrote on an element of a read record: an address or a call that a button of ours may take over. */
export const attributesOf = (element: Element) => written.get(element) ?? {}

purify.addHook('beforeSanitizeAttributes', element => {
  // Texts pass here too.
  if (element.attributes?.length)
    written.set(element, Object.fromEntries([...element.attributes].map(({ name, value }) => [name, value])))
})

purify.addHook('afterSanitizeAttributes', node => {
  for (const name of ['href', 'src']) {
    if (node.hasAttribute(name) && !/^https?:\/\//i.test(node.getAttribute(name)!.trim())) node.removeAttribute(name)
  }
  // Of the sender's style only the alignment stays: the rest could cover or imitate the app.
  const align = (node as HTMLElement).style?.textAlign
  node.removeAttribute('style')
  if (align) (node as HTMLElement).style.textAlign = align
  if (node.nodeName === 'IMG' && !node.hasAttribute('alt')) node.setAttribute('alt', '图片')
  // The one class that records use: a remark.
  if (node.classList.contains('tip')) node.className = 'tip'
  else node.removeAttribute('class')
})

const allowedTags = (
  'br p div span center h1 h2 h3 h4 h5 h6 b strong i em u s sub sup font hr ul ol li dl dt dd ' +
  'table caption colgroup col thead tbody tfoot tr th td img a'
).split(' ')
const allowedAttributes = 'href src alt title align colspan rowspan width height color style class'.split(' ')

/** Handlers never run here, but the browser complains about every one that it meets. */
const withoutHandlers = (text: string) =>
  text.replace(/<[a-z][^<>]*>/gi, tag => tag.replace(/\son(?=\w+\s*=)/gi, ' data-on'))

const { ownerDocument } = purify.sanitize('', { RETURN_DOM_FRAGMENT: true })!
const isTag = (name: string) => !(ownerDocument.createElement(name) instanceof HTMLUnknownElement)

/** The text of a server's record as elements that can't run anything. Nobody reads such a text in another way. */
export function readRecord(text: string) {
  // A "<" that opens no tag belongs to the text ("a<b时", "型号<ZY9000>"). Word processors leave tags like "<o:p>" there.
  const markup = text.replace(
    /<(?!!--|\?xml|\/?(?:[movw]|st\d):[a-z])(?:\/?([a-z][a-z0-9]*)(?=[\s/>]))?/gi,
    (start, tag) => (tag && isTag(tag) ? start : start.replace('<', '&lt;')),
  )
  return purify.sanitize(withoutHandlers(markup), {
    RETURN_DOM_FRAGMENT: true,
    ALLOWED_TAGS: allowedTags,
    ALLOWED_ATTR: allowedAttributes,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })!
}

/** Such elements as text again. */
export function recordText(content: DocumentFragment) {
  const template = content.ownerDocument.createElement('template')
  template.content.append(content)
  return template.innerHTML
}
