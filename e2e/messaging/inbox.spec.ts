/*
 * Tests of the inbox at /whatsapp/chat-oficial, with one visit to /textmebot/chat for the way back
 * on a phone. They check what the page shows and, where the screen alone proves too little, what
 * `control.effects` has recorded. Two people are two browser contexts, each signed in on its own,
 * so that a change made on one screen can be awaited on the other. Slow and lost answers are
 * arranged before the action they are to hit.
 */
import type { Browser, Page } from '@playwright/test'
import { listens } from '../support/listening'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

/**
 * Kept in the code as bytes, so the upload needs no file on disk.
 */
const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)
const rows = (page: Page) => page.getByRole('complementary', { name: 'Conversaciones' }).getByRole('listitem')
const messages = (page: Page) => page.getByRole('log', { name: 'Mensajes' }).getByRole('article')
const unsent = (page: Page) => page.getByRole('article', { name: 'Por enviar' })
/**
 * The name matches as a substring here, so a second text box with "Mensaje" in its name would make
 * `fill` fail as ambiguous.
 */
const field = (page: Page) => page.getByRole('textbox', { name: 'Mensaje' })

/** A second person, at another browser. */
async function colleague(browser: Browser, baseURL: string | undefined): Promise<Page> {
  // The base URL is handed on because the tests open relative addresses on this page as well.
  const context = await browser.newContext({ baseURL, locale: 'es-CL' })
  return context.newPage()
}

test('a merchant writes, both screens show it, and an agent answers with a text and a photo', async ({
  page,
  browser,
  baseURL,
  signIn,
  control,
}) => {
  const other = await colleague(browser, baseURL)
  await signIn('agente')
  await signIn('coordinador', other)
  for (const screen of [page, other]) {
    await screen.goto('/whatsapp/chat-oficial')
    await expect(rows(screen).first()).toContainText('Rosa Henríquez')
  }
  const write = (mensaje: string) =>
    control.webhook('/whatsapp/webhook', {
      empresa_id: 2,
      telefono: '56900000077',
      nombre: 'Teresa Lagos',
      mensaje,
    })
  // Both screens must be listening before the message is posted, since neither is reloaded
  // afterwards.
  for (const screen of [page, other]) await listens(screen)
  await write('Buenas, ¿están atendiendo?')
  for (const screen of [page, other]) await expect(rows(screen).first()).toContainText('Teresa Lagos')

  // Opening the row is what marks it as read. The check below looks for a digit at the very end of
  // the row's text, where the number of waiting messages stands: a row ending in "1" would fail
  // it.
  await rows(page).first().getByRole('button').click()
  await expect(messages(page).last()).toContainText('¿están atendiendo?')
  // Whoever looks at it has read it; on the other screen too nothing waits any more.
  await expect(rows(other).first()).not.toContainText(/Teresa Lagos.*\d$/)

  await field(page).fill('Sí, cuéntame')
  await field(page).press('Enter')
  await expect(messages(page).last()).toContainText('Sí, cuéntame')
  await expect(field(page)).toHaveValue('')
  // Choosing the file is enough to send it; no key press follows.
  await page
    .getByLabel('Archivo para enviar')
    .setInputFiles({ name: 'guia.png', mimeType: 'image/png', buffer: PNG })
  await expect(messages(page).last().getByRole('img', { name: 'guia.png' })).toBeVisible()
  await expect(messages(page).last().getByRole('img', { name: 'Leído' })).toBeVisible({ timeout: 10_000 })
  await expect(rows(other).first()).toContainText('guia.png')
})

test('a lost answer sends nothing twice, and the message stands there until the server has it', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?chat=1')
  await expect(messages(page).last()).toContainText('media hora')
  await loseAnswer(page, '**/enviar-mensaje')
  await field(page).fill('Va en camino')
  await field(page).press('Enter')
  await expect(field(page)).toHaveValue('')
  await expect(unsent(page)).toHaveCount(0)
  await expect(messages(page).filter({ hasText: 'Va en camino' })).toHaveCount(1)
  // The thread could show one message although two went out, so the recorded sends are counted
  // too.
  const sent = (await control.effects()).filter(({ path }) => path.endsWith('enviar-mensaje'))
  expect(sent).toHaveLength(1)
})

