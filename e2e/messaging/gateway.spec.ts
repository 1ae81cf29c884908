/*
 * Playwright tests that drive the inbox at /textmebot/chat the way an agent uses it. Merchants'
 * messages are posted through `control.webhook`, and the open page has to show them without a
 * reload. To test sending, the tests delay or drop the server's answer and then count the
 * messages, since a retry must not become a second one. The steps of a test build on each other:
 * listeners, faults and routes have to be in place before the action they are meant for.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

const rows = (page: Page) => page.getByRole('complementary', { name: 'Conversaciones' }).getByRole('listitem')
const messages = (page: Page) => page.getByRole('log', { name: 'Mensajes' }).getByRole('article')
/**
 * Looked up on the whole page, not only in the log, so a count of zero means no such article
 * stands anywhere.
 */
const unsent = (page: Page) => page.getByRole('article', { name: 'Por enviar' })
/**
 * Without `exact` the name would match as a substring and could find other text boxes too.
 */
const field = (page: Page) => page.getByRole('textbox', { name: 'Mensaje', exact: true })
const open = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

test('a merchant writes, and the agent answers and moves the incident on without leaving the inbox', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/textmebot/chat')
  await expect(rows(page).first()).toContainText('Óptica Visión Sur')
  const write = (mensaje: string) =>
    control.webhook('/textmebot/webhook/mensaje', { empresa_id: 2, telefono: '56930127744', mensaje })
  // Has to come before the first webhook, because the row is expected to change by live news
  // alone.
  await listens(page)
  await write('¿Vienen hoy?')
  await expect(rows(page).first()).toContainText('¿Vienen hoy?')

  await open(page, 'Minimarket El Roble')
  await expect(messages(page).last()).toContainText('¿Vienen hoy?')
  await write('Cerramos a las seis')
  await expect(messages(page).last()).toContainText('Cerramos a las seis')
  // The asterisks are markup: `*cinco*` goes into the field, and the thread must show "cinco"
  // without them.
  await field(page).fill('Sí, a las *cinco*')
  await field(page).press('Enter')
  await expect(messages(page).last()).toContainText('Sí, a las cinco')
  await expect(field(page)).toHaveValue('')
  // The read mark comes after the message itself is on screen, so it gets its own wait of up to
  // ten seconds.
  await expect(messages(page).last().getByRole('img', { name: 'Leído' })).toBeVisible({ timeout: 10_000 })

  await page.getByTitle('Cambiar el estado de QPL-20415').click()
  await page.getByRole('menuitem', { name: 'Pendiente Llamada' }).click()
  await expect(page.getByText('Estado cambiado a "pendiente_llamada"')).toBeVisible()
  await expect(rows(page).first()).toContainText('Pendiente Llamada')
})

test('an agent learns at once that a colleague has the conversation, and takes along what he was writing', async ({
  page,
  signIn,
  browser,
}) => {
  await signIn('agente')
  await page.goto('/textmebot/chat')
  await open(page, 'Minimarket El Roble')
  await field(page).fill('Llegamos a las')
  // A context of its own has its own cookies, so the coordinator's session does not replace the
  // agent's.
  const coordinator = await (await browser.newContext()).newPage()
  await signIn('coordinador', coordinator)
  // Assigns conversation 1 over plain HTTP with the coordinator's cookies. The POST carries a CSRF
  // token, so the chat page is fetched first and the token read from its HTML; if it is not found,
  // the helper throws before posting.
  const hand = async (asignado_a: number) => {
    const html = await (await coordinator.request.get('/textmebot/chat')).text()
    const headers = { 'X-CSRF-TOKEN': html.match(/name="csrf-token" content="([^"]*)"/)![1]! }
    const answer = await coordinator.request.post('/textmebot/conversaciones/1/asignar', {
      headers,
      data: { asignado_a },
    })
    expect(answer.ok()).toBe(true)
  }
  const taken = page.getByRole('status').filter({ hasText: 'atiende ahora esta conversación' })
  // 95 stands for somebody else and 4 for the agent signed in here: after the first the field goes
  // away while its text stays readable, after the second the field is back with that text in it.
  await hand(95)
  await expect(taken).toBeVisible()
  await expect(page.getByText('Llegamos a las')).toBeVisible()
  await expect(field(page)).toBeHidden()
  await hand(4)
  await expect(field(page)).toHaveValue('Llegamos a las')
})

