/*
 * Builds up a browser history, by whole page loads and by clicks on links, and checks where each
 * step back leads and what stands there. It covers the place on the page, lost connections, the
 * sign-out, changes made meanwhile, a page that can't be loaded, and phone screens, where a step
 * back first closes what lies on top. The tests count on an exact number of history entries, so
 * one visit more or less shifts what follows. Many steps wait for a heading first, since a visit
 * still under way could be cut off by the next.
 */
import type { Page } from '@playwright/test'
import { untilCopied } from '../support/onDevice'
import { expect, test } from '../support/test'
import { stepBack } from '../support/wayBack'

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

/**
 * The link and the heading of its page bear the same name. Waiting for the heading means the visit
 * has arrived when this returns.
 */
async function open(page: Page, name: string) {
  await page.getByRole('link', { name, exact: true }).click()
  await expect(heading(page, name)).toBeVisible()
}

test('the way back finds a page and the place on it, after a reload and without a connection too', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('admin')
  // The page must be long enough to be scrolled by 300; a shorter one would stop before that.
  await page.goto('/ciudades?per_page=50')
  await expect(heading(page, 'Ciudades')).toBeVisible()
  const place = () => page.evaluate(() => scrollY)
  await page.evaluate(() => scrollTo(0, 300))
  // The router notes a place once the scrolling has ended.
  await page.waitForTimeout(400)
  await open(page, 'Comunas')
  // The new page starts at its top, so the 300 found later can't be left over from this one.
  expect(await place()).toBe(0)
  // Without a connection it is looked for there.
  await untilCopied(page, '/comunas')
  await page.goBack()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  // The heading may be there before the place is restored, so the position is asked for until it
  // fits.
  await expect.poll(place).toBe(300)
  await page.reload()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  await expect.poll(place).toBe(300)

  // From here neither page can come from the server: both have to be opened from what the device
  // has kept.
  await context.setOffline(true)
  await page.goForward()
  await expect(heading(page, 'Comunas')).toBeVisible()
  await page.goBack()
  await expect(heading(page, 'Ciudades')).toBeVisible()
})

test('who hurries through pages finds them all on the way back', async ({ page, signIn }) => {
  await signIn('admin')
  // Never time for what can wait.
  await page.addInitScript(() => {
    // Gives back a handle but never runs the callback. What the way back needs must therefore be
    // kept without waiting for an idle moment. It applies from the next load on.
    window.requestIdleCallback = () => 0
  })
  await page.goto('/areas')
  for (const name of ['Cargos', 'Ciudades', 'Comunas']) await open(page, name)
  await page.goBack()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  // The reload in the middle clears the page's memory, so the two steps that follow can't live on
  // it.
  await page.reload()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  await page.goBack()
  await expect(heading(page, 'Cargos')).toBeVisible()
  await page.goBack()
  await expect(heading(page, 'Áreas')).toBeVisible()
})

for (const [kind, address, name] of [
  ['a plain', '/cargos', 'Cargos'],
  ['a confidential', '/contabilidad/bancos/conectar', 'Vincular Cuenta Bancaria'],
] as const) {
  test(`after the sign-out the way back doesn't lead to ${kind} page`, async ({ page, signIn }) => {
    await signIn('admin')
    await page.goto('/areas')
    await page.goto(address)
    await expect(page.getByRole('heading', { name }).first()).toBeVisible()
    await page.getByRole('button', { name: /^Cuenta de/ }).click()
    await page.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
    // The sign-out has to be finished before the step back, or the step would start from the page
    // itself.
    await expect(page).toHaveURL('/login')
    await page.goBack()
    await expect(page).toHaveURL('/login')
    await expect(page.getByRole('textbox', { name: 'Contraseña' })).toBeVisible()
    // The address alone wouldn't tell: the old page could still be drawn while it reads '/login'.
    await expect(page.getByRole('heading', { name })).toHaveCount(0)
  })
}

test('the way back to a list shows what was done meanwhile', async ({ page, context, signIn }) => {
  await signIn('admin')
  await page.goto('/areas')
  await open(page, 'Cargos')
  // A second tab of the same session adds an area while the first one is away from the list.
  const beside = await context.newPage()
  await beside.goto('/areas/create')
  await beside.getByLabel('Nombre').fill('Bodega Norte')
  await beside.getByRole('button', { name: 'Crear Área' }).click()
  await expect(beside.getByRole('row', { name: /Bodega Norte/ })).toBeVisible()
  await page.goBack()
  // The list was left before the new area existed, so a copy from that time wouldn't show it.
  await expect(page.getByRole('row', { name: /Bodega Norte/ })).toBeVisible()
})

