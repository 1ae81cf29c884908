/*
 * Exercises the internal chat and the support portal's chat through the same few helpers. The
 * helpers for writing and for the message menu act on the last message, so a test has to write
 * first and choose afterwards, with nothing arriving in between. Where two people take part, each
 * has a browser context of their own, and what one does is checked on the other's page.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

const messages = (page: Page) => page.getByRole('log', { name: 'Mensajes' }).getByRole('article')
const field = (page: Page) => page.getByRole('textbox', { name: 'Mensaje', exact: true })
const open = (page: Page, name: RegExp) => page.getByRole('button', { name }).first().click()
/**
 * Returns once the text stands in the last message, so that the next step can rely on it being
 * there.
 */
const write = async (page: Page, text: string) => {
  await field(page).fill(text)
  await field(page).press('Enter')
  await expect(messages(page).last()).toContainText(text)
}
const choose = async (page: Page, entry: string) => {
  await messages(page).last().hover()
  await messages(page).last().getByRole('button', { name: 'Opciones del mensaje' }).click()
  await page.getByRole('menuitem', { name: entry }).click()
}

test('a long conversation opens at its end and leads back to its first message, which stays where it is', async ({
  page,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/chat')
  await open(page, /^Mesa de Ayuda/)
  await expect(messages(page).last()).toContainText(/^.*130\. /)
  // Wheel events go to whatever lies under the pointer, so it has to rest on the log first.
  await page.getByRole('log', { name: 'Mensajes' }).hover()
  const first = messages(page).filter({ hasText: /^(CM.*)?1\. Buenos días/ })
  // One turn of the wheel may not reach the first message, so the block scrolls 3000 pixels up
  // again until it does. The short timeout of 300 ms keeps a failed round from holding up the next
  // turn.
  await expect(async () => {
    await page.mouse.wheel(0, -3000)
    await expect(first).toBeInViewport({ timeout: 300 })
  }).toPass()
  // Written while the view is at the top: sending has to bring it back to the end.
  await write(page, 'Y el último')
  await expect(messages(page).last()).toBeInViewport()
})

test('an edited text waits until the server has it, and deleted words are gone for everybody', async ({
  page,
  browser,
  signIn,
  control,
}) => {
  const other = await (await browser.newContext()).newPage()
  await signIn('agente')
  await signIn('coordinador', other)
  await Promise.all([page.goto('/chat'), other.goto('/chat')])
  await listens(other)
  await open(page, /^Mesa de Ayuda/)
  await open(other, /^Mesa de Ayuda/)
  await write(page, 'Nos vemos a las 3')
  await expect(messages(other).last()).toContainText('a las 3')

  await choose(page, 'Editar')
  // Fails one save and lets the next through, so the same dialog first keeps the text and then
  // succeeds.
  await control.fault({ method: 'PUT', path: '/chat/api/conversaciones/3/mensajes/*', status: 500, times: 1 })
  const dialog = page.getByRole('dialog', { name: 'Editar mensaje' })
  await dialog.getByRole('textbox').fill('Nos vemos a las 4')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('No se pudo editar el mensaje')).toBeVisible()
  await expect(dialog.getByRole('textbox')).toHaveValue('Nos vemos a las 4')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog).toBeHidden()
  await expect(messages(other).last()).toContainText(/a las 4.*editado/)

  await choose(page, 'Eliminar')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click()
  await expect(messages(page).last()).toContainText('Este mensaje fue eliminado')
  await expect(messages(other).last()).toContainText('Este mensaje fue eliminado')
  await expect(messages(other).last().getByRole('button')).toHaveCount(0)
})

test('what a customer notes for his own company never goes out with a file, nor to the agent', async ({
  page,
  browser,
  signIn,
}) => {
  const agent = await (await browser.newContext()).newPage()
  await signIn('agente', agent)
  await signIn('paula', page, '/portal-soporte')
  await Promise.all([page.goto('/portal-soporte/chat'), agent.goto('/chat')])
  await listens(agent)
  await open(page, /^Felipe Contreras/)
  await open(agent, /^Paula Reyes/)

  await page.getByRole('button', { name: 'Nota interna' }).click()
  await write(page, 'Preguntar el precio')
  await field(page).fill('Y el plazo')
  await expect(page.getByRole('button', { name: 'Adjuntar archivos' })).toBeDisabled()
  await page.getByRole('button', { name: 'Escribir a todos' }).click()
  // Replaces “Y el plazo”, the note that was begun, so that it doesn't go out to everybody.
  await field(page).fill('¿Cuánto cuesta?')
  await field(page).press('Enter')
  await expect(messages(agent).last()).toContainText('¿Cuánto cuesta?')
  // Checked only after the later message has arrived; before that, the note might merely have been
  // on its way.
  await expect(messages(agent).filter({ hasText: 'precio' })).toHaveCount(0)
  await expect(messages(page).last().getByRole('img', { name: 'Leído' })).toBeVisible()
})
