/*
 * Checks two things that reach beyond one page of the WhatsApp chat: a conversation changing
 * hands, and a call ringing. The handover is watched from both sides, with a second browser
 * context for the colleague who receives and closes it. Calls come in through a webhook, and the
 * recorded effects and a global in the page show what the ringing left behind.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test('an agent hands a conversation to a colleague, who closes it', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  const context = await browser.newContext({ baseURL, locale: 'es-CL' })
  const other = await context.newPage()
  await signIn('agente')
  await signIn('coordinador', other)
  await page.goto('/whatsapp/chat-oficial?chat=1')
  await other.goto('/whatsapp/chat-oficial')

  await page.getByRole('textbox', { name: 'Mensaje' }).fill('A medio escri')
  await page.getByTitle('Asignar agente').click()
  await page.getByRole('textbox', { name: 'Buscar agente...' }).fill('camila')
  await page.getByRole('button', { name: /Camila Muñoz/ }).click()
  const list = page.getByRole('complementary', { name: 'Conversaciones' })
  await expect(list.getByRole('listitem').filter({ hasText: 'Rosa Henríquez' })).toHaveCount(0)
  // It can still be read, but no longer answered.
  await expect(page.getByText('Camila Muñoz Paredes atiende ahora esta conversación.')).toBeVisible()
  await expect(page.getByRole('textbox', { name: 'Mensaje' })).toHaveCount(0)
  // The unsent draft remains readable even though its text field is gone.
  await expect(page.getByText('A medio escri')).toBeVisible()

  const row = other
    .getByRole('complementary', { name: 'Conversaciones' })
    .getByRole('listitem')
    .filter({ hasText: 'Rosa Henríquez' })
  await row.getByRole('button').click()
  await expect(other.getByTitle('Asignar agente')).toHaveAccessibleName('Camila Muñoz Paredes')
  await other.getByRole('button', { name: 'Abierta' }).click()
  await other.getByRole('menuitem', { name: 'Cerrada' }).click()
  await expect(other.getByRole('menuitem')).toHaveCount(0)
  await expect(other.getByRole('button', { name: 'Cerrada' })).toBeVisible()
  // Closed ones are history.
  await expect(row).toHaveCount(0)
})

test('a customer’s call rings; a number that is busy at once does not ring on', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?chat=7')
  const call = page.getByRole('alertdialog')
  const ring = () => control.webhook('/whatsapp/llamadas/webhook', { empresa_id: 2, telefono: '56981234410' })
  await listens(page)
  await ring()
  await expect(call).toContainText('Llamada entrante...')
  // Colleagues can still take it.
  await page.keyboard.press('Escape')
  await expect(call).toBeHidden()
  // Escape hides the call on this page alone: no request to end it may have gone to the server.
  expect((await control.effects()).filter(({ path }) => path.endsWith('/finalizar'))).toEqual([])
  await ring()
  await expect(call).toContainText('56981234410')
  // Somebody may have been typing.
  await page.keyboard.press('Space')
  // Either key would press a button that has the focus, so the call must still be ringing
  // afterwards.
  await page.keyboard.press('Enter')
  await expect(call).toContainText('Llamada entrante...')
  await call.getByRole('button', { name: 'Finalizar llamada' }).click()
  await call.getByRole('button', { name: 'Cerrar' }).click()

  await page.getByRole('button', { name: 'Llamar por WhatsApp' }).click()
  await expect(call).toContainText('El número está ocupado')
  // Nobody clicks here; the dialog has to close by itself.
  await expect(call).toHaveCount(0)
  // Turned into a boolean inside the page, since evaluate can only hand back values that can be
  // serialized.
  expect(await page.evaluate(() => Boolean(globalThis.__whatsappCallRingtone))).toBe(false)
})
