import { expect, test } from '../house'

test('a large photo is taken in small, and shown large', async ({ house, page }) => {
  await page.goto(house.url)
  const app = await page.waitForFunction(() => (document.querySelector('#app') as any)?.__vue_app__)
  const photo = await page.evaluate(() => {
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: 4000, height: 3000 })
    return canvas.toDataURL('image/jpeg').split(',')[1]
  })

  // As heavy as a camera makes it.
  const buffer = Buffer.concat([Buffer.from(photo, 'base64'), Buffer.alloc(1_500_000)])
  const file = { name: 'a.jpg', mimeType: 'image/jpeg', buffer }
  let small = ''
  for (const [compress, expected] of [
    [false, [1600, 1200]],
    [true, [1000, 750]],
  ] as const) {
    const chooser = page.waitForEvent('filechooser')
    const picked = app.evaluate((app, compress) => app.config.globalProperties.util.chooseImage({ compress }), compress)
    await (await chooser).setFiles(file)
    small = (await picked) as string
    expect(small).toMatch(/^data:image\/jpeg;base64,/)
    const size = await page.evaluate(async url => {
      const image = new Image()
      image.src = url
      await image.decode()
      return [image.naturalWidth, image.naturalHeight]
    }, small)
    expect(size).toEqual(expected)
  }

  await app.evaluate((app, url) => app.config.globalProperties.util.previewImg(url), small)
  const preview = page.locator('.van-image-preview')
  await expect(preview).toBeVisible()
  await page.goBack()
  await expect(preview).toBeHidden()
  await expect(page.getByRole('button', { name: '登 录' })).toBeVisible()
})
