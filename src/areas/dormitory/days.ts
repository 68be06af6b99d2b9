/** Year, month and day as they are written, so that no time zone shifts them. */
export function dayParts(text = ''): [number, number, number] | undefined {
  const found = /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})/.exec(text ?? '')
  return found ? [Number(found[1]), Number(found[2]), Number(found[3])] : undefined
}

/** Whole days from one day to another; none where one can't be read. */
export function daysBetween(start?: string, end?: string): number | undefined {
  const [from, to] = [dayParts(start), dayParts(end)]
  if (!from || !to) return undefined
  const count = ([year, month, day]: number[]) => Date.UTC(year, month - 1, day) / 86_400_000
  return count(to) - count(from)
}
