/*
 * Works through a technician's day on a phone: choosing and ordering tickets, receiving one from
 * the desk, and reading the history and the closing form without a connection. Changes made
 * elsewhere come from separate browser pages, so the phone has to reconcile them with what it
 * still shows. The tests wait for recorded effects, a live connection, a sync or a cached page
 * before taking the next step, because going on sooner would test a different situation.
 */
import { sync } from '../offline/phone'
import { moveUp, namesIn, rowsOf } from '../servicedesk/dayRows'
import { PHONE } from '../servicedesk/phone'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test.use(PHONE)
test.setTimeout(90_000)

const PANEL = '/fieldservice/2/mi-panel'

test('chosen tickets join the day, keep the order they are dragged to, and never return once removed elsewhere', async ({
  page,
  browser,
  baseURL,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto(`${PANEL}/tickets`)
  await page.getByRole('checkbox', { name: 'Seleccionar KVR-1' }).check()
  await page.getByRole('checkbox', { name: 'Seleccionar KVR-3' }).check()
  await page.getByRole('button', { name: 'Agregar 2 a Mi Jornada' }).click()
  await expect(page.getByText('Agregado a Mi Jornada.')).toBeVisible()
  await expect(page.getByText('Jornada', { exact: true })).toHaveCount(4)

  await page.getByRole('link', { name: 'Mi Jornada' }).click()
  await expect(rowsOf(page)).toHaveCount(5)
  await moveUp(page, 'Sucursal Providencia')
  const moved = [
    'Sucursal Maipú',
    'Farmacia Alameda',
    'Sucursal Providencia',
    'Farmacia Plaza Ñuñoa',
    'Farmacia Plaza Ñuñoa',
  ]
  await expect.poll(() => namesIn(page)).toEqual(moved)
  // The second device must open the day after these changes have reached the server, or it could
  // load an older order.
  await expect.poll(async () => (await control.effects()).length).toBe(2)

  // Its own context makes this a second device of the same technician, with separate storage.
  const other = await browser.newPage({ baseURL, locale: 'es-CL', serviceWorkers: 'block' })
  await signIn('tecnico', other)
  await other.goto(`${PANEL}/mi-jornada`)
  await other.getByRole('button', { name: 'Quitar KVR-5 de la jornada' }).click()
  await expect(rowsOf(other)).toHaveCount(4)
  await other.close()

  // This device still shows it, and sends it with its next order.
  await moveUp(page, 'Sucursal Providencia')
  // The phone's order still names the ticket removed elsewhere. Providencia goes from third to
  // second, above Farmacia Alameda; after the reload Alameda is missing and the other four keep
  // that order.
  await expect.poll(async () => (await control.effects()).length).toBe(4)
  await page.reload()
  await expect
    .poll(() => namesIn(page))
    .toEqual(['Sucursal Maipú', 'Sucursal Providencia', 'Farmacia Plaza Ñuñoa', 'Farmacia Plaza Ñuñoa'])

  // Makes the next reordering fail on the server. Providencia, moved to the top, has to fall back
  // to second place.
  await control.fault({ method: 'POST', path: `${PANEL}/mi-jornada/reordenar`, status: 500 })
  await moveUp(page, 'Sucursal Providencia')
  await expect
    .poll(() => namesIn(page))
    .toEqual(['Sucursal Maipú', 'Sucursal Providencia', moved[3], moved[4]])
  // One of the four remaining tickets is closed, and clearing it leaves three.
  await page.getByRole('button', { name: 'Limpiar 1 cerrado' }).click()
  await expect(rowsOf(page)).toHaveCount(3)
})

test('a ticket that is given away reaches the open phone of its technician, with all that was written down', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  await signIn('tecnico')
  await page.goto(`${PANEL}/tickets`)
  const seen = page.getByRole('checkbox', { name: 'Seleccionar KVR-9' })
  // Seeing KVR-1 first proves that the list has loaded; on an empty page the absence of KVR-9
  // would mean nothing.
  await expect(page.getByRole('checkbox', { name: 'Seleccionar KVR-1' })).toBeVisible()
  await expect(seen).toHaveCount(0)
  // Comes before the desk's change, since the phone isn't reloaded afterwards and KVR-9 must reach
  // the open page by itself.
  await listens(page)

  const desk = await browser.newPage({ baseURL, locale: 'es-CL', serviceWorkers: 'block' })
  await signIn('coordinador', desk)
  await desk.goto('/fieldservice/2/coordinador/tickets/9/edit')
  await desk.getByLabel('Código de error').fill('E-77')
  // Option 5 has to be the technician signed in on the phone, otherwise KVR-9 would not turn up
  // there.
  await desk.getByLabel('Técnico').selectOption('5')
  await desk.getByRole('button', { name: 'Guardar' }).click()
  await expect(desk.getByText('Historial de Cambios')).toBeVisible()

  await expect(seen).toBeVisible()
  await page.getByRole('link', { name: 'Ver KVR-9' }).click()
  // The error code was entered in the same save as the new technician, so the phone must receive
  // the ticket's contents and not just its assignment.
  await expect(page.getByText('E-77')).toBeVisible()
})

test('without a connection the history holds what this technician finished, and nobody else', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('tecnico')
  await page.goto(`${PANEL}/historial?filtro=exitoso`)
  const rows = page.getByRole('list', { name: 'Historial' }).getByRole('listitem')
  await expect(rows).toHaveCount(1)
  // The device knows the tickets of the whole company by then.
  await sync(page)
  await context.setOffline(true)
  await expect(page.getByText('Modo offline activado.')).toBeVisible()
  // The same locator found one row online. Offline the list is made from what the device holds and
  // gains KVR-13, while colleagues' finished tickets must stay out.
  await expect(rows).toHaveCount(2)
  await expect(rows.filter({ hasText: 'KVR-13' })).toContainText('Sucursal Maipú')
  await expect(rows.filter({ hasText: 'KVR-13' })).toContainText('1 visita')
  // The details aren't offered for opening while the connection is missing.
  await expect(rows.getByRole('button', { name: /^Ver/ }).first()).toBeDisabled()
})

test.describe('as an installed client', () => {
  // The test below needs a service worker in control of the page, as it is what answers navigation
  // without a network.
  test.use({ serviceWorkers: 'allow' })

  test('the closing of an open ticket can be reached in a basement', async ({ page, context, signIn }) => {
    // The whole client is installed into a fresh browser profile first.
    test.setTimeout(180_000)
    await signIn('tecnico')
    await page.goto(`${PANEL}/tickets/1`)
    // The controller is null until a worker has taken charge of this page.
    await page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 120_000 })
    const closing = `${PANEL}/tickets/1/cerrar`
    // The lookup has just a path and none of the original request's headers, so without ignoreVary
    // a stored page with a Vary header could be missed.
    const isKept = () =>
      page.evaluate(async path => Boolean(await caches.match(path, { ignoreVary: true })), closing)
    // The closing page is never opened online here. It must be found in the cache before the
    // connection is cut, or the link would lead nowhere.
    await expect.poll(isKept, { timeout: 60_000 }).toBe(true)
    await context.setOffline(true)
    await page.getByRole('link', { name: 'Cerrar ticket' }).click()
    await expect(page.getByRole('heading', { name: 'Cerrar Ticket #KVR-1' })).toBeVisible()
  })
})
