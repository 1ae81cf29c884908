/*
 * Follows one notification through three separate browser sessions. An administrator sets its
 * sound, its text and the event that triggers it; an agent then waits on the dashboard; a
 * technician finally closes a visit on a phone. The order matters: the rule must be saved and the
 * agent must be listening before the incident is closed.
 */
import { arrive, fillPickup, PHONE } from '../servicedesk/phone'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test.use(PHONE)
// Three people at work, one of them at a phone's pace.
test.setTimeout(90_000)

test('a rule tells the agent of a closed visit, in the words and with the sound of the company', async ({
  page,
  signIn,
  browser,
  baseURL,
}) => {
  // `browser.newPage` opens a context of its own, so each desk has its own session and a wide
  // window, while the `page` fixture keeps the phone's settings for the technician.
  const desk = () => browser.newPage({ baseURL, viewport: { width: 1440, height: 900 }, locale: 'es-CL' })
  const admin = await desk()
  await signIn('admin', admin)
  await admin.goto('/admin/notificaciones')
  await admin.getByRole('tab', { name: /Categorías/ }).click()
  await admin.getByRole('button', { name: 'Editar Tickets' }).click()
  await admin.getByLabel('Sonido predefinido').selectOption('chime')
  await admin.getByRole('button', { name: 'Actualizar' }).click()
  await expect(admin.getByText('Categoría actualizada')).toBeVisible()

  await admin.getByRole('tab', { name: /Templates/ }).click()
  await admin.getByRole('button', { name: 'Nuevo Template' }).click()
  await admin.getByLabel('Tipo de notificación').fill('visita_lista')
  await admin.getByLabel('Categoría').selectOption('Tickets')
  // The trailing space belongs to the text: the variable is inserted behind it, which gives 'Listo
  // donde Farmacia Los Boldos' at the end.
  await admin.getByLabel('Título del template').fill('Listo donde ')
  await admin.getByRole('button', { name: 'Insertar variable' }).first().click()
  await admin.getByRole('menuitem', { name: '{contacto_nombre}' }).click()
  await admin.getByLabel('Mensaje del template').fill('{usuario_nombre}, ya puedes llamar.')
  await admin.getByRole('button', { name: 'Crear', exact: true }).click()
  await expect(admin.getByText('Template creado')).toBeVisible()

  await admin.getByRole('tab', { name: /Triggers/ }).click()
  await admin.getByRole('button', { name: 'Editar Incidente cerrado' }).click()
  await admin.getByLabel('Template', { exact: true }).selectOption('Visita lista')
  await admin.getByRole('button', { name: 'Actualizar' }).click()
  await expect(admin.getByText('Trigger actualizado')).toBeVisible()

  const agent = await desk()
  const sounds: string[] = []
  // Both this function and the script below have to be in place before the agent's first page
  // loads, since init scripts run only in documents opened later.
  await agent.exposeFunction('heard', (address: string) => sounds.push(new URL(address).pathname))
  await agent.addInitScript(() => {
    // Nothing is played: the address is noted and the promise resolves at once, so the result
    // depends neither on sound hardware nor on the browser's autoplay rules.
    HTMLMediaElement.prototype.play = async function () {
      ;(window as unknown as { heard: (address: string) => void }).heard(this.src)
    }
  })
  await signIn('agente', agent)
  await agent.goto('/dashboard')
  // Awaited before the technician starts, so that the event can't pass before the agent listens.
  await listens(agent, 'empresa.2')

  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mis-incidentes')
  await page.getByRole('button', { name: /Hoy/ }).click()
  await page.getByRole('listitem').filter({ hasText: 'Farmacia Los Boldos' }).getByText('Ver').click()
  await page.getByRole('button', { name: 'Tomar incidente' }).click()
  await arrive(page)
  await fillPickup(page)
  await page.getByRole('button', { name: 'Cerrar incidente' }).click()
  await expect(page.getByText('Incidente cerrado exitosamente')).toBeVisible()

  await agent.getByRole('button', { name: /^Centro de notificaciones/ }).click()
  await expect(agent.getByText('Listo donde Farmacia Los Boldos').first()).toBeVisible()
  await expect(agent.getByText('Felipe Contreras Vidal, ya puedes llamar.').first()).toBeVisible()
  // Other sounds may have been heard as well; what counts is that the one chosen for the category
  // is among them.
  expect(sounds).toContain('/sounds/chime.mp3')
})
