/*
 * Exercises the administration of the call centre: extensions, call counter, history, teams, SMS
 * and assistants. The first test joins the administrator's page with two connected softphones and
 * makes a real call between them, so that what the screens count has truly taken place. The others
 * need only one page and use `control.fault` to refuse, drop or delay an answer, then check that
 * the screen keeps its contents and lets the user try again.
 */
import { withInventedMedia } from '../support/inventedMedia'
import { expect, test } from '../support/test'
import { dial, panel, press, withAgents } from './agents'

withAgents.use({ launchOptions: withInventedMedia })

withAgents(
  'an administrator gives somebody an extension, whose first call is counted while it lasts and stands in the history',
  async ({ page, signIn, agent }) => {
    await signIn('admin')
    await page.goto('/admin/central/config')
    await page.getByRole('button', { name: 'Probar Conexión' }).click()
    await expect(page.getByText('Conexión exitosa con xCALLY MOTION.')).toBeVisible()

    await page.goto('/admin/central/agentes')
    await page.getByRole('button', { name: 'Nuevo Agente' }).click()
    const dialog = page.getByRole('dialog')
    const values = {
      Nombre: 'Matías Araya',
      'Extensión interna': '203',
      'xCALLY User ID': '105',
      'ID Usuario': '5',
    }
    // The labels of the form are the keys of `values`, so a renamed label has to be changed there
    // too.
    for (const [label, value] of Object.entries(values)) await dialog.getByLabel(label).fill(value)
    await dialog.getByLabel('Contraseña SIP').fill('clave-de-matias')
    await dialog.getByRole('button', { name: 'Crear' }).click()
    // Extension 203 is already taken. The dialog stays open with its other values, and changing
    // the extension to 205 is enough to save.
    await expect(dialog.getByText(/Ya existe un registro/)).toBeVisible()
    await dialog.getByLabel('Extensión interna').fill('205')
    await dialog.getByRole('button', { name: 'Crear' }).click()
    await expect(dialog).toHaveCount(0)

    // Only now, because the technician's softphone needs the extension that was just created. Both
    // agents connect at the same time, and the results keep the order of the calls.
    const [matias, camila] = await Promise.all([agent('tecnico'), agent('coordinador')])
    await page.goto('/admin/central/dashboard')
    // The label alone has no number, so its parent element is read, whose text ends in the count:
    // 10 before the call and 11 while it lasts.
    const counter = page.getByText('Llamadas Activas').locator('xpath=..')
    await expect(counter).toHaveText(/10$/)
    await dial(matias, '202')
    await press(camila, 'Contestar')
    await page.getByRole('button', { name: 'Actualizar' }).click()
    await expect(counter).toHaveText(/11$/)
    await expect(page.getByText('Matías Araya')).toBeVisible()
    await press(matias, 'Colgar')
    // Waits until the other side has seen the end too, so that the call is over before the history
    // is synchronised.
    await expect(panel(camila).getByPlaceholder('Número o extensión')).toBeVisible()

    await page.goto('/admin/central/cdr')
    await page.getByRole('button', { name: 'Sincronizar' }).click()
    // Row 0 is the header, so `nth(1)` is the newest entry shown.
    const first = page.getByRole('row').nth(1)
    await expect(first).toContainText('Matías Araya')
    await expect(first).toContainText('ANSWERED')
  },
)

