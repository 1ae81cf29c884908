/*
 * Checks the page on which a company chooses the communes it covers, first with one user and then
 * with two who save over each other. Both tests open the region's group, tick or untick communes,
 * save, and load the page again to see what was kept.
 */
import { expect, test } from '../support/test'

test('a company covers a region but for one commune', async ({ page, control, signIn }) => {
  await signIn('admin')
  await page.goto('/empresas/2/cobertura')
  await expect(page).toHaveTitle(/^Cobertura - Servicios Andes SpA/)

  await page.getByPlaceholder('Buscar región o comuna...').fill('valdivia')
  // This takes all 12 communes of the region at once, so unticking one below leaves 11.
  await page.getByRole('button', { name: 'Seleccionar región' }).click()
  await expect(page.getByRole('button', { name: 'Seleccionada' })).toBeVisible()
  await page.getByRole('button', { name: /^XIV - Los Ríos \(12\/12 comunas\)/ }).click()
  await page.getByLabel('Corral').uncheck()
  await expect(page.getByRole('status').filter({ hasText: /^11$/ })).toBeVisible()

  await page.getByRole('button', { name: 'Guardar cobertura' }).click()
  await expect(page.getByText('Cobertura actualizada exitosamente.')).toBeVisible()
  const [saved] = await control.effects()
  // With a single code in the list, the negation means that this code is absent from what was
  // sent.
  expect(saved?.body).toEqual({ comunas: expect.not.arrayContaining([14102]) })

  await page.reload()
  await expect(page.getByRole('button', { name: /^XIV - Los Ríos \(11\/12 comunas\)/ })).toBeVisible()
  await page.goto('/empresas/3/cobertura')
  await expect(page).toHaveTitle(/^404/)
})

test('two people who choose communes at the same time keep what both chose', async ({
  page,
  browser,
  signIn,
  baseURL,
}) => {
  // A context of its own has its own cookies, so both users stay signed in. Being made by hand, it
  // needs `baseURL` for the relative addresses.
  const elsewhere = await browser.newContext({ baseURL })
  const colleague = await elsewhere.newPage()
  await signIn('superadmin', colleague)
  await signIn('admin')
  const open = async (at: typeof page) => {
    await at.goto('/empresas/2/cobertura')
    await at.getByPlaceholder('Buscar región o comuna...').fill('los ríos')
    await at.getByRole('button', { name: /^XIV - Los Ríos/ }).click()
  }
  const save = (at: typeof page) => at.getByRole('button', { name: 'Guardar cobertura' }).click()
  const saved = (at: typeof page) => at.getByText('Cobertura actualizada exitosamente.')
  // Both pages load before either saves, so the two start from the same list.
  for (const at of [page, colleague]) await open(at)
  await colleague.getByLabel('Corral').check()
  await page.getByLabel('Lanco').check()
  await save(colleague)
  await expect(saved(colleague)).toBeVisible()

  // The second save is held up with a notice, and the colleague's Corral appears ticked. Saving
  // again then stores it together with Lanco.
  await save(page)
  await expect(page.getByText('cambió esta lista')).toBeVisible()
  await expect(page.getByLabel('Corral')).toBeChecked()
  await save(page)
  await expect(saved(page)).toBeVisible()
  await open(page)
  for (const commune of ['Corral', 'Lanco']) await expect(page.getByLabel(commune)).toBeChecked()
})
