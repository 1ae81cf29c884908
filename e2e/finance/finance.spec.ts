/*
 * Walks invoices, expenses and purchase orders through their states as the people who handle them.
 * The first two tests go from an empty form to payment, with separate pages where several people
 * take part. The third lets an invoice be refused after it was saved offline, and the last changes
 * a state by keyboard and by choice. Where it matters that nothing was written, or written once,
 * the control fixture's list of effects is checked beside the page.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

/**
 * Narrows the search to one line of the invoice, since its field labels would repeat with a second
 * line.
 */
const lineOf = (page: Page) => page.getByRole('listitem', { name: 'Línea 1' })
/**
 * A bare PDF signature made in memory, so the tests need no file on disk.
 */
const PDF = { name: 'factura.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }

test('an invoice is approved, issued, paid with a retention and taken back', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/finanzas/facturaciones/create')
  await page.getByRole('combobox', { name: 'Empresa' }).click()
  // Counts from zero, so this takes the second company in the list.
  await page.getByRole('listbox').getByRole('option').nth(1).click()
  await page.getByLabel('País').selectOption({ label: 'Chile' })
  await page.getByLabel('Número').fill('F-9001')
  await lineOf(page).getByLabel('Descripción').fill('Mesa de ayuda')
  // The dot separates thousands: this is one hundred thousand.
  await lineOf(page).getByLabel('Precio').fill('100.000')
  await page.locator('input[type=file]').setInputFiles(PDF)
  await page.getByRole('button', { name: 'Guardar Factura' }).click()
  await page.getByRole('row', { name: /F-9001/ }).click()

  await page.getByRole('button', { name: 'Aprobar' }).click()
  const approval = page.getByRole('dialog', { name: '¿Aprobar la factura?' })
  await approval.getByLabel('Comentario de aprobación').fill('Correcta')
  // Searched inside the dialog because the button that opened it has the same name.
  await approval.getByRole('button', { name: 'Aprobar' }).click()
  await page.getByRole('button', { name: 'Emitir' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Emitir' }).click()
  await expect(page.getByText('Folio', { exact: false }).first()).toBeVisible()

  await page.getByRole('button', { name: 'Registrar Pago' }).click()
  const payment = page.getByRole('dialog')
  // The price of 100.000 with Chile's 19 % IVA makes 119.000; with 9.000 of it retained, 110.000
  // is left to be paid.
  await payment.getByLabel('Monto de Retención IVA').fill('9.000')
  await expect(payment.getByText('$110.000,00')).toBeVisible()
  await payment.getByRole('button', { name: 'Registrar Pago' }).click()
  await expect(page.getByText('Cobrado', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'Revertir Pago' }).click()
  await page.getByLabel('Motivo de la Reversión').fill('Cheque devuelto')
  await page.getByRole('button', { name: 'Confirmar Reversión' }).click()
  // Taking the payment back leaves its reason in the history and puts the invoice back to pending.
  await expect(page.getByLabel('Historial').getByText('Cheque devuelto')).toBeVisible()
  await expect(page.getByText('Pendiente', { exact: true })).toBeVisible()
})

test('a trip is asked for, approved, gets its order and is paid', async ({ page, browser, signIn }) => {
  await signIn('tecnico')
  await page.goto('/finanzas/gastos/create')
  // Opens a combobox by its name and picks from the list that appears. The option is looked up
  // inside the listbox, so equal text elsewhere on the page is not clicked.
  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).click()
    await page.getByRole('listbox').getByRole('option', { name: option }).click()
  }
  await choose('Nombre del Gasto', 'Viaje a terreno')
  await choose('Categoría', 'Viajes de servicio')
  await choose('Centro de Costo', 'OPE-TER')
  await choose('Proveedor', 'Autopistas Centrales')
  await page.getByLabel('Desde').fill('Taller')
  await page.getByLabel('Hasta').fill('Rancagua')
  await page.getByLabel('Detalle').fill('Ida y vuelta')
  await page.getByRole('region', { name: 'Transportes' }).getByLabel('Monto').fill('42.000')
  await page.getByRole('button', { name: 'Agregar Transportes' }).click()
  await page.getByRole('button', { name: 'Crear Gasto' }).click()
  // Needed before page.url() is read below: until the expense is stored, the address is still that
  // of the empty form.
  await page.waitForURL(/gastos\/\d+$/)

  // A page made by the browser gets its own context, so this sign-in does not replace the
  // technician's. The same holds for the office page further down.
  const approver = await browser.newPage()
  await signIn('coordinador', approver)
  await approver.goto(page.url())
  await approver.getByRole('button', { name: 'Aprobar' }).click()
  await approver.getByRole('dialog').getByRole('button', { name: 'Aprobar' }).click()
  // The purchase order shows up as a result of the approval; nobody creates it by hand.
  await expect(approver.getByText('Orden de Compra')).toBeVisible()

  const office = await browser.newPage()
  await signIn('admin', office)
  await office.goto(page.url())
  await office.getByRole('button', { name: 'Marcar Pagado' }).click()
  const payment = office.getByRole('dialog')
  await payment.getByLabel('Número de factura').fill('FC-77')
  await payment.locator('input[type=file]').setInputFiles(PDF)
  await payment.getByRole('button', { name: 'Marcar como pagado' }).click()
  await expect(office.getByText('Pagado', { exact: true })).toBeVisible()
  await expect(office.getByText('factura.pdf')).toBeVisible()
})

