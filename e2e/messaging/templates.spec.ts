/*
 * Sends templates in two situations: to a known chat whose window has expired, and to a phone
 * number without a conversation. The first test lets the server take the message while the page
 * loses the answer, then repeats the send with changed and with unchanged values and counts what
 * arrived. The second fills numbered variables and expects the conversation to open where the
 * dialog was.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

/**
 * Used both as the end of the pattern for the lost answer and as the exact path when effects are
 * counted, so both must mean the same request.
 */
const SEND = '/whatsapp/chat-oficial/enviar-template'
const messages = (page: Page) => page.getByRole('log')
const pdf = { name: 'comprobante.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }

test('when the window is shut a template goes out once, and the customer’s answer opens the window', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?chat=3')
  await expect(page.getByText('Ventana expirada')).toBeVisible()
  // Comes before the webhook, so that the page is already listening when the customer's message
  // arrives.
  await listens(page)
  const field = page.getByRole('textbox', { name: 'Mensaje', exact: true })
  await expect(field).toBeHidden()

  await page.getByRole('button', { name: 'Enviar plantilla' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('radio', { name: /comprobante_retiro/ }).check()
  const name = dialog.getByRole('textbox', { name: 'nombre_contacto' })
  await expect(name).toHaveValue('Café Literario Bustamante')
  await name.fill('Andrea')
  const send = dialog.getByRole('button', { name: 'Enviar template' })
  await send.click()
  await expect(dialog).toContainText('Por favor proporciona un documento para el header del template')
  await dialog.getByLabel('Subir documento').setInputFiles(pdf)
  await expect(dialog.getByText('Documento adjunto')).toBeVisible()

  // The server has the message, but its answer gets lost, and meanwhile the customer writes.
  await loseAnswer(page, `**${SEND}`)
  await send.click()
  await expect(dialog).toContainText('no quedará duplicado')
  const write = (mensaje: string) =>
    control.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56961558230', mensaje })
  await write('Hola')
  // A window of 24 hours that has just opened has 23 full hours and some minutes left.
  await expect(page.getByText(/Ventana activa · 23h/)).toBeVisible()
  // A changed value is no longer the same message: the page answers that one is already
  // registered. Going back to “Andrea” makes it the same again, and the repeat closes the dialog.
  await name.fill('Andrea Rojas')
  await send.click()
  await page.getByRole('alertdialog', { name: 'Ya se registró' }).getByText('Volver').click()
  await name.fill('Andrea')
  await send.click()
  await expect(dialog).toBeHidden()
  await expect(messages(page).getByText(/^Hola Andrea, te enviamos/)).toHaveCount(1)
  // Of the four clicks on send, the first stops at the missing document; the other three together
  // leave a single effect.
  expect((await control.effects()).filter(({ path }) => path === SEND)).toHaveLength(1)
  await expect(field).toBeVisible()
})

test('somebody who never wrote gets a template first, and the conversation goes on in its place', async ({
  page,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?telefono=56911112222')
  const dialog = page.getByRole('dialog', { name: 'Iniciar Conversación por WhatsApp' })
  await expect(dialog).toContainText('+56911112222')
  await dialog.getByRole('radio', { name: /visita_agendada/ }).check()
  await dialog.getByLabel('1', { exact: true }).fill('Paula')
  // The second variable is still empty, which provokes the refusal.
  await dialog.getByRole('button', { name: 'Enviar Template' }).click()
  await expect(dialog).toContainText('Por favor completa todas las variables requeridas')
  await dialog.getByLabel('2', { exact: true }).fill('jueves')
  await dialog.getByRole('button', { name: 'Enviar Template' }).click()
  await expect(dialog).toBeHidden()
  await expect(messages(page)).toContainText('Hola Paula, tu visita quedó para el jueves')
  await expect(page.getByRole('button', { name: /Nuevo contacto/ })).toHaveCount(1)
})
