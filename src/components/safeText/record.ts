import DOMPurify from 'dompurify'

const purify = DOMPurify(window)

purify.addHook('afterSanitizeAttributes', node => {
  for (const name of ['href', 'src']) {
    if (node.hasAttribute(name) && !/^https?:\/\//i.test(node.getAttribute(name)!.trim())) node.removeAttribute(name)
  }
  // Of the sender's style only the alignment stays: the rest could cover or imitate the app.
  const align = (node as HTMLElement).style?.textAlign
  node.removeAttribute('style')
  if (align) (node as HTMLElement).style.textAlign = align
  // The one class that records use: a remark.
  if (node.classList.contains('tip')) node.className = 'tip'
  else node.removeAttribute('class')
})

/** The text of a server's record as elements that can't run anything. */
export function readRecord(text: string) {
  // A "<" that opens no tag belongs to the text ("a<b时").
  return purify.sanitize(text.replace(/<(?!\/?[a-z][a-z0-9]*[\s/>]|!--)/gi, '&lt;'), {
    RETURN_DOM_FRAGMENT: true,
    ALLOWED_TAGS: (
      'br p div span center h1 h2 h3 h4 h5 h6 b strong i em u s sub sup font hr ul ol li dl dt dd ' +
      'table caption colgroup col thead tbody tfoot tr th td img a'
    ).split(' '),
    ALLOWED_ATTR: [
      'href',
      'src',
      'alt',
      'title',
      'align',
      'colspan',
      'rowspan',
      'width',
      'height',
      'color',
      'style',
      'class',
    ],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })!
}
