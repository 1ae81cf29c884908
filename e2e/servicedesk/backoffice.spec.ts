/*
 * Walks through the back office of the service desk: a provider's pickup and its way through the
 * warehouse, prices and billing figures, the search by serial and the calendar. The tests use
 * control to refuse or delay chosen requests, then check that typed text, photos and figures on
 * the screen stay right. Some read back what the server was sent, others switch region, user or
 * tab and come back to see what was kept. Amounts are typed and shown with a dot for thousands and
 * a comma for decimals.
 */
import type { Page } from '@playwright/test'
import { sync } from '../offline/phone'
import { expect, test } from '../support/test'

/**
 * Handed to the file chooser from memory, so no image has to lie on the disk.
 */
const PHOTO = {
  name: 'equipo.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

test('a provider ends a visit, the warehouse books its terminal in and sends it back', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('proveedor')
  await page.goto('/qpl/proveedor/tickets/20000')
  await page.getByRole('radio').nth(1).check()
  await page.getByRole('button', { name: 'Confirmar horario' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirmar' }).click()
  await page.getByRole('button', { name: 'Confirmar retiro' }).click()

  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Número de serie del equipo').fill('QX20000')
  // The chooser opens during the click, so the wait for it has to be there beforehand.
  const chooser = page.waitForEvent('filechooser')
  await dialog.getByRole('button', { name: /Agregar/ }).click()
  await (await chooser).setFiles(PHOTO)
  await expect(dialog.getByRole('img')).toHaveCount(1)

  // What the server refuses stays in the form, the photo too.
  await control.fault({
    method: 'POST',
    path: '/qpl/proveedor/tickets/20000/confirmar-retiro',
    status: 500,
    times: 1,
  })
  // Looked up inside the dialog, because the button that opened it on the page bears the same
  // name.
  const send = dialog.getByRole('button', { name: 'Confirmar retiro' })
  await send.click()
  await expect(page.getByText('Error al confirmar el cierre. Intente nuevamente.')).toBeVisible()
  await expect(dialog.getByRole('img')).toHaveCount(1)
  // The fault was good for one request, so the same form, sent again untouched, now goes through.
  await send.click()
  await expect(page.getByText('Retiro de equipo confirmado exitosamente')).toBeVisible()
  await expect(dialog).toBeHidden()

  // What this page still asks for would bring its session back.
  await page.goto('about:blank')
  await page.context().clearCookies()
  await signIn('bodega')
  await page.goto('/qpl/inventario')
  const scanner = page.getByLabel('Serie recibida')
  const log = page.getByRole('log')
  // Every scan is answered 400 ms late, so the next serial is typed while earlier ones are still
  // waiting.
  await control.fault({ method: 'POST', path: '/qpl/inventario/scan-retirar', delay: 400 })
  // A hand scanner doesn't wait for answers.
  for (const serial of ['qx20000', 'NADA1', 'NADA2', 'qx20000']) {
    await scanner.pressSequentially(serial)
    await scanner.press('Enter')
  }
  // The newest line stands first, so read it from the bottom: the terminal is received, two
  // serials are unknown, and the fourth scan finds the terminal already in. The answers keep the
  // order of the scans, and a serial typed in small letters is found in capitals.
  await expect(log.getByRole('listitem')).toHaveText([
    /QX20000.*ya está en bodega/,
    /NADA2.*no está en el inventario/,
    /NADA1.*no está en el inventario/,
    /QX20000.*recibida en bodega/,
  ])

  await page.getByPlaceholder('Serie, comercio, ticket o guía...').fill('QX20000')
  const row = page.getByRole('row', { name: /QX20000/ })
  // The heading and one match.
  await expect(page.getByRole('row')).toHaveCount(2)
  await row.getByRole('button', { name: 'Acciones' }).click()
  await page.getByRole('menuitem', { name: 'Devuelta' }).click()
  // The locator from the provider's form serves again; it now finds the dialog for the return.
  await dialog.getByLabel('Número de guía de despacho').fill('GD-900')
  await dialog.getByRole('button', { name: 'Devolver' }).click()
  await expect(row.getByText('Devuelta')).toBeVisible()
  await row.getByRole('link', { name: 'QX20000' }).click()
  await expect(page.getByRole('list', { name: 'Ciclo de vida' })).toContainText('Guía: GD-900')
})

test('saving the prices of one region leaves what was typed for others', async ({ page, signIn }) => {
  await signIn('coordinador')
  await page.goto('/qpl/dashboard-financiero')
  await page.getByRole('tab', { name: 'Config' }).click()
  await page.getByRole('button', { name: /Configurar Precios/ }).click()
  const dialog = page.getByRole('dialog')
  const region = dialog.getByLabel('Región')
  const pay = dialog.getByLabel('Pago técnico ($)').first()
  // Region 5 gets a price that is not saved, then region 13 gets one that is. Saving must neither
  // send the reader back to old values nor drop the open change.
  await region.selectOption('5')
  await pay.fill('6.000')
  await region.selectOption('13')
  await pay.fill('7.500')
  await dialog.getByRole('button', { name: 'Guardar región' }).click()
  await expect(page.getByText('Precios guardados')).toBeVisible()
  await region.selectOption('5')
  await expect(pay).toHaveValue('6.000')
  // Region 5 is still unsaved, so leaving has to be confirmed first. Cancelling must keep the
  // dialog open with both prices in it.
  await page.keyboard.press('Escape')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancelar' }).click()
  await expect(pay).toHaveValue('6.000')
  await region.selectOption('13')
  await expect(pay).toHaveValue('7.500')
})

test('two people who set the same price hear of each other, and keep what else was set meanwhile', async ({
  page,
  signIn,
  browser,
}) => {
  // The parameter page hides the one of the test, so the same steps serve both people. The
  // locators belong to whichever page was passed in.
  const open = async (name: string, page: Page) => {
    await signIn(name, page)
    await page.goto('/qpl/dashboard-financiero')
    await page.getByRole('tab', { name: 'Config' }).click()
    await page.getByRole('button', { name: /Configurar Precios/ }).click()
    const near = page.getByRole('dialog').getByRole('group', { name: 'Zona Cercana' })
    return {
      pay: near.getByLabel('Pago técnico ($)'),
      price: near.getByLabel('Precio cliente (UF)'),
      news: near.getByRole('alert'),
      save: page.getByRole('button', { name: 'Guardar región' }),
      saved: page.getByText('Precios guardados'),
    }
  }
  const mine = await open('coordinador', page)
  await mine.pay.fill('7000')
  // The new page has a context and thus a session of its own. It is opened after the first person
  // has typed but before anything is saved.
  const theirs = await open('admin', await browser.newPage())
  await theirs.pay.fill('12000')
  await theirs.price.fill('2.5')
  await theirs.save.click()
  await expect(theirs.saved).toBeVisible()

  // This save meets a price that has changed since the dialog was opened. It must not overwrite it
  // silently: the notice names the saved 12.000, while the field keeps 7.000.
  await mine.save.click()
  await expect(mine.news).toHaveText(/lo cambió.*queda lo tuyo\. Guardado: \$12\.000\.$/)
  await expect(mine.pay).toHaveValue('7.000')
  // Saving again after the notice counts as a decision, and one's own price is written.
  await mine.save.click()
  await expect(mine.saved).toBeVisible()
  await expect(mine.pay).toHaveValue('7.000')
  // The first person never touched this field, so the other's 2.5 has to remain and is shown with
  // a comma.
  await expect(mine.price).toHaveValue('2,5')
})

test('a slow answer never puts one month under the name of another', async ({ page, signIn, control }) => {
  await signIn('coordinador')
  await page.goto('/qpl/dashboard-financiero')
  const figure = page.getByRole('article', { name: 'Facturación Total' })
  // The first figures must be in before the fault is set, or their request could use up the single
  // delay.
  await expect(figure).toBeVisible()
  await control.fault({ path: '/qpl/dashboard-financiero/metricas', delay: 1500, times: 1 })
  const month = page.getByLabel('Mes')
  const apply = page.getByRole('button', { name: 'Aplicar' })
  // Names the month, so that it catches the delayed answer and not the one that overtakes it.
  const late = page.waitForResponse(/metricas.*fecha=2020-01/)
  await month.fill('2020-01')
  await apply.click()
  // Forty days back is sure to fall in an earlier month, whatever today is. From 5 March of a
  // common year it is 24 January, which gives the text for January.
  await month.fill(new Date(Date.now() - 40 * 86_400_000).toISOString().slice(0, 7))
  await apply.click()
  await expect(figure).not.toContainText('$0')
  const known = await figure.textContent()
  // The response arrives with its headers; finished waits until the body is in as well.
  await (await late).finished()
  // The page has had its turn with it.
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await expect(figure).toHaveText(known!)
})

test('whoever types 6.500 pays six thousand five hundred', async ({ page, signIn, control }) => {
  await signIn('coordinador')
  await page.goto('/qpl/dashboard-financiero')
  await page.getByRole('tab', { name: 'Config' }).click()
  const flat = page.getByRole('textbox', { name: /Valor Visita Fallback/ })
  // With the old amount selected, the first key replaces it instead of adding to it.
  await flat.selectText()
  // Key by key it is six and a half on the way.
  await flat.pressSequentially('6.500')
  await expect(flat).toHaveValue('6.500')
  await page.getByRole('button', { name: 'Guardar Configuración' }).click()
  await expect(page.getByText('Configuración guardada')).toBeVisible()
  // The last write carries the number 6500, so the dot was read as a thousands mark. The UF value,
  // which nobody touched, goes along unchanged.
  expect((await control.effects()).at(-1)?.body).toMatchObject({
    valor_visita_fallback: 6500,
    valor_uf_clp: 39_800,
  })
})

test('without a connection the device finds the serials that it knows', async ({ page, context, signIn }) => {
  await signIn('coordinador')
  await page.goto('/qpl/series')
  await expect(page.getByRole('link', { name: 'PX1001' })).toBeVisible()
  // The device has to take in its data while there is a connection, since the search below has
  // nothing else to draw on.
  await sync(page)
  await context.setOffline(true)
  // It stands on a later page, which this device never showed.
  await page.getByPlaceholder('Serie, DDLL o comercio...').fill('QX20011')
  await expect(page.getByRole('row')).toHaveCount(2)
  await expect(page.getByRole('link', { name: 'QX20011' })).toBeVisible()
})

test('the calendar of open incidents shows their week, and the day that is pressed', async ({
  page,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/qpl/calendario/prioridades')
  const calendar = page.getByRole('region', { name: 'Incidentes por día' })
  // Means whichever tab is selected at the time of each check, not the one selected now.
  const open = calendar.getByRole('tab', { selected: true })
  await calendar.getByRole('tab', { name: 'Semana' }).click()
  await expect(open).toHaveText('Semana')
  await calendar.getByRole('tab', { name: 'Mes' }).click()
  // Every month has a 15th, and it lies too far from both ends to appear among the days of a
  // neighbouring month.
  await calendar.getByRole('cell', { name: /^15 de/ }).click()
  await expect(open).toHaveText('Día')
  await expect(calendar.getByRole('heading', { name: /^15 de/ })).toBeVisible()
})
