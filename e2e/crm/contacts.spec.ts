/*
 * Drives the contact list and its stage board through a real browser, in two tests that share no
 * state. In the first, one page imports leads and moves them while a second user's page, left
 * alone once its search is filled in, has to show each result without a reload. In the second, a
 * single page loses its connection, a card is moved, and the request must turn up in
 * `control.effects()` after the connection returns.
 */
import { listens } from '../support/listening'
import { card, column, pullCard } from '../support/pullCard'
import { expect, test } from '../support/test'

/**
 * Each row covers another case: a complete lead, one with an empty Etapa, and one with no Nombre.
 * The import must therefore report two new contacts and one missing name, and Benita, who has no
 * stage, must land in 'Sin Etapa'.
 */
const LEADS = [
  'Nombre;Apellido;Email;Empresa;Etapa',
  'Rocío;Llanquileo;rocio@lead.test;Apícola Trovolhue;Nuevo',
  'Benita;Curín;benita@lead.test;Apícola Trovolhue;',
  ';Sin Nombre;;;',
].join('\n')

test('leads are imported, dragged along the stages while a colleague follows, and completed', async ({
  page,
  signIn,
  browser,
  baseURL,
}) => {
  // A page opened from `browser` gets a context of its own, so the colleague's session does not
  // overwrite the one in `page`.
  const colleague = await browser.newPage({ baseURL, locale: 'es-CL', serviceWorkers: 'block' })
  await signIn('agente', colleague)
  await colleague.goto('/crm/contactos')
  await colleague.getByRole('tab', { name: 'Tablero' }).click()
  await colleague.getByLabel('Buscar contacto...').fill('trovolhue')
  // With the search already applied, the empty column is the starting point: Rocío can only show
  // up there later because of the import.
  await expect(column(colleague, 'Nuevo')).toContainText('Sin elementos')
  await listens(colleague)

  await signIn('coordinador')
  await page.goto('/crm/contactos')
  await page.getByRole('button', { name: 'Importar' }).click()
  const dialog = page.getByRole('dialog')
  const file = { name: 'leads.csv', mimeType: 'text/csv', buffer: Buffer.from(LEADS) }
  await dialog.locator('input[type=file]').setInputFiles(file)
  await dialog.getByRole('button', { name: 'Importar' }).click()
  await expect(dialog).toContainText('2 contactos nuevos')
  await expect(dialog).toContainText('Falta el nombre')
  await page.keyboard.press('Escape')
  // The dialog has to be gone before the board is used, as it could otherwise take the clicks and
  // the drag.
  await expect(dialog).toHaveCount(0)
  await expect(column(colleague, 'Nuevo')).toContainText('Rocío Llanquileo')
  await expect(column(colleague, 'Sin Etapa')).toContainText('Benita Curín')

  await page.getByRole('tab', { name: 'Tablero' }).click()
  await pullCard(page, 'Rocío Llanquileo', column(page, 'Calificado'))
  await expect(column(page, 'Calificado')).toContainText('Rocío Llanquileo')
  await expect(column(colleague, 'Calificado')).toContainText('Rocío Llanquileo')
  // The search term must still be there, which shows that the moved card arrived without the
  // colleague's page being reset.
  await expect(colleague.getByLabel('Buscar contacto...')).toHaveValue('trovolhue')

  await card(page, 'Rocío Llanquileo').click()
  await expect(page.getByRole('heading', { name: 'Rocío Llanquileo' })).toBeVisible()
  await page.getByRole('link', { name: 'Editar', exact: true }).click()
  await page.getByLabel('Sub-Etapa', { exact: true }).selectOption('Con presupuesto')
  await page.getByRole('combobox', { name: 'Canal preferido' }).click()
  await page.getByRole('option', { name: 'WhatsApp' }).click()
  await page.getByLabel('Cumpleaños').fill('1991-03-01')
  await page.getByLabel('Acepta promociones').check()
  // 'nadie' is no mail address, so the first save has to be refused with an alert that names the
  // field. Only this field is then corrected; the values checked below must have survived the
  // refusal.
  await page.getByLabel('Correo alternativo').fill('nadie')
  await page.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(page.getByRole('alert')).toContainText('Correo alternativo')
  await page.getByLabel('Correo alternativo').fill('rocio@casa.test')
  await page.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(page.getByText('Contacto actualizado exitosamente')).toBeVisible()
  await page.getByRole('tab', { name: 'Información' }).click()
  // The values are read back as they are displayed: 1991-03-01 becomes 01-03-1991, and the ticked
  // box becomes 'Sí'.
  for (const text of ['WhatsApp', '01-03-1991', 'Sí', 'rocio@casa.test'])
    await expect(page.getByText(text, { exact: true }).last()).toBeVisible()
})

test('without a connection a moved contact stays where it was put, and the server hears of it later', async ({
  page,
  signIn,
  context,
  control,
}) => {
  await signIn('agente')
  await page.goto('/crm/contactos')
  await page.getByRole('tab', { name: 'Tablero' }).click()
  // The card must be loaded before the connection is cut, since nothing could fetch it afterwards.
  await card(page, 'Amparo Riquelme').waitFor()
  await context.setOffline(true)
  await pullCard(page, 'Amparo Riquelme', column(page, 'Sin Etapa'))
  await expect(column(page, 'Sin Etapa')).toContainText('Amparo Riquelme')
  await page.getByRole('tab', { name: 'Lista' }).click()
  await expect(page.getByRole('row', { name: /Amparo Riquelme/ })).toContainText('Sin etapa')
  await context.setOffline(false)
  // The request leaves at no fixed moment after the connection returns, hence the polling. Other
  // recorded requests are tolerated, but one must carry exactly this path and stage.
  await expect
    .poll(async () => (await control.effects()).map(({ path, body }) => [path, body]))
    .toContainEqual(['/crm/contactos/101/estado', { etapa: 'sin_etapa' }])
})
