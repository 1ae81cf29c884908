import { expect, test } from '../support/test'

// Each step loads the whole client anew.
test.setTimeout(150_000)

const NOTICE = /Hay un borrador guardado/

test('a form stands as it was after the way back, a reload and a new tab, until it is sent or given up', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/crm/contactos')
  await page.getByRole('link', { name: 'Nuevo Contacto' }).first().click()
  const name = page.getByRole('textbox', { name: 'Nombre', exact: true })
  await name.fill('Rosa')
  await page.getByRole('link', { name: 'Volver' }).click()
  await expect(name).toBeHidden()
  await page.goBack()
  await expect(name).toHaveValue('Rosa')
  await page.getByLabel('Apellido').fill('Paredes')
  await page.reload()
  await expect(page.getByLabel('Apellido')).toHaveValue('Paredes')
  await expect(page.getByText(NOTICE)).toBeHidden()

  // Two tabs, two contacts.
  const other = await context.newPage()
  await other.goto('/crm/contactos/create')
  await other.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Ema')
  await page.waitForTimeout(600)
  await page.close()
  await other.reload()
  await expect(other.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('Ema')
  await other.close()

  const later = await context.newPage()
  await later.goto('/crm/contactos/create')
  await expect(later.getByText(NOTICE)).toBeVisible()
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('Ema')
  await later.getByRole('button', { name: 'Descartar' }).click()
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('')
  await later.goto('/crm/contactos/create')
  await expect(later.getByLabel('Apellido')).toHaveValue('Paredes')
  await later.getByRole('button', { name: 'Crear Contacto' }).click()
  await expect(later.getByText(/creado/).first()).toBeVisible()
  await later.goto('/crm/contactos/create')
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('')
  await later.waitForTimeout(500)
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('')
})
