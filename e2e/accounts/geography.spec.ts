/*
 * Drives the country, region, commune and city pages in a browser, mostly to see what becomes of
 * typed data when the connection drops. A test cuts the network with `context.setOffline`, works
 * on the form, restores the network and then reads `control.effects()`, the ordered list of writes
 * that reached the server. The form has to be loaded before the cut, because a navigation needs
 * the server. The tests also lean on records that are already there, such as country 9 and the
 * commune Ñuñoa.
 */
import { expect, test } from '../support/test'

test('a country entered without a connection arrives once, whatever is open by then', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/paises/create')
  const name = page.getByLabel('Nombre del País')
  // Waits for the form while the network is still up; cutting it earlier could leave the page
  // without what it needs to draw itself.
  await name.waitFor()
  await context.setOffline(true)
  await name.fill('Uruguay')
  await expect(page.getByText('✓ Borrador guardado')).toBeVisible()

  await page.getByRole('button', { name: 'Guardar Offline' }).click()
  await expect(page.getByText('País guardado offline.')).toBeVisible()
  await expect(name).toHaveValue('')
  // The emptied field and the disabled button together mean that a second click can't queue the
  // same country twice.
  await expect(page.getByRole('button', { name: 'Guardar Offline' })).toBeDisabled()
  expect(await control.effects()).toEqual([])

  await context.setOffline(false)
  // The poll ends as soon as one POST is there, so it can't notice a duplicate that arrives later.
  // The count after the next page load covers that.
  await expect.poll(control.effects).toMatchObject([{ method: 'POST', path: '/paises' }])
  await page.goto('/paises/create')
  await expect(name).toHaveValue('')
  expect(await control.effects()).toHaveLength(1)
})

test('what was typed into a form stays through a lost connection and a reload', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/paises/create')
  const name = page.getByLabel('Nombre del País')
  await name.waitFor()
  await context.setOffline(true)
  await name.fill('Par')
  await expect(page.getByText('✓ Borrador guardado')).toBeVisible()
  await context.setOffline(false)
  // Typed while online and cut off right after, so the draft has to take the longer text over the
  // 'Par' saved during the first cut.
  await name.fill('Paraguay')
  await context.setOffline(true)
  await expect(page.getByText('✓ Borrador guardado')).toBeVisible()
  await expect(name).toHaveValue('Paraguay')
  await context.setOffline(false)
  await page.reload()
  await expect(name).toHaveValue('Paraguay')
})

test('a region caught by a lost connection is sent later, unless its author goes on with it', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('admin')
  // Fills the form and loses the connection without submitting, waits until the page has locked
  // the field, then reconnects. The page stays on the form with its data still unsent, and the
  // caller decides whether to go on typing.
  const fill = async (name: string) => {
    await page.goto('/regiones/create')
    await page.getByLabel('País').selectOption('Perú')
    await page.getByLabel('Nombre').fill(name)
    await context.setOffline(true)
    await expect(page.getByText('Los datos se han guardado localmente.')).toBeVisible()
    await expect(page.getByLabel('Nombre')).toBeDisabled()
    await context.setOffline(false)
  }
  await fill('Moq')
  // `fill` waits until the field is enabled again. Going on with the text has to cancel the
  // pending send, so 'Moq' must not reach the server.
  await page.getByLabel('Nombre').fill('Moquegua')
  await page.getByRole('button', { name: 'Crear Región' }).click()
  await expect(page.getByText('Región creada exitosamente')).toBeVisible()

  await fill('Ica')
  // No click this time: the page has to send 'Ica' by itself and move to the list, for which it
  // gets up to 15 seconds.
  await expect(page).toHaveURL(/\/regiones$/, { timeout: 15_000 })
  const names = (await control.effects()).map(({ body }) => (body as { nombre: string }).nombre)
  expect(names).toEqual(['Moquegua', 'Ica'])
})

test('a commune keeps its draft until it is created', async ({ page, control, signIn }) => {
  await signIn('admin')
  await page.goto('/comunas/create')
  await page.getByLabel('Región').selectOption('RM - Metropolitana de Santiago')
  await page.getByLabel('Nombre de la Comuna').fill('Ñuñoa')
  await page.getByRole('button', { name: 'Crear Comuna' }).click()
  // Ñuñoa already exists, so the server refuses it. A refusal must leave the draft in place for
  // the reload below.
  await expect(page.getByText('Error al crear la comuna')).toBeVisible()
  await expect(page.getByRole('alert').filter({ hasText: 'Ya existe un registro' })).toBeVisible()

  await page.reload()
  await expect(page.getByLabel('Nombre de la Comuna')).toHaveValue('Ñuñoa')
  await page.getByLabel('Nombre de la Comuna').fill('Ñuñoa Oriente')
  await page.getByRole('button', { name: 'Crear Comuna' }).click()
  await expect(page.getByText('Comuna creada exitosamente')).toBeVisible()
  // The array has one entry, so the refused attempt must not count as an effect. The 13 is the id
  // behind the chosen region option.
  expect(await control.effects()).toMatchObject([{ body: { region_id: 13, nombre: 'Ñuñoa Oriente' } }])

  await page.goto('/comunas/create')
  await expect(page.getByLabel('Nombre de la Comuna')).toHaveValue('')
})

test('cities are found by country and region', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/ciudades')
  await page.getByLabel('Todos los países').selectOption('Chile')
  await page.getByLabel('Todas las regiones').selectOption('Los Ríos')
  // The header is a row too: 6 rows are five cities, and 2 rows further down are one.
  await expect(page.getByRole('row')).toHaveCount(6)
  await page.getByPlaceholder('Buscar ciudad...').fill('valdivia')
  await expect(page).toHaveURL(/\/ciudades\?id_pais=1&id_region=14&search=valdivia$/)
  await expect(page.getByRole('row')).toHaveCount(2)

  await page.getByLabel('Todos los países').selectOption('Perú')
  // Another country drops `id_region`, since region 14 belongs to the former one, while the search
  // text stays.
  await expect(page).toHaveURL(/\/ciudades\?id_pais=3&search=valdivia$/)
  await expect(page.getByText('No se encontraron ciudades')).toBeVisible()
})

test('changes to a country wait behind the country itself', async ({ page, context, control, signIn }) => {
  await signIn('superadmin')
  await page.goto('/paises/9/edit')
  const code = page.getByLabel('Abreviatura')
  await code.waitFor()
  await context.setOffline(true)
  for (const text of ['US', 'EUA']) {
    await code.fill(text)
    await page.getByRole('button', { name: 'Guardar Offline' }).click()
    // Waits until the first change has been taken before the next is typed, so that two separate
    // changes are queued.
    await expect(page.getByRole('button', { name: 'Guardar Offline' })).toBeDisabled()
  }
  // Both saves may show their message at once, and without `first()` two matches would fail the
  // assertion.
  await expect(page.getByText('Cambios guardados offline.').first()).toBeVisible()
  await context.setOffline(false)
  // Order matters here: were the two requests swapped, the country would end up as 'US' instead of
  // 'EUA'.
  await expect
    .poll(async () => (await control.effects()).map(({ method, body }) => [method, body]))
    .toMatchObject([
      ['PUT', { abreviatura: 'US' }],
      ['PUT', { abreviatura: 'EUA' }],
    ])
})
