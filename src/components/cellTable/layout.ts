import type { MergedCell, Column } from './cells'
import { mostPlaces, widest as widestFigure, type Places } from './figures'

/** In letters of the table's size; longer texts take several lines. */
const LONGEST = 13
/** For the first column, which covers a part of the others, and for texts that shall fit the page. */
const LONGEST_FIRST = 7.5
const LONGEST_FIT = 5
const SHORTEST = 2
const SLACK = 0.2

/** Letters of the table's size that a text takes, a little generously. Asking the browser for it takes too long. */
function written(text: string) {
  let size = 0
  for (const letter of text.slice(0, 40))
    size += letter > '\x7f' ? 1 : /[A-Zmw%@]/.test(letter) ? 0.78 : /[.,:;|'!il ]/.test(letter) ? 0.34 : 0.6
  return size
}

/** The lines of a value without its markup, with the room that pictures and the cells of inner tables take. */
function linesOf(value: unknown) {
  const text = String(value ?? '')
  if (!/[<\n]/.test(text)) return [text]
  const sized = text.replace(/<img[^>]*>/gi, '■■■■■').replace(/<\/t[dh]>/gi, '■■')
  return sized.split(/<(?:br|\/?p|\/?div|\/tr)[^>]*>|\n/i).map(line => line.replace(/<[^>]*>/g, ''))
}

/** The least that a text's column is left with: a number in it, as in "张伟 (100002)", stays in one line. */
const roomFor = (word: number) => Math.max(4, Math.min(LONGEST_FIT, word + SLACK) + 0.4).toFixed(2)

export interface DrawnColumn {
  /** Its place among all columns. */
  at: number
  title: string
  ground?: string
  /** The classes of its cells. */
  look: string
  /** A CSS width; none for the column that takes what the others leave. */
  size?: string
  /** Of a column of figures. */
  places?: Places
}

/**
 * The shown columns with widths that hold for the whole table, whichever of its rows are drawn. To fit them all into the
 * page, titles and texts take more lines; figures don't.
 */
export function layOut(columns: readonly Column[], rows: readonly MergedCell[][], fit: boolean) {
  const measured = columns.flatMap((column, at) => (column.isShow === false ? [] : measure(column, at, rows, fit)))
  const longestText = Math.max(...measured.map(({ whole, letters }) => (whole ? 0 : letters)))
  const roomy = fit ? measured.find(({ whole, letters }) => !whole && letters === longestText) : undefined
  const sizeOf = ({ at, letters, whole, least }: Measured) => {
    const isFirst = at === measured[0].at
    const most = whole ? LONGEST : fit ? LONGEST_FIT : isFirst ? LONGEST_FIRST : LONGEST
    const padding = !fit ? 14 : isFirst ? 11 : 5
    return `max(${Math.min(letters, most).toFixed(2)}em + ${padding}px, ${least} * var(--rpx))`
  }
  return {
    columns: measured.map((column, place): DrawnColumn => ({
      at: column.at,
      title: column.title,
      ground: column.ground,
      look: `${column.align}${column.whole ? ' whole' : ''}${place ? '' : ' first'}`,
      places: column.places,
      size: column === roomy ? undefined : `calc(${sizeOf(column)})`,
    })),
    width: ['0px', ...measured.map(column => (column === roomy ? `${roomFor(column.word)}em` : sizeOf(column)))].join(
      ' + ',
    ),
  }
}

interface Measured {
  at: number
  title: string
  ground?: string
  align: 'left' | 'center'
  /** Nothing but figures, dates and codes, which are never broken into lines. */
  whole: boolean
  letters: number
  /** Of its longest code or number, in the longest line. */
  word: number
  least: number
  places?: Places
}

function measure(
  { title, ground, align, width = 0 }: Column,
  at: number,
  rows: readonly MergedCell[][],
  fit: boolean,
): Measured {
  let figures = true
  let widest = ''
  let most = 0
  for (const row of rows)
    for (const line of linesOf(row[at]?.data)) {
      const plain = !/[^\0-\x7f]/.test(line)
      const size = plain ? line.length * 0.6 : line.length
      figures &&= plain
      if (size > most) {
        most = size
        widest = line
      }
    }
  const places = figures ? mostPlaces(rows.map(row => String(row[at]?.data ?? ''))) : undefined
  const needed = written(places ? widestFigure(places) : widest)
  const lines = linesOf(title)
  const head = Math.max(...lines.map(written))
  // A long title takes two lines rather than room from the figures.
  const least = lines.length === 1 && head > (fit ? 2.5 : 6.5) ? head / 2 + 0.5 : head
  return {
    at,
    title,
    ground,
    align: align ?? (needed > LONGEST ? 'left' : 'center'),
    whole: figures && needed <= LONGEST,
    letters: Math.min(LONGEST, Math.max(SHORTEST, needed, least) + SLACK),
    word: Math.max(0, ...(widest.match(/[!-~]+/g) ?? []).map(written)),
    least: width,
    places,
  }
}
