/*
 * Closes visits, incidents and tickets from a phone whose connection comes and goes. The tests
 * fill in the form, attach photos and close, with the connection cut at a different point each
 * time: before a photo, before the closing, or before the ticket is even taken. When it returns,
 * the page has to send what waited by itself, and control shows what arrived, how often and in
 * which order. A closing refers to its photos by their stored paths, so these have to be uploaded
 * first.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'
import { arrive, PHONE, photoFile, sign } from './phone'

test.use(PHONE)
// One poll below may wait 60 seconds by itself, twice what Playwright grants a whole test by
// default.
test.setTimeout(90_000)

/**
 * Returns as soon as the file is chosen. Whether the upload succeeds is left to the caller, since
 * some tests pick photos without a connection.
 */
async function pick(page: Page, button: string, name: string) {
  const file = await photoFile(page, name)
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).click()
  await (await chooser).setFiles(file)
}

/** All but the photos. */
async function fill(page: Page) {
  await page.getByText('Exitoso', { exact: true }).click()
  await page.getByLabel('Serie del equipo').fill('PX1001')
  await page.getByRole('button', { name: 'Usar la del comercio' }).click()
  await page.getByLabel('Nombre completo de quien entrega').fill('Rosa Henríquez')
  await page.getByLabel('Teléfono de contacto').fill('+56981234410')
  await sign(page, 'Firma de quien entrega')
  // The person handing over signs by hand, while the technician's signature is taken from the one
  // already stored.
  await page.getByRole('button', { name: /Usar mi firma guardada/ }).click()
}

/**
 * Keeps paths of the panel that contain cerrar or ticket, without their prefix:
 * /qpl/mi-panel/mis-tareas/103/cerrar becomes mis-tareas/103/cerrar. Other paths give an empty
 * list, which flatMap drops.
 */
const closingsIn = (effects: { path: string }[]) =>
  effects.flatMap(({ path }) => /^\/qpl\/mi-panel\/(.*(?:cerrar|ticket).*)$/.exec(path)?.[1] ?? [])

