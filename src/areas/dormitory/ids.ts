/** A name with its number, where it has one. */
export const numbered = (name?: string | null, no?: string | null, gap = ' ') =>
  (name ?? '') + (no ? `${gap}(${no})` : '')

/** An identity number as screens show it: both its ends, so many letters each, and stars between them. */
export const maskedId = (id: string | undefined, shown: number, stars: number) =>
  id && id.slice(0, shown) + '*'.repeat(stars) + id.slice(-shown)