test('what the call centre refuses stays where it was, with the reason', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('admin')
  // Stays attached for the whole test, since Playwright dismisses dialogs that have no listener
  // and a deletion would then be called off.
  page.on('dialog', question => void question.accept())
  await page.goto('/admin/central/teams')
  const team = page.getByRole('heading', { name: 'Soporte técnico' })
  await expect(team).toBeVisible()

  await control.fault({ method: 'DELETE', path: '/admin/central/teams/*', status: 403 })
  await page.getByRole('button', { name: 'Eliminar Soporte técnico' }).click()
  await expect(page.getByText('Error al eliminar equipo')).toBeVisible()
  await expect(team).toBeVisible()

  // Now the reloading of the list fails. The teams already shown must stay, and so must the
  // earlier message.
  await control.fault({ path: '/admin/central/api/teams', status: 500 })
  await page.getByRole('button', { name: 'Actualizar' }).click()
  await expect(page.getByText('Error al eliminar equipo')).toBeVisible()
  await expect(team).toBeVisible()

  // The test relies on this fault meeting the first POST only: the same button, pressed again with
  // the form untouched, goes through.
  await control.fault({ method: 'POST', path: '/admin/central/teams', status: 422 })
  await page.getByRole('button', { name: 'Nuevo Equipo' }).click()
  await page.getByLabel('Nombre del equipo').fill('Postventa')
  await page.getByRole('button', { name: 'Crear' }).click()
  await expect(page.getByText('Error al guardar equipo')).toBeVisible()
  await page.getByRole('button', { name: 'Crear' }).click()
  await expect(page.getByRole('heading', { name: 'Postventa' })).toBeVisible()
  // A success clears the message that the refused deletion had left.
  await expect(page.getByText('Error al eliminar equipo')).toHaveCount(0)
})

test('an SMS whose answer got lost is sent once, after a reload too', async ({ page, signIn, control }) => {
  await signIn('admin')
  await page.goto('/admin/central/sms')
  const total = page.getByRole('article', { name: 'Total Msgs' })
  await expect(total).toContainText('64')
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: 'Enviar SMS' }).click()
  await dialog.getByLabel('Cuenta SMS').selectOption('Avisos')
  await dialog.getByLabel('Número destino').fill('+56912345678')
  await dialog.getByLabel('Mensaje').fill('Su visita es mañana.')
  // The request ends without an answer, so the page can't know whether the message went out.
  await control.fault({ method: 'POST', path: '/admin/central/api/sms/*', drop: true })
  await dialog.getByRole('button', { name: 'Enviar' }).click()
  await expect(page.getByText('Error de conexión')).toBeVisible()

  await page.reload()
  await page.getByRole('button', { name: 'Enviar SMS' }).click()
  await expect(dialog.getByLabel('Mensaje')).toHaveValue('Su visita es mañana.')
  await dialog.getByRole('button', { name: 'Enviar' }).click()
  await expect(page.getByText('SMS enviado correctamente')).toBeVisible()
  // 'Enviar' was pressed twice, yet the total goes from 64 to 65 and not to 66.
  await expect(total).toContainText('65')
})

test('one assistant can be asked while another is still answering', async ({ page, signIn, control }) => {
  await signIn('admin')
  await page.goto('/admin/central/assistants')
  const field = page.getByLabel('Mensaje')
  const send = page.getByRole('button', { name: 'Enviar' })
  await page.getByRole('button', { name: /^Recepcionista/ }).click()
  // Three seconds leave room to switch to the other assistant, ask it and read its reply before
  // this one arrives.
  await control.fault({ method: 'POST', path: '/admin/central/api/ai/assistants/1/message', delay: 3000 })
  await field.fill('¿Abren hoy?')
  await send.click()
  // Text not yet sent belongs to its assistant: the field is empty for the next one and filled
  // again on the way back.
  await field.fill('sin enviar')

  await page.getByRole('button', { name: /^Estado de órdenes/ }).click()
  await expect(field).toHaveValue('')
  await field.fill('¿Y mi orden?')
  await send.click()
  await expect(page.getByText(/^Soy Estado de órdenes/)).toBeVisible()
  // The late answer must not turn up in the conversation that happens to be open.
  await expect(page.getByText(/^Soy Recepcionista/)).toHaveCount(0)

  await page.getByRole('button', { name: /^Recepcionista/ }).click()
  await expect(page.getByText(/^Soy Recepcionista/)).toBeVisible()
  await expect(field).toHaveValue('sin enviar')
})
