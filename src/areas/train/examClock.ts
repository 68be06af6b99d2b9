import { isAnswered } from '@/http/outcome'
import type { RequestResult } from '@/http/reply'

const aheadIn = ({ _header }: RequestResult) => Date.parse(_header?.date ?? '') - performance.now()

/**
 * Counts the time from an answer on, after what was `used` before. The phone's own clock can be set, so what counts is
 * `performance.now()`, and the dates of later answers for the time that it missed while the phone slept.
 */
export function clockFrom(first: RequestResult, used = 0) {
  const start = performance.now()
  const ahead = aheadIn(first)
  let missed = 0
  return {
    hear(answer: RequestResult) {
      // The date of a failure may be that of a server in between, which has a clock of its own.
      if (!isAnswered(answer)) return
      // A late answer tells less; one without a date, nothing.
      missed = Math.max(missed, aheadIn(answer) - ahead || 0)
    },
    seconds: () => used + Math.floor((performance.now() - start + missed) / 1000),
  }
}
