/*
 * Works through the lists and forms of positions and areas as an admin: creating, searching,
 * editing, deleting, sorting and paging, with and without a connection. The position tests judge
 * by messages, table rows and the URL, while the area tests go offline and also read
 * `control.effects()` to tell what has reached the server. Position deletions are confirmed in a
 * dialog drawn by the page. The offline area actions raise a native browser dialog, which needs a
 * handler registered before the click.
 */
import { expect, test } from '../support/test'

test('a position is created, found, changed and deleted', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/cargos')
  await page.getByRole('link', { name: 'Crear Cargo' }).click()

  // Sends the untouched form first; the error has to show both as text and as `aria-invalid` on
  // the field.
  await page.getByRole('button', { name: 'Crear Cargo' }).click()
  await expect(page.getByText('El campo nombre es obligatorio.')).toBeVisible()
  await expect(page.getByLabel('Nombre del Cargo')).toHaveAttribute('aria-invalid', 'true')

  await page.getByLabel('Área').selectOption('Bodega y Logística')
  await page.getByLabel('Nombre del Cargo').fill('Encargada de Flota')
  await page.getByRole('button', { name: 'Crear Cargo' }).click()
  await expect(page.getByText('Cargo creado exitosamente.')).toBeVisible()

  await page.getByPlaceholder('Buscar cargo...').fill('flota')
  await expect(page).toHaveURL(/search=flota/)
  // A locator is resolved anew at each use, so this one still finds the row after the edit and can
  // prove its absence after the deletion.
  const row = page.getByRole('row', { name: /Encargada de Flota/ })
  await expect(row).toContainText('Bodega y Logística')
  await expect(page.getByRole('row')).toHaveCount(2)

  await row.getByRole('button', { name: 'Acciones' }).click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  // This click turns the position off, which is why it is looked for under 'Inactivo' afterwards.
  await page.getByRole('switch', { name: 'Cargo activo' }).click()
  await page.getByRole('button', { name: 'Actualizar Cargo' }).click()
  await expect(page.getByText('Cargo actualizado exitosamente.')).toBeVisible()

  await page.getByLabel('Todos los estados').selectOption('Inactivo')
  await row.getByRole('button', { name: 'Acciones' }).click()
  await page.getByRole('menuitem', { name: 'Eliminar' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click()
  await expect(page.getByText('Cargo eliminado exitosamente.')).toBeVisible()
  await expect(row).toHaveCount(0)
})

test('the same message comes as often as what it speaks of', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/cargos?search=an')
  const message = page.getByText('Cargo eliminado exitosamente.')
  // The second deletion gives the same text as the first, and both messages have to be on the page
  // together, so equal texts must not be merged into one. The search needs at least two positions
  // that can be deleted.
  for (const times of [1, 2]) {
    await page.getByRole('button', { name: 'Acciones' }).first().click()
    await page.getByRole('menuitem', { name: 'Eliminar' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click()
    await expect(message).toHaveCount(times)
  }
})

test('a list keeps its filters and order from page to page', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/cargos?estado=1')
  await expect(page.getByLabel('Todos los estados')).toHaveValue('1')
  await page.getByRole('button', { name: 'Cargo' }).click()
  // The second click on the same header reverses the order to descending.
  await page.getByRole('button', { name: 'Cargo' }).click()
  await expect(page.getByRole('columnheader', { name: 'Cargo' })).toHaveAttribute('aria-sort', 'descending')
  // Row 0 is the header, so `nth(1)` is the first position on the page. It is kept to prove that
  // the next page shows another one.
  const first = await page.getByRole('row').nth(1).textContent()

  await page.getByRole('link', { name: 'Siguiente' }).click()
  // The pattern also fixes the order of the parameters: filter, direction, then page.
  await expect(page).toHaveURL(/estado=1.*direction=desc.*page=2/)
  await expect(page.getByRole('row').nth(1)).not.toHaveText(first ?? '')

  // Clearing removes the filter and the page number but leaves the sort order alone.
  await page.getByRole('button', { name: 'Limpiar' }).click()
  await expect(page).toHaveURL(/\/cargos\?sort=nombre_cargo&direction=desc$/)
})

test('an area entered without a connection reaches the server once it is back', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/areas/create')
  await context.setOffline(true)
  await page.getByLabel('Nombre').fill('Flota')
  // Playwright dismisses a dialog that has no listener, which would cancel the action, so the
  // handler has to be there before the click. `once` answers a single dialog.
  page.once('dialog', dialog => dialog.accept())
  await page.getByRole('button', { name: 'Crear Área' }).click()
  await expect(page.getByText('Área guardada localmente.')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Crear Área' })).toBeDisabled()

  await context.setOffline(false)
  await expect.poll(control.effects).toMatchObject([{ method: 'POST', path: '/areas' }])
  // The search is in lower case while the area is 'Flota', so the list has to ignore case.
  await page.goto('/areas?search=flota')
  await expect(page.getByRole('row', { name: /Flota/ })).toBeVisible()
})

test('a deletion made without a connection leaves the list at once and the server later', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/areas?search=legal')
  await context.setOffline(true)
  page.once('dialog', dialog => dialog.accept())
  await page.getByRole('button', { name: 'Acciones' }).click()
  await page.getByRole('menuitem', { name: 'Eliminar' }).click()
  // The row has to go while offline, with nothing yet received by the server, as the empty effects
  // list confirms.
  await expect(page.getByText('No se encontraron áreas')).toBeVisible()
  expect(await control.effects()).toEqual([])

  await context.setOffline(false)
  await expect.poll(control.effects).toHaveLength(1)
})
