import { ref } from 'vue'
import { changeCount } from '@/platform/actions'
import { keepCurrent } from './changes'
import { useLoading } from './useAction'

/**
 * For a record that doesn't tell whether it still waits for a decision: after an action the list of what waits is asked. `isGone`
 * once the record has left it. A list of `most` rows may go on, so it tells nothing. Nothing is decided while the answer is `old`.
 */
export function useGone<Row>(
  waiting: () => Promise<readonly Row[] | undefined>,
  isIt: (row: Row) => boolean,
  most = Infinity,
) {
  const isGone = ref(false)
  const asking = useLoading(async () => {
    const rows = await waiting()
    if (!rows) return '加载失败'
    isGone.value = rows.length < most && !rows.some(isIt)
  }, changeCount.value)
  keepCurrent(() => asking)
  return { isGone, asking }
}
