/*
 * Checks the monthly payment of technicians where two people, or one person and a bad connection,
 * get in each other's way. Receipts, bonuses and the payment of a month are entered on one page
 * while a second page changes the same month. What counts is that nobody pays a total they have
 * not seen, that a bonus is stored once, and that a page catches up with what happened elsewhere.
 */
import type { Page } from '@playwright/test'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

const JAVIERA = 'Javiera Pizarro Lagos'
const receipt = {
  name: 'boleta.pdf',
  mimeType: 'application/pdf',
  buffer: Buffer.from('%PDF-1.4\n%%EOF\n'),
}

/**
 * Opens the month afresh and leaves the person's section unfolded, which the callers build on. It
 * returns once the bonus is listed, so the next step finds it stored. The exact name keeps
 * "Agregar bono" from matching as well.
 */
async function addBonus(page: Page, amount: string, reason: string) {
  await page.goto('/rrhh/facturacion-tecnicos')
  await page.getByText(JAVIERA).click()
  await page.getByRole('button', { name: 'Agregar bono' }).click()
  await page.getByLabel('Monto').fill(amount)
  await page.getByLabel('Motivo').fill(reason)
  await page.getByRole('button', { name: 'Agregar', exact: true }).click()
  await expect(page.getByLabel('Bonos').getByText(reason)).toBeVisible()
}

test('a receipt is handed in and approved, and nobody pays a total that a colleague has changed', async ({
  page,
  browser,
  server,
  signIn,
}) => {
  // Needs its own context, since the technician and the admin are signed in at the same time.
  const technician = await (await browser.newContext({ baseURL: server })).newPage()
  await signIn('tecnico2', technician)
  await technician.goto('/rrhh/mi-facturacion')
  await technician.locator('input[type=file]').setInputFiles(receipt)
  await technician.getByRole('button', { name: 'Subir boleta' }).click()
  await expect(technician.getByText('Pendiente revisión')).toBeVisible()

  await signIn('admin')
  await addBonus(page, '25.000', 'Zona extrema')
  // A second tab in the same context, so it shares the sign-in. The first page still shows the
  // total without this bonus.
  const colleague = await page.context().newPage()
  await addBonus(colleague, '1000', 'Turno de noche')
  await page.getByRole('button', { name: 'Revisar boleta' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Decisión').selectOption('aprobada')
  await dialog.getByRole('button', { name: 'Guardar revisión' }).click()
  await expect(dialog).toBeHidden()

  await page.getByRole('button', { name: 'Marcar pagado' }).click()
  // The button carries the total in its own text, so whoever presses it confirms a definite
  // amount.
  const pay = dialog.getByRole('button', { name: /^Marcar \$/ })
  const before = await pay.innerText()
  await pay.click()
  // The first click must not pay, because the total has grown by the colleague's 1000. Waiting for
  // the new amount makes sure that the second click confirms that one.
  await expect(pay).not.toHaveText(before)
  await pay.click()
  await expect(dialog).toBeHidden()
  await technician.reload()
  await expect(technician.getByText('Aprobada')).toBeVisible()
  await expect(technician.getByText(/^Pagado el/)).toBeVisible()
})

test('whoever comes back to the month sees the bonus that was added before', async ({ page, signIn }) => {
  await signIn('admin')
  await addBonus(page, '25.000', 'Zona extrema')
  await page.getByRole('link', { name: 'Colaboradores', exact: true }).click()
  await expect(page).toHaveURL(/colaboradores/)
  // Going back may show a month that was loaded earlier; it must already contain the bonus.
  await page.goBack()
  await page.getByText(JAVIERA).click()
  await expect(page.getByLabel('Bonos').getByText('Zona extrema')).toBeVisible()
})

test('a bonus that is corrected after a lost answer is not paid twice', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/rrhh/facturacion-tecnicos')
  await page.getByText(JAVIERA).click()
  await page.getByRole('button', { name: 'Agregar bono' }).click()
  await page.getByLabel('Monto').fill('5000')
  await page.getByLabel('Motivo').fill('Zona extrema')
  // The bonus of 5000 is stored, but its answer never arrives, so the page reports a connection
  // error and the form stays open.
  await loseAnswer(page, '**/bonos')
  const add = page.getByRole('button', { name: 'Agregar', exact: true })
  await add.click()
  await expect(page.getByText(/^Error de conexión/)).toBeVisible()
  // A changed amount makes this look like a new bonus. It must still be recognised as the one sent
  // before: the list shows 5.000 and no second entry with 6000.
  await page.getByLabel('Monto').fill('6000')
  await add.click()
  await page.getByRole('button', { name: 'Ver registro' }).click()
  await expect(page.getByLabel('Bonos').getByRole('listitem')).toHaveText(/Zona extrema\$5\.000/)
  // The reload takes the list from the server, which rules out a duplicate that the page merely
  // didn't show.
  await page.reload()
  await page.getByText(JAVIERA).click()
  await expect(page.getByLabel('Bonos').getByRole('listitem')).toHaveCount(1)
})

test('a month that a colleague has paid takes no more bonuses, and shows that it is paid', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/rrhh/facturacion-tecnicos')
  await page.getByText(JAVIERA).click()
  await page.getByRole('button', { name: 'Agregar bono' }).click()
  await page.getByLabel('Monto').fill('5000')
  await page.getByLabel('Motivo').fill('Zona extrema')
  // The form on the first page is filled in before the colleague pays, so that page still takes
  // the month for open.
  const colleague = await page.context().newPage()
  await colleague.goto('/rrhh/facturacion-tecnicos')
  await colleague.getByText(JAVIERA).click()
  await colleague.getByRole('button', { name: 'Marcar pagado' }).click()
  await colleague
    .getByRole('dialog')
    .getByRole('button', { name: /^Marcar \$/ })
    .click()
  await expect(colleague.getByRole('button', { name: 'Deshacer pago' })).toBeVisible()

  await page.getByRole('button', { name: 'Agregar', exact: true }).click()
  // The refused bonus makes the page learn of the payment: it now offers to undo it.
  await expect(page.getByRole('button', { name: 'Deshacer pago' })).toBeVisible()
  // What was typed stays in the form, written with the thousands dot that the field adds.
  await expect(page.getByLabel('Monto')).toHaveValue('5.000')
})
