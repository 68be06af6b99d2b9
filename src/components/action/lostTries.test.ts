import { expect, test } from 'vitest'
import { lostTries } from './lostTries'

test('what a try without an answer has left is looked for once something else is sent', async () => {
  const looked: string[] = []
  const lost = lostTries(async ({ name }: { name: string }) => {
    looked.push(name)
    if (name === 'c') throw new Error('offline')
    return 'stored ' + name
  })
  const entered = { name: 'a' }
  expect(await lost.find(entered)).toBeUndefined()
  entered.name = 'b'
  expect(await lost.find(entered)).toBe('stored a')
  expect(await lost.find(entered)).toBeUndefined()
  lost.answered()
  expect(await lost.find({ name: 'c' })).toBeUndefined()
  // As long as nobody knows, the next try looks again.
  for (const name of ['d', 'e']) await expect(lost.find({ name })).rejects.toThrow('offline')
  expect(looked).toEqual(['a', 'c', 'c'])
})
