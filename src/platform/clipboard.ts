import { ability } from './ability'
import { toast } from './messages'

const { copyText } = ability('clipboard', {
  /** Puts a text where other apps can paste it from, and says so. */
  async copyText(text: string): Promise<void> {
    try {
      await navigator.clipboard.writeText(text)
      toast('内容已复制')
    } catch {
      // Browsers allow it only at secure addresses.
      toast('复制失败')
    }
  },
})

export { copyText }
