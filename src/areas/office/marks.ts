// Marks of an appraisal: 70 to 99 for each item, 0 while there is none.
export const LOWEST = 70
export const HIGHEST = 99

export interface ScoreItem {
  /** The field that carries the mark when it is saved. */
  scorename: string
  EXPLAIN: string
  /** Percent. */
  rate: number | string
  score: number | string
}

/** Where the slider stands. */
export const shownMark = ({ score }: ScoreItem) => Math.max(LOWEST, Number(score) || 0)

/** The weighted total with two decimals; an item without a mark counts as the lowest. */
export function totalOf(items: readonly ScoreItem[]): string {
  const hundredths = items.reduce((sum, item) => sum + shownMark(item) * Number(item.rate), 0)
  // Adding fractions leaves stray digits, which must not decide how a half is rounded.
  return (Math.round(Number(hundredths.toFixed(6))) / 100).toFixed(2)
}
