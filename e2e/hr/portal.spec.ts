/*
 * Adds a link to the portal, enrols in a workshop on another page, and checks that going back
 * shows both changes.
 */
import { expect, test } from '../support/test'

test('the way back to the portal shows what its person did meanwhile', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/rrhh/portal')
  await page.getByRole('button', { name: 'Agregar link' }).click()
  await page.getByPlaceholder('Nombre del link').fill('Mi intranet')
  // Typed without a scheme, which the form has to accept.
  await page.getByPlaceholder('https://...').fill('intranet.ejemplo.cl')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByRole('link', { name: 'Mi intranet' })).toBeVisible()

  await page.getByRole('link', { name: 'Taller de primeros auxilios' }).click()
  await page.getByRole('button', { name: 'Inscribirme en Taller de primeros auxilios' }).click()
  // The button's name changes from "Inscribirme en" to "Inscrito en", so this finds it after the
  // enrolment.
  const isIn = page.getByRole('button', { name: 'Inscrito en Taller de primeros auxilios' })
  await expect(isIn).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/portal/)
  await expect(page.getByRole('link', { name: 'Mi intranet' })).toBeVisible()
  await expect(isIn).toBeVisible()
})
