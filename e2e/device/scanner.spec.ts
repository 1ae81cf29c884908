/*
 * Starts a browser whose camera plays a video of a known serial, then checks live reading, reading
 * by the server, reading from photos and the advice given for a photo without a code. The worker
 * fixture writes the video before launch, and each test signs in and opens the scanner bench
 * first. Results come from the bench's first status element.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { barcodePng, labelPicture, toJpeg, toVideo } from './barcodePictures'
import { test as base, expect } from './workbench'

const SERIAL = 'SN1760034521'

/** A browser whose camera looks at the label of a terminal. */
const test = base.extend({
  launchOptions: [
    async ({ launchOptions }, use) => {
      const folder = mkdtempSync(join(tmpdir(), 'velora-camera-'))
      const video = join(folder, 'label.y4m')
      writeFileSync(video, toVideo(labelPicture(SERIAL, 1280, 720)))
      const args = [
        '--use-fake-ui-for-media-stream',
        '--use-fake-device-for-media-stream',
        `--use-file-for-fake-video-capture=${video}`,
      ]
      await use({ ...launchOptions, args })
      // Runs once the worker is done with the browser, which may read the file until then.
      rmSync(folder, { recursive: true, force: true })
    },
    { scope: 'worker' },
  ],
})

test.setTimeout(60_000)
test.beforeEach(async ({ signIn, openBench }) => {
  await signIn('tecnico')
  await openBench('scanner')
})

test('the live camera reads the label in front of it and closes', async ({ page }) => {
  await page.getByRole('button', { name: 'Escanear' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden({ timeout: 20_000 })
  // The bare serial is expected because the bench leaves out an empty confidence and a missing
  // photo name.
  await expect(page.getByRole('status').first()).toHaveText(SERIAL)
  // The bench's own video element stays in the page but is rendered without a src attribute, so it
  // doesn't count here.
  await expect(page.locator('video[src], [id^=scanner-] video')).toHaveCount(0)
})

test('the server reads the video where the browser can’t', async ({ page }) => {
  await page.getByRole('button', { name: 'Video' }).click()
  await expect(page.getByRole('status').first()).toHaveText(`${SERIAL} ALTA`, { timeout: 20_000 })
  // A null srcObject shows that the element has let go of the camera stream.
  expect(await page.locator('video').evaluate((video: HTMLVideoElement) => video.srcObject)).toBeNull()
})

test('a photo is read in the page and confirmed by the server', async ({ page }) => {
  const read = page.getByRole('status').first()
  for (const [name, mimeType, buffer, text] of [
    ['etiqueta.jpg', 'image/jpeg', toJpeg(labelPicture(SERIAL, 1280, 960)), SERIAL],
    ['qr.png', 'image/png', await barcodePng('qrcode', 'pax-a920'), 'PAX-A920'],
    ['caja.png', 'image/png', await barcodePng('ean13', '7801234567894'), '7801234567894'],
  ] as const) {
    // The wait starts before the click, or the chooser's event could pass unheard.
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Leer foto' }).click()
    await (await chooser).setFiles({ name, mimeType, buffer })
    // The file name at the end keeps the previous round's result from matching.
    await expect(read).toHaveText(`${text} ALTA ${name}`)
  }
})

test('a photo without a code says what to do better', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Leer foto' }).click()
  // One byte per pixel, 307,200 in all, in the same grey: there is no edge to read as a bar.
  const wall = toJpeg({ width: 640, height: 480, pixels: new Uint8Array(640 * 480).fill(180) })
  await (await chooser).setFiles({ name: 'pared.jpg', mimeType: 'image/jpeg', buffer: wall })
  await expect(page.getByText('Intenta con mejor iluminación o más cerca.')).toBeVisible()
})
