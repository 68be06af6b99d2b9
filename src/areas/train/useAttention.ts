import { modal } from '@/platform/messages'
import { onUnload, usePage } from '@/platform/pages'

/** Milliseconds in which the question must be answered. */
const ANSWER_TIME = 6000
/** 31 to 90 whole seconds. */
export const pause = (random = Math.random()) => 1000 * Math.floor(60 * random + 31)

/** Asks at random moments whether somebody is watching, as long as `watch()` was called last and not `rest()`. */
export function useAttention({ passed, failed }: { passed(): void; failed(): void }) {
  const { later } = usePage()
  let rest = () => {}
  let gone = false
  onUnload(() => (gone = true))

  async function ask() {
    const since = Date.now()
    let open = true
    const decide = (attentive: boolean) => {
      if (!open || gone) return
      open = false
      if (attentive) passed()
      else failed()
    }
    later(() => decide(false), ANSWER_TIME)
    await modal({ title: '检查', content: '请在6秒内点击按钮以确认您的培训状态', showCancel: false })
    decide(Date.now() - since < ANSWER_TIME)
  }

  return {
    watch() {
      rest()
      rest = later(ask, pause())
    },
    rest: () => rest(),
  }
}
