/*
 * Drives the work of a technician on a phone through lost answers, an ended session, missing
 * connections and refusals, mostly while a visit is being closed. The form is filled first, then
 * the fault is put in place, and then the button is pressed, because a fault set later could miss
 * the request. What the page shows is checked for the person's sake; where it matters that nothing
 * was sent twice or too early, control.effects() tells what the server really did, and stepsIn
 * shortens that to entries such as 'cerrar/103'. Later steps often lean on what the device has
 * kept after its page was left.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'
import { arrive, fillPickup, PHONE, stepsIn } from './phone'

test.use(PHONE)

/**
 * Ends in the id that openVisit takes by default. A test that opens another visit, such as 102,
 * can't use this path for its fault.
 */
const CLOSE = '/qpl/mi-panel/cerrar/103'
/**
 * Returns once the click is done and doesn't wait for an answer, so what follows it has to wait
 * for something in sight.
 */
const press = (page: Page) => page.getByRole('button', { name: 'Cerrar incidente' }).click()
/**
 * The heading of the receipt serves as the sign that the visit counts as closed.
 */
const receipt = (page: Page) => page.getByText('Comprobante Único de Equipos')

/** The server does what it was asked to, and nobody hears of it. */
const loseAnswer = (page: Page, path: string) =>
  page.route(
    `**${path}`,
    async route => {
      // The request really goes out here, so its effect stands on the server. With maxRedirects at
      // 0 a redirect is taken as the answer and not followed, which would load a further page that
      // the browser never asked for.
      await route.fetch({ maxRedirects: 0 })
      // Has to come after the fetch: aborted first, the request would never have reached the
      // server, and a second try would prove nothing about doubles.
      await route.abort()
    },
    { times: 1 },
  )

/** From the page of a desk. */
const giveTo = (desk: Page, technician: number | null) =>
  desk.evaluate(async tecnico_qpl_id => {
    // The token comes from the document that is open, so the desk must already stand on a page of
    // the application. On a blank page there is no such tag, and the relative address below would
    // lead nowhere.
    const token = document.querySelector<HTMLMetaElement>('meta[name="csrf-token"]')!.content
    // Awaited inside the page, so the server has answered before the test goes on. A null stays in
    // the JSON as null and takes the technician away; a number names the new one.
    await fetch('/qpl/incidentes/bulk/asignar-tecnico', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Accept: 'application/json', 'X-CSRF-TOKEN': token },
      body: JSON.stringify({ incidente_ids: [103], tecnico_qpl_id }),
    })
  }, technician)

/**
 * Loads the page anew, so whatever is seen afterwards comes from the server or from the device's
 * storage, not from the memory of the page before.
 */
async function openVisit(page: Page, id = 103) {
  await page.goto(`/qpl/mi-panel/incidentes/${id}`)
}

test('a lost answer keeps the form, and the second try is no second visit', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await openVisit(page)
  await fillPickup(page)
  // Holds for one request: the first press loses its answer, and the second one gets through
  // without any clean-up.
  await loseAnswer(page, CLOSE)
  await press(page)
  await expect(page.getByText(/^Error al cerrar el incidente: /)).toBeVisible()
  // A form that was emptied or drawn anew by the error would fail here, before the second press
  // could send it half filled.
  await expect(page.getByLabel('Nombre de quien entrega')).toHaveValue('Rosa Henríquez')
  await press(page)
  await expect(receipt(page)).toBeVisible()
  // Two presses, one entry: the first press had already closed the visit when its answer got lost.
  expect(stepsIn(await control.effects())).toEqual(['cerrar/103'])
})

test('a visit closed after the session ended is sent once its technician is back', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await openVisit(page)
  await fillPickup(page)
  // Ends the session under the open page, which still shows the filled form and knows nothing of
  // it yet.
  await context.clearCookies()
  // Many servers look at the token first.
  await control.fault({ method: 'POST', path: CLOSE, status: 419 })
  await press(page)
  await expect(page).toHaveURL(/\/login$/)
  await expect(page.getByText('sigue guardada en este dispositivo')).toBeVisible()
  // The visit isn't closed yet, so a message of success beside the login would tell the technician
  // something untrue.
  await expect(page.getByText('Incidente cerrado exitosamente')).toHaveCount(0)

  // From here on nobody presses the button again. Signing in and opening the visit must be enough
  // to send what the device kept, hence the longer wait for the receipt.
  await signIn('tecnico')
  await openVisit(page)
  await expect(receipt(page)).toBeVisible({ timeout: 20_000 })
  expect(stepsIn(await control.effects())).toEqual(['cerrar/103'])
})

