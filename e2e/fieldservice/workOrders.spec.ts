/*
 * Drives the editor for printable work order templates through the browser. One test writes markup
 * into a title, a text and a colour and follows it from the live preview through saving to the
 * print popup, where it has to stay plain text. The other saves without a connection and expects
 * the edits to outlive a visit to another page. Both sign in as coordinador and reach the editor
 * from the same configuration page.
 */
import { expect, test } from '../support/test'

/**
 * Holds a tag, an event handler, an ampersand and both kinds of brackets, so the literal text can
 * be matched later just when it was escaped everywhere it is shown.
 */
const HOSTILE = '<img src=x onerror="alert(1)"> & "comillas"'

test('a work order is designed, saved and printed, whatever people write into it', async ({
  page,
  signIn,
}) => {
  // The listener has to stand before the markup is typed. It also dismisses the dialog, because an
  // open one would block the page and the test would hang instead of failing on the list at the
  // end.
  const alerts: string[] = []
  page.on('dialog', async dialog => {
    alerts.push(dialog.message())
    await dialog.dismiss()
  })
  await signIn('coordinador')
  await page.goto('/fieldservice/2/configuracion/1')
  await page.getByRole('link', { name: 'Nueva Plantilla' }).click()
  const order = page.frameLocator('[title="Preview OT"]')
  await expect(order.getByText('Tu Orden de Trabajo aparecerá aquí')).toBeVisible()

  await page.getByLabel('Nombre de la plantilla').fill('Acta de entrega')
  await page.getByRole('button', { name: /^Encabezado/ }).click()
  await page.getByRole('button', { name: /^Tabla de Equipos/ }).click()
  await page.getByRole('button', { name: /^Texto Libre/ }).click()
  const blocks = page.getByRole('list', { name: 'Bloques' })
  await blocks.getByRole('button', { name: 'Texto Libre', exact: true }).click()
  await page.getByLabel('Título del bloque').fill(HOSTILE)
  // Ends in a space because the ticket button puts its field behind the text: the preview then
  // reads "... de KVR-1284", with a sample number.
  await page.getByLabel('Contenido').fill(`${HOSTILE} de `)
  await page.getByRole('button', { name: 'N° Ticket' }).click()
  // Tries to close the attribute the colour is written into and to open an element of its own. If
  // that worked, #out would be found once instead of zero times.
  await page.getByLabel('Color de fondo del título', { exact: true }).fill('red"><b id="out">')
  await expect(order.locator('.bloque-selected')).toContainText(`${HOSTILE} de KVR-1284`)
  await expect(order.locator('[onerror], #out')).toHaveCount(0)

  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('Plantilla guardada')).toBeVisible()
  await expect(page).toHaveURL(/plantillas-ot\/\d+\/edit$/)

  // The wait starts before the click, since a popup that opened earlier than the wait would be
  // missed.
  const opened = page.waitForEvent('popup')
  await page.getByRole('button', { name: 'Imprimir' }).click()
  const paper = await opened
  await expect(paper.getByText(`${HOSTILE} de KVR-`)).toBeVisible()
  await expect(paper.locator('[onerror], #out')).toHaveCount(0)
  await paper.close()

  await page.getByRole('link', { name: 'Volver' }).click()
  await expect(page.getByText('Acta de entrega')).toBeVisible()
  // One for each block button pressed above: Encabezado, Tabla de Equipos and Texto Libre.
  await expect(page.getByText('3 bloques')).toBeVisible()
  expect(alerts).toEqual([])
})

test('without a connection the design stays, also for whoever looks at another page meanwhile', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/fieldservice/2/configuracion/1')
  await page.getByRole('link', { name: 'Editar' }).first().click()
  await page.getByLabel('Nombre de la plantilla').fill('Orden nueva')
  await page.getByRole('button', { name: 'Duplicar Firmas' }).click()
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('No se pudo guardar la plantilla')).toBeVisible()
  // The connection returns before the navigation, so what follows tests the kept design and not an
  // offline page load.
  await context.setOffline(false)

  await page.getByRole('link', { name: 'Volver' }).click()
  await expect(page).toHaveURL(/configuracion\/1$/)
  await page.goBack()
  await expect(page).toHaveURL(/plantillas-ot\/1\/edit$/)
  // This name never reached the server, as the save failed, so the value can only come from what
  // was kept in the browser.
  await expect(page.getByLabel('Nombre de la plantilla')).toHaveValue('Orden nueva')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('Plantilla guardada')).toBeVisible()
  await page.getByRole('link', { name: 'Volver' }).click()
  await expect(page.getByText('Orden nueva')).toBeVisible()
  // The count includes the copy of Firmas, which shows that the kept design carried its blocks and
  // not just the name.
  await expect(page.getByText('9 bloques')).toBeVisible()
})
