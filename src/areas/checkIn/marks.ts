/** What a calendar marks: the days of the rows, with their number in words. */
export function marksOf<Row extends { signDate: string }>(rows: readonly Row[], mark: (count: number) => string) {
  const counts = new Map<string, number>()
  for (const { signDate } of rows) {
    const day = signDate.slice(0, 10)
    counts.set(day, (counts.get(day) ?? 0) + 1)
  }
  return Object.fromEntries([...counts].map(([day, count]) => [day, mark(count)]))
}
