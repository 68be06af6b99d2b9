// Figures stand with their points below each other: what one lacks before and after it takes its room unseen.

const FIGURE = /^(-?)([\d,]+)(?:\.(\d+))?%?$/
const NOTHING = /^[-—/\s]*$/

export interface Places {
  signs: number
  commas: number
  digits: number
  decimals: number
}

const NONE: Places = { signs: 0, commas: 0, digits: 0, decimals: 0 }

function placesOf(text: string): Places | undefined {
  const [, sign, whole, decimals = ''] = FIGURE.exec(text) ?? []
  if (whole === undefined) return
  const commas = whole.split(',').length - 1
  return { signs: sign.length, commas, digits: whole.length - commas, decimals: decimals.length }
}

/** The most places that the figures of a column take; nothing for a column that also holds other things. */
export function mostPlaces(texts: Iterable<string>): Places | undefined {
  const most = { ...NONE }
  for (const text of texts) {
    if (NOTHING.test(text)) continue
    const places = placesOf(text)
    if (!places) return
    for (const kind of Object.keys(most) as (keyof Places)[]) most[kind] = Math.max(most[kind], places[kind])
  }
  return most.digits ? most : undefined
}

/** What figures of so many places lack before and after them; without places the room of the widest. */
function room(most: Places, { signs, commas, digits, decimals }: Places = NONE): [before: string, after: string] {
  return [
    '-'.repeat(most.signs - signs) + ','.repeat(most.commas - commas) + '0'.repeat(most.digits - digits),
    (most.decimals && !decimals ? '.' : '') + '0'.repeat(most.decimals - decimals),
  ]
}
export const widest = (most: Places) => room(most).join('')

export function lacking(text: string, most: Places) {
  const places = placesOf(text)
  return places ? room(most, places) : []
}
