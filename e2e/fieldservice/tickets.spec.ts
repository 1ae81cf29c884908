/*
 * Takes tickets through the coordinator's pages, from creation with type-specific questions to a
 * closing with photo, signature and contact details, and repeats a closing across a lost
 * connection. The helpers operate choosers and comboboxes, while the effects recorded by the test
 * server tell what really arrived. Both tests end by counting the closings there, because a page
 * that looks right could still have sent its visit twice.
 */
import type { Page } from '@playwright/test'
import { photoFile, sign } from '../servicedesk/phone'
import { expect, test } from '../support/test'

test.use({ geolocation: { latitude: -33.42, longitude: -70.61 }, permissions: ['geolocation'] })
test.setTimeout(90_000)

const TICKETS = '/fieldservice/2/coordinador/tickets'

/**
 * The file is made ready first and the wait for the chooser set up before the press, so the event
 * can't be missed.
 */
async function take(page: Page, button: string, name = 'IMG_1.jpg') {
  const file = await photoFile(page, name)
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).click()
  await (await chooser).setFiles(file)
}

async function pick(page: Page, field: string, option: string) {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}

/**
 * Narrows the recorded effects to closings by the end of their path, leaving out the other
 * requests.
 */
const closingsIn = (effects: { path: string }[]) => effects.filter(({ path }) => path.endsWith('/cerrar'))

test('a ticket is created with the questions of its type and closed with its proof', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto(TICKETS)
  await page.getByRole('link', { name: 'Crear Ticket' }).click()
  await page.getByLabel('Título').fill('Terminal sin señal')
  await page.getByLabel('Servicio', { exact: false }).first().selectOption('Soporte de terminales')
  await page.getByLabel('Tipo de ticket').selectOption('Falla de equipo')
  await page.getByLabel('Código de error').fill('E-41')
  await page.getByLabel('No imprime').check()
  // Another type asks other things; what was answered here comes back with the type, and goes nowhere else.
  await page.getByLabel('Tipo de ticket').selectOption('Mantención')
  // The question must disappear with its type, yet its answer has to be remembered for the return
  // two lines on.
  await expect(page.getByLabel('Código de error')).toHaveCount(0)
  await page.getByLabel('Tipo de ticket').selectOption('Falla de equipo')
  await expect(page.getByLabel('Código de error')).toHaveValue('E-41')
  await pick(page, 'Cliente', 'Banco Austral')
  await pick(page, 'Punto de servicio', 'Sucursal Maipú')
  await page.getByLabel('Fecha agendada').fill('2027-03-08T15:30')
  await page.getByRole('button', { name: 'Crear Ticket' }).click()
  await expect(page.getByText('08-03-2027, 15:30')).toBeVisible()
  // Looks at the latest effect, the creation itself. Answers are keyed by question: the text under
  // 1, the ticked options as a list under 2.
  expect((await control.effects()).at(-1)?.body).toMatchObject({
    campos_dinamicos: { 1: 'E-41', 2: ['No imprime'] },
  })
  await page.getByRole('link', { name: 'Editar' }).click()
  // The edit form must give back the very minute that was entered; a time zone applied on one way
  // only would shift it.
  await expect(page.getByLabel('Fecha agendada')).toHaveValue('2027-03-08T15:30')
  await page.goBack()

  await page.getByRole('link', { name: 'Cerrar Ticket' }).click()
  const close = page.getByRole('button', { name: 'Cerrar ticket' })
  // Pressed with nothing filled in, to bring out the first complaint. The later ones follow the
  // entries without another press.
  await close.click()
  await expect(page.getByText('Selecciona el resultado del cierre')).toBeVisible()
  await page.getByText('Exitoso').click()
  await expect(page.getByText('Completa todas las series de equipos')).toBeVisible()
  await page.getByRole('textbox', { name: 'Serie del equipo' }).fill('FS77')
  await expect(page.getByText('Completa todas las series de equipos')).toHaveCount(0)
  await take(page, 'Foto del equipo *: Equipo 1')
  await expect(page.getByRole('img', { name: 'Equipo 1' })).toBeVisible()
  await page.getByLabel('Nombre de quien entrega').fill('Rosa Henríquez')
  await page.getByLabel('Teléfono de contacto').fill('569123')
  // Digits are grouped while typing, and an unfinished number is left as it is: 569123 becomes 56
  // 9 123.
  await expect(page.getByLabel('Teléfono de contacto')).toHaveValue('56 9 123')
  // Twelve digits go in and eleven are kept: the last 9 is dropped, and the visit later shows 56 9
  // 8123 4410.
  await page.getByLabel('Teléfono de contacto').fill('569812344109')
  await sign(page, 'Firma de quien entrega')
  // The phone drops its page while the camera is open.
  await page.reload()
  await expect(page.getByLabel('Nombre de quien entrega')).toHaveValue('Rosa Henríquez')
  // The draft has to hold the photo as well as the text, since the closing is sent from the
  // reloaded page.
  await expect(page.getByRole('img', { name: 'Equipo 1' })).toBeVisible()
  await close.click()

  await expect(page.getByText('Historial de Visitas (1)')).toBeVisible()
  await expect(page.getByText('56 9 8123 4410')).toBeVisible()
  await expect(page.getByRole('img', { name: 'Firma de quien entrega' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Reenviar CUE' })).toBeVisible()
  expect(closingsIn(await control.effects())).toHaveLength(1)
})

test('a closing made without a connection takes its form away and arrives once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto(`${TICKETS}/1`)
  await page.getByRole('link', { name: 'Cerrar Ticket' }).click()
  await page.getByText('En Espera').click()
  await page.getByLabel('Motivo de la espera').fill('Falta un repuesto')
  await take(page, 'Tomar o subir foto')
  // The counter shows that the form has taken in the photo before the connection goes.
  await expect(page.getByText('(1/5)')).toBeVisible()
  await context.setOffline(true)
  const close = page.getByRole('button', { name: 'Dejar en espera' })
  await close.click()
  await expect(page.getByText('Cierre guardado en este dispositivo')).toBeVisible()
  // With the form gone, the same visit can't be sent a second time by hand while it waits.
  await expect(close).toHaveCount(0)

  // The answer to the first try is lost on its way.
  await control.fault({ method: 'POST', path: `${TICKETS}/1/cerrar`, drop: true })
  // The poll that follows runs the queue again and again until a run reports nothing processed and
  // nothing failed, which means that no closing is left waiting.
  await context.setOffline(false)
  await expect
    .poll(() => page.evaluate('offlineStorage.processRequestQueue()'), { timeout: 30_000 })
    .toMatchObject({ processed: 0, failed: 0 })
  await page.goto(`${TICKETS}/1`)
  await expect(page.getByText('Historial de Visitas (1)')).toBeVisible()
  await expect(page.getByText('Falta un repuesto', { exact: true })).toBeVisible()
  // The first attempt reached the server although its answer was lost. The repeat must be
  // recognised as the same visit, so the count stays at one.
  expect(closingsIn(await control.effects())).toHaveLength(1)
})
