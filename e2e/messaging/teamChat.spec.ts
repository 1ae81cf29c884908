/*
 * Tests of the staff chat at /chat: reading and writing between two people, retries, drafts,
 * groups and the settings for customers. Where two people are needed, the second gets a browser
 * context of its own, and the pages pass news to each other without reloads. The tests about
 * sending distinguish a failing server, a lost answer and a refusal, because each must leave the
 * message in a different place. Those about switching conversations slow one request down and move
 * on before it is answered.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

/**
 * `hasText` matches any part of the row, including its preview, so the name must not occur in
 * another row's text.
 */
const row = (page: Page, name: string) =>
  page.getByRole('complementary', { name: 'Conversaciones' }).getByRole('listitem').filter({ hasText: name })
/**
 * A row can hold more than one button; the first one opens it.
 */
const open = (page: Page, name: string) => row(page, name).getByRole('button').first().click()
const messages = (page: Page) => page.getByRole('log', { name: 'Mensajes' }).getByRole('article')
const unsent = (page: Page) => page.getByRole('article', { name: 'Por enviar' })
const field = (page: Page) => page.getByRole('textbox', { name: 'Mensaje', exact: true })

const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test('a colleague asks, the other answers, and both see that it was read', async ({
  page,
  browser,
  signIn,
}) => {
  const other = await (await browser.newContext()).newPage()
  await signIn('agente')
  await signIn('coordinador', other)
  await page.goto('/chat')
  await other.goto('/chat')
  // Must precede the first message, as both pages learn of it only by live news.
  for (const one of [page, other]) await listens(one)
  await open(page, 'Camila Muñoz')
  await open(other, 'Mesa de Ayuda')
  await expect(messages(other).last()).toContainText('130.')

  await field(page).pressSequentially('¿Puede ir @cami')
  await expect(page.getByRole('list', { name: 'Mencionar a' })).toContainText('Camila Muñoz Paredes')
  await field(page).press('Enter')
  await field(page).pressSequentially('a El Roble?')
  await field(page).press('Enter')
  await expect(messages(page).last()).toContainText('¿Puede ir @Camila Muñoz Paredes a El Roble?')
  await expect(field(page)).toHaveValue('')
  // She reads something else: it waits for her at the top of the list.
  await expect(row(other, 'Felipe Contreras')).toContainText('a El Roble?')
  // Opening the thread is what makes the message read, and the mark on the sender's screen follows
  // from it.
  await open(other, 'Felipe Contreras')
  await expect(messages(page).last().getByRole('button', { name: 'Leído' })).toBeVisible()

  // Filled but not sent yet: the notice of someone writing has to show before Enter.
  await field(other).fill('Voy saliendo')
  await expect(page.getByText('Camila Muñoz Paredes está escribiendo...')).toBeVisible()
  await field(other).press('Enter')
  await expect(messages(page).last()).toContainText('Voy saliendo')
  // The other side has this thread open, so the answer counts as read with no further click.
  await expect(messages(other).last().getByRole('button', { name: 'Leído' })).toBeVisible()
})

