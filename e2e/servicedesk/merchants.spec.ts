/*
 * Drives the merchant pages as an agent and compares what the page says with the writes that
 * control.effects() reports afterwards. One test goes from a refused ticket number to a corrected
 * one and on to a bulk order; the other registers serials first offline and then online. Both take
 * the recorded writes by position, so the order of the steps is part of what they check.
 */
import { expect, test } from '../support/test'

test('an agent opens tickets from the merchants: one by its number, many that have none', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/qpl/comercios')
  const dialog = page.getByRole('dialog')
  await page
    .getByRole('row', { name: /Botillería El Turco Sep/ })
    .getByRole('button', { name: 'Acciones' })
    .click()
  await page.getByRole('menuitem', { name: 'Crear ticket' }).click()
  await dialog.getByLabel('Asignar a Agente').selectOption({ label: 'Felipe Contreras Vidal' })
  // This number is taken: the server's refusal shows as a message and as an alert inside the
  // dialog. The dialog stays open with the agent still chosen, so the second attempt fills in
  // nothing but the number.
  await dialog.getByLabel('Número de Ticket').fill('QPL-21000')
  await dialog.getByRole('button', { name: 'Crear Ticket' }).click()
  await expect(page.getByText('Error al crear el ticket')).toBeVisible()
  await expect(dialog.getByRole('alert')).toContainText('Ya existe')
  // The blanks around the number are deliberate. The success message and the recorded body both
  // read TK-9, so the input has to be trimmed before it is written.
  await dialog.getByLabel('Número de Ticket').fill(' TK-9 ')
  await dialog.getByRole('button', { name: 'Crear Ticket' }).click()
  await expect(page.getByText('Ticket TK-9 creado exitosamente')).toBeVisible()
  await expect(dialog).toHaveCount(0)

  // What was chosen under other filters gets no ticket.
  const bar = page.getByRole('region', { name: 'Selección' })
  await page.getByRole('checkbox', { name: 'Seleccionar', exact: true }).first().check()
  await expect(bar).toBeVisible()
  await page.getByLabel('Incidentes', { exact: true }).selectOption('Sin incidentes')
  await expect(bar).toHaveCount(0)
  await page.getByRole('checkbox', { name: 'Seleccionar', exact: true }).first().check()
  // One ticked box selects one merchant; this button widens the selection to what the filter
  // matches, here 8.
  await bar.getByRole('button', { name: /^Seleccionar todos/ }).click()
  await expect(bar).toContainText('8 comercios')
  await bar.getByRole('button', { name: 'Crear tickets' }).click()
  await dialog.getByLabel('Asignar a Agente').selectOption({ label: 'Felipe Contreras Vidal' })
  await dialog.getByRole('button', { name: 'Crear 8 Tickets' }).click()
  await expect(page.getByText('8 tickets creados exitosamente')).toBeVisible()
  await expect(page).toHaveURL(/\/qpl\/incidentes$/)
  // Taken by position: the first write has to be TK-9 and the second the bulk order. The refused
  // QPL-21000 must not count as an effect, or it would land in `one`.
  const [one, many] = (await control.effects()).filter(({ path }) => path.includes('crear-ticket'))
  expect(one?.body).toEqual({ prioridad: 'media', agente_id: '4', incidente: 'TK-9' })
  expect(many?.body).toMatchObject({ comercios_ids: expect.arrayContaining([160]) })
})

test('a terminal registered without a connection closes its dialog and claims nothing', async ({
  page,
  signIn,
  control,
  context,
}) => {
  await signIn('agente')
  // Decoded, the last part is C-3060/B #2. Its slash, blank and hash must stay encoded, or they
  // would split the path or start a fragment.
  await page.goto('/qpl/comercios/C-3060%2FB%20%232')
  const dialog = page.getByRole('dialog')
  const add = async (serial: string) => {
    await page.getByRole('button', { name: 'Agregar serie' }).click()
    await dialog.getByLabel('Serie').fill(serial)
    // Typed key by key, so the field handles the thousands dot as it does for a person. 89.900 is
    // recorded as 89900.
    await dialog.getByLabel('Valorizado').pressSequentially('89.900')
    await dialog.getByRole('button', { name: 'Agregar serie' }).click()
    await expect(dialog).toHaveCount(0)
  }
  await context.setOffline(true)
  await add('px-8')
  // Waited for first, because the count of 0 on the next line would also pass before the page had
  // reacted at all.
  await expect(page.getByText('La operación se guardó')).toBeVisible()
  await expect(page.getByText('Serie agregada correctamente')).toHaveCount(0)
  await context.setOffline(false)
  // No press comes between going online and this serial, so the page has to send what it kept by
  // itself.
  await expect(page.getByText('PX-8')).toBeVisible()

  await add('px-9')
  await expect(page.getByText('Serie agregada correctamente')).toBeVisible()
  const writes = (await control.effects()).filter(({ path }) => path === '/qpl/series')
  expect(writes.map(({ body }) => body)).toMatchObject([
    { codigo_comercio: 'C-3060/B #2', serie: 'px-8', valorizado: '89900' },
    { serie: 'px-9' },
  ])
})
