/*
 * Puts the steps of a technician's visit (take, arrive, close) through double presses, lost
 * connections, refusals and closed pages. Most checks compare the page with
 * stepsIn(control.effects()), which reduces the recorded writes to entries such as 'en-sitio/102'
 * in the order they took effect. An exact list therefore shows a missing, repeated or misplaced
 * step at once. Faults and offline periods are set up before the press or the reconnection that
 * has to meet them.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'
import { addPhoto, arrive, PHONE, stepsIn } from './phone'

test.use(PHONE)

const button = { take: 'Tomar incidente', arrive: 'Registrar llegada', close: 'Cerrar visita' }

test('a nervous thumb takes an incident and does not arrive', async ({ page, signIn, control }) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/101')
  // Four presses on the same spot, where the next button may already have come up. They must add
  // up to one take and no arrival.
  await page.getByRole('button', { name: button.take }).click({ clickCount: 4, delay: 60 })
  const arrival = page.getByRole('button', { name: button.arrive })
  await expect(arrival).toBeEnabled()
  expect(stepsIn(await control.effects())).toEqual(['tomar-ticket/101'])

  // Listening starts before the press, because an open dialog blocks the page, and the click with
  // it, until it is answered. Dismissing it stands for "not yet".
  const question = page.waitForEvent('dialog').then(async dialog => {
    await dialog.dismiss()
    return dialog.message()
  })
  await arrival.click()
  expect(await question).toContain('¿Ya llegaste?')
  // The declined question leaves the button usable for a later press and records nothing.
  await expect(arrival).toBeEnabled()
  expect(stepsIn(await control.effects())).toEqual(['tomar-ticket/101'])
})

test('whoever is on the way when the desk closes the incident reads so, and reports the trip', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/101')
  await page.getByRole('button', { name: button.take }).click()
  await expect(page.getByRole('button', { name: button.arrive })).toBeEnabled()
  // The technician's page must be listening before the desk closes the incident, for it has to
  // show the news without a reload.
  await listens(page)

  // The desk has its own context and so its own session; without a service worker nothing stands
  // between it and the server.
  const desk = await browser.newPage({ baseURL, serviceWorkers: 'block' })
  await signIn('coordinador', desk)
  // The cookie holds the token URL-encoded while the header needs it plain, hence the decoding.
  // desk.request shares the cookies of the desk's context, so token and session belong together.
  const token = (await desk.context().cookies()).find(({ name }) => name === 'XSRF-TOKEN')!.value
  const closed = await desk.request.post('/qpl/incidentes/101/cambiar-estado', {
    data: { estado: 'irrecuperable' },
    headers: { 'X-XSRF-TOKEN': decodeURIComponent(token), Accept: 'application/json' },
  })
  expect(closed.ok()).toBe(true)

  await expect(page.getByText('Ya no tienes que ir')).toBeVisible()
  await page.getByRole('button', { name: 'Registrar Rendición' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
})

test('where no answer comes the visit goes on, and every step arrives once', async ({
  page,
  signIn,
  control,
}) => {
  test.setTimeout(120_000)
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/101')
  // The answer is held back for 60 s, but the arrival button is awaited for 40 s at most. The page
  // therefore has to go on without the answer. With `times: 1` a further attempt isn't delayed.
  await control.fault({ method: 'POST', path: '/qpl/mi-panel/tomar-ticket/101', delay: 60_000, times: 1 })
  await page.getByRole('button', { name: button.take }).click()
  await expect(page.getByRole('button', { name: button.arrive })).toBeVisible({ timeout: 40_000 })
  await arrive(page)
  await page.getByRole('button', { name: button.close }).click()
  await page.getByText('En espera', { exact: true }).click()
  await page.getByLabel('Motivo de la espera').fill('Sin llaves')
  // The first closing request that this route sees fails in the browser; later ones pass, so the
  // page can try again.
  await page.route('**/qpl/mi-panel/cerrar/101', route => route.abort(), { times: 1 })
  await page.getByRole('button', { name: 'Dejar en espera' }).click()
  const keep = page.getByRole('button', { name: 'Guardar en este teléfono' })
  const waiting = page.getByText('La última visita quedó en espera.')
  // Two courses are fine: the page offers to keep the closing on the phone, or it has already got
  // it through. The button is pressed just in the first case, and both lead to the same final
  // message.
  await expect(keep.or(waiting)).toBeVisible()
  if (await keep.isVisible()) await keep.click()
  await expect(waiting).toBeVisible({ timeout: 60_000 })
  // The take may have been sent more than once, yet each step must have taken effect once, with
  // the take before the arrival and the closing last.
  expect(stepsIn(await control.effects())).toEqual(['tomar-ticket/101', 'en-sitio/101', 'cerrar/101'])
})

