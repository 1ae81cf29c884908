/*
 * Exercises the pieces for photos, uploads, imports and voice notes on bench pages, which
 * openBench opens by name. Server answers come from page.route, so each route is registered before
 * the action that calls it. The tests then check what a person gets in the end: a converted photo,
 * a retried upload, a file of refused rows, a recording that can be played.
 */
import { readFileSync } from 'node:fs'
import { withInventedMedia } from '../support/inventedMedia'
import { expect, test } from './workbench'

// Stands at the top level because launch options belong to the worker's browser and can't be set
// inside a describe group.
test.use({
  launchOptions: withInventedMedia,
})

test('a photo is made small, and a file that fails is sent by another try', async ({ page, openBench }) => {
  // The old value decides: the first request sees 0 and gets a 500, the second sees 1 and gets the
  // stored name. Without that first failure there would be no Reintentar to press.
  let tries = 0
  await page.route('**/documentos', route =>
    tries++ ? route.fulfill({ json: { nombre: 'Plano.pdf' } }) : route.fulfill({ status: 500, json: {} }),
  )
  await openBench('files')
  await page.getByLabel('Foto del equipo').setInputFiles('public/images/banner-dashboard.png')
  // A PNG went in, so the new ending and type show that the field converts the picture and renames
  // it to match.
  await expect(page.getByRole('status')).toHaveText('banner-dashboard.jpg image/jpeg')

  // Both files go in with one selection: the refused one must not take the accepted one with it.
  await page.getByLabel('Respaldos').setInputFiles(['README.md', 'public/images/banner-dashboard.png'])
  await expect(page.getByText('"README.md" no es un archivo permitido (PDF, imágenes)')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Quitar banner-dashboard.png' })).toBeVisible()

  const file = { name: 'Plano.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await page.getByLabel('Agregar documentos').setInputFiles(file)
  await page.getByRole('button', { name: 'Reintentar' }).click()
  await expect(page.getByRole('link', { name: 'Plano.pdf' })).toBeVisible()

  await page.getByRole('button', { name: 'Foto 2' }).click()
  await expect(page.getByRole('dialog', { name: 'Foto 2' })).toBeVisible()
  // The bench gives the gallery three photos, so one step left from the second shows "1 / 3".
  await page.keyboard.press('ArrowLeft')
  await expect(page.getByRole('dialog', { name: 'Foto 1' })).toContainText('1 / 3')
})

test('an import names the rows that were refused, and gives them back as a file', async ({
  page,
  openBench,
}) => {
  // Row 3 counts the heading as row 1: SN-1 stands in row 2 and SN-2 in row 3.
  const refusal = {
    fila: 3,
    error: 'El comercio no existe',
    datos: { Serie: 'SN-2', 'Código Comercio': '999' },
  }
  await page.route('**/series/importar', route =>
    route.fulfill({ json: { exitosos: 1, errores: [refusal] } }),
  )
  await openBench('import')
  const file = (text: string) => ({ name: 'series.csv', mimeType: 'text/csv', buffer: Buffer.from(text) })
  await page.getByLabel('Archivo').setInputFiles(file('Serie;Comuna\nSN-1;Ñuñoa'))
  await expect(page.getByText('Faltan columnas: Código Comercio')).toBeVisible()
  await page.getByLabel('Archivo').setInputFiles(file('Serie;Código Comercio\nSN-1;10023\nSN-2;999'))
  await page.getByRole('button', { name: 'Importar' }).click()
  await expect(page.getByText('El comercio no existe')).toBeVisible()

  // Waiting begins before the click, or a quick download would go unnoticed.
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Descargar filas rechazadas' }).click()
  const saved = await saving
  expect(saved.suggestedFilename()).toMatch(/^series_rechazadas_\d{4}-\d\d-\d\d\.csv$/)
  // The byte order mark lets spreadsheet programs read the accents as UTF-8. Fila and Motivo are
  // added behind the original columns, so the rows can be corrected in the same file.
  expect(readFileSync(await saved.path(), 'utf8')).toBe(
    '\uFEFFSerie;Código Comercio;Fila;Motivo\n"SN-2";"999";"3";"El comercio no existe"',
  )
})

test('a voice note survives a pause, during which the microphone is off', async ({ page, openBench }) => {
  // Runs before the page's own scripts, so it must come before openBench. It wraps getUserMedia
  // and collects the tracks of every stream, because resuming may open a new one; a track counts
  // as live until it is stopped.
  await page.addInitScript(() => {
    const devices = navigator.mediaDevices
    const open = devices.getUserMedia.bind(devices)
    const tracks: MediaStreamTrack[] = []
    devices.getUserMedia = async asked => {
      const stream = await open(asked)
      tracks.push(...stream.getTracks())
      return stream
    }
    Object.assign(window, { isListening: () => tracks.some(track => track.readyState === 'live') })
  })
  await openBench('voice')
  const press = (name: string) => page.getByRole('button', { name }).click()
  const isListening = () =>
    page.evaluate(() => (window as unknown as { isListening(): boolean }).isListening())
  // Reads as state, seconds and file name. From "idle 3 s" the helper below takes 3; when nothing
  // matches it gives NaN, which fails the comparison and lets the poll try again.
  const status = page.getByRole('status')
  // Each second stands there for no longer than itself.
  const seconds = async () => Number(/^\w+ (\d+) s/.exec(await status.innerText())?.[1])
  await press('Grabar')
  await expect.poll(seconds).toBeGreaterThanOrEqual(1)
  await press('Pausar')
  expect(await isListening()).toBe(false)
  const before = await seconds()
  await press('Seguir')
  await expect.poll(seconds).toBeGreaterThan(before)
  expect(await isListening()).toBe(true)
  await press('Detener')
  await expect(status).toHaveText(/^idle \d+ s audio_\d+\.webm$/)
  expect(await isListening()).toBe(false)
  // Decodes the recording behind the player's address, so the length is that of the sound itself
  // and not of the counter on the page.
  const length = await page.evaluate(async () => {
    const bytes = await (await fetch(document.querySelector('audio')!.src)).arrayBuffer()
    return (await new AudioContext().decodeAudioData(bytes)).duration
  })
  expect(length).toBeGreaterThan(1.5)
})
