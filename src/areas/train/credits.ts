/** The colour that a year's points give their owner; none where there is no total. */
export function creditBand(total: unknown) {
  if (total === undefined || total === null || total === '') return ''
  const points = Number(total)
  if (points <= 0) return 'red'
  if (points < 6) return 'yellow'
  return points < 12 ? 'blue' : 'green'
}
