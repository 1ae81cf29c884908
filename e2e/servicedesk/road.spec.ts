/*
 * Follows one incident from a technician's work list to the approval of the travel expense, with
 * three signed-in people whose pages are open side by side. The technician works on the phone set
 * up by PHONE, the agent learns of the closing on a desktop page, and the coordinator approves the
 * trip. Each part needs the one before: the closing makes the notification, and the registered
 * trip is what gets approved.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'
import { arrive, fillPickup, PHONE } from './phone'

test.use(PHONE)
// Three people have their pages open before the trip is approved.
test.setTimeout(120_000)

test('from the work list to the approved trip', async ({ page, signIn, control, browser, baseURL }) => {
  // Each call opens a context of its own, so the agent and the coordinator have cookies apart from
  // the technician's and can stay signed in together.
  const desk = () => browser.newPage({ baseURL, viewport: { width: 1440, height: 900 }, locale: 'es-CL' })
  const agent = await desk()
  await signIn('agente', agent)
  await agent.goto('/dashboard')
  // Has to come before the visit is closed: the agent's page isn't reloaded later, so the
  // notification must reach it while it is open.
  await listens(agent, 'empresa.2')

  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mis-incidentes')
  await page.getByRole('button', { name: /Hoy/ }).click()
  await page.getByRole('listitem').filter({ hasText: 'Farmacia Los Boldos' }).getByText('Ver').click()

  await page.getByRole('button', { name: 'Tomar incidente' }).click()
  await arrive(page)
  await fillPickup(page, 'px-7')
  // An unknown serial is a notice and no obstacle: the same px-7 is sent with the closing below.
  await expect(page.getByText('Serie no encontrada')).toBeVisible()
  await page.getByRole('button', { name: 'Cerrar incidente' }).click()
  await expect(page.getByText('Incidente cerrado exitosamente')).toBeVisible()
  await expect(page.getByText('Comprobante Único de Equipos')).toBeVisible()

  // The body joins what fillPickup typed, drew and chose with the latitude from PHONE. Numbers
  // travel as text, such as '1' for the one device.
  const closing = (await control.effects()).find(({ path }) => path === '/qpl/mi-panel/cerrar/101')
  expect(closing?.body).toMatchObject({
    latitud: '-33.4545',
    resultado_cierre: 'exitoso',
    cantidad_equipos_retirados: '1',
    direccion_retiro: 'Manuel Montt 318, Providencia',
    nombre_entrega: 'Rosa Henríquez',
    contacto_entrega: '+56981234410',
    tipo_contacto: 'telefono',
    firma_entrega: expect.stringMatching(/^data:image\/jpeg/),
    firma_tecnico: expect.stringMatching(/^data:image\/jpeg/),
    series_retiradas: [{ serie: 'px-7' }],
    fotos_retiro: [{ name: 'IMG_1.jpg', type: 'image/jpeg' }],
  })

  await agent.getByRole('button', { name: /^Centro de notificaciones/ }).click()
  await expect(agent.getByText('✅ Ticket Cerrado (Exitoso)')).toBeVisible()

  await page.getByRole('button', { name: 'Registrar Rendición' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Inicio', { exact: true }).fill('huérfanos 1160')
  await page.getByRole('option', { name: /Huérfanos 1160/ }).click()
  // The end of the trip is the fixed position in PHONE. The distance in km has to appear before
  // the trip is registered.
  await dialog.getByRole('button', { name: 'Usar mi ubicación actual: Fin' }).click()
  await expect(dialog.getByRole('status')).toContainText('km')
  await dialog.getByRole('button', { name: 'Registrar' }).click()
  await expect(page.getByText('Rendición registrada correctamente')).toBeVisible()
  await expect(page.getByText('Rendiciones (1)')).toBeVisible()

  const supervisor = await desk()
  await signIn('coordinador', supervisor)
  await supervisor.goto('/qpl/rendiciones?estado=pendiente')
  const row = supervisor.getByRole('row', { name: /#101/ })
  await row.getByRole('button', { name: 'Aprobar' }).click()
  await expect(supervisor.getByText('1 rendición aprobada')).toBeVisible()

  // The approval was given on another page, so this one is loaded again to read the new state.
  await page.reload()
  await expect(page.getByRole('region', { name: 'Rendiciones de la visita' })).toContainText('Aprobado')
})
