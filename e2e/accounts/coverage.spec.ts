import { expect, test } from '../support/test'

test('a company covers a region but for one commune', async ({ page, control, signIn }) => {
  await signIn('admin')
  await page.goto('/empresas/2/cobertura')
  await expect(page).toHaveTitle(/^Cobertura - Servicios Andes SpA/)

  await page.getByPlaceholder('Buscar región o comuna...').fill('valdivia')
  await page.getByRole('button', { name: 'Seleccionar región' }).click()
  await expect(page.getByRole('button', { name: 'Seleccionada' })).toBeVisible()
  await page.getByRole('button', { name: /^XIV - Los Ríos \(12\/12 comunas\)/ }).click()
  await page.getByLabel('Corral').uncheck()
  await expect(page.getByRole('status').filter({ hasText: /^11$/ })).toBeVisible()

  await page.getByRole('button', { name: 'Guardar cobertura' }).click()
  await expect(page.getByText('Cobertura actualizada exitosamente.')).toBeVisible()
  const [saved] = await control.effects()
  expect(saved?.body).toEqual({ comunas: expect.not.arrayContaining([14102]) })

  await page.reload()
  await expect(page.getByRole('button', { name: /^XIV - Los Ríos \(11\/12 comunas\)/ })).toBeVisible()
  await page.goto('/empresas/3/cobertura')
  await expect(page.getByRole('button', { name: 'Guardar cobertura' })).toHaveCount(0)
})
