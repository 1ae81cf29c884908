/*
 * Follows the closing form of one ticket on a technician's phone through interruptions: a visit
 * recorded by a coordinator, a lost connection, a ticket closed elsewhere and an answer that never
 * arrives. The shared helpers fill in a waiting visit and send it, and a second browser page plays
 * the coordinator's desk. What the tests guard is the draft: it must survive while its visit is
 * unrecorded and be gone once the visit is recorded or discarded.
 */
import type { Page } from '@playwright/test'
import { PHONE } from '../servicedesk/phone'
import { expect, test } from '../support/test'

test.use(PHONE)

const TICKET = '/fieldservice/2/mi-panel/tickets/1'
const REASON = 'El local abre a las 15:00'

const reason = (page: Page) => page.getByLabel('Motivo de la espera')
const resultChoice = (page: Page) => page.getByRole('group', { name: 'Resultado de la visita' })

/** From the ticket, as technicians do, up to the last press. */
async function fillWaiting(page: Page, text = REASON) {
  await page.goto(TICKET)
  await page.getByRole('link', { name: 'Cerrar ticket' }).click()
  await page.getByText('⏳ En Espera').click()
  await reason(page).fill(text)
}
const send = (page: Page) => page.getByRole('button', { name: 'Dejar en espera' }).click()

/**
 * Expects the page to be on the ticket after a recorded visit. Going back must land on the ticket
 * again, showing visit 1, and not on the form that was just sent.
 */
async function hasNoEmptyForm(page: Page) {
  await expect(page.getByRole('heading', { name: 'KVR-1' })).toBeVisible()
  // The ticket as it stood before the visit: it is asked for anew.
  const fresh = page.waitForResponse(answer => answer.url().endsWith(TICKET))
  await page.goBack()
  await fresh
  await expect(page).toHaveURL(new RegExp(`${TICKET}$`))
  await expect(page.getByText('Visita 1', { exact: true })).toBeVisible()
  await expect(resultChoice(page)).toHaveCount(0)
}

test('a half-filled closing stays when the coordinator writes down a visit meanwhile', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  await signIn('tecnico')
  await fillWaiting(page)
  // A page opened from the browser gets a context of its own, so the coordinator's session doesn't
  // replace the technician's.
  const desk = await browser.newPage({ baseURL })
  await signIn('coordinador', desk)
  await desk.goto('/fieldservice/2/coordinador/tickets/1/cerrar')
  await desk.getByText('⏳ En Espera').click()
  await reason(desk).fill('Avisó por teléfono')
  await send(desk)
  await expect(desk).toHaveURL(/tickets\/1$/)

  // After the reload the text can only come from a kept draft, which the coordinator's visit to
  // the same ticket must not have cleared.
  await page.reload()
  await expect(reason(page)).toHaveValue(REASON)
})

test('the way back from a recorded visit leads to no empty form', async ({ page, signIn }) => {
  await signIn('tecnico')
  await fillWaiting(page)
  await send(page)
  await hasNoEmptyForm(page)
})

test('a visit that waited for the connection leads to its ticket once it is sent', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('tecnico')
  await fillWaiting(page)
  // The form is filled while online; just the sending falls into the gap.
  await context.setOffline(true)
  await send(page)
  await expect(page.getByText('Cierre guardado en este dispositivo')).toBeVisible()
  await context.setOffline(false)
  // Nobody presses anything here: the page has to send the kept closing and move on by itself,
  // hence the longer limit.
  await expect(page).toHaveURL(new RegExp(`${TICKET}$`), { timeout: 20_000 })
  await hasNoEmptyForm(page)
})

test('a closing of a ticket that the desk has closed meanwhile keeps all that was entered', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  await signIn('tecnico')
  await fillWaiting(page)
  const desk = await browser.newPage({ baseURL })
  await signIn('coordinador', desk)
  await desk.goto('/fieldservice/2/coordinador/tickets/1/cerrar')
  // Posts the closing straight from the desk's page, which supplies the session cookies and the
  // CSRF token, instead of going through the form. A blank JPEG of 40×40 pixels serves for the
  // three photos.
  const answer = await desk.evaluate(async address => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 40, height: 40 })
    const photo = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg'))
    const body = new FormData()
    body.append('resultado_cierre', 'sin_exito')
    body.append('motivo_cierre_sin_exito', 'cliente_ausente')
    for (const name of ['foto_lugar', 'foto_google_maps', 'foto_esquina'])
      body.append(name, photo!, 'foto.jpg')
    const token = document.querySelector<HTMLMetaElement>('meta[name="csrf-token"]')!.content
    const headers = { Accept: 'application/json', 'X-CSRF-TOKEN': token }
    return (await fetch(address, { method: 'POST', headers, body })).status
  }, '/fieldservice/2/coordinador/tickets/1/cerrar')
  // The ticket must really be closed before the technician sends, or the refusal below would not
  // come about.
  expect(answer).toBe(200)

  await send(page)
  await expect(page.getByText('El ticket KVR-1 ya está cerrado.').last()).toBeVisible()
  await expect(page.getByText('esta visita no está registrada')).toBeVisible()
  // The refusal leaves the entered reason in place; it goes away when the technician confirms the
  // discarding in the dialog.
  await expect(reason(page)).toHaveValue(REASON)
  await page.getByRole('button', { name: 'Descartar' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Descartar' }).click()
  await expect(page.getByText('Este ticket ya está cerrado')).toBeVisible()

  // What was dropped doesn't come back in the next visit.
  await desk.goto('/fieldservice/2/coordinador/tickets/1')
  // Reopening makes the closing form available again, so an old draft would have a place to
  // reappear.
  await desk.getByRole('button', { name: 'Reabrir' }).first().click()
  await expect(desk.getByText('Ticket KVR-1 reabierto')).toBeVisible()
  await page.goto(`${TICKET}/cerrar`)
  await page.getByText('⏳ En Espera').click()
  await expect(reason(page)).toHaveValue('')
})

test('a visit whose answer was lost with its page is not begun again with the same words', async ({
  page,
  signIn,
}) => {
  await signIn('tecnico')
  await fillWaiting(page)
  await page.route(
    `**${TICKET}/cerrar`,
    async route => {
      // The server receives and handles the closing, but its answer is withheld and the page sees
      // a failed request. The redirect isn't followed, as its target is of no use here. With times
      // set to 1, the second visit's request passes untouched.
      await route.fetch({ maxRedirects: 0 })
      await route.abort()
    },
    { times: 1 },
  )
  await send(page)
  await expect(page.getByText(/^Error al cerrar el ticket: /)).toBeVisible()
  // Leaving for a blank page throws away what the form held in memory, so the next opening depends
  // on what the device and the server know.
  await page.goto('about:blank')
  await page.goto(`${TICKET}/cerrar`)
  await page.getByText('⏳ En Espera').click()
  await expect(reason(page)).toHaveValue('')
  await reason(page).fill('Segunda visita')
  await send(page)
  await expect(page.getByText('Segunda visita').first()).toBeVisible()
  // A second visit proves that the first was recorded despite the error message, and that the new
  // words weren't taken for a repeat of it.
  await expect(page.getByText('Visita 2', { exact: true })).toBeVisible()
})
