// What the forms of the CRM choose from.
import { watch } from 'vue'
import { useList } from '@/components/formRows/useList'
import { store } from '@/store'
import { caches } from './caches'
import { crmUtil, isSame, type CrmFieldDict } from './util'

/** Makes a form's row a choice among the entries of a dictionary; there are none while the dictionaries are on their way. */
export const dictChoice = (name: string) => ({
  as: 'choice' as const,
  hint: '请选择',
  options: () =>
    caches.get('fieldConfig') &&
    crmUtil
      .queryGetDictFromFieldConfig(name)
      .map(({ filedKey, filedValue }) => ({ title: filedValue, value: filedKey })),
})

/** A code that its dictionary no longer has counts as not chosen; while the dictionary isn't there the code stays. */
export function knownCode(name: string, code: string) {
  const entries = crmUtil.queryGetDictFromFieldConfig(name)
  return !entries.length || entries.some(({ filedKey }) => isSame(filedKey, code)) ? code : ''
}

/** Hands on the first code of a dictionary, once that is there. */
export const startWithFirst = (name: string, take: (code: string) => unknown) =>
  watch(
    () => crmUtil.queryGetDictFromFieldConfig(name)[0]?.filedKey,
    first => first && take(first),
    { immediate: true },
  )

/** Sees to it that the dictionaries are there; `entryForm` takes it among its `lists`. */
export function useDictionaries() {
  const list = useList((rows: CrmFieldDict[]) => rows)
  if (!caches.get('fieldConfig')) list.load(() => store.getFiledConfig())
  return list
}