test('a photo taken in a dead spot waits in its place and goes up by itself', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mis-tareas/103')
  await page.getByRole('link', { name: 'Cerrar visita' }).click()
  await fill(page)
  await context.setOffline(true)
  await pick(page, 'Foto del equipo 1', 'serie.jpg')
  // The retry button is the sign that the upload has failed and the photo was kept in its place.
  await expect(page.getByRole('button', { name: 'Reintentar Foto del equipo 1' })).toBeVisible()
  const close = page.getByRole('button', { name: 'Cerrar tarea' })
  // The phone closes the page, which finds its draft and the photo again.
  await context.setOffline(false)
  await page.reload()
  await expect(page.getByLabel('Nombre completo de quien entrega')).toHaveValue('Rosa Henríquez')
  await expect(page.getByRole('img', { name: 'Foto del equipo 1' })).toBeVisible()
  // Closing has to wait until no upload is under way, or the path of the photo could still be
  // missing from the body.
  await expect(page.getByRole('status', { name: /^Subiendo/ })).toHaveCount(0)
  await close.click()
  await expect(page).toHaveURL(/\/mis-tareas\/103$/)
  const effects = await control.effects()
  expect(closingsIn(effects)).toEqual(['mis-tareas/103/cerrar'])
  // The path under visitas shows that the closing refers to an uploaded photo and not to a copy on
  // the phone.
  expect(effects.find(({ path }) => path.endsWith('/cerrar'))?.body).toMatchObject({
    series_retiradas: [{ serie: 'PX1001', foto_path: expect.stringMatching(/^visitas\//) }],
  })
})

test('a field task is closed without a connection, and its photos go up before it', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mis-tareas/103')
  await page.getByRole('link', { name: 'Cerrar visita' }).click()
  await fill(page)
  await context.setOffline(true)
  await pick(page, 'Foto del equipo 1', 'serie.jpg')
  await pick(page, 'Agregar: Fotos del retiro', 'retiro.jpg')
  // Both photos have failed to go up, so the closing is saved while they still wait.
  await expect(page.getByRole('button', { name: /^Reintentar/ })).toHaveCount(2)
  await page.getByRole('button', { name: 'Cerrar tarea' }).click()
  await expect(page.getByText('Cierre guardado en este teléfono')).toBeVisible()

  // No answer to the closing itself, once: neither it nor its photos arrive twice.
  await control.fault({ method: 'POST', path: '/qpl/mi-panel/mis-tareas/103/cerrar', drop: true })
  await context.setOffline(false)
  const closing = async () => (await control.effects()).filter(({ path }) => path.endsWith('/cerrar'))
  // The dropped answer forces another attempt, which may take a while, hence the long wait.
  await expect.poll(closing, { timeout: 60_000 }).toHaveLength(1)
  // Both paths are already in the body, which is possible only if the photos went up before the
  // closing was sent.
  expect((await closing())[0]?.body).toMatchObject({
    series_retiradas: [{ serie: 'PX1001', foto_path: expect.stringMatching(/^visitas\//) }],
    fotos_retiro_paths: [expect.stringMatching(/^visitas\//)],
  })
})

test('a closing that waits shows no form, and one that is refused comes back with its photos', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/103/cerrar')
  await fill(page)
  await pick(page, 'Foto del equipo 1', 'serie.jpg')
  await pick(page, 'Agregar: Fotos del retiro', 'retiro.jpg')
  // The photos are uploaded before the connection goes, so the closing alone is left waiting.
  await expect(page.getByText('✅ Foto subida exitosamente')).toBeVisible()
  await context.setOffline(true)
  const close = page.getByRole('button', { name: 'Cerrar incidente' })
  await close.click()
  await expect(page.getByText('Cierre guardado en este teléfono')).toBeVisible()
  // A second closing must not be possible while the first is still on the phone.
  await expect(close).toHaveCount(0)

  // Set while offline, so that the waiting closing runs into the refusal as soon as it is sent.
  await control.fault({ method: 'POST', path: '/qpl/mi-panel/cerrar/103', status: 422 })
  await context.setOffline(false)
  await expect(page.getByText('esta visita no está registrada')).toBeVisible({ timeout: 30_000 })
  await expect(page.getByLabel('Serie del equipo')).toHaveValue('PX1001')
  await expect(page.getByRole('img', { name: 'Foto del equipo 1' })).toBeVisible()
  // The photo of the device and the one of the pickup are kept in different fields, so each is
  // checked.
  await expect(page.getByRole('img', { name: 'Foto 1', exact: true })).toBeVisible()
  await close.click()
  await expect(page.getByText('Comprobante Único de Equipos')).toBeVisible()
  // The refused attempt counts for nothing, so one closing is recorded.
  expect(closingsIn(await control.effects())).toEqual(['cerrar/103'])
  // Given as text, it runs in the page, where offlineStorage is a global. An empty queue means
  // that the refused closing won't be sent again later.
  await expect.poll(() => page.evaluate('offlineStorage.getRequestQueue()')).toEqual([])
})

test('a ticket goes on without a connection, and every step arrives once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/ver-ticket/5001')
  // The ticket must be on the screen before the connection is cut.
  await page.getByRole('button', { name: 'Tomar ticket' }).waitFor()
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Tomar ticket' }).click()
  // Taking, arriving and closing all happen offline, so each step builds on one that the server
  // has not yet heard of.
  await arrive(page)
  await page.getByRole('button', { name: 'Cerrar ticket' }).click()
  await page.getByText('Sin éxito', { exact: true }).click()
  await page.getByLabel('Motivo').fill('Local cerrado')
  await page.getByRole('button', { name: 'Cerrar ticket' }).click()
  await expect(page.getByText('Cierre guardado en este teléfono')).toBeVisible()
  // As with an incident, the waiting closing takes away the button that would make a second one.
  await expect(page.getByRole('button', { name: 'Cerrar ticket' })).toHaveCount(0)

  await context.setOffline(false)
  await expect(page.getByText('Cierre sin éxito')).toBeVisible({ timeout: 30_000 })
  // The list is not sorted here: the steps must arrive in the order they were taken, since a
  // ticket can't be closed before it is taken. A repeated step would add an entry.
  expect(closingsIn(await control.effects())).toEqual([
    'tomar-ticket-ticket/5001',
    'en-sitio-ticket/5001',
    'cerrar-ticket/5001',
  ])
})
