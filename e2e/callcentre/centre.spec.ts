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
    for (const [label, value] of Object.entries(values)) await dialog.getByLabel(label).fill(value)
    await dialog.getByLabel('Contraseña SIP').fill('clave-de-matias')
    await dialog.getByRole('button', { name: 'Crear' }).click()
    await expect(dialog.getByText(/Ya existe un registro/)).toBeVisible()
    await dialog.getByLabel('Extensión interna').fill('205')
    await dialog.getByRole('button', { name: 'Crear' }).click()
    await expect(dialog).toHaveCount(0)

    const [matias, camila] = await Promise.all([agent('tecnico'), agent('coordinador')])
    await page.goto('/admin/central/dashboard')
    const counter = page.getByText('Llamadas Activas').locator('xpath=..')
    await expect(counter).toHaveText(/10$/)
    await dial(matias, '202')
    await press(camila, 'Contestar')
    await page.getByRole('button', { name: 'Actualizar' }).click()
    await expect(counter).toHaveText(/11$/)
    await expect(page.getByText('Matías Araya')).toBeVisible()
    await press(matias, 'Colgar')
    await expect(panel(camila).getByPlaceholder('Número o extensión')).toBeVisible()

    await page.goto('/admin/central/cdr')
    await page.getByRole('button', { name: 'Sincronizar' }).click()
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
  page.on('dialog', question => void question.accept())
  await page.goto('/admin/central/teams')
  const team = page.getByRole('heading', { name: 'Soporte técnico' })
  await expect(team).toBeVisible()

  await control.fault({ method: 'DELETE', path: '/admin/central/teams/*', status: 403 })
  await page.getByRole('button', { name: 'Eliminar Soporte técnico' }).click()
  await expect(page.getByText('Error al eliminar equipo')).toBeVisible()
  await expect(team).toBeVisible()

  await control.fault({ path: '/admin/central/api/teams', status: 500 })
  await page.getByRole('button', { name: 'Actualizar' }).click()
  await expect(page.getByText('Error al eliminar equipo')).toBeVisible()
  await expect(team).toBeVisible()

  await control.fault({ method: 'POST', path: '/admin/central/teams', status: 422 })
  await page.getByRole('button', { name: 'Nuevo Equipo' }).click()
  await page.getByLabel('Nombre del equipo').fill('Postventa')
  await page.getByRole('button', { name: 'Crear' }).click()
  await expect(page.getByText('Error al guardar equipo')).toBeVisible()
  await page.getByRole('button', { name: 'Crear' }).click()
  await expect(page.getByRole('heading', { name: 'Postventa' })).toBeVisible()
  await expect(page.getByText('Error al eliminar equipo')).toHaveCount(0)
})
