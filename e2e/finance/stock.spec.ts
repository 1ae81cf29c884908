/*
 * Follows goods through the warehouses: deliveries, exits, counts and purchase orders that arrive
 * in parts. Codes are typed the way a hand scanner does it, into whatever has the focus, so a test
 * clicks the code field before it scans. Several tests break the connection or lose an answer
 * midway and expect the entered lines to survive and to be stored once. The results are mostly
 * read where another person would look: in the stock table, on the stored record or in a reopened
 * form.
 */
import type { Page } from '@playwright/test'
import { sync } from '../offline/phone'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

/**
 * Exact, because a loose match would also accept longer labels that contain the word, such as
 * "Códigos sin producto".
 */
const codes = (page: Page) => page.getByLabel('Código', { exact: true })
/** As fast as a hand scanner, which ends with Enter. */
async function scan(page: Page, ...codes: string[]) {
  // Nothing is clicked between the codes, so this works just as long as the field keeps the focus
  // after Enter.
  for (const code of codes) {
    await page.keyboard.type(code)
    await page.keyboard.press('Enter')
  }
}
/**
 * Gives the rows of the stock table that contain the product's name.
 */
const stockOf = (page: Page, product: string) =>
  page.getByRole('table', { name: 'Stock' }).getByRole('row').filter({ hasText: product })

test('a delivery is scanned into a warehouse, put right, and stands in the stock with its value', async ({
  page,
  signIn,
}) => {
  await signIn('bodega')
  await page.goto('/inventario/movimientos/create?tipo=entrada')
  await page.getByLabel('Llega a').selectOption({ label: 'Camioneta Norte' })
  await codes(page).click()
  await scan(page, 'ROL-080', 'ROL-080', 'FUN-POS', 'ROL-080', 'XX-1')
  await expect(page.getByText('Producto con código "XX-1" no encontrado')).toBeVisible()
  await expect(page.getByRole('list', { name: 'Códigos sin producto' })).toHaveText(/XX-1/)
  // Lines are numbered from 1 in the labels.
  const amount = (line: number) => page.getByLabel(`Cantidad, línea ${line}`)
  await expect(amount(1)).toHaveValue('3')
  await page.getByLabel('Motivo').click()
  await scan(page, 'GUIA-4711')
  await amount(2).fill('-5')
  await page.getByRole('button', { name: 'Registrar Entrada' }).click()
  await expect(page.getByText('Línea 2: La cantidad debe ser mayor que 0.')).toBeVisible()
  await amount(2).fill('5')
  await page.getByRole('button', { name: 'Registrar Entrada' }).click()
  // The delivery is stored with 3 boxes and corrected to 10 afterwards. The stock must show the
  // corrected amount: 10 boxes for $119.000, which is $11.900 a box.
  await page.getByRole('link', { name: 'Corregir' }).click()
  await amount(1).fill('10')
  await page.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(page.getByText('Corrigió')).toBeVisible()

  await page.goto('/inventario/stock?almacen_id=4')
  await expect(stockOf(page, 'Rollo térmico 80 mm')).toContainText('10 caja')
  await expect(stockOf(page, 'Rollo térmico 80 mm')).toContainText('$119.000')
})

test('a delivery that turns out to be an exit is found again as one, at what the goods are worth there', async ({
  page,
  signIn,
}) => {
  await signIn('bodega')
  await page.goto('/inventario/movimientos/create?tipo=entrada')
  await codes(page).click()
  await scan(page, 'RTR-4G')
  await page.getByRole('combobox', { name: 'Producto 1' }).click()
  await page.getByRole('option', { name: /TOR-KIT/ }).click()
  // Choosing another product has to replace the cost as well, or the line would keep that of the
  // scanned one.
  await expect(page.getByLabel('Costo unitario, línea 1')).toHaveValue('500')
  // The type changes after the line was entered. The line must stay, now with the value the goods
  // have in the warehouse they leave.
  await page.getByLabel('Tipo').selectOption('Salida')
  await page.getByLabel('Sale de').selectOption({ label: 'Bodega Central' })
  const line = page.getByRole('region', { name: 'Productos' }).getByRole('listitem')
  await expect(line).toHaveText(/TOR-KIT - Juego de tornillos \(\d+\).*\$500/)

  // These are full page loads, so the draft comes from storage and not from the page's memory. It
  // is filed under the type it had last: the entry form starts empty although the draft began
  // there, and the exit form brings it back.
  await page.goto('/inventario/movimientos/create?tipo=entrada')
  await expect(page.getByRole('heading', { name: 'Nueva Entrada' })).toBeVisible()
  await expect(line).toHaveText(/Seleccionar producto/)
  await page.goto('/inventario/movimientos/create?tipo=salida')
  await expect(line).toHaveText(/TOR-KIT/)
})

