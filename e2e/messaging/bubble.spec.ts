/*
 * Checks the bubble of unread chats from the agent's side: its count, the panel it opens, dragging
 * it, and its place on a phone. Messages come in through a webhook call or through a second
 * signed-in user, and the page must follow without being reloaded. Most of the checks go by the
 * bubble's accessible name, which contains the count, so the expected numbers depend on the test
 * data starting with six unread chats for this agent.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

/**
 * Matches "1 chat sin leer" as well as the plural; the anchor at the end keeps longer names out.
 */
const bubble = (page: Page) => page.getByRole('button', { name: /chats? sin leer$/ })
const panel = (page: Page) => page.getByRole('region', { name: 'Mensajes sin leer' })

test('a customer’s message is read and answered without leaving the screen', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/notificaciones')
  // The bubble comes after everything else, which takes a while on a cold server.
  await expect(bubble(page)).toHaveAccessibleName('6 chats sin leer', { timeout: 20_000 })
  // The phone number is the same on each call, so both messages land in one conversation.
  const write = (mensaje: string) =>
    control.webhook('/whatsapp/webhook', {
      empresa_id: 2,
      telefono: '56900000001',
      nombre: 'Luis',
      mensaje,
    })
  // Comes before the first message is sent, so that the count can change on the open page without
  // a reload.
  await listens(page)
  await write('Buenas')
  await expect(bubble(page)).toHaveAccessibleName('7 chats sin leer')

  await bubble(page).click()
  await panel(page).getByRole('button', { name: /Luis/ }).click()
  await expect(panel(page).getByRole('listitem')).toHaveText([/Buenas/])
  await write('¿Me pueden llamar?')
  await expect(panel(page).getByRole('listitem')).toHaveText([/Buenas/, /¿Me pueden llamar\?/])

  const field = panel(page).getByRole('textbox', { name: 'Mensaje' })
  // Spaces alone must not be sent. The proof is further down, where exactly one message has gone
  // out.
  await field.fill('   ')
  await field.press('Enter')
  await field.fill('Enseguida ')
  await field.press('Enter')
  await expect(panel(page).getByRole('listitem')).toHaveText([/Buenas/, /llamar/, /Enseguida/])
  await expect(field).toHaveValue('')
  const sent = async () => (await control.effects()).filter(({ path }) => path.endsWith('enviar-mensaje'))
  // Polled because the list may show the message before the request is recorded. The array must
  // match in length too, and the body has lost the space typed after "Enseguida".
  await expect
    .poll(async () => (await sent()).map(({ body }) => body))
    .toMatchObject([{ mensaje: 'Enseguida' }])

  await panel(page).getByRole('button', { name: 'Cerrar' }).click()
  // Luis has been read, so the count goes from 7 back to 6.
  await expect(bubble(page)).toHaveAccessibleName('6 chats sin leer')
})

test('a customer who is handed on waits in the new agent’s bubble alone', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  // A context of its own keeps its own cookies, so both users are signed in at once. It is made by
  // hand and needs the base address and the language passed in.
  const other = await (await browser.newContext({ baseURL, locale: 'es-CL' })).newPage()
  await signIn('agente')
  await signIn('coordinador', other)
  await page.goto('/notificaciones')
  await expect(bubble(page)).toHaveAccessibleName('6 chats sin leer', { timeout: 20_000 })
  await listens(page)
  await other.goto('/whatsapp/chat-oficial')
  const row = other
    .getByRole('complementary', { name: 'Conversaciones' })
    .getByRole('listitem')
    .filter({ hasText: 'Rosa Henríquez' })
  await expect(row).toBeVisible()
  await other.getByRole('button', { name: 'Elegir' }).click()
  await row.getByRole('checkbox').check()
  // The number in the name confirms that exactly one chat is chosen before it is handed on.
  await other.getByRole('button', { name: 'Reasignar (1)' }).click()
  await other.getByRole('button', { name: /^CM Camila/ }).click()
  await expect(bubble(page)).toHaveAccessibleName('5 chats sin leer')
})

test('the bubble stays where it is put, inside the window', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/notificaciones')
  await bubble(page).hover()
  await page.mouse.down()
  await page.mouse.move(700, 400, { steps: 5 })
  // Far beyond the right edge, to see that the bubble stops there. The steps send moves in
  // between, as a hand would.
  await page.mouse.move(2000, 300, { steps: 5 })
  await page.mouse.up()
  // Letting go after a drag must not count as a click, which would open the panel.
  await expect(panel(page)).toHaveCount(0)
  const place = await bubble(page).boundingBox()
  expect(place!.x + place!.width).toBe(1440)
  await page.reload()
  // The same box after a reload shows that the place is remembered.
  expect(await bubble(page).boundingBox()).toEqual(place)

  await bubble(page).click()
  await expect(panel(page)).toBeInViewport({ ratio: 1 })
})

test('who has no chats asks for none', async ({ page, signIn }) => {
  const asked: string[] = []
  // Registered before signing in, so that no early request is missed.
  page.on('request', request => asked.push(request.url()))
  await signIn('nuevo')
  await page.goto('/notificaciones')
  // There is no event to wait for when something must not happen, so this gives a request a second
  // and a half to show up.
  await page.waitForTimeout(1500)
  expect(asked.filter(url => url.includes('no-leidos'))).toEqual([])
})

test('on a phone the bubble stays while somebody answers in it, also above the keyboard', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('agente')
  await page.goto('/notificaciones')
  await bubble(page).click({ timeout: 20_000 })
  await panel(page)
    .getByRole('button', { name: /Minimarket/ })
    .click()
  const field = panel(page).getByRole('textbox', { name: 'Mensaje' })
  await field.click()
  // Less height at the same width stands for the keyboard opening. The last message and the field
  // must both remain fully visible.
  await page.setViewportSize({ width: 390, height: 400 })
  await expect(panel(page).getByRole('listitem').last()).toBeInViewport({ ratio: 1 })
  await expect(field).toBeInViewport({ ratio: 1 })
  await page.waitForTimeout(300)
  // `closest` gives null when neither the panel nor anything around it has the attribute. The
  // pause before it leaves time for a late change after the resize.
  expect(await panel(page).evaluate(part => part.closest('[data-aside]'))).toBeNull()
})
