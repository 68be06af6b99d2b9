export type Precision = 'month' | 'day' | 'minute'

/** The parts of a moment as servers and screens write it ("2024-03-07", "2024/3/7 9:05:00"); none for no moment. */
export function readMoment(text: unknown): string[] | undefined {
  const found = /^(\d{4})\D(\d{1,2})(?:\D(\d{1,2})(?:\D+(\d{1,2}):(\d{1,2}))?)?/.exec(String(text ?? ''))
  return found?.slice(1).map((part, at) => (part ?? (at === 2 ? '01' : '00')).padStart(2, '0'))
}

export function writeMoment([year, month, day, hour, minute]: string[], precision: Precision): string {
  if (precision === 'month') return `${year}-${month}`
  return precision === 'day' ? `${year}-${month}-${day}` : `${year}-${month}-${day} ${hour}:${minute}`
}

export const dayParts = (date: Date): string[] =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()].map(part =>
    String(part).padStart(2, '0'),
  )
