/*
 * Drives the accounting pages in a browser as `contador`: linking a bank account, booking its
 * movements and taking them back, transfers, entries written by hand, closed months and a number
 * field. The tests judge by what the page shows after each step. Some of them lose a request
 * through `control.fault` or cut the connection with `setOffline`, then check that the page
 * recovers without doing the work twice. `bookFirstMovement` is the common start of the tests that
 * need a movement's row before and after booking.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'
import { stepBack } from '../support/wayBack'

/** Opens the form that books the first open movement, whose row stays the same one. */
async function bookFirstMovement(page: Page) {
  await page.goto('/contabilidad/bancos/conciliacion')
  const rows = page.getByRole('table', { name: 'Movimientos' }).getByRole('row')
  // `evaluateAll` doesn't wait for anything, so a row below the heading has to be there first.
  await rows.nth(1).waitFor()
  // The position is looked up once and kept. A locator that filtered by 'Pendiente' would move on
  // to the next open movement as soon as this one is booked. The heading counts in both places, so
  // the index fits `nth`. Without an open movement it would be -1, which `nth` takes as the last
  // row.
  const open = await rows.evaluateAll(all => all.findIndex(row => row.textContent?.includes('Pendiente')))
  await rows.nth(open).getByRole('button', { name: 'Generar asiento' }).click()
  return rows.nth(open)
}

