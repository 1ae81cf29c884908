/*
 * Checks that the customer panel beside the WhatsApp chat follows the chosen conversation, even
 * when answers come late or a colleague writes a note. Answers are slowed on the server's side
 * with `control.fault` or in the browser with `page.route`, while the rows are clicked faster than
 * they can arrive. Drafts of notes must stay with their customer, and a saved note must reach both
 * open panels.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

const panel = (page: Page) => page.getByRole('complementary', { name: 'Información del cliente' })
const rows = (page: Page) =>
  page.getByRole('complementary', { name: 'Conversaciones' }).getByRole('listitem').getByRole('button')

test('stepping quickly through chats never shows the wrong customer', async ({ page, signIn, control }) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?chat=1')
  await expect(panel(page)).toContainText('Panadería San Camilo')

  // The first customer's answer comes when another one is on screen.
  await control.fault({ path: '/whatsapp/chat-oficial/conversacion/8/datos-cliente', delay: 1500 })
  await rows(page).filter({ hasText: 'Trinidad Olguín' }).click()
  await expect(panel(page)).not.toContainText('San Camilo')
  await rows(page).filter({ hasText: 'Farmacia Los Boldos' }).click()
  await expect(panel(page)).toContainText('Andrés Fuenzalida')
  // Outlasts the delay of 1500 ms, so the late answer has had its chance to overwrite the panel
  // before the next check.
  await page.waitForTimeout(1800)
  await expect(panel(page)).not.toContainText('Trinidad')

  // A half-written note waits with its customer.
  await rows(page).filter({ hasText: 'Rosa Henríquez' }).click()
  await panel(page).getByRole('textbox', { name: 'Nota' }).fill('Abre a las diez')
  await rows(page).filter({ hasText: 'Trinidad Olguín' }).click()
  await expect(panel(page)).toContainText('Hotel Mirador del Ancla')
  await expect(panel(page).getByRole('textbox', { name: 'Nota' })).toHaveValue('')
  // The wait is set up before the click, since a quick answer could otherwise be over before
  // anybody listens for it.
  const askedAgain = page.waitForEvent('requestfinished', request =>
    request.url().endsWith('/1/datos-cliente'),
  )
  await rows(page).filter({ hasText: 'Rosa Henríquez' }).click()
  await expect(panel(page).getByRole('textbox', { name: 'Nota' })).toHaveValue('Abre a las diez')

  // Of a quick walk only the last customer's question stays alive.
  await askedAgain
  const answered: string[] = []
  page.on('requestfinished', request => {
    // The second part from the end is the conversation: ".../conversacion/8/datos-cliente" gives
    // "8". A request that is broken off raises `requestfailed` instead and isn't counted.
    if (request.url().endsWith('datos-cliente')) answered.push(request.url().split('/').at(-2)!)
  })
  await page.route('**/datos-cliente', async route => {
    await new Promise(resolve => setTimeout(resolve, 2000))
    // After two seconds the page may have given the request up, and going on with it can then
    // fail. That is expected here and mustn't end the test.
    await route.continue().catch(() => undefined)
  })
  for (const name of ['Trinidad Olguín', 'Farmacia Los Boldos', 'Rosa Henríquez', 'Trinidad Olguín'])
    await rows(page).filter({ hasText: name }).click()
  await expect(panel(page)).toContainText('Hotel Mirador del Ancla')
  // The walk starts and ends with Trinidad, conversation 8. A single "8" therefore also shows that
  // her first question didn't get through beside the last one.
  await expect.poll(() => answered).toEqual(['8'])
})

test('a note appears live on a colleague’s panel, once on both', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  const context = await browser.newContext({
    baseURL,
    locale: 'es-CL',
    viewport: { width: 1440, height: 900 },
  })
  const other = await context.newPage()
  await signIn('agente')
  await signIn('coordinador', other)
  for (const one of [page, other]) {
    await one.goto('/whatsapp/chat-oficial?chat=8')
    await expect(panel(one)).toContainText('El directorio aprobó el presupuesto.')
    await listens(one)
  }
  const field = panel(page).getByRole('textbox', { name: 'Nota' })
  await field.fill('Llamar el lunes')
  await field.press('Control+Enter')
  await expect(field).toHaveValue('')
  // Exactly one on the writer's page too: the note may reach it both as the answer to the save and
  // as live news, and must not be shown twice.
  for (const one of [other, page]) await expect(panel(one).getByText('Llamar el lunes')).toHaveCount(1)
  await context.close()
})
