/*
 * Takes support tickets through the customer's portal and the agents' pages at once, with a
 * separate browser context for each person. The first test covers the whole life of a ticket, from
 * a recorded voice note to the rating. The other two concentrate on a single answer: it must
 * survive a server error, a change made in the meantime, a colleague's actions and a lost
 * connection, and still be sent only once. Faults are set through `control`, whose record of
 * effects then shows what reached the server.
 */
import type { Request } from '@playwright/test'
import { hasRecorded, withInventedMedia } from '../support/inventedMedia'
import { expect, test } from '../support/test'

const PORTAL = '/portal-soporte'
const SIZE = { viewport: { width: 1280, height: 900 }, locale: 'es-CL' }

// Launch options belong to the browser and not to a page, so they have to be set at the top level
// of the file and hold for all its tests.
test.use({
  launchOptions: withInventedMedia,
})

test('a customer asks for help with a voice note, an agent answers and closes, the customer rates', async ({
  page,
  signIn,
  browser,
  baseURL,
}) => {
  // The longer limit covers the entire test, with its recording and three people signing in one
  // after the other.
  test.setTimeout(120_000)
  await signIn('cliente', page, PORTAL)
  await page.goto(`${PORTAL}/tickets/nuevo`)
  await page.getByRole('button', { name: 'Reportar una falla' }).click()
  await page.getByText('Infraestructura (PC').click()
  await page.getByText('Solo a mí').click()
  await page.getByText('Puedo trabajar, pero con dificultad').click()
  await page.getByLabel('Asunto').fill('El lector de chip no responde')
  await page.getByLabel('Descripción').fill('Desde la mañana, en la caja 2.')
  await page.getByRole('button', { name: 'Grabar nota de voz' }).click()
  await hasRecorded(page, 1)
  // Still speaking: sending ends the recording and takes it along.
  await page.getByRole('button', { name: 'Continuar' }).click()
  await page.getByRole('button', { name: 'Enviar' }).click()
  await expect(page.getByRole('heading', { name: 'El lector de chip no responde' })).toBeVisible()
  // The heading has to be visible first, since only then does the address end in the new ticket's
  // number. Without digits at the end, `match` returns null and the test stops here.
  const ticket = page.url().match(/\d+$/)![0]

  const agent = await browser.newPage({ baseURL, ...SIZE })
  await signIn('agente', agent)
  await agent.goto(`/soporte/admin/tickets/${ticket}`)
  const answer = async (text: string, isNote: boolean) => {
    await agent.getByPlaceholder('Escribe tu respuesta...').fill(text)
    // `false` does not clear the box. The second answer, sent after a note, becomes public only if
    // the form has reset the box itself, which the customer's view confirms below.
    if (isNote) await agent.getByLabel(/nota interna/i).check()
    await agent.getByRole('button', { name: 'Enviar', exact: false }).last().click()
    await expect(agent.getByRole('listitem').filter({ hasText: text })).toBeVisible()
    // The field must be empty before the next call fills it; a late reset could otherwise wipe out
    // the new text.
    await expect(agent.getByPlaceholder('Escribe tu respuesta...')).toHaveValue('')
  }
  await answer('Revisar si la garantía sigue vigente', true)
  await answer('Reinicia el equipo con el botón lateral.', false)
  await agent.getByRole('button', { name: 'Cerrar Ticket' }).click()
  const dialog = agent.getByRole('alertdialog')
  await dialog.getByLabel('Resolución').fill('Quedó leyendo tarjetas.')
  // The page and the dialog both have a button named 'Cerrar Ticket', so this one is looked up
  // inside the dialog.
  await dialog.getByRole('button', { name: 'Cerrar Ticket' }).click()
  await expect(dialog).toBeHidden()

  await page.reload()
  await expect(page.getByText('Reinicia el equipo con el botón lateral.')).toBeVisible()
  // The public answer was awaited first, so the messages are loaded and the absence of the
  // internal note is meaningful.
  await expect(page.getByText('garantía')).toBeHidden()
  await page.getByRole('button', { name: '4 de 5 estrellas' }).click()
  await expect(page.getByText('Tu calificación', { exact: true })).toBeVisible()

  const coordinator = await browser.newPage({ baseURL, ...SIZE })
  await signIn('coordinador', coordinator)
  await coordinator.goto('/soporte/admin/acciones-admin')
  await expect(coordinator.getByRole('row').filter({ hasText: 'cerró el ticket' }).first()).toBeVisible()
})

