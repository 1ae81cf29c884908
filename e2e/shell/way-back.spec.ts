import type { Page } from '@playwright/test'
import { untilCopied } from '../support/onDevice'
import { expect, test } from '../support/test'

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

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
  await page.goto('/ciudades?per_page=50')
  await expect(heading(page, 'Ciudades')).toBeVisible()
  const place = () => page.evaluate(() => scrollY)
  await page.evaluate(() => scrollTo(0, 300))
  // The router notes a place once the scrolling has ended.
  await page.waitForTimeout(400)
  await open(page, 'Comunas')
  expect(await place()).toBe(0)
  // Without a connection it is looked for there.
  await untilCopied(page, '/comunas')
  await page.goBack()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  await expect.poll(place).toBe(300)
  await page.reload()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  await expect.poll(place).toBe(300)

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
    window.requestIdleCallback = () => 0
  })
  await page.goto('/areas')
  for (const name of ['Cargos', 'Ciudades', 'Comunas']) await open(page, name)
  await page.goBack()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  await page.reload()
  await expect(heading(page, 'Ciudades')).toBeVisible()
  await page.goBack()
  await expect(heading(page, 'Cargos')).toBeVisible()
  await page.goBack()
  await expect(heading(page, 'Áreas')).toBeVisible()
})

test('after the sign-out the way back shows nothing of who was here', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/areas')
  await open(page, 'Cargos')
  await page.getByRole('button', { name: /^Cuenta de/ }).click()
  await page.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
  await expect(page).toHaveURL('/login')
  await page.goBack()
  await expect(page).toHaveURL('/login')
  await expect(page.getByRole('textbox', { name: 'Contraseña' })).toBeVisible()
  await expect(heading(page, 'Cargos')).toBeHidden()
})

test('whoever saves a form on a page of its own is back in the list as it was', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/users?per_page=5&page=2&search=a')
  await expect(heading(page, 'Usuarios')).toBeVisible()
  const list = page.getByRole('table')
  const rows = await list.innerText()
  await list
    .getByRole('button', { name: /^Acciones/ })
    .first()
    .click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  await expect(page).toHaveURL(/\/edit$/)
  await page.getByRole('button', { name: /^(Guardar|Actualizar)/ }).click()
  await expect(page).toHaveURL('/users?per_page=5&page=2&search=a')
  await expect.poll(() => list.innerText()).toBe(rows)
})
