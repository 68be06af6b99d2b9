import { expect, test, vi } from 'vitest'

vi.mock('@/common/util', () => ({ preview: vi.fn() }))
const { bareBase64, photoSource, photosOf } = await import('./photoStrip.vue')

test.each<[unknown, string[]]>([
  ['a.jpg,b.jpg', ['a.jpg', 'b.jpg']],
  [
    'data:image/png;base64,iVBO,data:image/png;base64,iVBX',
    ['data:image/png;base64,iVBO', 'data:image/png;base64,iVBX'],
  ],
  ['/9j/4AAQ,/9j/4AAR,', ['/9j/4AAQ', '/9j/4AAR']],
  [['x', ''], ['x']],
  [null, []],
])('%j holds %j', (value, photos) => {
  expect(photosOf(value)).toEqual(photos)
})

test('a photo travels without its head and is shown with one', () => {
  expect(bareBase64('data:image/png;base64,iVBO/+')).toBe('iVBO/+')
  expect(photoSource('/9j/4AAQ')).toBe('data:image/jpeg;base64,/9j/4AAQ')
  expect(photoSource('https://files/a.jpg')).toBe('https://files/a.jpg')
})
