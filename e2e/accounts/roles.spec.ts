/*
 * Tests the management of roles and how a change to them reaches pages that are already open. Two
 * tests keep a page open, wait with `listens` and then cause a change from elsewhere; a change
 * made before the page listens could be missed. The others delete roles and build one from grouped
 * permissions, checking the page's messages and, for the new role, the body that was sent.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test('a role change in one window changes the menu in another', async ({
  page,
  browser,
  signIn,
  baseURL,
}) => {
  const elsewhere = await browser.newContext({ baseURL })
  const coordinator = await elsewhere.newPage()
  await signIn('coordinador', coordinator)
  await coordinator.goto('/areas')
  const menu = coordinator.getByRole('link', { name: 'Usuarios' })
  await expect(coordinator.getByRole('link', { name: 'Cargos' })).toBeVisible()
  // Settles the starting point: without it the final check could pass with no change at all.
  await expect(menu).toHaveCount(0)
  await listens(coordinator, 'private-permissions.3')

  await signIn('admin')
  await page.goto('/roles?search=coordinador')
  await page.getByRole('link', { name: 'Editar Coordinador', exact: true }).click()
  await page.getByLabel('ver usuarios', { exact: true }).check()
  await page.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(page.getByText('Rol actualizado exitosamente.')).toBeVisible()
  // The coordinator's window isn't reloaded, so the link has to appear through the live update
  // alone.
  await expect(menu).toBeVisible()
  await elsewhere.close()
})

test('the list of roles follows what others do, and keeps what is being typed', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/roles')
  const search = page.getByPlaceholder('Buscar por nombre de rol...')
  // One header and fifteen roles.
  await expect(page.getByRole('row')).toHaveCount(16)
  await listens(page)
  // `page.request` shares the page's cookies, so the POST below acts as the same admin. It
  // bypasses the page's own code and therefore has to bring the CSRF token itself.
  const token = await page.locator('meta[name="csrf-token"]').getAttribute('content')
  // Typed key by key without submitting, so the list is refreshed while the search is still being
  // written. The new role contains 'adm' as well, so it shows whether or not the filter has been
  // applied by then.
  await search.pressSequentially('adm')
  await page.request.post('/roles', {
    headers: { 'X-CSRF-TOKEN': token ?? '', Accept: 'application/json' },
    data: { name: 'Administración de Turnos', permissions: [] },
  })
  await expect(page.getByRole('row', { name: /Administración de Turnos/ })).toBeVisible()
  await expect(search).toHaveValue('adm')
})

test('only unused roles go, and three names stay or go by their exact letters', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/roles?search=super')
  // 'Super Admin' and 'super admin' are two roles that differ in case alone. Playwright ignores
  // case when matching names by string, hence the case-sensitive pattern here and `exact` below.
  await expect(page.getByRole('row', { name: /^Super Admin/ })).toContainText('2FA')
  await expect(page.getByRole('button', { name: 'Eliminar Super Admin', exact: true })).toHaveCount(0)
  await page.getByRole('button', { name: 'Eliminar super admin', exact: true }).click()
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('¿Estás seguro de eliminar el rol super admin?')
  await question.getByRole('button', { name: 'Eliminar' }).click()
  await expect(page.getByText('Rol eliminado exitosamente.')).toBeVisible()
  await expect(question).toHaveCount(0)

  await page.getByPlaceholder('Buscar por nombre de rol...').fill('conductor')
  await page.getByRole('button', { name: 'Eliminar Conductor' }).click()
  await question.getByRole('button', { name: 'Eliminar' }).click()
  // The delete button is offered for this role too; the refusal comes after the confirmation,
  // because the role is in use.
  await expect(page.getByText(/está en uso/)).toBeVisible()
})

test('permissions are chosen one by one, by category and by module', async ({ page, control, signIn }) => {
  await signIn('admin')
  await page.goto('/roles/create')
  await page.getByLabel('Nombre del rol').fill('Cartografía')
  // Sections are nested: the module is recognised by its own button, and the category inside it by
  // its text.
  const module = page.locator('section').filter({ has: page.getByRole('button', { name: 'Admin Panel' }) })
  await module.getByRole('button', { name: 'Admin Panel' }).click()
  const geography = module.locator('section').filter({ hasText: 'Geografía' })
  await expect(geography).toContainText('0/4')
  await geography.getByRole('button', { name: 'Marcar todos' }).click()
  await expect(geography).toContainText('4/4')
  await geography.getByLabel('ver paises').uncheck()
  await expect(geography).toContainText('3/4')
  // With three of four permissions chosen the module is incomplete, so its button still has to
  // offer selecting the rest.
  await expect(module.getByRole('button', { name: 'Seleccionar todos' })).toBeVisible()
  await page.getByRole('button', { name: 'Crear Rol' }).click()
  await expect(page.getByText('Rol creado exitosamente.')).toBeVisible()
  // Arrays are compared by length and order, so 'ver paises' must be absent and the other three
  // sorted as shown.
  expect(await control.effects()).toMatchObject([
    { body: { name: 'Cartografía', permissions: ['ver ciudades', 'ver comunas', 'ver regiones'] } },
  ])
})
