import { computed, reactive } from 'vue'
import { words } from '@/common/words'
import { useList } from '@/components/formRows/useList'
import { store } from '@/store'
import { caches } from './caches'
import { showError } from './http'
import type { CrmCustomer, CrmLinkman } from './records'

/** A customer's contacts, of whom a visit names one. */
export function useContacts(data: { customer?: CrmCustomer; crmLinkmanId: string }) {
  const list = useList((rows: CrmLinkman[]) => rows)
  const loaded = list.load(() => store.getCrmLinkmanList('anew'))
  /** One that is made meanwhile is among them. */
  const rows = computed(() =>
    caches.get<CrmLinkman>('crmLinkmanList')?.filter(({ customerId }) => customerId === data.customer?.customerId),
  )

  async function find() {
    await loaded
    if (list.state === 'ready' && data.customer && !rows.value?.length)
      showError('该客户联系人为空，请先维护联系人，再添加拜访信息')
  }
  return reactive({
    list,
    rows,
    choices: computed(() =>
      rows.value?.map(({ crmLinkmanId, linkmanName, duties }) => ({
        title: duties ? words`${linkmanName}(${duties})` : linkmanName,
        value: crmLinkmanId,
      })),
    ),
    /** Without the list a stored contact stays. */
    isOne: (id: string) => (rows.value ? rows.value.some(({ crmLinkmanId }) => crmLinkmanId === id) : !!id),
    /** Says so where there are none. */
    find,
    /** The customer is another one now. */
    async begin() {
      data.crmLinkmanId = ''
      await find()
      if (rows.value?.length === 1) data.crmLinkmanId = rows.value[0].crmLinkmanId
    },
  })
}