test('a closing waits for the arrival that was made without a connection', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await openVisit(page, 102)
  // The page has to be there in full before the connection goes, since it couldn't be loaded
  // afterwards.
  await page.getByRole('button', { name: 'Registrar llegada' }).waitFor()
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Registrar llegada' }).click()
  // The form for closing must appear on the strength of the arrival kept on the device, as no
  // server has confirmed it.
  await page.getByRole('button', { name: 'Cerrar visita' }).waitFor()
  await fillPickup(page)
  // Back before the press, so that the closing could go straight out and overtake the arrival that
  // still waits. The order in the last expectation shows that it doesn't.
  await context.setOffline(false)
  await press(page)
  await expect(receipt(page)).toBeVisible({ timeout: 20_000 })
  expect(stepsIn(await control.effects())).toEqual(['en-sitio/102', 'cerrar/102'])
})

test('a closing that the server refuses later comes back into the form, photos included', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await openVisit(page)
  await fillPickup(page, 'PX1001')
  // Without a connection the press ends in the queue of the device and not in an error.
  await context.setOffline(true)
  await press(page)
  await expect(page.getByText('Cierre guardado en este teléfono')).toBeVisible()
  // Set while still offline, because the queue may start as soon as the connection is back. The
  // later press on the same path is expected to succeed, so this fault has to be used up by the
  // queued try.
  await control.fault({ method: 'POST', path: CLOSE, status: 422 })
  await context.setOffline(false)

  // The button comes only when the queued closing has been sent and refused, which happens without
  // the technician; the click waits for it.
  await page.getByRole('button', { name: 'Corregir y volver a enviar' }).click({ timeout: 20_000 })
  await expect(page.getByLabel('Serie del equipo')).toHaveValue('PX1001')
  await expect(page.getByRole('img', { name: 'IMG_1.jpg' })).toBeVisible()
  await press(page)
  await expect(receipt(page)).toBeVisible()
  // Given as a string, this runs in the page, where offlineStorage is a global, and its promise is
  // awaited. An entry left behind would be the refused closing, ready to go out again.
  await expect.poll(() => page.evaluate('offlineStorage.getRequestQueue()')).toEqual([])
  expect(stepsIn(await control.effects())).toEqual(['cerrar/103'])
})

test('a trip whose answer got lost is filed once', async ({ page, signIn, control }) => {
  await signIn('tecnico')
  await openVisit(page, 106)
  await page.getByRole('button', { name: 'Registrar Rendición' }).click()
  await page.getByText('🚌 Bus').click()
  // Typed with the dot for thousands; the server gets '1540', as the body below shows.
  await page.getByLabel('Monto del viaje').fill('1.540')
  await loseAnswer(page, '/qpl/rendiciones')
  // Without exact the name would also fit 'Registrar Rendición', the button that opens the form.
  // The locator looks the button up at each use, so it still works after the reload.
  const file = page.getByRole('button', { name: 'Registrar', exact: true })
  await file.click()
  await expect(page.getByText('Error al registrar la rendición')).toBeVisible()
  // Phones close the page while their camera takes the receipt.
  await page.reload()
  await page.getByRole('button', { name: 'Registrar Rendición' }).click()
  await expect(page.getByLabel('Monto del viaje')).toHaveValue('1.540')
  await file.click()
  await expect(page.getByText('Rendición registrada correctamente')).toBeVisible()
  const filed = async () => (await control.effects()).filter(({ path }) => path === '/qpl/rendiciones')
  // toMatchObject wants arrays of the same length, so this also says that the trip was filed once,
  // though it was sent before the reload and again after it.
  expect(await filed()).toMatchObject([{ body: { monto_viaje: '1540', qpl_incidente_id: '106' } }])

  // Another amount isn't told as filed while the first one stands there.
  await page.getByRole('button', { name: 'Registrar Rendición' }).click()
  await page.getByText('🚌 Bus').click()
  await page.getByLabel('Monto del viaje').fill('900')
  // The 900 is filed, but the page hears of no answer. Changing it to 950 makes another trip of
  // it, and the page must ask instead of reporting the old one as the new.
  await loseAnswer(page, '/qpl/rendiciones')
  await file.click()
  await expect(page.getByText('Error al registrar la rendición')).toBeVisible()
  await page.getByLabel('Monto del viaje').fill('950')
  await file.click()
  await page.getByRole('alertdialog', { name: 'Ya se registró' }).getByText('Enviar como otro').click()
  const amounts = async () => (await filed()).map(({ body }) => (body as Record<string, string>).monto_viaje)
  // The 900 counts although its answer was lost, and 950 stands beside it and doesn't replace it.
  await expect.poll(amounts).toEqual(['1540', '900', '950'])
})

