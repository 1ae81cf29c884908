/*
 * Drives campaigns, appointments and the official WhatsApp chat through the browser, often with a
 * colleague's second page changing the same data. Forms are filled on one page, then the test
 * looks at the screen, at the writes recorded by `control.effects()`, or at the colleague's page.
 * Where news or a sending matters, `listens` is awaited first and the clock or the colleague moves
 * afterwards; turning that order round could let the event pass before the page hears it.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test('a step that goes takes only its own mail along, and no campaign starts without a connection', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto('/crm/herramientas/campanas/create')
  await page.getByLabel('Nombre').fill('Tres correos')
  await page.getByRole('tab', { name: 'Destinatarios' }).click()
  await page.getByRole('button', { name: 'Elegir los de esta página' }).click()
  await page.getByRole('tab', { name: 'Pasos' }).click()
  const bodies = page.locator('[contenteditable=true]')
  for (const [place, word] of ['Uno', 'Dos', 'Tres'].entries()) {
    // The form starts with one step, so place 0 uses that one and places 1 and 2 add theirs first.
    if (place) await page.getByRole('button', { name: 'Agregar paso' }).click()
    await page.getByLabel('Asunto').nth(place).fill(word)
    await bodies.nth(place).click()
    await page.keyboard.type(`Texto ${word}`)
  }
  await page.getByRole('button', { name: 'Eliminar el paso 1' }).click()
  await expect(bodies).toHaveText(['Texto Dos', 'Texto Tres'])
  // The caret goes to the end of what is now the first body, so that "Texto Dos" becomes "Texto
  // Dos!". This shows that the editor still writes into its own step after the one before it was
  // removed.
  await bodies.first().press('Control+End')
  await page.keyboard.type('!')
  await page.getByRole('button', { name: 'Crear Campaña' }).click()
  await expect(page.getByText('Campaña creada')).toBeVisible()

  await context.setOffline(true)
  await page.getByRole('button', { name: 'Iniciar' }).click()
  await expect(page.getByText('solo se puede hacer con conexión')).toBeVisible()
  // The connection is back before the writes are read, so a start that had merely been queued
  // offline could show up in them too.
  await context.setOffline(false)
  const written = await control.effects()
  // One write in all: the creation. Adding and deleting steps stays in the form until then, and
  // the refused start leaves no trace.
  expect(written.map(({ path }) => path)).toEqual(['/crm/herramientas/campanas'])
  const { pasos } = written[0]!.body as { pasos: { asunto: string; cuerpo_html: string }[] }
  // Subject and body are compared in pairs, so a body that slipped to a neighbouring step fails
  // even if the number of steps is right. The body is matched in part because it comes wrapped in
  // HTML.
  expect(pasos.map(({ asunto, cuerpo_html }) => [asunto, cuerpo_html])).toEqual([
    ['Dos', expect.stringContaining('Texto Dos!')],
    ['Tres', expect.stringContaining('Texto Tres')],
  ])
})

test('an appointment appears on a colleague’s screen without emptying what is typed there', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/whatsapp/calendario')
  await page.getByRole('button', { name: 'Nueva Cita' }).click()
  await page.getByLabel('Nombre del cliente').fill('A medio escribir')
  await listens(page)

  // A context of its own keeps the colleague's cookies apart, otherwise the second sign-in would
  // replace the first.
  const other = await (await browser.newContext({ baseURL, locale: 'es-CL' })).newPage()
  await signIn('agente', other)
  await other.goto('/whatsapp/calendario')
  await other.getByRole('button', { name: 'Nueva Cita' }).click()
  await other.getByLabel('Nombre del cliente').fill('Rosa Nueva')
  await other.getByRole('button', { name: 'Crear Cita' }).click()

  // Presence in the document is enough here, visible or not, and `first()` allows for the name
  // standing in several places.
  await expect(page.getByText('Rosa Nueva').first()).toBeAttached()
  await expect(page.getByLabel('Nombre del cliente')).toHaveValue('A medio escribir')
})

test('two colleagues write at one campaign, and neither loses a word', async ({
  page,
  browser,
  baseURL,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto('/crm/herramientas/campanas/2/edit')
  const other = await (await browser.newContext({ baseURL, locale: 'es-CL' })).newPage()
  await signIn('admin', other)
  await other.goto('/crm/herramientas/campanas/2/edit')
  await page.getByLabel('Asunto').first().fill('Abrigo para tu local')
  // The two change different fields, the first subject and the last, so both changes can be kept
  // without choosing between them.
  await other.getByLabel('Asunto').last().fill('¿Tienes frío?')
  await other.getByRole('button', { name: 'Guardar Cambios' }).click()
  // The pattern ends after the 2, so the address of the form, which goes on with /edit, doesn't
  // match. Reaching it means that the save went through.
  await expect(other).toHaveURL(/campanas\/2$/)

  // Whoever comes second learns of it, and then saves both.
  const save = page.getByRole('button', { name: 'Guardar Cambios' })
  // This save is held back: the page stays on the form, brings in the colleague's last subject and
  // keeps its own first one. The second press stores the two together.
  await save.click()
  await expect(page.getByText('Alguien cambió este registro').first()).toBeVisible()
  await expect(page.getByLabel('Asunto').last()).toHaveValue('¿Tienes frío?')
  await save.click()
  await expect(page).toHaveURL(/campanas\/2$/)
  // Opening the form afresh reads what was stored, not what the earlier form still held.
  await page.getByRole('link', { name: 'Editar' }).click()
  await expect(page.getByLabel('Asunto').first()).toHaveValue('Abrigo para tu local')
  await expect(page.getByLabel('Asunto').last()).toHaveValue('¿Tienes frío?')

  // It goes out under the hands of whoever writes: their words stay, as another step if they like.
  await page.getByLabel('Asunto').first().fill('Abrigo y café')
  await listens(page)
  await other.getByRole('button', { name: 'Agregar destinatarios' }).click()
  await other.getByLabel('Tipo').selectOption('Contactos de comercios')
  await other.getByRole('button', { name: 'Elegir los de esta página' }).click()
  // Without `exact` the name would also match longer labels that contain it, such as "Agregar
  // destinatarios".
  await other.getByRole('button', { name: 'Agregar', exact: true }).click()
  await other.getByRole('button', { name: 'Iniciar' }).click()
  await other.getByRole('alertdialog').getByRole('button', { name: 'Iniciar' }).click()
  await expect(other.getByText('La campaña está en marcha')).toBeVisible()
  await control.clock(5000)
  await expect(page.getByText('salió mientras lo cambiabas')).toBeVisible()
  // The sent step shows the stored subject again, while the typed "Abrigo y café" is held aside
  // until the button below turns it into a last step.
  await expect(page.getByLabel('Asunto').first()).toHaveValue('Abrigo para tu local')
  await page.getByRole('button', { name: 'Agregar como otro paso' }).click()
  await expect(page.getByLabel('Asunto').last()).toHaveValue('Abrigo y café')
})

test('a campaign’s reader answers in the inbox and fills in a form that is sent from there', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto('/crm/herramientas/campanas/create')
  await page.getByLabel('Nombre').fill('Direcciones al día')
  await page.getByLabel('Canales').selectOption('whatsapp')
  await page.getByRole('tab', { name: 'Destinatarios' }).click()
  await page.getByLabel('Buscar contactos').fill('+56 9 8123 4410')
  const person = page.getByRole('main').getByRole('checkbox')
  // Waits until the search has narrowed the list to one contact. Ticking earlier would meet
  // several checkboxes, which Playwright refuses.
  await expect(person).toHaveCount(1)
  await person.check()
  await page.getByRole('tab', { name: 'Pasos' }).click()
  await page.getByLabel('Plantilla de WhatsApp').selectOption({ index: 1 })
  await page.getByRole('button', { name: 'Crear Campaña' }).click()
  await page.getByRole('button', { name: 'Iniciar' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Iniciar' }).click()
  await expect(page.getByText('La campaña está en marcha')).toBeVisible()
  await listens(page)
  await control.clock(5000)

  const telefono = '+56981234410'
  // The number has the digits searched for above, without the spaces, so the reply comes from the
  // campaign's recipient and shows up in its activity.
  await control.webhook('/whatsapp/webhook', { empresa_id: 2, telefono, mensaje: 'Nos cambiamos de local' })
  await page.getByRole('tab', { name: 'Actividad' }).click()
  await expect(page.getByText('respondió')).toBeVisible()

  await page.goto('/whatsapp/chat-oficial')
  await page.getByText('Nos cambiamos de local').first().click()
  await page.getByRole('button', { name: 'Formulario' }).click()
  const dialog = page.getByRole('dialog', { name: 'Enviar WhatsApp Flow' })
  await dialog.getByText('Alta de cliente').click()
  await dialog.getByRole('button', { name: 'Enviar Flow' }).click()
  await expect(page.getByRole('log', { name: 'Mensajes' })).toContainText('Completar formulario')
  await expect(dialog).toBeHidden()
})
