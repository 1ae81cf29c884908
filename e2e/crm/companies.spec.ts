/*
 * Tests the company screens where several sources of change meet: a connection that comes and
 * goes, a customer filling in a form by link, and a colleague editing the same record. Work done
 * offline is checked in three places, namely the page, the queue in the browser's storage and the
 * effects recorded on the server. Separate contexts play the customer and the colleague, so their
 * changes reach the first page only by way of the server.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

/** What the browser keeps under a key, whoever owns it. */
const kept = (page: Page, key: string) =>
  page.evaluate(key => {
    // The stored name is the key, a space and something more. Comparing with the space keeps out
    // longer keys that merely begin alike.
    const own = Object.keys(localStorage).find(name => name.startsWith(`${key} `))
    // The content is wrapped in an object with `value`. Null means that nothing is stored under
    // the key.
    return own ? JSON.parse(localStorage.getItem(own)!).value : null
  }, key)

test('a company saved without a connection arrives once, with its logo', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/crm/empresas/create')
  const name = page.getByRole('textbox', { name: 'Nombre', exact: true })
  await name.fill('Viñedos Quebrada Honda')
  await page.locator('input[type=file]').setInputFiles({
    name: 'logo.png',
    mimeType: 'image/png',
    buffer: Buffer.from(
      'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
      'base64',
    ),
  })
  const logo = page.getByRole('img', { name: 'Logo de Viñedos Quebrada Honda' })
  await expect(logo).toBeVisible()
  // Before anything is saved, both the text and the chosen file have to survive a reload.
  await page.reload()
  await expect(name).toHaveValue('Viñedos Quebrada Honda')
  await expect(logo).toBeVisible()

  const alerts: string[] = []
  // Collects the messages and accepts at once, as an open dialog would hold up the page.
  page.on('dialog', dialog => {
    alerts.push(dialog.message())
    void dialog.accept()
  })
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Guardar sin conexión' }).click()
  // The form is emptied and its button disabled, so the same company can't be queued a second
  // time.
  await expect(name).toHaveValue('')
  expect(alerts).toEqual(['La empresa se guardará cuando vuelvas a estar en línea'])
  await expect(page.getByRole('button', { name: 'Guardar sin conexión' })).toBeDisabled()
  // The list has to have exactly one entry, since the comparison includes its length.
  expect(await kept(page, 'crm_empresas_offline_queue')).toMatchObject([
    { type: 'create', data: { nombre_empresa: 'Viñedos Quebrada Honda' } },
  ])
  expect(await control.effects()).toEqual([])

  await context.setOffline(false)
  // Polled because the queue is sent by itself some time after the connection returns. One entry
  // means that the company was created once.
  await expect.poll(control.effects).toMatchObject([{ method: 'POST', path: '/crm/empresas' }])
  await expect.poll(() => kept(page, 'crm_empresas_offline_queue')).toBeNull()
  await page.goto('/crm/empresas')
  const row = page.getByRole('row', { name: /Viñedos Quebrada Honda/ })
  await expect(row).toHaveCount(1)
  // The path shows that the picture is served from the server's storage and no longer from the
  // browser's draft.
  await expect(row.locator('img')).toHaveAttribute('src', /^\/storage\/crm\//)
})

