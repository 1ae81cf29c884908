/*
 * Takes a company without data through its first sale, expense, technician's visit and WhatsApp
 * conversation, each in a test that signs in as sur. What a step needs is made on the way, through
 * the links and dialogs that the screens offer, so the order of the steps matters: a form left for
 * a missing record has to be found again with its input. The visit adds a phone with a session of
 * its own, and the conversation begins with a message sent in through the control fixture.
 */
import type { Page } from '@playwright/test'
import { addPhoto, arrive, PHONE } from '../servicedesk/phone'
import { expect, test } from '../support/test'

// Elisa's company is as new as on its first day: nothing in it was ever made by anybody.
test.setTimeout(180_000)

/** What an empty page offers in its middle, not in its header. */
const begin = (page: Page, name: string) =>
  page.getByRole('main').getByRole('link', { name, exact: true }).last().click()

/**
 * The option is looked for in the whole page, so it doesn't matter where the opened list is drawn.
 * A string fits any part of a name regardless of case; it must fit just one option, because
 * Playwright refuses to click an ambiguous match.
 */
async function choose(page: Page, field: string | RegExp, option: string | RegExp) {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}

/**
 * The button opens a dialog that confirms with a button of the same name, so the second search is
 * limited to the dialog.
 */
async function approve(page: Page) {
  await page.getByRole('button', { name: 'Aprobar' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Aprobar' }).click()
}

test('a new company sells to its first customer, from the quote to the payment', async ({ page, signIn }) => {
  await signIn('sur')
  await page.goto('/finanzas/presupuestos')
  // Neither list has anything in it yet: the empty quotes lead to the deals, and the empty deals
  // lead to the form for a new one.
  await begin(page, 'Ir a Negocios')
  await begin(page, 'Nuevo Negocio')
  await page.getByLabel('Título').fill('Terminales nuevos')
  // The title is typed before the detour, so that finding it afterwards proves that the unfinished
  // deal was kept.
  await page.getByRole('link', { name: 'Crea primero su empresa' }).click()
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Panadería Austral')
  await page.getByRole('button', { name: 'Crear Empresa' }).click()
  await expect(page.getByLabel('Título')).toHaveValue('Terminales nuevos')
  await choose(page, 'Empresa', 'Panadería Austral')
  await page.getByRole('button', { name: 'Crear Negocio' }).click()
  await page.getByRole('link', { name: 'Nuevo Presupuesto' }).click()
  await page.getByRole('combobox', { name: /^Ítem 1/ }).fill('Terminal de pago')
  await page.getByLabel('Precio').fill('100.000')
  await page.getByRole('button', { name: 'Crear Presupuesto' }).click()

  // Each page says what comes next.
  await approve(page)
  await page.getByRole('button', { name: 'Ya lo envié' }).click()
  await page.getByRole('button', { name: 'Lo aceptó' }).click()
  await page.getByRole('link', { name: 'Crear proforma' }).click()
  await page.getByRole('button', { name: 'Crear Proforma' }).click()
  await approve(page)
  await page.getByRole('button', { name: 'Convertir en Factura' }).click()
  // The proforma was approved with the same buttons. Waiting for the invoice's heading keeps the
  // next approval from landing on the page that is being left.
  await expect(page.getByRole('heading', { name: /^Factura/ })).toBeVisible()
  await approve(page)
  await page.getByRole('button', { name: 'Registrar Pago' }).click()
  const payment = page.getByRole('dialog')
  // The price of 100.000 plus 19 percent, which is 19.000, makes 119.000. The sum has come all the
  // way from the quote through the proforma to the invoice.
  await expect(payment).toContainText('$119.000,00')
  await payment.getByRole('button', { name: 'Registrar Pago' }).click()
  await expect(page.getByText('Cobrado', { exact: true })).toBeVisible()

  // An invoice without a quote needs no settings either.
  await page.goto('/finanzas/facturaciones/create')
  // A list given to toHaveText fixes number and order too, so Chile is the one country on offer
  // beside the placeholder.
  await expect(page.getByLabel('País').getByRole('option')).toHaveText(['Elegir país', 'Chile'])
})

test('a form that needs what nobody has made yet leads there, and goes on where it was left', async ({
  page,
  signIn,
}) => {
  await signIn('sur')
  await page.goto('/finanzas/gastos')
  await begin(page, 'Nuevo Gasto')
  // Only the amount is filled in at first. It makes the press below fail for the other fields, and
  // it is the value that has to survive the detours.
  await page.getByLabel('Monto').fill('25.000')
  await page.getByRole('button', { name: 'Crear Gasto' }).click()
  await expect(page.getByText('Campos requeridos faltantes')).toBeVisible()
  // The message alone would leave the user searching, so the focus has to be in a field that still
  // needs an answer.
  await expect(page.getByRole('combobox', { name: 'Nombre del Gasto' })).toBeFocused()

  // Names are made in a dialog over the form. The category and the cost centre further down have
  // pages of their own, for which the form is left.
  await page.getByRole('button', { name: 'Gestionar nombres de gasto' }).click()
  const names = page.getByRole('dialog')
  await names.getByRole('button', { name: 'Agregar Nuevo Nombre' }).click()
  await names.getByRole('textbox', { name: 'Nombre' }).fill('Combustible')
  await names.getByRole('button', { name: 'Crear Nombre' }).click()
  // Waits until the new name is listed, so that the dialog isn't closed while it is still being
  // saved.
  await expect(names.getByRole('listitem')).toContainText('Combustible')
  await names.getByRole('button', { name: 'Cerrar' }).first().click()
  await choose(page, 'Nombre del Gasto', 'Combustible')

  await page.getByRole('link', { name: 'Crea la primera' }).click()
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Vehículos')
  await page.getByRole('textbox', { name: 'Código' }).fill('VEH')
  await page.getByRole('button', { name: 'Crear Categoría' }).click()
  await expect(page.getByRole('heading', { name: 'Nuevo Gasto' })).toBeVisible()
  await page.getByRole('link', { name: 'Crea el primero' }).click()
  // The form that is left has a way out too.
  await expect(page.getByLabel('Código')).toBeVisible()
  await page.getByRole('link', { name: 'Cancelar' }).click()
  await page.getByRole('link', { name: 'Crea el primero' }).click()
  await page.getByLabel('Código').fill('TER')
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Terreno')
  await page.getByRole('button', { name: /^Crear Centro/ }).click()
  // By now the form has been left three times: for the category, for a centre that was cancelled
  // and for one that was made.
  await expect(page.getByLabel('Monto')).toHaveValue('25.000')
  await choose(page, 'Categoría', 'Vehículos')
  await choose(page, 'Centro de Costo', /Terreno/)
  await page.getByRole('button', { name: 'Crear Gasto' }).click()
  await expect(page.getByText('Gasto creado exitosamente')).toBeVisible()
})

test('its first colleague closes its first visit', async ({ page, signIn, browser, baseURL }) => {
  await signIn('sur')
  await page.goto('/users')
  await page.getByRole('link', { name: 'Nuevo Usuario' }).click()
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Tomás')
  await page.getByLabel('Apellido').fill('Vera')
  await page.getByLabel('Correo corporativo').fill('tomas@redesdelsur.test')
  await choose(page, 'Roles', 'Técnico')
  // Closes the list of roles should it still be open, as it could lie over the button that comes
  // next.
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Crear Usuario' }).click()
  await expect(page.getByText('Tomás Vera').first()).toBeVisible()

  await page.goto('/qpl/incidentes')
  await begin(page, 'Nuevo incidente')
  await page.getByRole('link', { name: 'Importa tu lista' }).click()
  // The file exists only in memory. Semicolons part its columns, and below the header it has a
  // single shop, with C-1 as its code and SN1 as its series. That shop is the one chosen for the
  // incident below.
  await page.getByLabel('Archivo', { exact: true }).setInputFiles({
    name: 'comercios.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from('Código;Nombre;Serie\nC-1;Botillería Calle Calle;SN1'),
  })
  await page.getByRole('button', { name: 'Importar', exact: true }).click()
  // The form for the incident is opened only when the import is through, or the shop might not be
  // among its options yet.
  await expect(page.getByText('Completado', { exact: true })).toBeVisible()
  await page.goto('/qpl/incidentes/create')
  await choose(page, 'Comercio', /Calle Calle/)
  await page.getByLabel('Código de Ticket').fill('TK-1')
  await page.getByLabel('Agente Asignado').selectOption({ label: 'Elisa Barría Oyarzún' })
  await page.getByRole('button', { name: 'Crear Incidente' }).click()
  await page.getByRole('button', { name: 'Asignar técnico' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Seleccionar técnico').selectOption({ label: 'Tomás Vera' })
  await dialog.getByRole('button', { name: 'Asignar Técnico' }).click()
  // Tomás looks for the incident on his phone later, so the assignment has to be through before
  // the test moves on.
  await expect(dialog).toBeHidden()

  const sent = (await (await page.request.get('/__control/outbox')).json()) as { text: string }[]
  // Takes what follows "contraseña temporal" up to the full stop: "contraseña temporal abc12."
  // gives abc12. Messages without such a phrase give undefined and are passed over, and the first
  // hit is used. Without one, the value is undefined despite the exclamation mark, and filling it
  // in fails.
  const password = sent.map(({ text }) => /contraseña temporal (\S+)\./.exec(text)?.[1]).find(Boolean)!
  // A page made from the browser gets a context of its own, so Tomás signs in here without ending
  // the session of Elisa. The base URL is handed over for the relative addresses below.
  const phone = await browser.newPage({ ...PHONE, baseURL, locale: 'es-CL' })
  await phone.goto('/login')
  await phone.getByLabel('Correo electrónico').fill('tomas@redesdelsur.test')
  await phone.getByLabel('Contraseña', { exact: true }).fill(password)
  await phone.getByRole('button', { name: 'Iniciar sesión', exact: true }).click()
  // Signing in with the temporary password leads to its replacement, which asks for it once more.
  // The dashboard is expected only after the change.
  await phone.getByLabel('Contraseña Actual').fill(password)
  await phone.getByLabel('Nueva Contraseña', { exact: true }).fill('Calle-Calle-2027')
  await phone.getByLabel('Confirmar Nueva Contraseña').fill('Calle-Calle-2027')
  await phone.getByRole('button', { name: 'Actualizar Contraseña' }).click()
  await expect(phone).toHaveURL('/dashboard')

  await phone.goto('/qpl/mi-panel/mis-incidentes')
  await phone.getByText('Ver', { exact: true }).click()
  await phone.getByRole('button', { name: 'Tomar incidente' }).click()
  await arrive(phone)
  await phone.getByRole('button', { name: 'Cerrar visita' }).click()
  await phone.getByText('Sin éxito', { exact: true }).click()
  await phone.getByLabel('Motivo').fill('El local estaba cerrado')
  await addPhoto(phone, 'Fotos del lugar')
  await phone.getByRole('button', { name: 'Cerrar incidente' }).click()
  await expect(phone.getByText('Incidente cerrado exitosamente')).toBeVisible()
})

test('its first number is connected, and a customer writes to it', async ({ page, signIn, control }) => {
  await signIn('sur')
  await page.goto('/whatsapp/chat-oficial')
  // The starting point for the comparison further down: without a number the chat asks for one.
  await expect(page.getByText('Conecta tu número')).toBeVisible()
  await page.goto('/admin/configuraciones')
  await page
    .getByRole('article')
    .filter({ hasText: 'WhatsApp Oficial' })
    .getByRole('button', { name: 'Configurar' })
    .click()
  await page.getByRole('button', { name: 'Agregar número' }).click()
  const dialog = page.getByRole('dialog', { name: 'Agregar número' })
  // Each pair is a label and what is typed there. The const assertion makes the pairs tuples, so
  // both halves are known to be strings.
  for (const [field, value] of [
    ['Número de teléfono', '+56632217740'],
    ['ID del número (phone number ID)', '100200300'],
    ['ID de la cuenta de WhatsApp Business', '400500600'],
    ['Token de acceso', 'EAAG-sur'],
    ['Token de verificación del webhook', 'calle-calle'],
  ] as const)
    await dialog.getByLabel(field).fill(value)
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  // Leaving the page while the number is still being saved could cut the request off.
  await expect(dialog).toBeHidden()

  await page.goto('/whatsapp/chat-oficial')
  // The same address now shows an empty list and no longer asks for a number, although nobody has
  // written yet.
  await expect(page.getByText('No hay conversaciones')).toBeVisible()
  // Comes in while the chat is open. Nothing reloads the page afterwards, so the conversation has
  // to appear by itself.
  await control.webhook('/whatsapp/webhook', {
    empresa_id: 3,
    telefono: '56900000077',
    nombre: 'Teresa Lagos',
    mensaje: '¿Atienden hoy?',
  })
  await page.getByRole('button', { name: /Teresa Lagos/ }).click()
  await page.getByLabel('Mensaje', { exact: true }).fill('Hasta las seis')
  await page.getByRole('button', { name: 'Enviar', exact: true }).click()
  // Searching in the log counts the answer only where it has become part of the conversation.
  await expect(page.getByRole('log').getByText('Hasta las seis')).toBeVisible()
})