test('what could not be sent waits in the thread and arrives once; what is refused comes back to be corrected', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/chat?conversacion=3')
  await expect(messages(page).last()).toContainText('130.')
  // It tries again by itself: the server is back once it was seen waiting.
  await page.route('**/enviar-adjunto', route => route.fulfill({ status: 500 }))
  // Unlike a text, the file waits here until Enter sends it together with the words in the field.
  await page
    .getByLabel('Archivos para enviar')
    .setInputFiles({ name: 'boleta.png', mimeType: 'image/png', buffer: PNG })
  await field(page).fill('La boleta')
  await field(page).press('Enter')
  await expect(unsent(page).getByRole('img', { name: 'boleta.png' })).toBeVisible()
  await expect(unsent(page).getByRole('button', { name: 'Reintentar' })).toBeVisible()
  // The retry button is not pressed: lifting the route is enough, and 15 seconds leave room for
  // the next automatic try.
  await page.unroute('**/enviar-adjunto')
  await expect(unsent(page)).toHaveCount(0, { timeout: 15_000 })
  await expect(messages(page).last().getByRole('img', { name: 'boleta.png' })).toBeVisible()

  // The server gets it, but its answer is lost: another try is the same message.
  const sending = '**/conversaciones/3/enviar-mensaje'
  // The route stays in force across the reload below, until `unroute` takes it away, so the
  // message is still unconfirmed when the page starts again.
  await loseAnswer(page, sending, 99)
  await field(page).fill('Una sola vez')
  await field(page).press('Enter')
  await expect(field(page)).toHaveValue('')
  await expect(messages(page).filter({ hasText: 'Una sola vez' })).toHaveCount(1)
  await page.reload()
  // The wait is set up before the route is lifted; otherwise the answer could come before anyone
  // waits for it.
  const arrived = page.waitForResponse(sending)
  await page.unroute(sending)
  await arrived
  await open(page, 'Mesa de Ayuda')
  await expect(messages(page).filter({ hasText: 'Una sola vez' })).toHaveCount(1)
  await expect(unsent(page)).toHaveCount(0)

  const path = '/chat/api/conversaciones/3/enviar-mensaje'
  // A 422 is a refusal, so trying again would not help: the text goes back into the field and
  // nothing is left waiting. The 500 above kept the message in the thread instead.
  await control.fault({ method: 'POST', path, status: 422, times: 1 })
  await field(page).fill('Corregible')
  await field(page).press('Enter')
  await expect(page.getByRole('alert').filter({ hasText: 'Error al enviar mensaje' })).toBeVisible()
  await expect(field(page)).toHaveValue('Corregible')
  await expect(unsent(page)).toHaveCount(0)
})

test('messages, texts and sends keep to their conversation, however quickly it changes', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/chat')
  // Only the first load of conversation 3 is slow, so its messages arrive when another thread is
  // already open.
  await control.fault({ method: 'GET', path: '/chat/api/conversaciones/3/mensajes', delay: 1200, times: 1 })
  await open(page, 'Mesa de Ayuda')
  await open(page, 'Camila Muñoz')
  await expect(messages(page).last()).toContainText('Matías llega en diez minutos')
  await field(page).fill('Para Camila')
  // Outlasts the delay of 1200 ms; checked earlier, the count of zero would hold without proving
  // anything.
  await page.waitForTimeout(1300)
  await expect(messages(page).filter({ hasText: '130.' })).toHaveCount(0)

  await open(page, 'Mesa de Ayuda')
  await expect(field(page)).toHaveValue('')
  // The sending takes 800 ms, and the conversation is changed within that time.
  await control.fault({
    method: 'POST',
    path: '/chat/api/conversaciones/3/enviar-mensaje',
    delay: 800,
    times: 1,
  })
  await field(page).fill('Solo para la mesa')
  await field(page).press('Enter')
  await open(page, 'Camila Muñoz')
  await expect(field(page)).toHaveValue('Para Camila')
  // Waits until the sent text is in its own row, so that the next check does not pass merely for
  // being early.
  await expect(row(page, 'Mesa de Ayuda')).toContainText('Solo para la mesa')
  await expect(messages(page).filter({ hasText: 'Solo para la mesa' })).toHaveCount(0)
  // What is half written outlives the page.
  await page.reload()
  // The list marks the draft before its conversation is opened, so it was kept outside the
  // thread's own view.
  await expect(row(page, 'Camila Muñoz')).toContainText('Borrador...')
  await open(page, 'Camila Muñoz')
  await expect(field(page)).toHaveValue('Para Camila')
})

test('a conversation that is being begun waits in the list when another one was opened meanwhile', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/chat')
  // Creating the conversation takes 800 ms, which leaves time to open another one first.
  await control.fault({ method: 'POST', path: '/chat/api/crear-directa', delay: 800, times: 1 })
  await page.getByRole('tab', { name: 'Contactos' }).click()
  await page.getByRole('button', { name: /Javiera Pizarro/ }).click()
  await open(page, 'Mesa de Ayuda')
  await expect(row(page, 'Javiera Pizarro')).toBeVisible()
  // By now the new conversation is in the list, so its arrival has neither changed the open thread
  // nor moved it from its newest message.
  await expect(messages(page).last()).toContainText('130.')
  await expect(messages(page).last()).toBeInViewport({ ratio: 1 })
})

