import { h, type VNode } from 'vue'

/** A piece of formatted text: words, or a block that may be aligned. */
export type Piece = string | { tag: string; align?: string; inner: Piece[] }

const markup = /<(\/?)(br|h[1-6]|p|div)(\s[^<>]*|\s*\/)?>/gi
const alignment = /(?:text-align\s*:|align\s*=)\s*(?:["']\s*)?(left|center|right|justify)/i

/** Reads line breaks, headings, paragraphs and blocks with their alignment. All else stays the text it is. */
export function readPlain(text: string): Piece[] {
  const open: { tag: string; align?: string; inner: Piece[] }[] = [{ tag: '', inner: [] }]
  let from = 0
  for (const match of text.matchAll(markup)) {
    const top = open[open.length - 1].inner
    if (match.index > from) top.push(text.slice(from, match.index))
    from = match.index + match[0].length
    const tag = match[2].toLowerCase()
    if (tag === 'br') top.push({ tag, inner: [] })
    else if (match[1]) {
      const at = open.findLastIndex(piece => piece.tag === tag)
      if (at > 0) open.length = at
    } else {
      const piece = { tag, align: alignment.exec(match[3] ?? '')?.[1].toLowerCase(), inner: [] }
      top.push(piece)
      open.push(piece)
    }
  }
  if (from < text.length) open[open.length - 1].inner.push(text.slice(from))
  return open[0].inner
}

export function drawPlain(pieces: Piece[]): (VNode | string)[] {
  return pieces.map(piece =>
    typeof piece === 'string'
      ? piece
      : h(piece.tag, piece.align ? { style: { textAlign: piece.align } } : null, drawPlain(piece.inner)),
  )
}
