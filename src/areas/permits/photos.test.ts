import { expect, test } from 'vitest'
import { setEhsBaseUrl } from '@/common/config'
import { permitPhotos } from './photos'

test('a path in a permit leads to the safety server in use', () => {
  setEhsBaseUrl('ux')
  expect(permitPhotos('/profile/1.jpg,/9j/4AAQ')).toEqual(['/ehs2-ux/profile/1.jpg', '/9j/4AAQ'])
  setEhsBaseUrl()
  expect(permitPhotos(['/profile/1.jpg', 'https://files/1.jpg'])).toEqual([
    '/ehs1/profile/1.jpg',
    'https://files/1.jpg',
  ])
  expect(permitPhotos(undefined)).toEqual([])
})
