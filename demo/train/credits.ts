/*
 * Keeps a list of point entries for each employee in memory. The first look at an employee, even
 * by total or give, fills the list with three sample entries, and later points go in front of
 * them.
 */
import { daysAgo } from '../kit'

/** What each employee was given points for, or lost them for; the newest first. */
export function makeCredits() {
  const rows = new Map<string, { reason: string; date: string; score: number }[]>()
  const of = (userNumber: unknown) => {
    const key = String(userNumber)
    if (!rows.has(key))
      rows.set(key, [
        { reason: '进入车间未戴安全帽', date: daysAgo(18), score: -1 },
        { reason: '上报安全隐患', date: daysAgo(33), score: 2 },
        { reason: '月度安全考试合格', date: daysAgo(47), score: 3 },
      ])
    return rows.get(key)!
  }
  return {
    of,
    // A fresh employee has -1 + 2 + 3 = 4 points.
    total: (userNumber: unknown) => of(userNumber).reduce((sum, { score }) => sum + score, 0),
    give: (userNumber: unknown, reason: string, score: number) =>
      void of(userNumber).unshift({ reason, date: daysAgo(0), score }),
  }
}
export type Credits = ReturnType<typeof makeCredits>