test('on a phone an answer begins without another press, and the way back leads to the list', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('agente')
  await page.goto('/chat?conversacion=3')
  await expect(messages(page).last()).toContainText('130.')
  await messages(page).last().getByRole('button', { name: 'Opciones del mensaje' }).click()
  await page.getByRole('menuitem', { name: 'Responder' }).click()
  // The field must have the focus straight from the menu, or the phone would need another tap
  // before typing.
  await expect(field(page)).toBeFocused()
  // What stands over the conversation goes first.
  await page.getByRole('button', { name: 'Más acciones' }).click()
  await page.getByRole('menuitem', { name: 'Ver participantes' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  // Each step back removes one layer: the first closes the dialog and leaves the conversation
  // open, the second leads to the list.
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(field(page)).toBeVisible()
  await page.goBack()
  await expect(row(page, 'Mesa de Ayuda')).toBeVisible()
  await open(page, 'Mesa de Ayuda')
  // The message being answered is remembered with its conversation and is still there after
  // leaving and returning.
  await expect(page.getByText('Respondiendo a')).toBeVisible()
})

test('who joins a group can be mentioned at once, and who is taken out of it loses it', async ({
  page,
  browser,
  signIn,
}) => {
  const other = await (await browser.newContext()).newPage()
  await signIn('agente')
  await signIn('coordinador', other)
  await Promise.all([page.goto('/chat'), other.goto('/chat')])
  for (const one of [page, other]) await listens(one)
  // Both have the group open, so the changes below must reach a thread already on screen.
  await open(page, 'Terreno Santiago')
  await open(other, 'Terreno Santiago')
  await other.getByRole('button', { name: 'Más acciones' }).click()
  await other.getByRole('menuitem', { name: 'Ver participantes' }).click()
  await other.getByRole('button', { name: 'Agregar participante' }).click()
  await other
    .getByRole('dialog')
    .getByRole('button', { name: /Javiera Pizarro/ })
    .click()
  await expect(page.getByRole('log', { name: 'Mensajes' })).toContainText('agregó a Javiera')
  await field(page).pressSequentially('@javi')
  await expect(page.getByRole('list', { name: 'Mencionar a' })).toContainText('Javiera Pizarro')

  await other.getByRole('button', { name: 'Quitar a Felipe Contreras Vidal' }).click()
  // The confirmation has the role `alertdialog`, which keeps its button apart from those in the
  // list of participants.
  await other.getByRole('alertdialog').getByRole('button', { name: 'Quitar' }).click()
  await expect(page.getByText('Ya no participas en esta conversación')).toBeVisible()
  await expect(row(page, 'Terreno Santiago')).toHaveCount(0)
})

test('two administrators choose at once whom customers find in their chat, and neither choice gets lost', async ({
  page,
  browser,
  signIn,
}) => {
  const other = await (await browser.newContext()).newPage()
  // Both sign in with the same account, but in separate contexts, so each holds its own copy of
  // the settings.
  await signIn('admin')
  await signIn('admin', other)
  const role = (one: Page, name: string) =>
    one.getByRole('dialog').getByRole('checkbox', { name, exact: true })
  const openSettings = (one: Page) => one.getByRole('button', { name: 'Configurar roles visibles' }).click()
  const save = (one: Page) => one.getByRole('dialog').getByRole('button', { name: 'Guardar' }).click()
  // Both dialogs are loaded before either is saved; that makes the first page's copy outdated when
  // its turn comes. The box has to be ticked at the start, because the click below toggles it.
  for (const one of [page, other]) {
    await one.goto('/chat')
    await openSettings(one)
    await expect(role(one, 'Agente')).toBeChecked()
  }
  await role(other, 'Agente').click()
  await save(other)
  await expect(other.getByRole('dialog')).toHaveCount(0)

  await role(page, 'Administrador').click()
  await save(page)
  // The second save is held up because the list has changed since it was loaded. The dialog stays
  // open with both choices joined: "Agente" off from the other page, "Administrador" on from this
  // one.
  await expect(page.getByText('cambió esta lista')).toBeVisible()
  await expect(role(page, 'Agente')).not.toBeChecked()
  await expect(role(page, 'Administrador')).toBeChecked()
  // Saving again now starts from the current list and goes through.
  await save(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Opened anew on the page that saved first, to see that the later save kept its choice and added
  // the other.
  await openSettings(other)
  await expect(role(other, 'Administrador')).toBeChecked()
  await expect(role(other, 'Agente')).not.toBeChecked()
})