test('what is half written waits in its own conversation', async ({ page, signIn, control }) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial')
  // Slows the loading of messages by 1500 ms, so that the second conversation is opened before the
  // first one has its answer.
  await control.fault({ path: '/whatsapp/chat-oficial/mensajes', delay: 1500 })
  await rows(page).filter({ hasText: 'Rosa Henríquez' }).getByRole('button').click()
  await field(page).fill('Para Rosa')
  await rows(page).filter({ hasText: 'Farmacia Los Boldos' }).getByRole('button').click()
  await expect(field(page)).toHaveValue('')
  // Given an array, the check asks for a message with this text somewhere in the thread, not for a
  // thread of one message.
  await expect(messages(page)).toContainText(['papel para el POS'])
  // The slow answer of the first one changes nothing here.
  await page.waitForTimeout(1600)
  // The 1600 ms were counted after the second conversation was opened and outlast the delay of
  // 1500 ms, so the first answer had its chance to take over the screen.
  await expect(page.getByRole('region', { name: 'Conversación con Farmacia Los Boldos' })).toBeVisible()
  await rows(page).filter({ hasText: 'Rosa Henríquez' }).getByRole('button').click()
  await expect(field(page)).toHaveValue('Para Rosa')
})

test('a coordinator gives several conversations to one agent', async ({ page, signIn, control }) => {
  await signIn('coordinador')
  await page.goto('/whatsapp/chat-oficial')
  await page.getByRole('button', { name: /^Agentes/ }).click()
  await page.getByRole('checkbox', { name: /Sin asignar/ }).check()
  await page.keyboard.press('Escape')
  // The rows are ticked by position below. Without this wait for the filtered list, rows 0 and 1
  // could still be other conversations.
  await expect(rows(page).first()).toContainText('Farmacia Los Boldos')
  await page.getByRole('button', { name: 'Elegir' }).click()
  await rows(page).nth(0).getByRole('checkbox').check()
  await rows(page).nth(1).getByRole('checkbox').check()
  await page.getByRole('button', { name: 'Reasignar (2)' }).click()
  await page.getByRole('textbox', { name: 'Buscar agente...' }).fill('felipe')
  await page.getByRole('button', { name: /Felipe Contreras/ }).click()
  await expect(page.getByText('2 conversaciones reasignadas')).toBeVisible()
  // They are nobody's no longer, so they leave this list.
  await expect(rows(page).first()).not.toContainText('Farmacia Los Boldos')
  // If no such call was recorded, `effect` is undefined and the check fails. `toMatchObject` lets
  // the body hold further fields, such as the chosen conversations.
  const [effect] = (await control.effects()).filter(({ path }) => path.endsWith('reasignar-masivo'))
  expect(effect?.body).toMatchObject({ agente_id: 4, canal: 'whatsapp' })
})

test('on a phone the way back leads to the list, then off the page', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('agente')
  // Gives the history a page before the first chat, so that going back from there has somewhere to
  // lead.
  await page.goto('/dashboard')
  // Both ways back must do the same: the browser's own step in one inbox, the button on the page
  // in the other. `as const` keeps each pair a tuple, so `address` stays a string and `way` a
  // function.
  for (const [address, way] of [
    ['/whatsapp/chat-oficial', () => page.goBack()],
    ['/textmebot/chat', () => page.getByRole('button', { name: 'Volver a conversaciones' }).click()],
  ] as const) {
    await page.goto(address)
    await rows(page).nth(1).getByRole('button').first().click()
    await expect(page.getByRole('log')).toBeVisible()
    // At this width list and thread take turns: no rows while the log is open.
    await expect(rows(page)).toHaveCount(0)
    await way()
    await expect(rows(page).first()).toBeVisible()
  }
  // The page takes the step of the open conversation out of the history a moment later.
  await page.waitForFunction(() => {
    // Looks at the history entry just before the current one. While the step of the open
    // conversation is still there, that entry is not the other inbox, and going back too early
    // would stay on this page.
    const before = navigation.entries()[navigation.currentEntry!.index - 1]
    return before?.url?.includes('chat-oficial')
  })
  await page.goBack()
  await expect(page).toHaveURL(/chat-oficial/)
})