test('an account is linked, its movements arrive, and one of them reaches the income statement', async ({
  page,
  signIn,
}) => {
  await signIn('contador')
  await page.goto('/contabilidad/bancos/conectar')
  await page.getByRole('button', { name: /Banco Austral/ }).click()
  // The same form is sent three times: empty, with a wrong password and with the right one. The
  // user is typed only once, so the form has to keep it after a refusal.
  await page.getByRole('button', { name: 'Conectar' }).click()
  await expect(page.getByText('Completa usuario y contraseña')).toBeVisible()
  await page.getByLabel('Usuario del banco').fill('ana')
  await page.getByLabel('Contraseña del banco').fill('otra')
  await page.getByRole('button', { name: 'Conectar' }).click()
  await expect(page.getByText('Usuario o contraseña incorrectos.')).toBeVisible()
  await page.getByLabel('Contraseña del banco').fill('banco-demo')
  await page.getByRole('button', { name: 'Conectar' }).click()
  // The bank asks two questions, one after the other, and the same button answers both. Filling
  // the second field waits until that question is shown.
  await page.getByLabel(/código que llegó/).fill('123456')
  await page.getByRole('button', { name: 'Verificar' }).click()
  await page.getByLabel(/Cómo se llama/).fill('velora')
  await page.getByRole('button', { name: 'Verificar' }).click()
  const savings = page.getByRole('listitem').filter({ hasText: 'Cuenta de Ahorro' })
  await savings.getByRole('button', { name: 'Vincular' }).click()
  await expect(page.getByText('Cuenta bancaria vinculada.')).toBeVisible()

  await page.goto('/contabilidad/bancos/1')
  await page.getByLabel('Usuario del banco').fill('ana')
  await page.getByLabel('Contraseña del banco').fill('banco-demo')
  await page.getByRole('button', { name: 'Entrar al banco' }).click()
  await page.getByRole('button', { name: 'Sincronizar' }).click()
  await expect(page.getByText(/movimientos nuevos/)).toBeVisible()
  const table = page.getByRole('table', { name: 'Movimientos' })
  // `nth` counts from 0, so this asks for at least four rows, the heading among them.
  await expect(table.getByRole('row').nth(3)).toBeVisible()

  await page.getByRole('link', { name: 'Conciliar' }).click()
  // '-$' picks a movement that takes money out, which suits the expense account chosen below. The
  // locator is evaluated anew at each use and would find another row once this one is no longer
  // pending, so the checks after booking look at the dialog and the page.
  const row = table.getByRole('row').filter({ hasText: 'Pendiente' }).filter({ hasText: '-$' }).first()
  await row.getByRole('button', { name: 'Generar asiento' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Se carga a').click()
  await page.getByRole('option', { name: /Gastos Generales/ }).click()
  await dialog.getByLabel('Descripción').fill('Compra de prueba')
  await dialog.getByRole('button', { name: 'Generar' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText(/Asiento .* generado/)).toBeVisible()

  // The words typed in the dialog lead back to the entry. It is already published, though nobody
  // pressed 'Publicar'.
  await page.goto('/contabilidad/asientos?search=compra+de+prueba')
  await expect(page.getByRole('table', { name: 'Asientos' }).getByText('Publicado')).toBeVisible()
  await page.goto('/contabilidad/reportes/balance-general')
  await expect(page.getByText('✓ Cuadra')).toBeVisible()
})

test('a transfer whose answer got lost goes out once, also when it is sent again', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('contador')
  await page.goto('/contabilidad/transferencias/create')
  // The bank of this account asks no further questions, but its savings account holds nothing.
  await page.getByRole('button', { name: /Ahorro/ }).click()
  await page.getByLabel('Usuario del banco').fill('ana')
  await page.getByLabel('Contraseña del banco').fill('banco-demo')
  await page.getByRole('button', { name: 'Conectar' }).click()
  // Index 1 is the second option of the list.
  await page.getByLabel('Destino').selectOption({ index: 1 })
  await page.getByLabel('Concepto').fill('Arriendo')
  const send = page.getByRole('button', { name: 'Enviar al banco' })
  // The dots don't stand between groups of three digits, so the amount can't be read for certain
  // and nothing may be sent. With 1.500.000 the page repeats the amount it understood before the
  // button is pressed.
  await page.getByLabel('Monto').fill('1.50.000')
  await expect(send).toBeDisabled()
  await page.getByLabel('Monto').fill('1.500.000')
  await expect(page.getByText('Se enviará $1.500.000 CLP')).toBeVisible()
  await send.click()
  await expect(page.getByText('El saldo de la cuenta no alcanza.')).toBeVisible()

  // The fault must be set before the click that it is to hit. The page can't know what became of
  // the transfer, so it points to the list and keeps the form as it was. The next click sends the
  // same form without retyping and gets the bank's answer again.
  await control.fault({ method: 'POST', path: '/contabilidad/transferencias', drop: true })
  await send.click()
  await expect(page.getByText(/mira la lista de transferencias/)).toBeVisible()
  await expect(page.getByLabel('Concepto')).toHaveValue('Arriendo')
  await send.click()
  await expect(page.getByText('El saldo de la cuenta no alcanza.')).toBeVisible()
})

test('an entry is written line by line, and says at once by how much it is out of balance', async ({
  page,
  signIn,
}) => {
  await signIn('contador')
  await page.goto('/contabilidad/asientos/create')
  await page.getByLabel('Diario').selectOption({ label: 'GEN - Diario General' })
  await page.getByLabel('Descripción').fill('Ajuste de caja')
  // `account` becomes a regular expression, so a name with characters such as parentheses would
  // need escaping.
  const line = async (number: number, account: string, side: string, amount: string) => {
    await page.getByLabel(`Cuenta, línea ${number}`).click()
    await page.getByRole('option', { name: new RegExp(account) }).click()
    await page.getByLabel(`${side}, línea ${number}`).fill(amount)
  }
  await line(1, 'Caja General', 'Debe', '25.000')
  await line(2, 'Gastos Generales', 'Haber', '20.000')
  // 25.000 in Debe less 20.000 in Haber leaves 5.000. Without `exact` the text would also be found
  // inside '25.000,00'.
  await expect(page.getByText('5.000,00', { exact: true })).toBeVisible()
  await page.getByLabel('Haber, línea 2').fill('25.000')
  await page.getByRole('button', { name: 'Crear Borrador' }).click()
  await page.getByRole('button', { name: 'Publicar' }).click()
  // The button in the dialog has the same name as the one that opened it, so the search is limited
  // to the dialog, whichever of the two roles it has.
  await page
    .getByRole('alertdialog')
    .or(page.getByRole('dialog'))
    .getByRole('button', { name: 'Publicar' })
    .click()
  await expect(page.getByText(/Asiento .* publicado/)).toBeVisible()
})

test('a bank whose accounts don’t come is asked again, and the way back leads to the choice of a bank', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('contador')
  await page.goto('/contabilidad/bancos/conectar')
  await page.getByRole('button', { name: /Banco Austral/ }).click()
  await page.getByLabel('Usuario del banco').waitFor()
  // The form of the first bank must be on the screen before stepping back, or there would be no
  // step to undo yet.
  await stepBack(page)
  await page.getByRole('button', { name: /Banco Cordillera/ }).click()
  await page.getByLabel('Usuario del banco').fill('ana')
  await page.getByLabel('Contraseña del banco').fill('banco-demo')
  // Only the request for the accounts fails. The button pressed afterwards repeats it, and the
  // credentials aren't typed again.
  await control.fault({ method: 'POST', path: '/contabilidad/bancos/cuentas', drop: true })
  await page.getByRole('button', { name: 'Conectar' }).click()
  await expect(page.getByText('Error al obtener cuentas bancarias')).toBeVisible()
  await page.getByRole('button', { name: 'Pedir las cuentas de nuevo' }).click()
  await expect(page.getByRole('listitem').filter({ hasText: 'Cuenta Corriente' })).toBeVisible()
})

test('taking back a movement annuls the entry that was made for it, after asking', async ({
  page,
  signIn,
}) => {
  await signIn('contador')
  const row = await bookFirstMovement(page)
  await page.getByRole('dialog').getByRole('button', { name: 'Generar' }).click()
  const entry = row.getByRole('link', { name: /^BCO-/ })
  // The address is read while the row still links to the entry, because the row goes back to
  // 'Pendiente' below.
  const address = await entry.getAttribute('href')
  await row.getByRole('button', { name: 'Desconciliar' }).click()
  // The row's button and the one that confirms share a name. The last in the document is the one
  // that confirms.
  await page.getByRole('button', { name: 'Desconciliar' }).last().click()
  await expect(row.getByText('Pendiente')).toBeVisible()
  await page.goto(address!)
  await expect(page.getByText('Anulado: Movimiento desconciliado')).toBeVisible()
})

test('what the bank tells after its month was closed is booked on a day of an open one', async ({
  page,
  signIn,
}) => {
  await signIn('contador')
  const now = new Date()
  // Day 0 of a month is the last day of the month before: on 15 March 2025 `closed` is 2025-02-28,
  // and in January it falls in December of the year before. The Swedish locale writes
  // year-month-day in local time, where `toISOString` would turn to UTC and could land on another
  // day.
  const [closed, today] = [new Date(now.getFullYear(), now.getMonth(), 0), now].map(day =>
    day.toLocaleDateString('sv'),
  ) as [string, string]
  await page.goto(`/contabilidad/periodos?search=${closed.slice(0, 7)}`)
  await page
    .getByRole('link', { name: /20\d\d/ })
    .first()
    .click()
  await page.getByRole('button', { name: 'Cerrar', exact: true }).click()
  await page.getByRole('button', { name: 'Cerrar Período' }).click()
  await expect(page.getByText(/Período .* cerrado/)).toBeVisible()

  // The filter leaves pending movements up to the last closed day, so the first button can't
  // belong to one of the current month.
  await page.goto(`/contabilidad/bancos/conciliacion?estado_conciliacion=pendiente&fecha_hasta=${closed}`)
  await page.getByRole('button', { name: 'Generar asiento' }).first().click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Generar' }).click()
  // The refusal leaves the dialog open, so that another date can be given in the same form.
  await expect(dialog.getByText(/El período .* está cerrado/)).toBeVisible()
  await dialog.getByLabel('Fecha del asiento').fill(today)
  await dialog.getByRole('button', { name: 'Generar' }).click()
  await expect(page.getByText(/Asiento BCO-\d+ generado/)).toBeVisible()
})

test('without a connection a movement is settled once: its row says that it waits', async ({
  page,
  signIn,
  context,
}) => {
  await signIn('contador')
  const row = await bookFirstMovement(page)
  const generate = page.getByRole('dialog').getByRole('button', { name: 'Generar' })
  // The dialog is complete before the connection goes, so the cut falls between opening it and
  // pressing the button.
  await generate.waitFor()
  await context.setOffline(true)
  await generate.click()
  await expect(row.getByText('Por enviar')).toBeVisible()
  // A row that waits to be sent offers no button, so the movement can't be booked a second time.
  // Once the connection is back, the row settles without another press.
  await expect(row.getByRole('button')).toHaveCount(0)
  await context.setOffline(false)
  await expect(row.getByText('Conciliado')).toBeVisible()
  await expect(row.getByRole('button', { name: 'Desconciliar' })).toBeVisible()
})

test('a whole number is read as it is typed, and never becomes another one', async ({ page, signIn }) => {
  await signIn('contador')
  await page.goto('/contabilidad/diarios/1/edit')
  const next = page.getByLabel('Siguiente Número')
  // The dot in 1.200 separates thousands and goes away, while 3.7 loses its decimals. 0 is raised
  // to 1, but -5 stays as typed.
  for (const [typed, held] of [
    ['1.200', '1200'],
    ['3.7', '3'],
    ['0', '1'],
    ['-5', '-5'],
  ] as const) {
    await next.click()
    // Keys go in one by one, unlike with `fill`, so the field has to cope with each unfinished
    // number on the way.
    await next.pressSequentially(typed)
    await next.blur()
    await expect(next).toHaveValue(held)
  }
  // The field still holds -5 from the last round: it is left for the user to see, but the form's
  // own check refuses it.
  expect(await next.evaluate((field: HTMLInputElement) => field.checkValidity())).toBe(false)
})
