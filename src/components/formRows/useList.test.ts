import { expect, test, vi } from 'vitest'
import { useList } from './useList'

test('what fills a form the first time does so too when an action ends before the record has come', async () => {
  const answers: ((rows: string[]) => void)[] = []
  const list = useList((reply: string[]) => reply)
  const filled = vi.fn()
  list.load(() => new Promise<string[]>(done => answers.push(done)), filled)
  const refreshed = list.refresh(true)
  answers.forEach(answer => answer(['record']))
  await refreshed
  expect(filled).toHaveBeenCalledExactlyOnceWith(['record'], false)

  const again = list.refresh(true)
  answers.at(-1)!(['newer'])
  await again
  expect(filled).toHaveBeenLastCalledWith(['newer'], true)
})
