import { expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({ saveDocument: vi.fn(), openDocument: vi.fn() }))
vi.mock('@/platform/documents', () => phone)
vi.mock('@/platform/transfer', () => ({ download: async () => ({ status: 200, file: 'file' }) }))
const { openFile } = await import('./openFile')

test.each([
  ['说明 (第1版).pdf', '说明 (第1版).pdf'],
  ['../../说明/1.pdf', '.._.._说明_1.pdf'],
  ['..\\说明.pdf', '.._说明.pdf'],
])('a file called %s is kept as %s', async (name, kept) => {
  expect(await openFile('/file', name)).toBe(true)
  expect(phone.saveDocument).toHaveBeenLastCalledWith('file', kept)
  expect(phone.openDocument).toHaveBeenLastCalledWith('file', kept)
})