test('whoever saves a form on a page of its own is back in the list as it was', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/users?per_page=5&page=2&search=a')
  await expect(heading(page, 'Usuarios')).toBeVisible()
  const list = page.getByRole('table')
  // The whole text of the table is kept for comparison. The form is saved without a change, so the
  // same rows have to return.
  const rows = await list.innerText()
  await list
    .getByRole('button', { name: /^Acciones/ })
    .first()
    .click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  await expect(page).toHaveURL(/\/edit$/)
  await page.getByRole('button', { name: /^(Guardar|Actualizar)/ }).click()
  // Size, page and search must all be back in the address; losing one of them would show another
  // part of the list.
  await expect(page).toHaveURL('/users?per_page=5&page=2&search=a')
  await expect.poll(() => list.innerText()).toBe(rows)
})

test('a calendar stays in its month over a write and a reload', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/whatsapp/calendario')
  const month = page.getByRole('region', { name: 'Citas' }).getByRole('heading').first()
  const first = await month.innerText()
  await page.getByRole('button', { name: 'Mes siguiente' }).click()
  // Until the heading changes, the next line might still read the month that was left.
  await expect(month).not.toHaveText(first)
  const next = await month.innerText()
  await page.getByRole('button', { name: 'Nueva Cita' }).click()
  const form = page.getByRole('dialog')
  await form.getByLabel('Nombre').fill('Rosa Henríquez')
  // After the change of month the address holds a day. Using it puts the appointment in the month
  // on screen, whatever the date is when the test runs.
  const day = new URL(page.url()).searchParams.get('dia')!
  await form.getByLabel('Fecha').fill(day)
  await form.getByLabel('Hora inicio').selectOption('10:00')
  await form.getByLabel('Hora fin').selectOption('11:00')
  await form.getByRole('button', { name: /^(Crear|Guardar|Agendar)/ }).click()
  await expect(page.getByText('Cita creada correctamente.')).toBeVisible()
  await expect(month).toHaveText(next)
  await expect(page.getByText('Rosa Henríquez')).toBeVisible()
  await page.reload()
  await expect(month).toHaveText(next)
  await expect(page.getByText('Rosa Henríquez')).toBeVisible()
})

test('the address of a dashboard names its period and its tab', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/qpl/dashboard-terreno')
  await page.getByLabel('Mes', { exact: true }).fill('2025-03')
  // Choosing a month doesn't touch the address yet; that happens with 'Aplicar'.
  await expect(page).toHaveURL('/qpl/dashboard-terreno')
  await page.getByRole('button', { name: 'Aplicar' }).click()
  await page.getByRole('tab', { name: 'Técnicos' }).click()
  await expect(page).toHaveURL('/qpl/dashboard-terreno?fecha=2025-03&pestana=tecnicos')
  await page.reload()
  // After the reload only the address can tell the page its state: 'fecha=2025-03' has to come out
  // as 'Marzo de 2025'.
  await expect(page.getByText('Marzo de 2025').first()).toBeVisible()
  await expect(page.getByRole('tab', { name: 'Técnicos' })).toHaveAttribute('aria-selected', 'true')
})

test('a way back whose page cannot be had leads nowhere: what is typed then belongs to the page that stayed', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/areas')
  // The answer for this page is the real one with another version in it, which makes the running
  // client look outdated.
  await page.route('**/cargos', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, json: { ...(await response.json()), version: 'newer' } })
  })
  // One that is still being made would come back after all were deleted.
  await untilCopied(page, '/areas')
  await open(page, 'Cargos')
  // Pages of an older client come from the server, or as the device has kept them.
  await page.evaluate(async () => {
    // With the copies deleted here and the request refused below, the list can come neither from
    // the device nor from the server.
    for (const name of await caches.keys()) await caches.delete(name)
  })
  await page.route('**/areas', route => route.abort())
  // Asked for inside the page, because page.goBack would wait for a navigation, and this one is
  // meant to fail.
  await page.evaluate(() => history.back())
  await expect(page.getByText('No se pudo abrir la página')).toBeVisible()
  // The address has to return to the page that is still shown, or what is typed there would be
  // taken for input of the other.
  await expect(page).toHaveURL('/cargos')
  await expect(heading(page, 'Cargos')).toBeVisible()

  await page.unroute('**/areas')
  // The failed step has used up nothing: once requests get through, the same step leads to the
  // list.
  await page.evaluate(() => history.back())
  await expect(heading(page, 'Áreas')).toBeVisible()
  await expect(page).toHaveURL('/areas')
})

