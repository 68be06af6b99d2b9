import { log } from '@/common/log'
import { reachable } from '@/http/forwarded'
import { openDocument, saveDocument } from '@/platform/documents'
import { hideLoading, showLoading, toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import { isOutdated } from '@/platform/renewal'
import { download } from '@/platform/transfer'

/** What is on its way, by address. */
const underWay = new Map<string, Promise<boolean>>()

/** Downloads a file and opens it, saying how far it got. Tells whether the file was opened. */
export function openFile(address: string, name: string) {
  showLoading('加载中')
  const opened =
    underWay.get(address) ??
    // A native shell would take a slash in it for a folder.
    fetchAndOpen(address, name.replace(/[\\/]/g, '_')).finally(() => {
      underWay.delete(address)
      hideLoading()
    })
  underWay.set(address, opened)
  return opened
}

async function fetchAndOpen(address: string, name: string): Promise<boolean> {
  const from = topPage()
  try {
    const { status, file } = await download({ url: reachable(address) })
    if (status !== 200) throw new Error(`HTTP ${status}`)
    await saveDocument(file, name)
    // Nothing opens over the page of somebody who has gone on meanwhile.
    if (topPage() !== from) return false
    toast('下载成功,正在打开')
    try {
      await openDocument(file, name)
      return true
    } catch (error) {
      log.error(error)
      if (!(await isOutdated(error))) toast('打开失败,请在手机安装wps等app')
    }
  } catch (error) {
    log.error(error)
    toast('下载失败')
  }
  return false
}
