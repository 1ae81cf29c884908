/*
 * Checks how a technician plans the day on a phone: the order of the stops, the best route through
 * them and the dates agreed for a visit. The first test moves rows with moveUp and compares the
 * names before and after, online, with a failing server and offline. The route is judged by the
 * link to Google Maps that the page builds, and the dates by what reaches the server after the
 * connection returns.
 */
import { expect, test } from '../support/test'
import { moveUp, namesIn, rowsOf } from './dayRows'
import { PHONE } from './phone'

test.use(PHONE)
// Counts for each test of this file, and makes room for the reloads and the waits on the server.
test.setTimeout(90_000)

test('the day keeps the order that was dragged, and a refused one returns', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mi-jornada')
  await expect(rowsOf(page)).toHaveCount(5)
  const [first, second, ...rest] = await namesIn(page)
  await moveUp(page, second!)
  // The order expected after one step up: A, B, C becomes B, A, C.
  const moved = [second, first, ...rest]
  // The new order must have reached the server before the reload, which could otherwise cut the
  // request off or bring back the old order.
  await expect.poll(async () => (await control.effects()).length).toBe(1)
  await page.reload()
  await expect.poll(() => namesIn(page)).toEqual(moved)

  await control.fault({ method: 'POST', path: '/qpl/mi-panel/mi-jornada/reordenar', status: 500 })
  // moveUp itself waits until the row has moved, so the order is seen to change first and then to
  // fall back to the one last saved.
  await moveUp(page, rest[0]!)
  await expect.poll(() => namesIn(page)).toEqual(moved)

  // Ferretería Ovalle is closed.
  await page.getByRole('button', { name: 'Limpiar 1 cerrado' }).click()
  await expect(rowsOf(page)).toHaveCount(4)
  await context.setOffline(true)
  await expect(page.getByText('Modo offline. Los cambios se aplicarán')).toBeVisible()
  await expect(page.getByRole('button', { name: /^Quitar/ }).first()).toBeDisabled()
  // Read again because one row has been cleared away since; the earlier names would no longer fit.
  const standing = await namesIn(page)
  // The second row, as the first can't go any higher and moveUp would wait in vain for a change.
  await moveUp(page, standing[1]!)
  await expect(page.getByText('El orden de tu jornada no se guardó')).toBeVisible()
  await expect.poll(() => namesIn(page)).toEqual(standing)
})

test('the best route starts where the technician is, and leads through every chosen stop', async ({
  page,
  signIn,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/optimizar-rutas')
  await page.getByRole('button', { name: 'Calcular ruta (4)' }).click()
  await expect(page.getByText(/desde inicio/)).toBeVisible()
  const link = new URL((await page.getByRole('link', { name: 'Abrir en Google Maps' }).getAttribute('href'))!)
  expect(link.searchParams.get('origin')).toBe('-33.4545,-70.601')
  // Four stops were chosen: three stand between the bars as waypoints, and the last one is the
  // destination.
  expect(link.searchParams.get('waypoints')!.split('|')).toHaveLength(3)
  await expect(page.getByText('No se ha configurado la API Key de Google Maps')).toBeVisible()

  await page.getByRole('tab', { name: 'Incidentes' }).click()
  // all() doesn't wait but takes the boxes that are there at this moment. Checking a box that is
  // already checked changes nothing.
  for (const box of await page.getByRole('checkbox').all()) await box.check()
  await page.getByRole('button', { name: /^Calcular ruta/ }).click()
  // More than ten stops are split over several links: the first takes stops 1 to 10, this one goes
  // on from 11.
  await expect(page.getByRole('link', { name: 'Abrir paradas 11 a 20' })).toBeVisible()
})

test('two visits agreed without a connection take two windows', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/102')
  // The dialogs' parts come after the page.
  await page.getByRole('button', { name: 'Agregar fecha' }).click()
  const dialog = page.getByRole('dialog')
  // Opened and closed once while online, so that its parts are loaded when it is needed offline.
  await dialog.getByRole('button', { name: 'Cancelar' }).click()
  await context.setOffline(true)
  for (const day of ['2090-04-05', '2090-04-06']) {
    await page.getByRole('button', { name: 'Agregar fecha' }).click()
    await dialog.getByLabel('Fecha *').fill(day)
    await dialog.getByLabel('Hora inicio').fill('10:00')
    await dialog.getByLabel('Hora fin').fill('12:00')
    await dialog.getByRole('button', { name: 'Guardar' }).click()
    // Both rounds use the same locator, so the dialog must be gone before it is opened for the
    // next day.
    await expect(dialog).toBeHidden()
  }
  await expect(page.getByText(/de 10:00 a 12:00/)).toHaveCount(2)
  await context.setOffline(false)
  await expect.poll(async () => (await control.effects()).length).toBe(2)
  const windows = (await control.effects()).map(({ body }) => (body as { numero_fecha: string }).numero_fecha)
  // Offline the server can't be asked for the next number. The second date has to count the first
  // one that still waits; otherwise both would arrive as '2'.
  expect(windows).toEqual(['2', '3'])
})