test('on a phone the way back closes what lies on top before it leaves the page', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 800 })
  await signIn('admin')
  await page.goto('/areas')
  await page.getByRole('button', { name: 'Acciones' }).first().click()
  await page.getByRole('menuitem', { name: 'Eliminar' }).click()
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toBeVisible()
  // The step closes the question and is used up by that, so the list stays.
  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(heading(page, 'Áreas')).toBeVisible()

  // So it does with lists that only float over the page.
  await page.getByRole('button', { name: /^Notificaciones/ }).click()
  await expect(page.getByRole('heading', { name: 'Notificaciones' })).toBeVisible()
  await stepBack(page)
  await expect(page.getByRole('heading', { name: 'Notificaciones' })).toBeHidden()
  // A step back that is still under way would break the visit off.
  await page.waitForFunction(() => navigation.transition === null)
  await page.goto('/finanzas/facturaciones/create')
  await page.getByRole('combobox', { name: 'Empresa' }).click()
  await expect(page.getByRole('listbox')).toBeVisible()
  await stepBack(page)
  await expect(page.getByRole('listbox')).toBeHidden()
  await expect(page).toHaveURL('/finanzas/facturaciones/create')
  // One step is enough to leave the form, which shows that the closed list of options has left no
  // entry behind.
  await page.goBack()
  await expect(heading(page, 'Áreas')).toBeVisible()

  await page.goto('/profile')
  const edit = page.getByRole('button', { name: /Editar/ }).first()
  await edit.click()
  const form = page.getByRole('dialog')
  await form.getByLabel('Apellido').fill('Soto')
  // Something was typed, so the step doesn't close the form but asks first.
  await page.goBack()
  await expect(dialog).toContainText('Lo que escribiste no se ha enviado.')
  // With the question on top, a step back answers it with staying: the question goes, and the form
  // keeps 'Soto'.
  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(form.getByLabel('Apellido')).toHaveValue('Soto')
  await page.goBack()
  await dialog.getByRole('button', { name: 'Salir sin guardar' }).click()
  await expect(form).toBeHidden()
  await expect(page).toHaveURL('/profile')
  // Form and question are gone from the history as well, so a single step leads from the profile
  // to the list.
  await page.goBack()
  await expect(heading(page, 'Áreas')).toBeVisible()
})

test('on a phone what a dialog has saved and where a panel leads keep the history in order', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 800 })
  await signIn('admin')
  // Two whole visits make the history that the end of the test walks back through.
  await page.goto('/areas')
  await page.goto('/profile')
  await page
    .getByRole('button', { name: /Editar/ })
    .first()
    .click()
  const form = page.getByRole('dialog')
  await form.getByLabel('Apellido').fill('Paredes')
  await form.getByRole('button', { name: 'Guardar' }).click()
  await expect(form).toBeHidden()
  await expect(page.getByText('Paredes').first()).toBeVisible()
  // A pause for the history to settle after the dialog has closed; a reload comes right after.
  await page.waitForTimeout(300)
  await page.reload()
  await expect(page.getByText('Paredes').first()).toBeVisible()

  await page.getByRole('navigation', { name: 'Accesos rápidos' }).getByRole('button', { name: /CRM/ }).click()
  await page
    .getByRole('dialog')
    .getByRole('link', { name: /Contactos/ })
    .click()
  await expect(heading(page, 'Contactos')).toBeVisible()
  await page.waitForTimeout(300)
  // From the contacts one step must lead to the profile, not to the panel the link was in.
  await page.goBack()
  await expect(page).toHaveURL('/profile')
  await expect(page.getByText('Paredes').first()).toBeVisible()
  // One more step reaches the list, so neither the saved dialog nor the panel has left an entry in
  // between.
  await page.goBack()
  await expect(heading(page, 'Áreas')).toBeVisible()
})
