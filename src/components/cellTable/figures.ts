// Figures stand with their points below each other: what one lacks before and after it takes its room unseen.

const FIGURE = /^-?[\d,]+(?:\.\d+)?%?$/
const NOTHING = /^[-—/\s]*$/

export interface Places {
  signs: number
  commas: number
  digits: number
  decimals: number
  percents: number
}

const NONE: Places = { signs: 0, commas: 0, digits: 0, decimals: 0, percents: 0 }

function placesOf(text: string): Places | undefined {
  if (!FIGURE.test(text)) return
  const signs = text.startsWith('-') ? 1 : 0
  const commas = text.includes(',') ? text.split(',').length - 1 : 0
  const percents = text.endsWith('%') ? 1 : 0
  const end = text.length - percents
  const point = text.indexOf('.')
  const whole = point < 0 ? end : point
  return { signs, commas, digits: whole - signs - commas, decimals: point < 0 ? 0 : end - point - 1, percents }
}

/** The most places that the figures of a column take; nothing for a column that also holds other things. */
export function mostPlaces(texts: Iterable<string>): Places | undefined {
  const most = { ...NONE }
  for (const text of texts) {
    const places = placesOf(text)
    if (!places && !NOTHING.test(text)) return
    if (!places) continue
    most.signs = Math.max(most.signs, places.signs)
    most.commas = Math.max(most.commas, places.commas)
    most.digits = Math.max(most.digits, places.digits)
    most.decimals = Math.max(most.decimals, places.decimals)
    most.percents = Math.max(most.percents, places.percents)
  }
  return most.digits ? most : undefined
}

/** What figures of so many places lack before and after them; without places the room of the widest. */
function room(
  most: Places,
  { signs, commas, digits, decimals, percents }: Places = NONE,
): [before: string, after: string] {
  return [
    '-'.repeat(most.signs - signs) + ','.repeat(most.commas - commas) + '0'.repeat(most.digits - digits),
    (most.decimals && !decimals ? '.' : '') +
      '0'.repeat(most.decimals - decimals) +
      '%'.repeat(most.percents - percents),
  ]
}
export const widest = (most: Places) => room(most).join('')

export function lacking(text: string, most: Places) {
  const places = placesOf(text)
  return places ? room(most, places) : []
}
