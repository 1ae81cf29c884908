/*
 * Draws signatures with the mouse on the signature bench and examines the picture that the page
 * would send. The sign helper makes the stroke, the closing button puts the data URL into an
 * attribute of the output element, and inkOf decodes that URL in the browser to measure where the
 * dark pixels lie.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './workbench'

/** Draws a wave over so much of the pad's width. */
async function sign(page: Page, share = 0.8) {
  const pad = (await page.getByRole('img', { name: 'Área para firmar' }).boundingBox())!
  // Step 0 lies 20 pixels inside the left edge and step 30 a further share of the width to the
  // right. On a pad 600 wide with share 0.8 that is from 20 to 500.
  const at = (step: number) =>
    [pad.x + 20 + (pad.width * share * step) / 30, pad.y + 90 + Math.sin(step / 3) * 50] as const
  await page.mouse.move(...at(0))
  await page.mouse.down()
  for (let step = 1; step <= 30; step++) await page.mouse.move(...at(step))
  await page.mouse.up()
}

/** The size of a picture and how far its ink reaches, in shares of the width. */
const inkOf = (page: Page, dataUrl: string) =>
  page.evaluate(async url => {
    const picture = await createImageBitmap(await (await fetch(url)).blob())
    const { width, height } = picture
    const context = new OffscreenCanvas(width, height).getContext('2d')!
    context.drawImage(picture, 0, 0)
    const { data } = context.getImageData(0, 0, width, height)
    const dark: number[] = []
    // Pixels take four bytes each, so at / 4 is the pixel's number and the remainder by width its
    // column: with width 300, byte 1204 is pixel 301, column 1.
    for (let at = 0; at < data.length; at += 4) if (data[at]! < 100) dark.push((at / 4) % width)
    const columns = [...new Set(dark)].sort((a, b) => a - b)
    return { width, height, from: columns[0]! / width, to: columns.at(-1)! / width, corner: data[0]! }
  }, dataUrl)

test.use({ viewport: { width: 390, height: 844 } })

test('who signs and presses at once sends the signature, black on white', async ({ page, openBench }) => {
  await openBench('signature')
  await sign(page)
  await page.getByRole('button', { name: 'Cerrar visita' }).click()
  const output = page.locator('output')
  const sent = await output.getAttribute('data-sent')
  expect(sent).toMatch(/^data:image\/jpeg/)
  expect(await output.getAttribute('data-saved')).toBe(sent)
  // The corner is the red value of the first pixel. A canvas exported as JPEG without a painted
  // background would be black there.
  expect(await inkOf(page, sent!)).toMatchObject({ height: 180, corner: 255 })
})

test('a signature drawn on a turned phone is whole when the phone is upright again', async ({
  page,
  openBench,
}) => {
  await page.setViewportSize({ width: 640, height: 390 })
  await openBench('signature')
  await sign(page)
  await page.setViewportSize({ width: 390, height: 844 })
  await page.getByRole('button', { name: 'Cerrar visita' }).click()
  const ink = await inkOf(page, (await page.locator('output').getAttribute('data-sent'))!)
  expect(ink.width).toBeLessThan(390)
  // The stroke must keep its proportions after the pad narrows: ink cut off at the right would
  // reach close to 1, and ink squeezed to the left would end below 0.75.
  expect(ink.from).toBeLessThan(0.1)
  expect(ink.to).toBeGreaterThan(0.75)
  expect(ink.to).toBeLessThan(0.95)
})
