import { navTo, route } from '@/common/nav'
import { toast } from '@/platform/messages'
import { topPage, usePage } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'

/** Scans the code of a login on another device and goes on to its confirmation, after a pause where one is wanted. */
export function useLoginScan(pause = 0) {
  const page = usePage()
  return async () => {
    const text = await scanCode({ qrOnly: true }).catch(() => undefined)
    // Cancelled, or no camera.
    if (text === undefined) return
    page.later(() => {
      if (topPage() !== page.entry) return
      if (text) navTo(route('/pages/user/scanCode', { url: text }))
      else toast('未识别到有效信息')
    }, pause)
  }
}
