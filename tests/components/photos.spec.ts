import { FIRST } from '../ehs/forms'
import { expect, said, test } from '../house'
import { addPhotos, openButton, picture, thumbnails } from '../steps'

test('more photos than allowed are refused whole', async ({ house, page }) => {
  const photos = (count: number) => Array.from({ length: count }, (_, at) => picture(at * 30))
  await house.login(page)
  await openButton(house, page, FIRST, '隐患录入')
  await addPhotos(page, photos(6))
  await expect(said(page)).toHaveText('只能上传5张照片')
  await expect(thumbnails(page)).toHaveCount(0)
  await addPhotos(page, photos(3))
  await expect(thumbnails(page)).toHaveCount(3)
  await addPhotos(page, photos(3))
  await expect(said(page)).toHaveText('只能上传5张照片')
  await expect(thumbnails(page)).toHaveCount(3)
  await addPhotos(page, photos(2))
  await expect(thumbnails(page)).toHaveCount(5)
})
