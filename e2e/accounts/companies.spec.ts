/*
 * Drives the pages on which companies are created, deactivated, deleted, given modules and
 * coloured. Most tests compare two sides: what the page shows, and what `control.effects()` lists
 * as having reached the server. Cut connections and delayed answers bring out the states in
 * between, and `stored` looks into the browser's local storage for what waits there.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

/**
 * The function runs inside the page and can't see the test's variables, so the key is handed over
 * as an argument. A key that isn't stored gives null.
 */
const stored = (page: Page, key: string) =>
  page.evaluate(key => JSON.parse(localStorage.getItem(key) ?? 'null'), key)

test('a company entered without a connection stays on the device, without its secrets', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('superadmin')
  await page.goto('/empresas/create')
  await page.getByLabel('País').selectOption('Chile')
  await expect(page.getByLabel('RUT', { exact: true })).toHaveAttribute('placeholder', 'Ej: 12.345.678-9')
  await page.getByLabel('Región').selectOption('Biobío')
  await page.getByLabel('Ciudad').selectOption('Concepción')

  await context.setOffline(true)
  // The region chosen a moment ago shows as empty while there is no connection, and the field
  // opens again when it returns.
  await expect(page.getByLabel('Región')).toHaveValue('')
  const name = page.getByLabel('Nombre de la empresa')
  const password = page.getByLabel('Contraseña', { exact: true })
  await name.fill('Andamios Biobío')
  await password.fill('Cordillera-2027')
  await expect(page.getByText(/Lo escrito quedó guardado en este dispositivo/)).toBeVisible()
  await expect(page.getByRole('button', { name: 'Crear Empresa' })).toBeDisabled()
  await context.setOffline(false)
  await expect(page.getByLabel('Región')).toBeEnabled()
  // Coming back online must not send the half-filled form: nothing has reached the server yet.
  expect(await control.effects()).toEqual([])

  await page.reload()
  await expect(name).toHaveValue('Andamios Biobío')
  // The name comes back from the device after the reload, but the password doesn't, since it must
  // not be kept there.
  await expect(password).toHaveValue('')
  await page.getByLabel('RUT de la empresa').fill('76.123.456-0')
  // `exact` is needed because 'Nombre' is also part of 'Nombre de la empresa'.
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Luz')
  await page.getByLabel('Apellido').fill('Vera')
  await page.getByRole('textbox', { name: 'Correo', exact: true }).fill('luz@andamios.test')
  await page.getByRole('button', { name: 'Crear Empresa' }).click()
  await expect(page.getByText('Andamios Biobío fue creada exitosamente.')).toBeVisible()
})

test('the regions of a country that is no longer chosen stay out', async ({ page, control, signIn }) => {
  await signIn('superadmin')
  await page.goto('/empresas/create')
  // Holding back the first country's regions lets those of the second arrive earlier, so the
  // answers come in the wrong order.
  await control.fault({ path: '/regiones/by-pais/1', delay: 1500 })
  await page.getByLabel('País').selectOption('Chile')
  await page.getByLabel('País').selectOption('Perú')
  await expect(page.getByLabel('Región').getByRole('option', { name: 'Lima' })).toBeAttached()
  // The wait outlasts the delay of 1500 ms by 200. Without it the check below would pass at once,
  // before the late answer had a chance to add its regions.
  await page.waitForTimeout(1700)
  await expect(page.getByLabel('Región').getByRole('option', { name: 'Biobío' })).toHaveCount(0)
})