test('an invoice that was refused after an offline save comes back to be corrected', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('admin')
  await page.goto('/finanzas/facturaciones/create')
  await page.getByLabel('País').selectOption({ label: 'Chile' })
  // This number is already taken, but without a connection the form can't learn that, so the
  // refusal comes after the save.
  await page.getByLabel('Número').fill('F-2001')
  await lineOf(page).getByLabel('Descripción').fill('Visita')
  await lineOf(page).getByLabel('Precio').fill('50.000')
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Guardar Factura' }).click()
  await expect(page.getByText('La operación se guardó', { exact: false })).toBeVisible()
  // Once the connection is back, the waiting invoice is sent and refused. The list then offers the
  // link to correct it.
  await context.setOffline(false)

  await page.goto('/finanzas/facturaciones')
  await page.getByRole('link', { name: 'Corregir' }).click()
  await expect(page.getByText('Ya existe una factura con este número.').last()).toBeVisible()
  // The form is filled again from what was written offline; just the number needs to change.
  await expect(lineOf(page).getByLabel('Precio')).toHaveValue('50.000')
  await page.getByLabel('Número').fill('F-9002')
  await page.getByRole('button', { name: 'Guardar Factura' }).click()
  await page.waitForURL(/facturaciones$/)
  await expect(page.getByText('se escribió sin conexión')).toHaveCount(0)
  // The refused attempt must have left nothing behind, so the corrected invoice is the single
  // effect.
  expect(await control.effects()).toHaveLength(1)
})

test('a letter on a closed state opens its list, and an order is cancelled once its person says so', async ({
  page,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/finanzas/ordenes-compra/1')
  const state = page.getByLabel('Cambiar estado')
  await state.focus()
  const before = await state.inputValue()
  // On a closed native select a letter or an arrow may change the value at once. Here each must
  // merely open the list, and Escape closes it again, so the order keeps its state.
  for (const key of ['c', 'Escape', 'ArrowDown', 'Escape']) await page.keyboard.press(key)
  await expect(state).toHaveValue(before)
  // A locator is looked up on every use, so this one can be defined before the dialog exists and
  // serves for both questions.
  const question = page.getByRole('alertdialog')
  await state.selectOption('cancelada')
  await question.getByRole('button', { name: 'Volver' }).click()
  await expect(state).toHaveValue(before)
  // Choosing Volver must restore the shown state and also send nothing; the select alone would not
  // prove the second.
  expect(await control.effects()).toEqual([])
  await state.selectOption('cancelada')
  await question.getByRole('button', { name: 'Cancelar la orden' }).click()
  await expect(state).toHaveValue('cancelada')
})
