/*
 * Puts a picture of 1500×2000 pixels into the workbench's photo field and checks the name,
 * dimensions and byte count that the page prints after compressing it.
 */
import { labelPicture, toJpeg } from './barcodePictures'
import { expect, test } from './workbench'

test('a photo becomes a small JPEG before it is sent', async ({ page, openBench }) => {
  await openBench('photo')
  const buffer = toJpeg(labelPicture('SN1', 1500, 2000), 95)
  await page.getByLabel('Foto').setInputFiles({ name: 'Terminal.PNG', mimeType: 'image/png', buffer })
  const result = page.getByRole('status')
  // Both sides shrink by 2.5, and the .PNG ending gives way to .jpg.
  await expect(result).toHaveText(/^Terminal\.jpg 600×800 \d+$/)
  expect(Number((await result.textContent())?.split(' ').at(-1))).toBeLessThan(200 * 1024)
})