test('an exit that is refused after it waited for the connection stands in its form again', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('bodega')
  await page.goto('/inventario/movimientos/create?tipo=salida')
  // This warehouse has none of the scanned product, which is what the refusal below rests on.
  await page.getByLabel('Sale de').selectOption({ label: 'Bodega Concepción' })
  await codes(page).click()
  await scan(page, 'ROL-080')
  await context.setOffline(true)
  const save = page.getByRole('button', { name: 'Registrar Salida' })
  await save.click()
  // Offline the exit is just kept on the device; whether there is enough stock is decided when it
  // is sent.
  await expect(page.getByText('Guardado en este dispositivo', { exact: false })).toBeVisible()
  await context.setOffline(false)

  // Nobody presses save again: the waiting exit goes out by itself when the connection returns.
  // Its form must still be there, so that changing the warehouse is enough to correct it.
  await expect(page.getByRole('alert').filter({ hasText: 'Hay 0 de Rollo térmico 80 mm' })).toBeVisible()
  await page.getByLabel('Sale de').selectOption({ label: 'Bodega Central' })
  await save.click()
  await expect(page.getByText(/Salida MOV-\d+ registrada/)).toBeVisible()
})

test('a count whose answer got lost is saved once, and changes the stock when somebody else applies it', async ({
  page,
  browser,
  signIn,
  control,
}) => {
  await signIn('bodega')
  await page.goto('/inventario/ajustes/create')
  await page.getByLabel('Almacén').selectOption({ label: 'Bodega Concepción' })
  await codes(page).click()
  await scan(page, 'ROL-SUP', 'ROL-SUP')
  await expect(page.getByLabel('Contado, línea 1')).toHaveValue('2')
  // Has to be in place before the first save. The server stores the count, but the page doesn't
  // hear of it and can't tell whether it went through.
  await loseAnswer(page, '**/inventario/ajustes')
  const save = page.getByRole('button', { name: 'Guardar Ajuste' })
  await save.click()
  await expect(page.getByText(/no quedará duplicado/)).toBeVisible()
  // The same count is sent again. The list of effects below must hold one adjustment, not two.
  await save.click()
  await expect(page.getByText('En Revisión', { exact: true })).toBeVisible()
  // Whoever counted is not offered to apply the count; that takes the other person signed in
  // below.
  await expect(page.getByRole('button', { name: 'Aplicar' })).toHaveCount(0)
  const saved = (await control.effects()).filter(({ path }) => path === '/inventario/ajustes')
  expect(saved).toHaveLength(1)

  // A context of its own keeps the second sign-in apart from the first.
  const other = await (await browser.newContext()).newPage()
  await signIn('admin', other)
  await other.goto(page.url())
  await other.getByRole('button', { name: 'Aplicar' }).click()
  await other.getByRole('alertdialog').getByRole('button', { name: 'Aplicar' }).click()
  await expect(other.getByText('Aplicó')).toBeVisible()
  // Two scans made a count of 2, and once applied the stock shows just that amount.
  await page.goto('/inventario/stock?almacen_id=2')
  await expect(stockOf(page, 'Rollo de doble copia')).toContainText('2 caja')
})

test('between shelves without reception a warehouse is counted by what the device knows', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('bodega')
  await page.goto('/inventario/ajustes/create')
  // Comes before the connection is cut, because the device can only count by amounts it has
  // fetched already.
  await sync(page)
  await context.setOffline(true)
  await page.getByLabel('Almacén').selectOption({ label: 'Bodega Concepción' })
  await expect(page.getByText('las últimas que este dispositivo conoce', { exact: false })).toBeVisible()
  await codes(page).click()
  await scan(page, 'ROL-SUP', 'ROL-SUP')
  await context.setOffline(false)
  // Back online the warning must go away by itself, without losing the lines that were scanned
  // meanwhile.
  await expect(page.getByText('las últimas que este dispositivo conoce', { exact: false })).toHaveCount(0)
  await page.getByRole('button', { name: 'Guardar Ajuste' }).click()
  await expect(page.getByText('En Revisión', { exact: true })).toBeVisible()
})