test('what was entered is still there after the phone closed the page', async ({ page, signIn }) => {
  await signIn('tecnico')
  await openVisit(page)
  await fillPickup(page, 'PX1001')
  // Throws away the document with all it held in memory; fields, photo and both signatures can
  // then come only from the device.
  await page.goto('about:blank')
  await openVisit(page)
  await expect(page.getByLabel('Serie del equipo')).toHaveValue('PX1001')
  await expect(page.getByRole('img', { name: 'IMG_1.jpg' })).toBeVisible()
  await expect(page.getByRole('img', { name: /^Firma de/ })).toHaveCount(2)
  await press(page)
  await expect(receipt(page)).toBeVisible()
})

test('a refused closing outlives the visit’s next turn, and goes only when its technician says so', async ({
  page,
  context,
  signIn,
  control,
  browser,
  baseURL,
}) => {
  await signIn('tecnico')
  await openVisit(page)
  await fillPickup(page)
  await context.setOffline(true)
  await press(page)
  await expect(page.getByText('Cierre guardado en este teléfono')).toBeVisible()
  await control.fault({ method: 'POST', path: CLOSE, status: 422 })
  await context.setOffline(false)
  // The refusal must have arrived before the visit changes hands, otherwise the closing might
  // still be waiting unsent.
  await expect(page.getByText('El servidor no aceptó el cierre')).toBeVisible({ timeout: 20_000 })

  // A colleague takes the visit away and gives it back: it begins anew.
  const colleague = await browser.newPage({ baseURL })
  // A page from browser.newPage has its own cookies, so the coordinator's session doesn't push out
  // the technician's.
  await signIn('coordinador', colleague)
  await colleague.goto('/qpl/incidentes/103')
  await giveTo(colleague, null)
  await giveTo(colleague, 5)
  await openVisit(page)
  // The visit has gone back to its beginning and must be taken and reached again. The refused
  // closing stays on offer meanwhile and isn't sent by these steps.
  await page.getByRole('button', { name: 'Tomar incidente' }).click()
  await arrive(page)
  await page.getByRole('button', { name: 'Corregir y volver a enviar' }).click()
  await expect(page.getByLabel('Nombre de quien entrega')).toHaveValue('Rosa Henríquez')
  await expect(page.getByRole('img', { name: 'IMG_1.jpg' })).toBeVisible()
  await press(page)
  await expect(receipt(page)).toBeVisible()
})

test('a closing that the server refuses on the spot stays, with the reason and the way to correct it', async ({
  page,
  signIn,
  browser,
  baseURL,
  control,
}) => {
  await signIn('tecnico')
  await openVisit(page)
  await fillPickup(page)
  const desk = await browser.newPage({ baseURL })
  await signIn('coordinador', desk)
  await desk.goto('/qpl/incidentes/103')
  // No fault is injected here: the visit now belongs to technician 6, so the server has a reason
  // of its own to refuse, and goes on refusing at the second try.
  await giveTo(desk, 6)

  await press(page)
  const refusal = page.getByText('esta visita no está registrada')
  await expect(refusal).toBeVisible()
  await expect(page.getByText('está asignado a otro técnico: Javiera Pizarro').first()).toBeVisible()
  // The phone closes the page: all of it lies on the device.
  await page.goto('about:blank')
  await openVisit(page)
  await page.getByRole('button', { name: 'Corregir y volver a enviar' }).click()
  await expect(page.getByLabel('Nombre de quien entrega')).toHaveValue('Rosa Henríquez')
  await expect(page.getByRole('img', { name: 'IMG_1.jpg' })).toBeVisible()
  // The ids are compared and not the number of entries, because one refused closing replaced by
  // another leaves the count at one.
  const waiting = () => page.evaluate('offlineStorage.getRequestQueue().then(all => all.map(({ id }) => id))')
  // Must be read before the press; afterwards there would be nothing to tell the old entry from
  // the new one.
  const before = await waiting()
  await press(page)
  // The second refusal takes the place of the first.
  await expect.poll(waiting).not.toEqual(before)
  expect(await waiting()).toHaveLength(1)
  await expect(refusal).toHaveCount(1)

  await page.getByRole('button', { name: 'Descartar' }).click()
  // Looked up within the question, since the button that opened it has the same name.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Descartar' }).click()
  await expect(refusal).toHaveCount(0)
  // Both tries were refused and the rest was thrown away, so the server must show no step at all.
  expect(stepsIn(await control.effects())).toEqual([])
})
