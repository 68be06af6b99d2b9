import { reactive } from 'vue'
import { failureText } from '@/http/outcome'
import { request } from '@/http/request'
import { usePage } from '@/platform/pages'

interface Period {
  applicant: string
  type1: number
  startTime: string
  endTime: string
  /** Days; none until the server has counted them. */
  total: number | string
}

/** Lets the server compare a leave with earlier ones and count its days. Only the answer about the latest dates counts. */
export function usePeriod(leave: Period) {
  const { say } = usePage()
  let turn = 0
  const period = reactive({
    state: 'ready' as 'ready' | 'counting' | 'failed',
    /** So many earlier requests fall into it. */
    overlaps: 0,

    async check() {
      const mine = ++turn
      const { applicant, startTime, endTime, type1 } = leave
      const asked = { applicant, startTime, endTime, type1 }
      const ask = async (name: 'getIsSubmit' | 'getTotalDays', field: 'count' | 'total') => {
        const reply = await request(name, asked)
        const answer = reply.object?.[field]
        if (mine === turn && answer == null) {
          period.state = 'failed'
          say(failureText(reply))
        }
        return mine === turn ? answer : undefined
      }
      leave.total = ''
      period.overlaps = 0
      period.state = 'counting'

      const count = await ask('getIsSubmit', 'count')
      if (count == null) return
      period.overlaps = Number(count)
      const total = period.overlaps ? '' : await ask('getTotalDays', 'total')
      if (total == null) return
      leave.total = total
      period.state = 'ready'
    },
  })
  return period
}
