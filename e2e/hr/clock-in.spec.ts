/*
 * Clocks a technician in and out on a phone and checks that a mark outlasts a missing position, a
 * closed page and a lost connection. Marks are made through one helper, then followed from the
 * queue in the page to the requests recorded by the server. Stubs for the position and the fake
 * clock are installed before the page loads, since its scripts have to find them there.
 */
import type { Page } from '@playwright/test'
import { PHONE, photoFile } from '../servicedesk/phone'
import { expect, test } from '../support/test'

test.use(PHONE)

/** As far as the press on the dialog's button. */
async function mark(page: Page, label: string): Promise<void> {
  const file = await photoFile(page, 'yo.jpg')
  // The chooser opens during the press below, so the wait for it has to begin earlier.
  const chooser = page.waitForEvent('filechooser')
  // Without exact, "Marcar Salida" would also match "Marcar Salida Colación".
  await page.getByRole('button', { name: `Marcar ${label}`, exact: true }).click()
  await (await chooser).setFiles(file)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: `Marcar ${label}`, exact: true })
    .click()
}
/**
 * The string is evaluated inside the page, where offlineStorage is a global, and a promise it
 * returns is awaited.
 */
const waiting = (page: Page) => page.evaluate('offlineStorage.getRequestQueue()')

test('a mark is on the phone from its press on, however long the position takes', async ({
  page,
  signIn,
  control,
}) => {
  await page.addInitScript(() => {
    // Calls neither callback, so the position never comes. An init script runs again on each page
    // load, which keeps it so on the dashboard too.
    navigator.geolocation.getCurrentPosition = () => undefined
  })
  await signIn('tecnico')
  await page.goto('/mi-panel/mi-asistencia')
  await mark(page, 'Entrada')
  await expect(page.getByRole('button', { name: 'Registrando...' })).toBeVisible()
  const pressedAt = Date.now()
  await expect.poll(() => waiting(page)).toHaveLength(1)

  // The phone closes the page, and shows another one later.
  await page.goto('about:blank')
  // These three seconds exceed the 2500 ms allowed below. A mark stamped when it is sent would be
  // at least 3000 ms off and fail; one stamped at its press passes.
  await page.waitForTimeout(3000)
  await page.goto('/dashboard')
  const marks = async () => (await control.effects()).filter(({ path }) => path.endsWith('/marcar'))
  // The list has to hold exactly one mark, so a mark sent twice fails here as well.
  await expect.poll(marks, { timeout: 20_000 }).toMatchObject([{ body: { tipo: 'entrada' } }])
  await page.goto('/mi-panel/mi-asistencia')
  const { marcas } = await page.evaluate(
    () => JSON.parse(document.getElementById('app')!.dataset.page!).props.jornada,
  )
  expect(Math.abs(Date.parse(marcas[0].momento) - pressedAt)).toBeLessThan(2500)
  await expect(page.getByText('Espera la conexión')).toHaveCount(0)
})

test('the way back to the clock knows the marks that were made meanwhile', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('tecnico')
  await page.goto('/mi-panel/mi-asistencia')
  await page.getByRole('link', { name: 'Historial' }).click()
  await expect(page).toHaveURL(/historial/)
  const other = await context.newPage()
  await other.goto('/mi-panel/mi-asistencia')
  await mark(other, 'Entrada')
  await expect(other.getByRole('button', { name: 'Marcar Salida', exact: true })).toBeVisible()
  // This page made no mark itself. If it came back just as it was left, it would still offer
  // "Entrada".
  await page.goBack()
  await expect(page.getByRole('button', { name: 'Marcar Salida', exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Marcar Entrada' })).toBeHidden()
})

test('whoever left without a connection clocks in the next morning without one', async ({
  page,
  context,
  signIn,
}) => {
  // Has to come before the page loads, so that its dates and timers run on the clock that is moved
  // later.
  await page.clock.install()
  await signIn('tecnico')
  await page.goto('/mi-panel/mi-asistencia')
  const { hasta } = await page.evaluate(
    () => JSON.parse(document.getElementById('app')!.dataset.page!).props.jornada,
  )
  await mark(page, 'Entrada')
  await expect(page.getByRole('button', { name: 'Marcar Salida', exact: true })).toBeVisible()
  await context.setOffline(true)
  await mark(page, 'Salida')
  await expect(page.getByText('Tu jornada está completa')).toBeVisible()
  // Whoever is at work may go on until five.
  await page.clock.setSystemTime(Date.parse(hasta) + 5 * 3_600_000)
  // Setting the time fires no timers. Running 61 seconds lets those with a period of up to a
  // minute go off, so the page has to notice the new day by itself, still offline and without a
  // reload.
  await page.clock.runFor(61_000)
  await expect(page.getByRole('button', { name: 'Marcar Entrada' })).toBeVisible()
})

test.describe('a server that takes a second try for a second mark', () => {
  test.use({ foreign: true })

  test('gets by itself what never left the phone, and again only what its person sends again', async ({
    page,
    signIn,
    control,
  }) => {
    await page.addInitScript(() => {
      // Gives a position once "placed" is set. Until then the first mark stays in the queue;
      // sessionStorage survives the reloads in between.
      navigator.geolocation.getCurrentPosition = found =>
        sessionStorage.getItem('placed') &&
        found({ coords: { latitude: -33, longitude: -70, accuracy: 5 }, timestamp: 1 } as GeolocationPosition)
    })
    await signIn('tecnico')
    await page.goto('/mi-panel/mi-asistencia')
    await mark(page, 'Entrada')
    await expect.poll(() => waiting(page)).toHaveLength(1)
    await page.reload()
    const kinds = async () =>
      (await control.effects())
        .filter(({ path }) => path.endsWith('/marcar'))
        .map(({ body }) => (body as { tipo: string }).tipo)
    await expect.poll(kinds, { timeout: 20_000 }).toEqual(['entrada'])
    await expect.poll(() => waiting(page)).toHaveLength(0)

    // Here it is on its way when the phone closes the page.
    await page.evaluate(() => sessionStorage.setItem('placed', 'yes'))
    // Waits for the request to leave, not for an answer, since none will come.
    const isOut = page.waitForRequest(/\/marcar$/)
    // The handler neither continues nor answers, so the request hangs. It serves one request,
    // which leaves the way free for the later try.
    await page.route('**/marcar', () => undefined, { times: 1 })
    await mark(page, 'Salida Colación')
    await isOut
    await page.reload()
    await expect(page.getByText('No sabemos si llegó')).toBeVisible()
    // The reload must not send the second mark again, as the page can't know whether it arrived.
    expect(await kinds()).toEqual(['entrada'])
    await page.getByRole('button', { name: 'Enviar otra vez: Salida Colación' }).click()
    await expect.poll(kinds).toEqual(['entrada', 'salida_colacion'])
    await expect(page.getByText('No sabemos si llegó')).toBeHidden()
  })
})