test('an agent’s answer outlives a broken server, a hasty click and a colleague who closes the ticket', async ({
  page,
  signIn,
  control,
  browser,
  baseURL,
}) => {
  await signIn('agente')
  await page.goto('/soporte/admin/tickets/60')
  const text = page.getByPlaceholder('Escribe tu respuesta...')
  const send = page.getByRole('button', { name: 'Enviar Respuesta' })
  // Describes the request once, so that the two faults below differ only in what they do to it:
  // fail, or take a second longer.
  const answer = { method: 'POST', path: '/soporte/admin/tickets/60/responder' }
  await text.fill('Mañana antes de las doce')
  await control.fault({ ...answer, status: 500 })
  await send.click()
  await expect(page.getByText('no quedará duplicado')).toBeVisible()
  await expect(text).toHaveValue('Mañana antes de las doce')

  // The state is chosen while the answer is still on its way.
  await control.fault({ ...answer, delay: 1000 })
  await send.click()
  // With the answer held back for a second, this choice is made before the reply arrives. The
  // reply must still empty the text field, but it must not put the old state back.
  await page.getByLabel('Estado').selectOption('pendiente')
  await expect(text).toHaveValue('')
  await expect(page.getByLabel('Estado')).toHaveValue('pendiente')
  const sent = (await control.effects()).map(({ path }) => path.split('/').at(-1))
  // Only the last part of each path is compared, for example '/soporte/admin/tickets/60/responder'
  // gives 'responder'. Two answers were sent, yet one is expected: the attempt that failed with
  // 500 does not count, and the state follows the answer.
  expect(sent).toEqual(['responder', 'estado'])

  const colleague = await browser.newPage({ baseURL, ...SIZE })
  await signIn('agente2', colleague)
  // The draft exists before the colleague does anything, so each notice below reaches somebody who
  // is in the middle of writing.
  await text.fill('Todavía escribo')
  await colleague.goto('/soporte/admin/tickets/60')
  await colleague.getByPlaceholder('Escribe tu respuesta...').fill('Ya pasó el técnico')
  await colleague.getByRole('button', { name: 'Enviar Respuesta' }).click()
  await expect(page.getByText('escribió mientras preparabas tu respuesta')).toBeVisible()
  // The message only has to be in the document; it may lie outside the visible part of the
  // conversation.
  await expect(page.getByText('Ya pasó el técnico')).toBeAttached()
  await colleague.getByRole('button', { name: 'Cerrar Ticket' }).click()
  const dialog = colleague.getByRole('alertdialog')
  await dialog.getByLabel('Resolución').fill('Listo.')
  await colleague.keyboard.press('Escape')
  // Escape must not have closed the dialog, because the button is looked up inside it and the
  // resolution is not typed again.
  await dialog.getByRole('button', { name: 'Cerrar Ticket' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('tu texto no se ha enviado')).toBeVisible()
  await expect(text).toHaveValue('Todavía escribo')
})

test('without a connection the portal’s menu opens and names what waits; it goes out once', async ({
  page,
  signIn,
  control,
}) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('paula', page, PORTAL)
  // Together these tell when the page has gone quiet. A request is in the set from its start until
  // it finishes, and `quietSince` holds the time of the latest finish. The listeners have to be
  // attached before the page is opened, or its first requests would be missed.
  const underWay = new Set<Request>()
  let quietSince = Date.now()
  page.on('request', request => underWay.add(request))
  page.on('requestfinished', request => {
    underWay.delete(request)
    quietSince = Date.now()
  })
  // The menu's code arrives in a script of its own. It must be loaded before the connection is
  // cut, since opening the menu offline could not fetch it, and the wait is set up before the
  // navigation so that the response is not missed.
  const menu = page.waitForResponse(/\/Sheet-[^/]*\.js$/)
  await page.goto(`${PORTAL}/tickets/60`)
  await menu
  // It may ask for further parts once it is there.
  await expect.poll(() => underWay.size === 0 && Date.now() - quietSince > 1000).toBe(true)
  await page.context().setOffline(true)
  await page.getByPlaceholder('Escribe tu respuesta...').fill('Estoy en la bodega')
  await page.getByRole('button', { name: 'Enviar Respuesta' }).click()
  await page.getByRole('button', { name: 'Abrir menú', exact: true }).click()
  // The ticket number is padded with zeros to seven digits: 60 is shown as #ST0000060.
  const waiting = page.getByRole('dialog').getByText('Respuesta al ticket #ST0000060')
  await expect(waiting).toBeVisible()

  await page.context().setOffline(false)
  await expect(waiting).toBeHidden()
  await page.reload()
  await expect(page.getByText('Estoy en la bodega')).toHaveCount(1)
  // The reload shows what was stored, and the effects show what was sent. Checking both rules out
  // a second request that the page merely does not display.
  expect((await control.effects()).filter(({ path }) => path.endsWith('/responder'))).toHaveLength(1)
})