test('what is sent stays with its merchant, once, whatever the agent opens and the connection does', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  // The phone number has nine digits here, without the leading 56 used elsewhere, and still has to
  // open the existing conversation.
  await page.goto('/textmebot/chat?telefono=958813306&ticket=QPL-9')
  await expect(page.getByRole('region', { name: 'Conversación con Óptica Visión Sur' })).toBeVisible()
  await expect(messages(page).last()).toContainText('Carolina')

  // Holds the sending for 1200 ms, long enough to open another conversation while it is under way.
  await control.fault({ method: 'POST', path: '/textmebot/conversaciones/2/enviar', delay: 1200, times: 1 })
  await field(page).fill('Solo para la óptica')
  await field(page).press('Enter')
  // The second press must add nothing; the count of one further down proves it.
  await field(page).press('Enter')
  await open(page, 'Cafetería Mirador')
  await expect(field(page)).toHaveValue('')
  await field(page).fill('A medio escribir')
  // A count of zero is true at once if nothing has happened yet, so the list has to show the sent
  // text before the open thread is checked for it.
  await expect(rows(page).first()).toContainText('Solo para la óptica')
  await expect(messages(page).filter({ hasText: 'Solo para la óptica' })).toHaveCount(0)
  await expect(field(page)).toHaveValue('A medio escribir')

  await open(page, 'Óptica Visión Sur')
  await expect(messages(page).filter({ hasText: 'Solo para la óptica' })).toHaveCount(1)
  await expect(field(page)).toHaveValue('')
  // The server gets it, but its answer is lost: another try is the same message.
  await loseAnswer(page, '**/conversaciones/2/enviar')
  await field(page).fill('Una sola vez')
  await field(page).press('Enter')
  await expect(field(page)).toHaveValue('')
  await expect(unsent(page)).toHaveCount(0)
  await expect(messages(page).filter({ hasText: 'Una sola vez' })).toHaveCount(1)
  // The reload builds the thread afresh, so a duplicate stored by the server would show up now.
  await page.reload()
  await open(page, 'Óptica Visión Sur')
  await expect(messages(page).filter({ hasText: 'Una sola vez' })).toHaveCount(1)
})

test('a conversation with a new number begins here and becomes the server’s with its first message', async ({
  page,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/textmebot/chat?telefono=56987000011&nombre=Bazar%20Nuevo&ticket=QPL-77')
  await expect(page.getByText('💬 Nueva conversación con Bazar Nuevo (QPL-77)')).toBeVisible()
  await expect(rows(page).first()).toContainText('Ticket: QPL-77')
  // The state can be changed only once the server has the conversation: no such button now, one
  // after the first message.
  await expect(page.getByTitle('Cambiar estado')).toHaveCount(0)
  // The answer is lost, but the news of the stored conversation comes: another try is no second message.
  await page.route(
    '**/conversaciones/iniciar',
    async route => {
      // `fetch` lets the server store the conversation, the wait keeps the answer back until the
      // thread shows one message, and `abort` then fails the request. With `times: 1` the next try
      // reaches the server untouched.
      await route.fetch()
      await expect(messages(page)).toHaveCount(1)
      await route.abort()
    },
    { times: 1 },
  )
  await field(page).fill('Buenos días')
  await field(page).press('Enter')
  await expect(unsent(page)).toHaveCount(0)
  await expect(messages(page)).toHaveCount(1)
  await expect(page.getByTitle('Cambiar estado')).toBeVisible()
  // The entry begun in the browser and the stored one must end up as a single row.
  await expect(rows(page).filter({ hasText: 'Bazar Nuevo' })).toHaveCount(1)
  await expect(rows(page).first()).toContainText('Buenos días')
})
