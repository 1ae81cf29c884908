/*
 * Covers field tasks from two sides: the register of serials on a finished pick-up, and the way of
 * a new task from an incident to a technician and back. The first test lets two pages of one
 * session change the same register, with and without a connection, and counts the writes at the
 * end. The second uses a desk page and a phone page with separate sessions, where each waits for
 * what the other has done.
 */
import { expect, test } from '../support/test'
import { arrive, PHONE, photoFile, sign } from './phone'

/**
 * Both pages of the first test open this same ticket, which is what lets their changes collide.
 */
const TASK = '/qpl/terreno/tickets/5301?tareas=1'

test('one serial of a register changes at a time, also while there is no connection', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto(TASK)
  // The exact match keeps a serial from also finding longer ones that contain it: PX530 would
  // otherwise match PX5300 and PX5301.
  const row = (serial: string) =>
    page.getByRole('listitem').filter({ has: page.getByText(serial, { exact: true }) })
  const remove = async (serial: string) => {
    await row(serial).getByRole('button', { name: 'Eliminar serie' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirmar' }).click()
  }

  // A cancelled deletion comes first. It must leave the row in place and add no DELETE to the list
  // at the end.
  await row('PX5300').getByRole('button', { name: 'Eliminar serie' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancelar' }).click()

  await context.setOffline(true)
  await remove('PX5300')
  // While this deletion waits to be sent, the other rows stay visible but locked, so no second
  // change can be made on a register that is about to shift.
  await expect(row('PX5300')).toContainText('Por enviar')
  for (const name of ['Editar serie', 'Eliminar serie']) {
    await expect(row('PX5301').getByRole('button', { name })).toBeDisabled()
  }
  await context.setOffline(false)
  // Going online is enough: the row disappears without another press.
  await expect(row('PX5300')).toHaveCount(0)

  // A colleague deletes the first entry that is left, which moves the others up.
  const late = await context.newPage()
  await late.goto(TASK)
  // The form is opened before the colleague's deletion, so what it is about to save rests on the
  // older state of the register.
  await row('PX5304').getByRole('button', { name: 'Editar serie' }).click()
  await late.getByRole('button', { name: 'Eliminar serie' }).first().click()
  await late.getByRole('alertdialog').getByRole('button', { name: 'Confirmar' }).click()
  await expect(late.getByText('PX5302', { exact: true })).toHaveCount(0)
  // The save must be turned down, because the place that PX5304 had may now belong to another
  // serial. The typed PX9999 stays in the form, so nobody has to enter it again.
  await page.getByRole('textbox', { name: /^Serie/ }).fill('PX9999')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText(/El registro de series cambió/)).toBeVisible()
  await expect(page.getByRole('textbox', { name: /^Serie/ })).toHaveValue('PX9999')
  await page.getByRole('button', { name: 'Cancelar' }).click()

  // The barcode is read from the photo and fills the form with PX5303. Saving it adds an entry,
  // which is the POST in the list below.
  const photo = page.getByRole('figure').filter({ hasText: 'Foto retiro 2' })
  await photo.getByRole('button', { name: 'Escanear código de barras' }).click()
  await expect(page.getByRole('textbox', { name: /^Serie/ })).toHaveValue('PX5303')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(row('PX5303')).toContainText('Registrada')
  const changes = (await control.effects()).filter(({ path }) => path.includes('/series'))
  // Three writes in this order: the deletion made offline, the colleague's deletion and the
  // scanned serial. The cancelled deletion and the refused edit of PX5304 must not appear.
  expect(changes.map(({ method }) => method)).toEqual(['DELETE', 'DELETE', 'POST'])
})

test('a task goes from the incident to its technician, and back to the supervisor', async ({
  page,
  signIn,
  browser,
  baseURL,
}) => {
  test.setTimeout(150_000)
  await signIn('coordinador')
  await page.goto('/qpl/incidentes/5303')
  await page.getByRole('button', { name: 'Escalar a terreno' }).click()
  await page.getByLabel('Tipo de tarea').selectOption('Retiro de Equipo')
  await page.getByLabel(/Asignar técnico/).selectOption('Javiera Pizarro Lagos')
  await page.getByLabel(/Descripción/).fill('Preguntar por la encargada')
  await page.getByRole('button', { name: 'Crear Tarea' }).click()
  await expect(page.getByText('Tarea de terreno creada')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // A separate context, so the technician's session doesn't replace the coordinator's on `page`.
  const phone = await browser.newPage({ ...PHONE, baseURL, locale: 'es-CL' })
  await signIn('tecnico2', phone)
  await phone.goto('/qpl/mi-panel/mis-incidentes')
  const work = phone.getByRole('listitem').filter({ hasText: 'Gimnasio Pulso' })
  await work.getByRole('link', { name: 'Ver' }).click()
  // The description typed at the desk has to reach the technician, who starts the route and
  // arrives before the closing form is opened.
  await expect(phone.getByText('Preguntar por la encargada')).toBeVisible()
  await phone.getByRole('button', { name: 'Iniciar ruta' }).click()
  await arrive(phone)
  await phone.getByRole('link', { name: 'Cerrar visita' }).click()
  await phone.getByText('Exitoso', { exact: true }).click()
  await phone.getByLabel('Serie del equipo').fill('PX77')
  // The two buttons ask for different photos of the same visit. Waiting for the file chooser
  // begins before the press, as the event could otherwise pass unnoticed.
  for (const name of ['Foto del equipo 1', 'Agregar: Fotos del retiro']) {
    const chooser = phone.waitForEvent('filechooser')
    await phone.getByRole('button', { name }).click()
    await (await chooser).setFiles(await photoFile(phone, 'equipo.jpg'))
  }
  await phone.getByRole('button', { name: 'Usar la del comercio' }).click()
  await phone
    .getByLabel(/quien entrega/)
    .first()
    .fill('Rosa Henríquez')
  await phone.getByLabel('Teléfono de contacto').fill('+56981234410')
  // Both signatures are drawn on the pad; unlike fillPickup, this visit doesn't use a saved one.
  await sign(phone, 'Firma de quien entrega')
  await sign(phone, 'Firma del técnico')
  // The photos go up on their own while the form is filled in, so the task is closed after no
  // upload is left under way.
  await expect(phone.getByRole('status', { name: /^Subiendo/ })).toHaveCount(0)
  await phone.getByRole('button', { name: 'Cerrar tarea' }).click()
  await expect(phone).toHaveURL(/mis-tareas\/\d+$/)

  // The supervisor's list is opened anew and narrowed to this merchant, where the task now has to
  // stand as finished.
  await page.goto('/qpl/terreno/tickets?tareas=1&search=Gimnasio')
  const done = page.getByRole('row').filter({ hasText: 'Finalizado' })
  await done.getByRole('link', { name: 'Ver detalle' }).click()
  await expect(page.getByRole('list', { name: 'Línea de tiempo' })).toContainText('Tarea Completada')
  await page.getByRole('button', { name: 'Editar serie' }).first().click()
  // A finished task can still be corrected: PX77 becomes PX78 before the receipt is sent again.
  await page.getByRole('textbox', { name: /^Serie/ }).fill('PX78')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('PX78', { exact: true }).first()).toBeVisible()
  await page.getByRole('button', { name: 'Reenviar CUE' }).click()
  await expect(page.getByText('CUE reenviada exitosamente')).toBeVisible()
})
