/*
 * Takes forms through refused input, server errors, old tokens, deleted records and lost answers,
 * and checks the message as well as what is left in the fields. Failures are arranged through
 * control.fault or a route just before the request they are meant for. At the end control.effects
 * shows how many writes took hold, which is how a silent duplicate would come to light.
 */
import type { Route } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test('a form keeps what was typed whatever becomes of its request, and is led to what is wrong', async ({
  page,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/areas/3/edit')
  const name = page.getByLabel('Nombre')
  const save = page.getByRole('button', { name: 'Actualizar Área' })
  await name.fill('')
  await save.click()
  await expect(name).toBeFocused()
  await expect(name).toHaveAttribute('aria-invalid', 'true')
  await name.fill('Flota')
  await expect(name).not.toHaveAttribute('aria-invalid')

  // A fault is used up by one request. It has to be set again for the 404, and the last press,
  // with none set, goes through.
  await control.fault({ method: 'PUT', path: '/areas/3', status: 500 })
  await save.click()
  await expect(page.getByText('El servidor respondió con el error 500.')).toBeVisible()
  await control.fault({ method: 'PUT', path: '/areas/3', status: 404 })
  await save.click()
  await expect(page.getByText('Este registro ya no existe: alguien lo eliminó.')).toBeVisible()
  await expect(name).toHaveValue('Flota')

  await save.click()
  await expect(page).toHaveURL(/\/areas$/)
  // Four presses leave one effect: the empty name and the two errors wrote nothing.
  expect(await control.effects()).toHaveLength(1)
})

test('a form outlives its token', async ({ page, signIn, foreign }) => {
  await signIn('admin')
  await page.goto('/areas/3/edit')
  await page.getByLabel('Nombre').fill('Flota')
  // Playwright gives header names in lower case, so these two replace the real ones. They come
  // after the spread because the later entry wins.
  const withOldToken = (route: Route) =>
    route.continue({
      headers: { ...route.request().headers(), 'x-xsrf-token': 'old', 'x-csrf-token': 'old' },
    })
  // Spoils the first press only, and the second goes out with its own headers. The pattern ends at
  // the 3, so the address of the edit page isn't touched.
  await page.route('**/areas/3', withOldToken, { times: 1 })
  const save = page.getByRole('button', { name: 'Actualizar Área' })
  await save.click()
  // The wording depends on foreign, but what follows holds for both: the name is still there and a
  // second press saves it.
  await expect(
    page.getByText(foreign ? 'El token de seguridad expiró.' : 'Token de seguridad actualizado.'),
  ).toBeVisible()
  await expect(page.getByLabel('Nombre')).toHaveValue('Flota')
  await save.click()
  await expect(page).toHaveURL(/\/areas$/)
  await expect(page.getByRole('row', { name: /^Flota/ })).toBeVisible()
})

test('the page of a record that somebody deleted says so and leads back to the list', async ({
  page,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/areas/3/edit')
  // An event sent before the page listens on the channel would pass unheard, and the page would
  // never ask again.
  await listens(page, 'private-permissions.2')
  // Set only now, so that it hits the request that the event causes and not the first visit.
  await control.fault({ method: 'GET', path: '/areas/3/edit', status: 404 })
  // Live events bring the page up to date.
  await control.emit('private-permissions.2', 'PermissionChanged', {})
  await expect(page.getByText('Esto ya no existe')).toBeVisible()
  await expect(page).toHaveURL(/\/areas$/)
})

test('a number field that shows words holds its form back, and says why', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/rrhh/cursos/create')
  await page.getByLabel('Título').fill('Primeros auxilios')
  const places = page.getByLabel('Cupos Totales')
  // Typed key by key as a person would, because fill refuses words in a number input.
  await places.pressSequentially('20 personas')
  await page.getByRole('button', { name: 'Crear Curso' }).click()
  await expect(places).toHaveAccessibleDescription('Escribe solo un número')
  await expect(places).toBeFocused()
  // The category is empty too, but the form is held back before that is brought up. Only the next
  // press, with a proper number, marks it.
  await expect(page.getByText('es obligatorio')).toHaveCount(0)
  await places.fill('20')
  await expect(places).toHaveAccessibleDescription('')
  await page.getByRole('button', { name: 'Crear Curso' }).click()
  await expect(page.getByLabel('Categoría')).toHaveAttribute('aria-invalid', 'true')
})

test('a form that is corrected after a lost answer makes no second record unasked', async ({
  page,
  control,
  signIn,
  foreign,
}) => {
  test.skip(foreign, 'Other servers know no tries: there the form asks its person to look first.')
  await signIn('admin')
  const name = page.getByLabel('Nombre')
  const create = page.getByRole('button', { name: 'Crear Área' })
  const question = page.getByRole('alertdialog', { name: 'Ya se registró' })
  // Presses twice, with a different name each time. Dropping loses the answer but not the record:
  // after Postventa and Posventa, Postventa exists while the form has only seen a failure. The
  // second press is what raises the question.
  const lose = async (first: string, corrected: string) => {
    await page.goto('/areas/create')
    await name.fill(first)
    await control.fault({ method: 'POST', path: '/areas', drop: true })
    await create.click()
    // The correction has to come after the form has noticed the loss, otherwise it would meet a
    // request that is still open.
    await expect(page.getByText(/no quedará duplicado/)).toBeVisible()
    await name.fill(corrected)
    await create.click()
  }
  const created = async () => (await control.effects()).map(({ body }) => (body as Area).nombre_area)
  type Area = { nombre_area: string }

  await lose('Postventa', 'Posventa')
  // Going back sends nothing and leaves the corrected name in the field.
  await question.getByRole('button', { name: 'Volver' }).click()
  await expect(name).toHaveValue('Posventa')
  // Nor does a reload make another one of it.
  await page.reload()
  await expect(name).toHaveValue('Posventa')
  // The question comes again after the reload, so the form still knows of its first try.
  await create.click()
  await question.getByRole('button', { name: 'Ver registro' }).click()
  await expect(page).toHaveURL(/\/areas\/\d+\/edit$/)
  // The record bears the name of the lost try, as the correction was never stored.
  await expect(name).toHaveValue('Postventa')
  expect(await created()).toEqual(['Postventa'])

  // Somebody who saw that it is there went on with the next one in the same form.
  await lose('Bodega', 'Garantías')
  await question.getByRole('button', { name: 'Enviar como otro' }).click()
  await expect(page).toHaveURL(/\/areas$/)
  // Bodega is from the lost try and Garantías from the deliberate second one, so this round adds
  // two where the first added one.
  expect(await created()).toEqual(['Postventa', 'Bodega', 'Garantías'])
})
