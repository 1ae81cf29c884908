/*
 * Plays a visit from the list to the receipt with no connection, on pages that the service worker
 * has put aside beforehand. The worker must control the page and the visit's page must be in its
 * cache before the connection is cut. Taking, arriving and closing then pile up on the device, and
 * when the network returns they must reach the server in that order, even if the first one is
 * turned away at first.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'
import { arrive, fillPickup, PHONE, stepsIn } from './phone'

// Stands after PHONE in the spread, so it wins over a setting of the same name there.
test.use({ ...PHONE, serviceWorkers: 'allow' })
// The whole client is installed into a fresh browser profile first.
test.setTimeout(180_000)

/** The list keeps the pages of the next incidents ahead. */
const isKept = (page: Page, path: string) =>
  page.evaluate(async path => {
    // There may be more than one cache with this prefix, so all of them are searched.
    const names = (await caches.keys()).filter(name => name.startsWith('velora-own-pages'))
    const pages = await Promise.all(names.map(async name => (await caches.open(name)).keys()))
    // Only the path is compared; the origin and a query don't matter.
    return pages.flat().some(({ url }) => new URL(url).pathname === path)
  }, path)

test('a whole visit in a dead spot reaches the server in order, once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mis-incidentes')
  // The controller is null until a worker has taken charge of this page. The undefined fills the
  // place of the argument, as the options come third.
  await page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 120_000 })
  await expect.poll(() => isKept(page, '/qpl/mi-panel/incidentes/101'), { timeout: 60_000 }).toBe(true)
  await context.setOffline(true)

  const cards = page.getByRole('list', { name: 'Mis incidentes' }).getByRole('listitem')
  // What comes last isn't kept ahead.
  await expect(cards.last().getByRole('button')).toBeDisabled()
  const pharmacy = cards.filter({ hasText: 'Farmacia Los Boldos' })
  await pharmacy.getByRole('link', { name: 'Ver' }).click()
  await page.getByRole('button', { name: 'Tomar incidente' }).click()
  await expect(page.getByRole('button', { name: 'Registrar llegada' })).toBeVisible()
  await page.goBack()
  // The list shows the new state although the server hasn't heard of it.
  await expect(pharmacy).toContainText('En Ruta')
  await pharmacy.getByRole('link', { name: 'Seguir la ruta' }).click()
  await arrive(page)
  await expect(page.getByRole('button', { name: 'Cerrar visita' })).toBeVisible()
  // Without a network this works only with the page from the cache and the steps from the device.
  await page.reload()
  await fillPickup(page)
  await page.getByRole('button', { name: 'Cerrar incidente' }).click()
  await expect(page.getByText('Cierre guardado en este teléfono')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Cerrar visita' })).toHaveCount(0)
  expect(stepsIn(await control.effects())).toEqual([])

  // The take meets a server that is busy: nothing may overtake it.
  await control.fault({ method: 'POST', path: '/qpl/mi-panel/tomar-ticket/101', status: 503 })
  await context.setOffline(false)
  // Each round of the poll runs the queue again, so the take that met the 503 gets another try. It
  // ends when nothing is pending.
  await expect.poll(() => page.evaluate('offlineStorage.processRequestQueue()')).toMatchObject({ pending: 0 })
  await expect(page.getByText('Comprobante Único de Equipos')).toBeVisible()
  expect(stepsIn(await control.effects())).toEqual(['tomar-ticket/101', 'en-sitio/101', 'cerrar/101'])
})
