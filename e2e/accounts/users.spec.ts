/*
 * Drives the user administration in a real browser, signed in as admin, from hiring a person to
 * reading the access log. Each test goes through the page as an administrator would and then
 * checks the visible result. Where it matters what was really carried out, the recorded effects
 * from `control` are compared as well, and a planned fault stands in for a failing server. The
 * tests name people and ids that they don't create themselves, so they count on data that is there
 * beforehand.
 */
import { expect, test } from '../support/test'

test('a person is hired, found by RUT, and gets a new password', async ({ page, control, signIn }) => {
  await signIn('admin')
  await page.goto('/users')
  await page.getByRole('link', { name: 'Nuevo Usuario' }).click()
  // Sent while still empty: the form must refuse and lead the focus to the first field. That
  // nothing was created by this press shows further down, where exactly one effect is expected.
  await page.getByRole('button', { name: 'Crear Usuario' }).click()
  await expect(page.getByLabel('Nombre')).toBeFocused()
  await page.getByLabel('Nombre').fill('Rosa')
  await page.getByLabel('Apellido').fill('Henríquez')
  await page.getByLabel('Correo corporativo').fill('rosa.henriquez@serviciosandes.test')
  // Typed key by key, since the field sets the dots and the dash itself. For 16543210 the weighted
  // digits add up to 100, 100 mod 11 is 1, and 11 - 1 = 10 is written as K. So the final 1 is
  // refused and K is accepted below.
  await page.getByLabel('RUT').pressSequentially('165432101')
  await expect(page.getByLabel('RUT')).toHaveValue('16.543.210-1')
  await expect(page.getByText('el dígito verificador no corresponde')).toBeVisible()
  await page.getByLabel('RUT').fill('16.543.210-K')
  await page.getByRole('combobox', { name: 'Cargo' }).click()
  await page.getByPlaceholder('Buscar cargo...').fill('bodeg')
  await page.getByRole('option', { name: 'Bodeguero' }).click()
  await page.getByRole('combobox', { name: 'Roles' }).click()
  await page.getByPlaceholder('Buscar rol...').fill('bodeguero')
  await page.getByRole('option', { name: 'Bodeguero' }).click()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Crear Usuario' }).click()
  await expect(page.getByText(/^Usuario creado exitosamente/)).toBeVisible()
  // `toMatchObject` also compares the length of an array, so a second creation would fail here.
  expect(await control.effects()).toMatchObject([{ body: { id_pais: 1, roles: ['Bodeguero'] } }])

  // Searched without dots and dash, though the RUT was entered with them. The two rows expected
  // below are the header and Rosa.
  await page.getByPlaceholder('Nombre, correo, RUT o cargo...').fill('16543210')
  const row = page.getByRole('row', { name: /Rosa Henríquez/ })
  await expect(page.getByRole('row')).toHaveCount(2)
  await row.getByRole('button', { name: 'Acciones' }).click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  await page.getByRole('button', { name: 'Blanquear contraseña' }).click()
  await expect(page.getByRole('radio', { name: /WhatsApp/ })).toBeDisabled()
  await page.getByText('rosa.henriquez@serviciosandes.test').last().click()
  // The listener has to stand before the click, and has to accept by itself: an open dialog holds
  // the page, so waiting for it only after the click could block both.
  const said = page.waitForEvent('dialog').then(async dialog => {
    await dialog.accept()
    return dialog.message()
  })
  await page.getByRole('button', { name: 'Blanquear y enviar' }).click()
  expect(await said).toMatch(/enviada a rosa/)
  await expect(page.getByText('La contraseña nueva fue enviada.')).toBeVisible()
})

test('a refused password change says why, and leaves the user as they were', async ({
  page,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/users/5/edit')
  await control.fault({ method: 'POST', path: '/users/5/reset-password', status: 500 })
  page.once('dialog', dialog => dialog.accept())
  await page.getByRole('button', { name: 'Blanquear contraseña' }).click()
  await page.getByText('tecnico@velora.test').last().click()
  await page.getByRole('button', { name: 'Blanquear y enviar' }).click()
  await expect(page.getByRole('status').filter({ hasText: 'error 500' })).toBeVisible()
  // The failed request must not have changed anything, whatever the page says.
  expect(await control.effects()).toEqual([])
})

test('deactivated and deleted people leave the list in their own ways', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/users?search=peralta')
  const row = page.getByRole('row', { name: /Nicolás Peralta/ })
  // Menu names match as parts of words regardless of case, so 'Activar' fits 'Desactivar' too. The
  // click works only while the menu offers one of the two.
  const act = async (name: string) => {
    await row.getByRole('button', { name: 'Acciones' }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  await act('Desactivar')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Desactivar' }).click()
  await expect(row).toContainText('Inactivo')
  await act('Eliminar')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click()
  await expect(row).toHaveCount(0)
  await page.getByLabel('Todos los estados').selectOption('Borrar')
  await expect(row).toBeVisible()
  // The list now shows deleted people, so whoever is activated again drops out of it.
  await act('Activar')
  await expect(row).toHaveCount(0)
})

test('the access log narrows down to what an administrator looks for', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/users/access-logs')
  const visits: string[] = []
  // Attached after the first load, so only Inertia's own visits from here on are counted.
  page.on('request', request => {
    if (request.headers()['x-inertia']) visits.push(new URL(request.url()).search)
  })
  await page.getByPlaceholder('Buscar por email, IP o nombre...').pressSequentially('peralta', { delay: 60 })
  await expect(page).toHaveURL(/search=peralta$/)
  // Seven letters, 60 ms apart, lead to a single visit: the page waits for a pause in typing
  // instead of asking for 'p', 'pe' and so on.
  expect(visits).toEqual(['?search=peralta'])

  await page.getByRole('button', { name: 'Filtros' }).click()
  await page.getByLabel('Resultado').selectOption('Fallo')
  await expect(page).toHaveURL(/search=peralta&success=0$/)
  await expect(page.getByText('Activos', { exact: true })).toBeVisible()
  await expect(page.getByRole('row')).toHaveCount(2)
  await page.getByLabel('Resultado').selectOption('Todos')
  await expect(page).toHaveURL(/access-logs\?search=peralta$/)
  await page.getByLabel('Evento').selectOption('Cuenta bloqueada')
  await expect(page.getByText('Intenta con otros filtros de búsqueda')).toBeVisible()
  await page.getByRole('button', { name: 'Limpiar' }).click()
  await expect(page).toHaveURL(/access-logs$/)
  await expect(page.getByText(/^Mostrando 1 a 15 de/)).toBeVisible()
})
