// The lists from which the CRM's names and choices come. They outlive the run in storage, so that they are there before the
// server has answered; what shows something of them is drawn again when they come.
import { ref } from 'vue'
import { storage } from '@/platform/storage'

const keys = [
  'fieldConfig',
  'fieldBaseConfigallempid',
  'fieldBaseConfigalldept',
  'fieldBaseConfigallrelacomp',
  'departmentList',
  'crmLinkmanList',
  'crmProjectList',
  'baseTenderCustomer',
  'saleAreaList',
  'conErpHeadList',
  'appMenuPermisions',
] as const
export type CacheKey = (typeof keys)[number]

/** Long lists are read from storage once, not for every name. */
const read = new Map<string, unknown[]>()
const changes = ref(0)

export const caches = {
  get<Row = any>(key: string): Row[] | undefined {
    void changes.value
    const rows = read.get(key) ?? storage.get(key)
    if (!Array.isArray(rows)) return
    read.set(key, rows)
    return rows as Row[]
  },
  set(key: CacheKey, rows: unknown[]) {
    storage.set(key, rows)
    read.set(key, rows)
    changes.value++
  },
  clear() {
    keys.forEach(storage.remove)
    read.clear()
    changes.value++
  },
}
