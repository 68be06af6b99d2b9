import { shallowReactive, watch } from 'vue'
import { log } from '@/common/log'
import { reachable } from '@/http/forwarded'
import { openDocument, saveDocument } from '@/platform/documents'
import { hideLoading, showLoading, toast } from '@/platform/messages'
import { topPage, type PageEntry } from '@/platform/pages'
import { isOutdated } from '@/platform/renewal'
import { download } from '@/platform/transfer'

/** What is on its way, by address. */
const underWay = new Map<string, Download>()

interface Download {
  /** Where it was asked for last. Nothing opens over the page of somebody who has gone on meanwhile. */
  page?: PageEntry
  opened?: Promise<boolean>
}
const isAwaited = ({ page }: Download) => topPage() === page

/** Downloads a file and opens it, saying how far it got. Tells whether the file was opened. */
export function openFile(address: string, name: string): Promise<boolean> {
  const known = underWay.get(address)
  if (known) {
    known.page = topPage()
    return known.opened!
  }
  const way: Download = shallowReactive({ page: topPage() })
  underWay.set(address, way)
  const tell = (awaited: boolean) => (awaited ? showLoading('加载中') : hideLoading())
  const stop = watch(() => isAwaited(way), tell, { immediate: true, flush: 'sync' })
  // A native shell would take a slash in it for a folder.
  return (way.opened = fetchAndOpen(address, name.replace(/[\\/]/g, '_'), way).finally(() => {
    underWay.delete(address)
    stop()
    if (isAwaited(way)) hideLoading()
  }))
}

async function fetchAndOpen(address: string, name: string, way: Download): Promise<boolean> {
  try {
    const { status, file } = await download({ url: reachable(address) })
    if (status !== 200) throw new Error(`HTTP ${status}`)
    await saveDocument(file, name)
    if (!isAwaited(way)) return false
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