test('deactivating and deleting a company are two things', async ({ page, control, signIn }) => {
  await signIn('superadmin')
  await page.goto('/empresas?search=atacama')
  // The search stays inside the dialog because a name given as text also matches a part:
  // 'Desactivar' would find the buttons of the rows too.
  const answer = (name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click()
  await page.getByRole('button', { name: 'Desactivar Atacama Redes' }).click()
  await answer('Cancelar')
  await page.getByRole('button', { name: 'Desactivar Atacama Redes' }).click()
  await answer('Desactivar')
  await page.getByRole('button', { name: 'Reactivar Atacama Redes' }).click()
  await answer('Reactivar')
  await expect(page.getByText('Atacama Redes está activa otra vez.')).toBeVisible()
  await page.getByRole('button', { name: 'Eliminar Atacama Redes' }).click()
  await answer('Eliminar')
  await expect(page.getByText('No se encontraron empresas')).toBeVisible()
  const effects = await control.effects()
  // Four dialogs were answered but only three requests left, since the cancelled one sends
  // nothing. Deactivating and deleting use the same method, and only `delete_type` tells them
  // apart.
  expect(effects.map(({ method, body }) => [method, body])).toEqual([
    ['DELETE', { delete_type: 'soft' }],
    ['POST', {}],
    ['DELETE', { delete_type: 'hard' }],
  ])
})

test('companies deleted without a connection are deactivated once it is back', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('superadmin')
  await page.goto('/empresas')
  await page.getByRole('button', { name: 'Eliminar Aguas Claras' }).waitFor()
  await context.setOffline(true)
  // Playwright dismisses the browser's own dialogs when nobody listens, which would answer a
  // confirmation with no. The listener has to be there before the first click.
  page.on('dialog', dialog => dialog.accept())
  for (const name of ['Aguas Claras', 'Atacama Redes']) {
    await page.getByRole('button', { name: `Eliminar ${name}` }).click()
    await expect(page.getByRole('row', { name: new RegExp(name) })).toHaveCount(0)
  }
  await page.getByRole('button', { name: 'Desactivar Frío Austral' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Desactivar' }).click()
  await expect(page.getByRole('row', { name: /Frío Austral/ })).toContainText('Inactiva')
  // Only the two deletions wait under this key. The deactivation isn't among them, yet it also
  // reaches the server below.
  expect(await stored(page, 'pending_empresa_deletions')).toHaveLength(2)
  expect((await stored(page, 'empresas_data')).data).toHaveLength(13)

  await context.setOffline(false)
  // The waiting requests leave some time after the connection returns, hence the poll. The two
  // deletions arrive as 'soft', whereas one made with a connection is 'hard'.
  await expect.poll(control.effects).toHaveLength(3)
  expect((await control.effects()).map(({ body }) => body)).toEqual([
    { delete_type: 'soft' },
    { delete_type: 'soft' },
    { delete_type: 'soft' },
  ])
})

test('modules switch together, and every press reaches the server', async ({ page, control, signIn }) => {
  await signIn('superadmin')
  await page.goto('/empresas/2/modulos')
  const module = page.getByRole('region', { name: 'Finanzas' })
  await module.getByRole('button', { name: '4 Submódulos' }).click()
  await expect(module).toContainText('4/4 submódulos')
  // The delay keeps the answers away long enough to see the state in between: the count falls to
  // 0/4 and the submodules are locked before the server has replied. The second module is pressed
  // in that time too.
  await control.fault({ method: 'PATCH', path: '/empresas/2/modulos/*', delay: 3000 })
  await module.getByRole('switch', { name: 'Finanzas' }).click()
  await expect(module).toContainText('0/4 submódulos')
  await expect(module.getByRole('switch', { name: 'Proveedores' })).toBeDisabled()
  await page.getByRole('region', { name: 'CRM' }).getByRole('switch', { name: 'CRM' }).click()
  await expect.poll(control.effects).toHaveLength(2)
  // Once the module is off, its submodules' switches are gone, no longer just disabled.
  await expect(module.getByRole('switch', { name: 'Proveedores' })).toHaveCount(0)
  await expect(module).toContainText('Inactivo')
  await expect(page.getByRole('region', { name: 'CRM' })).toContainText('Inactivo')
})

test('a company tries its colours on the page, and keeps them once saved', async ({ page, signIn }) => {
  const background = () =>
    page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue('--background').trim())
  await signIn('admin')
  await page.goto('/admin/theme')
  await page.getByLabel('Fondo de la página', { exact: true }).fill('#ffeecc')
  await page.getByRole('button', { name: 'Probar en esta página' }).click()
  await expect(page.getByText('Vista previa aplicada')).toBeVisible()
  // #ffeecc is 255, 238, 204: the lightness is (255 + 204) / 2 / 255 = 90%, the saturation 100%,
  // and the hue 60 × (238 − 204) / (255 − 204) = 40.
  expect(await background()).toBe('40 100% 90%')

  // The path is relative to the folder from which the tests are run.
  await page.getByLabel('Logo', { exact: true }).setInputFiles('public/images/banner-dashboard.png')
  await expect(page.getByText('Imagen subida exitosamente')).toBeVisible()
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('La apariencia quedó guardada.')).toBeVisible()
  await page.goto('/users')
  // Another page shows the colour as well, so it no longer depends on the preview.
  await expect.poll(background).toBe('40 100% 90%')
})
