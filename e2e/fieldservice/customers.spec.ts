/*
 * Runs three office tasks against the server: turning a merchant into a service site with a portal
 * user, editing prices by zone, and moving equipment between warehouses. The tests concentrate on
 * entries at risk, such as a draft across a reload, a cell open while another is being saved, or a
 * list in which one item has gone stale. Other actors come in through a second browser page or
 * through direct requests.
 */
import { expect, test } from '../support/test'

const AT = '/fieldservice/2'
const PORTAL = '/portal-fieldservice'

test('a merchant becomes a site, and its manager signs in with the password that was shown once', async ({
  page,
  signIn,
  browser,
  baseURL,
}) => {
  await signIn('coordinador')
  // Several boxes can match this name, so the first is taken. The locator is looked up anew at
  // each use and still works after the reload.
  const name = page.getByRole('textbox', { name: 'Nombre' }).first()
  await page.goto(`${AT}/puntos-servicio/create?from_comercio=C-3003`)
  await expect(page.getByLabel('Código de referencia')).toHaveValue('C-3003')
  await expect(page.getByText('Contacto 1', { exact: true })).toBeVisible()
  await name.fill('Local de prueba')
  // What was corrected stays after a reload, and isn't imported again.
  await page.waitForTimeout(500)
  await page.reload()
  await expect(name).toHaveValue('Local de prueba')
  await page.getByRole('button', { name: 'Crear Punto de Servicio' }).click()

  await page.getByRole('tab', { name: 'Horarios' }).click()
  // Monday opens at 09:00, as the portal shows at the end, so closing at 08:00 is out of order.
  await page.getByLabel('Lunes: cierra').fill('08:00')
  // The unsaved time has to outlast the change of tabs: if it were reset, the save would not meet
  // the error expected below.
  await page.getByRole('tab', { name: 'Notas' }).click()
  await page.getByRole('tab', { name: 'Horarios' }).click()
  await page.getByRole('button', { name: 'Guardar Horarios' }).click()
  await expect(page.getByText('Cierra antes de abrir.')).toBeVisible()
  await page.getByLabel('Lunes: cierra').fill('17:30')
  await page.getByRole('button', { name: 'Guardar Horarios' }).click()
  await expect(page.getByText('Horarios guardados')).toBeVisible()

  await page.getByRole('tab', { name: 'Portal' }).click()
  await page.getByRole('button', { name: 'Usuario', exact: true }).click()
  const form = page.getByRole('dialog')
  await form.getByLabel('Nombre').fill('Rosa')
  await form.getByLabel('Email').fill('rosa@local.test')
  await form.getByRole('combobox', { name: 'Rol' }).click()
  await page.getByRole('option', { name: 'Gerente' }).click()
  await form.getByRole('button', { name: 'Crear Usuario' }).click()
  const shown = page.getByRole('alertdialog', { name: 'Contraseña temporal de Rosa' })
  // Read while the dialog is open, because the page doesn't show the password again and the login
  // further down needs it.
  const password = await shown.locator('.select-all').innerText()
  await shown.getByRole('button', { name: 'Listo, la entregué' }).click()
  // Leaving and coming back would reveal a password kept in the page's history state or in a
  // cache.
  await page.goto(`${AT}/clientes`)
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Local de prueba' })).toBeVisible()
  await expect(page.getByText(password)).toHaveCount(0)

  // A context of its own holds no staff session, so Rosa gets in by her password alone.
  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 844 }, locale: 'es-CL' })
  await phone.goto(`${PORTAL}/login`)
  await phone.getByLabel('Correo Electrónico').fill('rosa@local.test')
  await phone.getByLabel('Contraseña').fill(password)
  await phone.getByRole('button', { name: 'Iniciar Sesión' }).click()
  await expect(phone.getByRole('heading', { name: 'Últimos tickets' })).toBeVisible()
  await phone.goto(`${PORTAL}/mi-local`)
  await phone.getByRole('tab', { name: 'Horarios' }).click()
  await expect(phone.getByText('09:00 – 17:30')).toBeVisible()
})

