/*
 * Keeps one ticket open for a customer and an agent while it changes under their hands, and checks
 * that both hear of it without losing their drafts. The customer's page learns of the answer as
 * its clock is moved forward, whereas the agent's page has to be listening before the next message
 * and the deletion. The deletion comes last, since it ends the ticket for everybody.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

const PORTAL = '/portal-soporte'
const TICKET = '/soporte/admin/tickets/60'

test('whoever has a ticket open learns what became of it, and keeps what he writes', async ({
  page,
  browser,
  signIn,
  baseURL,
}) => {
  const [agent, colleague] = [await browser.newPage({ baseURL }), await browser.newPage({ baseURL })]
  // The clock must be replaced before the page is opened, so that the timers it starts can be
  // driven from here.
  await page.clock.install()
  await signIn('paula', page, PORTAL)
  await page.goto(`${PORTAL}/tickets/60`)
  await page.getByPlaceholder('Escribe tu respuesta...').fill('Sigo esperando')

  await signIn('agente', agent)
  await agent.goto(TICKET)
  const answer = agent.getByPlaceholder('Escribe tu respuesta...')
  await answer.fill('El técnico va en camino')
  await agent.getByRole('button', { name: 'Enviar Respuesta' }).click()
  await expect(answer).toHaveValue('')
  // Fires the timers that fall due within thirty seconds, without the test waiting that long.
  await page.clock.runFor(30_000)
  await expect(page.getByText('El técnico va en camino')).toBeVisible()
  await expect(page.getByPlaceholder('Escribe tu respuesta...')).toHaveValue('Sigo esperando')

  await listens(agent)
  await agent.getByRole('button', { name: 'Cerrar Ticket' }).click()
  // The closing dialog is already open at this point, so the customer's message has to appear
  // inside it, before the agent decides.
  await page.getByRole('button', { name: 'Enviar Respuesta' }).click()
  const closing = agent.getByRole('alertdialog', { name: 'Cerrar Ticket' })
  await expect(closing.getByText('«Sigo esperando»')).toBeVisible()
  await closing.getByRole('button', { name: 'Cancelar' }).click()

  await answer.fill('Todavía escribo')
  await signIn('coordinador', colleague)
  await colleague.goto(TICKET)
  await colleague.getByRole('button', { name: 'Eliminar', exact: true }).click()
  await colleague.getByRole('button', { name: 'Sí, eliminar' }).click()
  await expect(agent.getByText('Otra persona eliminó este ticket')).toBeVisible()
  await expect(agent.getByText('tu texto no se ha enviado')).toBeVisible()
  await expect(answer).toHaveValue('Todavía escribo')
  await expect(colleague.getByText('Ticket #ST0000060 eliminado.')).toBeVisible()
})
