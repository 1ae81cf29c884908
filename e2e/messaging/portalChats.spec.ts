/*
 * Tests of the chats in the two customer portals, /portal-soporte and /portal-fieldservice,
 * against the staff chat at /chat. The first opens four pages with a session each and passes
 * messages between them, checking also who must not see them. The second puts a slow answer behind
 * a faster one on a phone.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'
import { stepBack } from '../support/wayBack'

/**
 * Pages opened by hand get their size and language from here.
 */
const SIZE = { viewport: { width: 1280, height: 900 }, locale: 'es-CL' }

const write = async (page: Page, text: string) => {
  await page.getByPlaceholder('Escribe un mensaje...').fill(text)
  await page.getByPlaceholder('Escribe un mensaje...').press('Enter')
}

test('customers of both portals write with the company’s people, each in his own conversation', async ({
  page: agent,
  signIn,
  browser,
  baseURL,
}) => {
  // Four sign-ins and several live deliveries need more than the usual time.
  test.setTimeout(90_000)
  const open = async (who: string, portal: string, chat: string) => {
    const page = await browser.newPage({ baseURL, ...SIZE })
    await signIn(who, page, portal)
    await page.goto(portal + chat)
    return page
  }
  const paula = await open('paula', '/portal-soporte', '/chat')
  const macarena = await open('local', '/portal-fieldservice', '/mi-chat')
  const coordinator = await browser.newPage({ baseURL, ...SIZE })
  await signIn('agente', agent)
  await signIn('coordinador', coordinator)
  await Promise.all([agent.goto('/chat'), coordinator.goto('/chat')])
  // Nobody reloads after this point, so all four pages must be listening before the first message
  // is written.
  for (const one of [paula, macarena, agent, coordinator]) await listens(one)

  await paula.getByText('Felipe Contreras').first().click()
  await expect(paula.getByRole('article').getByText('Mañana antes de las doce')).toBeVisible()
  await expect(paula.getByText('garantía')).toHaveCount(0)
  await write(paula, '¿Ya viene el técnico?')
  // The list brings it up without a reload.
  await agent.getByRole('button', { name: /^Paula Reyes/ }).click()
  // The same text may stand both in the list and in the thread; `last` picks one, as an ambiguous
  // match would fail.
  await expect(agent.getByText('¿Ya viene el técnico?').last()).toBeVisible()
  await write(agent, 'Va a dos cuadras')
  await expect(paula.getByText('Va a dos cuadras').last()).toBeVisible()

  await coordinator.getByRole('button', { name: /^KVR-/ }).click()
  await write(coordinator, '¿Llegó Matías?')
  await expect(macarena.getByText('¿Llegó Matías?')).toBeVisible()
  await macarena.getByText(/^KVR-/).click()
  await write(macarena, 'Sí, está trabajando')
  await expect(coordinator.getByText('Sí, está trabajando').last()).toBeVisible()
  // Checked once the coordinator has the message, so these two had their chance to receive it
  // wrongly.
  await expect(agent.getByText('Sí, está trabajando')).toHaveCount(0)
  await expect(paula.getByText('Sí, está trabajando')).toHaveCount(0)
})

test('on a phone the latest choice opens, a late answer changes nothing, and the way back leads to the list', async ({
  page,
  signIn,
  control,
}) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('paula', page, '/portal-soporte')
  await page.goto('/portal-soporte/chat')
  // Set before the two choices below, so that both are still waiting for their answers when the
  // second is made.
  await control.fault({ method: 'POST', path: '/portal-soporte/chat/api/crear-directa', delay: 1500 })
  await page.getByRole('tab', { name: 'Contactos' }).click()
  // Only the number of finished requests counts; the bodies help when a failure is looked into.
  const answers: string[] = []
  page.on('requestfinished', request => {
    if (request.url().endsWith('/crear-directa')) answers.push(request.postData() ?? '')
  })
  await page.getByRole('button', { name: /Bárbara/ }).click()
  await page.getByRole('button', { name: /Daniela Morales/ }).click()
  const open = page.getByRole('button', { name: /Daniela Morales/ })
  await expect(page.getByPlaceholder('Escribe un mensaje...')).toBeVisible()
  // Waits until both requests are through. Only then does the next check show that the earlier
  // choice did not take over the screen.
  await expect.poll(() => answers.length).toBe(2)
  await expect(open).toBeVisible()

  await stepBack(page)
  await expect(page.getByRole('heading', { name: 'Mensajes' })).toBeVisible()
  await expect(page.getByText('3 conversaciones')).toBeVisible()
})