test('a new category and a unit with another name become those of the product on the spot', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/finanzas/productos/101/edit')
  await page.getByRole('button', { name: 'Nueva categoría' }).click()
  // Not tied to one dialog: the same locator finds the category dialog here and the one for units
  // later.
  const dialog = page.getByRole('dialog')
  // Sent empty on purpose, to see the message before a name is given.
  await dialog.getByRole('button', { name: 'Crear Categoría' }).click()
  await expect(page.getByText('El nombre de la categoría es obligatorio')).toBeVisible()
  await dialog.getByLabel('Nombre').fill('Térmicos')
  await dialog.getByRole('button', { name: 'Crear Categoría' }).click()
  await expect(dialog).toBeHidden()
  // The product's form has picked the new category without anybody choosing it there.
  await expect(page.getByRole('combobox', { name: 'Categoría' })).toHaveText(/Térmicos/)

  await page.getByRole('button', { name: 'Administrar Unidades de Medida' }).click()
  await dialog
    .getByRole('listitem')
    .filter({ hasText: '(caja)' })
    .getByRole('button', { name: 'Editar' })
    .click()
  await dialog.getByLabel('Abrev.').fill('cj')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog.getByText('(cj)')).toBeVisible()
  await page.keyboard.press('Escape')
  // The form refers to the unit by its abbreviation, so it has to follow the new one at once; the
  // old value would no longer exist.
  await expect(page.getByLabel('Unidad de medida')).toHaveValue('cj')
  await page.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(page.getByText('Producto actualizado exitosamente.')).toBeVisible()
  // Loads the page afresh to show that the abbreviation was stored with the product and not just
  // shown.
  await page.goto('/finanzas/productos/101/edit')
  await expect(page.getByLabel('Unidad de medida')).toHaveValue('cj')
})

test('an order comes into stock in parts: what is scanned counts from nothing, and the rest is offered again', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/finanzas/ordenes-compra')
  const order = page.getByRole('row').filter({ hasText: 'Repuestos de terminales' }).first()
  await order.getByRole('link', { name: /OC-/ }).first().click()
  await page.waitForURL(/ordenes-compra\/\d+/)
  // Kept because the test leaves the order for the stock form and has to come back to it.
  const address = page.url()
  await page.getByLabel('Cambiar estado').selectOption('recibida')
  await page.getByRole('link', { name: 'Ingresar al stock' }).click()
  // Both are looked up anew on each use, so they serve for the first delivery and for the second.
  const [line, amount] = [page.locator('[data-line="1"]'), page.getByLabel('Cantidad, línea 1')]
  await expect(line).toContainText('pedidas')
  // Read from the page, so the test doesn't depend on the ordered amount. If "5 pedidas" stands
  // there, two scanned pieces leave "Faltan 3".
  const ordered = Number(/(\d+) pedidas/.exec(await line.innerText())![1])
  await page.getByLabel('Llega a').selectOption({ label: 'Bodega Central' })
  await codes(page).click()
  await scan(page, 'LEC-BAN', 'LEC-BAN')
  // Two scans make 2, not the ordered amount plus 2: what was ordered is shown beside the field
  // but is not taken as arrived.
  await expect(amount).toHaveValue('2')
  await page.getByRole('button', { name: 'Registrar Entrada' }).click()
  await expect(page.getByText(/Entrada MOV-\d+ registrada/)).toBeVisible()

  await page.goto(address)
  await page.getByRole('link', { name: 'Ingresar lo que falta' }).click()
  await expect(line).toContainText(`Faltan ${ordered - 2}`)
  // Fills in what is still missing, not the whole order again.
  await page.getByRole('button', { name: 'Llegó todo' }).click()
  await expect(amount).toHaveValue(String(ordered - 2))
})
