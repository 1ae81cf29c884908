/*
 * Takes a WhatsApp template from an empty form to a chat, and then follows a new company through
 * the links between the campaign, template and number pages. In the first test the form's own
 * checks come before the review's rejection, and the corrected text goes through the same form
 * again. The locators for text and row are reused across pages, which works because Playwright
 * looks elements up anew at every use.
 */
import { expect, test } from '../support/test'

test('a template is designed, rejected with its reason, corrected, and then offered in a chat', async ({
  page,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/whatsapp/chat-oficial/plantillas')
  await page.getByRole('link', { name: 'Nueva plantilla' }).click()
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Visita mañana')
  const text = page.getByLabel('Texto', { exact: false }).first()
  await text.fill('Mañana te visita ')
  await page.getByRole('button', { name: 'Insertar variable' }).click()
  await page.getByRole('menuitem', { name: /nombre_agente/ }).click()
  // The inserted variable stands at the very end of the text, which is what the review objects to
  // further down.
  await expect(text).toHaveValue('Mañana te visita {{nombre_agente}}')

  await page.getByRole('button', { name: 'Abrir página' }).click()
  const caption = page.getByPlaceholder('Texto del botón')
  await page.getByRole('button', { name: 'Enviar a revisión' }).click()
  // An array asks for exactly these two alerts in this order, so a missing or additional one
  // fails.
  await expect(page.getByRole('alert')).toHaveText([
    'Escribe el texto del botón.',
    'Escribe la dirección que abre el botón.',
  ])
  // Typed key by key, as a person would: of the 32 characters the field keeps the first 25, which
  // cuts off the last word.
  await caption.pressSequentially('Ver todos los datos de la visita')
  await expect(caption).toHaveValue('Ver todos los datos de la')
  await expect(page.getByText('25/25')).toBeVisible()
  await page.getByLabel('Dirección del botón 1').fill('https://acme.cl/visitas')
  await page.getByRole('button', { name: 'Enviar a revisión' }).click()

  // The list hears by itself what became of it.
  const row = page.getByRole('row', { name: /visita_manana/ })
  // “Visita mañana” is listed as visita_manana, so the row is found by that spelling.
  await expect(row).toContainText('Pendiente')
  await expect(row).toContainText('Rechazado', { timeout: 15_000 })
  await expect(row).toContainText('no puede comenzar ni terminar con una variable')

  await row.getByRole('button').last().click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  // The words after the variable mean that the text no longer ends with one.
  await text.fill('Mañana te visita {{nombre_agente}}. ¡Gracias!')
  await page.getByRole('button', { name: 'Enviar a revisión' }).click()
  await expect(row).toContainText('Aprobado', { timeout: 15_000 })

  await page.goto('/whatsapp/chat-oficial?chat=3')
  await page.getByRole('button', { name: 'Enviar plantilla' }).click()
  await page
    .getByRole('dialog')
    .getByRole('radio', { name: /visita_manana/ })
    .check()
  await expect(page.getByRole('dialog').getByRole('textbox', { name: 'nombre_agente' })).toHaveValue(
    'Camila Muñoz',
  )
})

test('a new company is led from its first campaign to the template and the number that it lacks', async ({
  page,
  signIn,
}) => {
  await signIn('sur')
  await page.goto('/crm/herramientas/campanas/create')
  await page.getByLabel('Canales').selectOption('whatsapp')
  await page.getByRole('tab', { name: 'Destinatarios' }).click()
  await expect(page.getByText('Todavía no hay contactos de comercios')).toBeVisible()
  await page.getByRole('tab', { name: 'Pasos' }).click()
  await page.getByRole('link', { name: 'Crea la primera' }).click()
  await page.getByLabel('Nombre').fill('bienvenida')
  await page.getByRole('link', { name: 'Conecta el primero' }).click()
  await expect(page.getByText('Conectar un número')).toBeVisible()
  await page.goBack()
  // The name was typed but not submitted, so the form has to bring it back itself after the
  // detour.
  await expect(page.getByLabel('Nombre')).toHaveValue('bienvenida')
})