test('a refused step is shown, stays where it is, and goes when a newer one is accepted', async ({
  page,
  context,
  signIn,
  control,
}) => {
  // Passed as text because offlineStorage is a global of the page that TypeScript doesn't know
  // here. It returns the whole queue of requests, and evaluate waits for its promise.
  const refusedArrivals = () => page.evaluate('offlineStorage.getRequestQueue()')
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/102')
  await page.getByRole('button', { name: button.arrive }).waitFor()
  // The order matters: the arrival is made offline, the fault is set while nothing can be sent,
  // and then the connection returns. So the first delivery is the one that meets the 422.
  await context.setOffline(true)
  await page.getByRole('button', { name: button.arrive }).click()
  await page.getByRole('button', { name: button.close }).waitFor()
  await control.fault({ method: 'POST', path: '/qpl/mi-panel/en-sitio/102', status: 422, times: 1 })
  await context.setOffline(false)
  await expect(page.getByText('El servidor no aceptó un paso')).toBeVisible({ timeout: 30_000 })
  expect(stepsIn(await control.effects())).toEqual([])

  // Pressing again makes a newer arrival, which is accepted since the fault was good for one
  // request.
  await page.getByRole('button', { name: button.arrive }).click()
  await expect(page.getByRole('button', { name: button.close })).toBeEnabled()
  // Polled, as the queue may be emptied a moment after the button changes. The refused arrival
  // must leave it too, or it could be sent again later.
  await expect.poll(refusedArrivals).toEqual([])
  expect(stepsIn(await control.effects())).toEqual(['en-sitio/102'])
})

test('the form of a visit that was recorded does not come back in the next one', async ({ page, signIn }) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/103')
  await page.getByRole('button', { name: button.close }).click()
  await page.getByText('En espera', { exact: true }).click()
  // Without a reason the press must not close the visit; it puts the focus on the field that is
  // still empty.
  await page.getByRole('button', { name: 'Dejar en espera' }).click()
  await expect(page.getByLabel('Motivo de la espera')).toBeFocused()
  await page.getByLabel('Motivo de la espera').fill('Sin llaves')
  await addPhoto(page, 'Fotos')
  await page.route(
    '**/qpl/mi-panel/cerrar/103',
    async route => {
      // The closing does reach the server, but its answer is withheld and the page sees a failed
      // request. Redirects aren't followed, so nothing beyond the closing itself is fetched.
      await route.fetch({ maxRedirects: 0 })
      await route.abort()
    },
    { times: 1 },
  )
  await page.getByRole('button', { name: 'Dejar en espera' }).click()
  await expect(page.getByRole('button', { name: 'Guardar en este teléfono' })).toBeVisible()

  // After the reload the incident can be taken anew, which shows that the server did record the
  // closing.
  await page.reload()
  await page.getByRole('button', { name: button.take }).click()
  await arrive(page)
  await page.getByRole('button', { name: button.close }).click()
  // The new form must start empty. The reason field belongs to the choice "En espera", so it has
  // to be absent and not just blank.
  await expect(page.getByRole('radio', { name: 'En espera' })).not.toBeChecked()
  await expect(page.getByLabel('Motivo de la espera')).toHaveCount(0)
})

test('an arrival is kept from the press on, by a phone that loses its page while it looks for its position', async ({
  page,
  context,
  signIn,
  control,
}) => {
  // Runs before the scripts of each page in this context. Both position calls return 0 and call
  // nobody back, so the search for a position gets no result and no error.
  await context.addInitScript(() => {
    for (const ask of ['getCurrentPosition', 'watchPosition'])
      Object.defineProperty(navigator.geolocation, ask, { value: () => 0 })
  })
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/incidentes/102')
  await page.getByRole('button', { name: button.arrive }).click()
  await expect(page.getByRole('button', { name: 'Buscando tu posición...' })).toBeVisible()
  // The page may be closed once the step is in the queue. Closing it earlier would test a press
  // that hadn't been stored yet.
  await page.waitForFunction('offlineStorage.getRequestQueue().then(queue => queue.length === 1)')
  await page.close()
  // A page of the same context shares its storage. It opens the dashboard and not the incident, so
  // the kept arrival has to go out from anywhere in the app.
  const later = await context.newPage()
  await later.goto('/dashboard')
  await expect.poll(async () => stepsIn(await control.effects())).toEqual(['en-sitio/102'])
})

test('a step of which nobody knows whether it arrived says so, and goes again when its person wants it', async ({
  page,
  signIn,
  control,
}) => {
  test.setTimeout(120_000)
  await signIn('tecnico')
  await control.manners(true)
  await page.goto('/qpl/mi-panel/incidentes/102')
  await control.fault({ method: 'POST', path: '/qpl/mi-panel/en-sitio/102', status: 504 })
  await page.getByRole('button', { name: button.arrive }).click()
  await expect(page.getByText('No sabemos si el servidor recibió tu llegada.')).toBeVisible({
    timeout: 40_000,
  })
  // After a 504 the step may or may not have arrived. The page must say just that and not claim
  // that it is kept on the phone.
  await expect(page.getByText('Guardado en este teléfono')).toHaveCount(0)
  await page.getByRole('button', { name: 'Enviar de nuevo' }).click()
  await expect(page.getByRole('button', { name: button.close })).toBeVisible()
  await expect(page.getByText('No sabemos si')).toHaveCount(0)
  // The second sending is the person's own decision, and the arrival must still be recorded once.
  await expect.poll(async () => stepsIn(await control.effects())).toEqual(['en-sitio/102'])
})