test('a customer completes its data through the link, which works once', async ({
  page,
  browser,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/crm/empresas/5')
  await page.getByRole('button', { name: 'Pedir datos al cliente' }).click()
  await page.getByRole('button', { name: 'Crear enlace' }).click()
  const link = await page.getByText(/\/formulario-empresa\//).textContent()

  // Listening has to begin before the customer sends the form, because the page is not reloaded
  // and has to show the new data by itself.
  await listens(page)
  // A context without any session: the link alone has to be enough for the customer.
  const customer = await browser.newPage()
  await customer.goto(link!)
  await customer.getByLabel('Giro').fill('Carga refrigerada')
  await customer.getByLabel('Sitio web').fill('javascript:alert(1)')
  await customer.getByRole('button', { name: 'Enviar Datos' }).click()
  await expect(customer.getByText('Recibimos los datos de tu empresa.')).toBeVisible()
  await expect(page.getByText('Carga refrigerada')).toBeVisible()
  await customer.goto(link!)
  await expect(customer.getByText('Formulario Ya Utilizado')).toBeVisible()
  await customer.close()

  // What the customer wrote is shown as it stands, but as plain text and not as a link.
  await expect(page.getByText('javascript:alert(1)')).toBeVisible()
  await expect(page.getByRole('link', { name: 'javascript:alert(1)' })).toHaveCount(0)
})

test('an open form and one that waited offline take back nothing that others changed meanwhile', async ({
  page,
  context,
  browser,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/crm/empresas/5')
  await page.getByRole('button', { name: 'Pedir datos al cliente' }).click()
  await page.getByRole('button', { name: 'Crear enlace' }).click()
  const link = await page.getByText(/\/formulario-empresa\//).textContent()
  await page.goto('/crm/empresas/5/edit')
  const field = (name: string) => page.getByRole('textbox', { name, exact: true })
  // Changed but not saved. The customer now changes this same field and also 'Giro', which the
  // open form has left alone.
  await field('Teléfono').fill('+56 9 1111 1111')

  const customer = await browser.newPage()
  await customer.goto(link!)
  await customer.getByLabel('Giro').fill('Carga refrigerada')
  await customer.getByLabel('Teléfono').fill('+56 2 2777 0000')
  await customer.getByRole('button', { name: 'Enviar Datos' }).click()
  await expect(customer.getByText('Recibimos los datos de tu empresa.')).toBeVisible()
  await customer.close()

  const save = page.getByRole('button', { name: 'Guardar Cambios' })
  // The first save stops at the conflict. 'Giro', untouched here, takes over the customer's value;
  // 'Teléfono' keeps what the agent typed and names the other value.
  await save.click()
  await expect(page.getByText(/lo cambió a «\+56 2 2777 0000»/)).toBeVisible()
  await expect(field('Giro')).toHaveValue('Carga refrigerada')
  await expect(field('Teléfono')).toHaveValue('+56 9 1111 1111')
  // Saving again after the warning confirms the agent's number.
  await save.click()
  await expect(page).toHaveURL(/\/crm\/empresas$/)

  await page.goto('/crm/empresas/5/edit')
  await expect(field('Giro')).toHaveValue('Carga refrigerada')
  await expect(field('Teléfono')).toHaveValue('+56 9 1111 1111')
  page.on('dialog', dialog => dialog.accept())
  await context.setOffline(true)
  // Only 'Comuna' is changed, yet the form still holds 'Carga refrigerada' as 'Giro' while it
  // waits offline.
  await field('Comuna').fill('Quilicura')
  await page.getByRole('button', { name: 'Guardar sin conexión' }).click()
  const colleague = await browser.newPage()
  await signIn('admin', colleague)
  await colleague.goto('/crm/empresas/5/edit')
  await colleague.getByRole('textbox', { name: 'Giro', exact: true }).fill('Bodegaje')
  await colleague.getByRole('button', { name: 'Guardar Cambios' }).click()
  await expect(colleague).toHaveURL(/\/crm\/empresas$/)
  await context.setOffline(false)
  await expect(async () => {
    await colleague.goto('/crm/empresas/5/edit')
    const comuna = colleague.getByRole('textbox', { name: 'Comuna', exact: true })
    // The short timeout lets the surrounding loop load the page again soon: an open form would not
    // show a value that arrives on the server later.
    await expect(comuna).toHaveValue('Quilicura', { timeout: 500 })
  }).toPass()
  // The whole form, sent as it was, would have brought 'Carga refrigerada' back; the colleague's
  // later value has to stay.
  await expect(colleague.getByRole('textbox', { name: 'Giro', exact: true })).toHaveValue('Bodegaje')
  await colleague.close()
})

test('without a connection the last companies stay to be searched, and none is deleted', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/crm/empresas?sort_by=nombre_empresa&sort_direction=asc&page=2')
  const rows = page.getByRole('table', { name: 'Empresas' }).locator('tbody tr')
  await expect(rows).toHaveCount(15)
  // Nothing asks for the first page again.
  await page.waitForTimeout(700)
  expect(page.url()).toContain('page=2')

  await context.setOffline(true)
  await expect(page.getByText(/Sin conexión. Estas son las empresas/)).toBeVisible()
  // Taken from the fourth row of the page on screen, so the name is surely among the companies
  // kept for offline use.
  const name = await rows.nth(3).getByRole('link').locator('.font-medium').innerText()
  await page.getByPlaceholder('Buscar por nombre o RUT...').fill(name)
  await expect(rows).toHaveCount(1)
  // Waits from before the clicks, so that the dialog can't be missed.
  const told = page.waitForEvent('dialog')
  const press = page.getByRole('button', { name: 'Acciones' }).click()
  await press
  // Not awaited here: the click can't finish while the dialog is open, and the dialog is accepted
  // only further down.
  const remove = page.getByRole('menuitem', { name: 'Eliminar' }).click()
  const dialog = await told
  expect(dialog.message()).toContain('No se puede eliminar en modo offline.')
  await dialog.accept()
  await remove
  await context.setOffline(false)
  // The search typed offline is carried into the address once the server can be asked again.
  await expect(page).toHaveURL(url => url.searchParams.get('search') === name)
  expect(await control.effects()).toEqual([])
})