test('a price saved late closes no other cell, and a free zone stays free', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto(`${AT}/tarifas/tipo/1`)
  await page.getByRole('button', { name: /^Tarapacá/ }).click()
  await page.getByRole('button', { name: 'Editar la zona Cercana' }).click()
  // A free zone must show 0 and not an empty field, since saving the technician's pay sends the
  // cell with this price in it.
  await expect(page.getByLabel('Precio Cliente')).toHaveValue('0')
  await page.getByLabel('Pago Técnico').fill('9.500')
  // The delay of 1.5 seconds leaves time to open the second cell while the first is still being
  // saved.
  await control.fault({ method: 'POST', path: `${AT}/tarifas/precios`, delay: 1500 })
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await page.getByRole('button', { name: 'Editar la zona Lejana' }).click()
  await page.getByLabel('Precio Cliente').fill('41.000')
  // The new amount appears once the late answer has arrived. Only then does the check of the
  // second cell mean something: it must still be open and hold 41.000.
  await expect(page.getByText('$9.500')).toBeVisible()
  await expect(page.getByText('$0', { exact: true })).toBeVisible()
  await expect(page.getByLabel('Precio Cliente')).toHaveValue('41.000')
  await page.getByLabel('Precio Cliente').fill('-1')
  await page.getByLabel('Precio Cliente').press('Enter')
  await expect(page.getByRole('alert').filter({ hasText: 'precio' })).toBeVisible()
  await page.getByLabel('Precio Cliente').press('Escape')
  // Closing by keyboard returns the focus to the button that opened the cell, so keyboard users
  // keep their place.
  await expect(page.getByRole('button', { name: 'Editar la zona Lejana' })).toBeFocused()
})

test('equipment that a colleague has moved is refused at its row, and the rest stays entered', async ({
  page,
  signIn,
}) => {
  await signIn('bodega')
  await page.goto(`${AT}/inventario/equipos?ubicacion_id=1&estado=disponible`)
  // The codes come from what is available at location 1, so the test isn't tied to particular
  // seeded pieces. It needs at least two of them.
  const codes = await page
    .getByRole('row')
    .getByText(/^\s*INV-/)
    .allInnerTexts()
  const [first, second] = codes.map(code => code.trim()) as [string, string]
  await page.goto(`${AT}/inventario/movimientos/create`)
  await page.getByLabel('Tipo').selectOption('Transferencia')
  await page.getByLabel('Origen').selectOption('Bodega Central Santiago')
  await page.getByLabel('Destino').selectOption('Bodega Sur')
  const scan = async (code: string) => {
    await page.getByLabel('Código o serie').fill(code)
    await page.getByLabel('Código o serie').press('Enter')
  }
  // The first code is scanned twice on purpose: three scans must leave two items.
  for (const code of [first, second, first]) await scan(code)
  const list = page.getByRole('region', { name: 'Equipos' })
  await expect(list.getByRole('listitem')).toHaveCount(2)

  // The form works with codes while the movement's request needs the id, which this search
  // supplies.
  const [piece] = await (await page.request.get(`${AT}/inventario/equipos/buscar?codigo=${first}`)).json()
  // The cookie's value is URL-encoded and has to be decoded before it goes into the header.
  const token = (await page.context().cookies()).find(({ name }) => name === 'XSRF-TOKEN')!.value
  // Plays the colleague: the first piece leaves location 1 while the open form still lists it
  // there. The request shares the page's cookies and so its session.
  await page.request.post(`${AT}/inventario/movimientos`, {
    headers: { 'X-XSRF-TOKEN': decodeURIComponent(token), Accept: 'application/json' },
    data: { tipo: 'egreso', origen_id: 1, items: [{ equipo_id: piece.id, ubicacion_id: 1 }] },
  })
  await page.getByRole('button', { name: 'Registrar Movimiento' }).click()
  // The refusal belongs to one row. Once that row is removed, the second piece goes through
  // without being scanned again.
  await expect(list.getByRole('alert')).toHaveText('Ahora no está en ninguna ubicación.')
  await page.getByRole('button', { name: `Quitar ${first}` }).click()
  await page.getByRole('button', { name: 'Registrar Movimiento' }).click()
  await expect(page.getByText('Completado', { exact: true })).toBeVisible()
  await expect(page.getByRole('link', { name: second })).toBeVisible()
})
