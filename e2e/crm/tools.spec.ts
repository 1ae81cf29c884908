/*
 * Exercises three working tools: the agenda, the merging of duplicate contacts and the paid search
 * for addresses. Each test includes a failure in the middle, such as a refused save, a lost
 * connection or an answer that never arrives, and then repeats the action from the same page. What
 * counts is that the repetition succeeds, that input is not lost and that nothing is done or
 * charged twice. The order in which faults are set and pages are opened is therefore part of each
 * test.
 */
import { expect, test } from '../support/test'

test('a visit with its place is planned in the agenda, and done', async ({ page, signIn, control }) => {
  await signIn('agente')
  await page.goto('/crm/agenda')
  // Today's cell is chosen by its `aria-current` mark, so the test needs no fixed date and finds
  // the visit under 'Hoy' later.
  await page.getByRole('region', { name: 'Calendario' }).locator('[aria-current=date]').click()
  await page.getByLabel('Título').fill('Medir el local nuevo')
  await page.getByRole('combobox', { name: 'Empresa' }).click()
  await page.getByRole('option', { name: 'Café Trueque' }).click()
  const place = page.getByRole('combobox', { name: 'Lugar' })
  await place.fill('Irarrázaval 1200')
  await page
    .getByRole('option', { name: /Irarrázaval/ })
    .first()
    .click()
  // Requests started by choosing the place should be over before the fault is set and the form is
  // sent.
  await page.waitForLoadState('networkidle')
  // A busy server takes nothing from the form.
  await control.fault({ method: 'POST', path: '/crm/agenda', status: 503 })
  const save = page.getByRole('button', { name: 'Crear Tarea' })
  await save.click()
  await expect(page.getByText(/error 503/)).toBeVisible()
  // No field is filled in again, so this second press succeeds only if the form kept everything
  // through the 503.
  await save.click()

  const today = page.getByRole('article', { name: 'Hoy' })
  await today.getByRole('button', { name: /Ver todas las/ }).click()
  const dialog = page.getByRole('dialog')
  // Exactly one entry may exist: the refused attempt must not have left a visit of its own.
  await expect(dialog.getByText('Medir el local nuevo')).toHaveCount(1)
  await dialog.getByRole('link', { name: /Medir el local nuevo/ }).click()
  const way = page.getByRole('link', { name: 'Cómo llegar' })
  // A place chosen from the suggestions leads to coordinates, latitude first, with the comma
  // encoded as %2C. Text typed by hand, as at the end of this test, is passed on as words.
  await expect(way).toHaveAttribute('href', /destination=-33\.\d+%2C-70\.\d+/)

  await page.getByRole('button', { name: 'Iniciar' }).click()
  await page.getByRole('button', { name: 'Completar' }).click()
  await expect(page.getByText('Completada', { exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: /Iniciar|Reactivar|Posponer/ })).toHaveCount(0)

  // Another address typed by hand leads there, and no longer to the first one.
  await page.getByRole('link', { name: 'Editar' }).click()
  await place.fill('Bodega detrás de la estación')
  await page.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(way).toHaveAttribute('href', /destination=Bodega/)
})

test('two colleagues merge the same duplicates and nothing is lost', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  const other = await (await browser.newContext({ baseURL, serviceWorkers: 'block' })).newPage()
  await signIn('coordinador')
  await signIn('admin', other)
  // Both pages load the list before either of them merges. The second one therefore still shows a
  // pair that the first has already resolved, which is the situation tested below.
  for (const one of [page, other]) await one.goto('/crm/herramientas/duplicados')
  const keep = async (one: typeof page, name: string) => {
    // `exact` is needed because 'Gonzalo Retamal' is also the beginning of 'Gonzalo Retamal Cid';
    // a loose match would find both cards.
    await one.getByRole('article', { name, exact: true }).getByRole('button', { name: 'Conservar' }).click()
  }
  const dialog = page.getByRole('dialog')
  await keep(page, 'Gonzalo Retamal Cid')
  await expect(dialog).toContainText('El registro del elemento eliminado será transferido')

  // Unlike a moved card, a merge is not kept for later. The page has to say that it needs a
  // connection and leave the dialog open, so that the same decision can be confirmed once it is
  // back.
  await page.context().setOffline(true)
  await dialog.getByRole('button', { name: 'Confirmar fusión' }).click()
  await expect(page.getByText('Para decidir sobre duplicados necesitas conexión.')).toBeVisible()
  await expect(dialog).toBeVisible()
  await page.context().setOffline(false)

  await dialog.getByLabel(/Teléfono/).check()
  await dialog.getByRole('button', { name: 'Confirmar fusión' }).click()
  await expect(page.getByText('Contactos fusionados correctamente.')).toBeVisible()
  await expect(page.getByRole('article', { name: /Retamal/ })).toHaveCount(0)

  // The colleague picks the opposite record, the one that the first merge removed. The page must
  // explain this and drop the outdated pair.
  await keep(other, 'Gonzalo Retamal')
  await other.getByRole('button', { name: 'Confirmar fusión' }).click()
  await expect(other.getByText(/ya no existe/)).toBeVisible()
  await expect(other.getByRole('article', { name: /Retamal/ })).toHaveCount(0)
  // `page.request` shares the cookies of `page`, so this reads the deal as the coordinator. The
  // deal must belong to the contact that was kept; deal and contact merely have the same number.
  const deal = await (
    await page.request.get('/crm/deals/901', { headers: { Accept: 'application/json' } })
  ).json()
  expect(deal.crm_contacto_id).toBe(901)
  await other.context().close()
})

test('an address that was paid for stays on its card, and a lost answer costs nothing more', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto('/crm/apollo/search')
  await page.getByRole('button', { name: 'Dirección general' }).click()
  // What was typed becomes a tag, which takes a line more, while the button below is being pressed.
  await page.getByRole('textbox', { name: 'Cargos' }).fill('Gerente General de la Zona Norte')
  await page.getByRole('button', { name: 'Buscar', exact: true }).click()
  const card = page.getByRole('listitem').filter({ hasText: 'Email disponible' }).first()
  // The name is read before the reveal. `card` is found by the text 'Email disponible', so once
  // that text gives way to the address it would point to another card; the heading still
  // identifies this one.
  const name = await card.getByRole('heading').innerText()
  // Only the first answer is dropped, so the second press can go through.
  await control.fault({ method: 'POST', path: '/crm/apollo/reveal/person', drop: true, times: 1 })
  const reveal = async () => {
    await card.getByRole('button', { name: /Email disponible/ }).click()
    await page.getByRole('button', { name: 'Revelar (usa créditos)' }).click()
  }
  await reveal()
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await reveal()
  await expect(page.getByText(/Email revelado: /)).toBeVisible()
  // Two presses were made for one address. A second charge would leave a lower balance than this.
  await expect(page.getByText('39 créditos')).toBeVisible()
  await page.reload()
  const same = page.getByRole('listitem').filter({ has: page.getByRole('heading', { name }) })
  await expect(same.getByRole('link', { name: /@/ })).toBeVisible()
})
