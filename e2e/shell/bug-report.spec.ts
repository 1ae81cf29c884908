/*
 * Sends bug reports from the dialog in the account menu and compares what the user is told with
 * what control.effects has recorded. The hook signs in and leaves the dialog open before each
 * test, so the tests begin by using it. A refused form and one sent offline must leave no effect,
 * and a successful one must leave the report with its page and picture.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from '../support/test'

test.beforeEach(async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/notificaciones')
  await page.getByRole('button', { name: /^Cuenta de/ }).click()
  await page.getByRole('menuitem', { name: 'Reportar un Bug' }).click()
})

/**
 * Read once while the file loads, by a path relative to the working directory, so the tests have
 * to be started from the folder that holds public.
 */
const SCREENSHOT = {
  name: 'pantalla.png',
  mimeType: 'image/png',
  buffer: readFileSync('public/images/banner-dashboard.png'),
}

test('a report takes the page and a picture with it', async ({ page, control }) => {
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Enviar Reporte' }).click()
  expect(await control.effects()).toEqual([])

  await dialog.getByLabel('Título del Bug').fill('x'.repeat(300))
  await dialog.getByLabel('Descripción').fill('La lista queda en blanco')
  await dialog.getByLabel('Captura de pantalla').setInputFiles(SCREENSHOT)
  await expect(dialog.getByAltText('Preview')).toBeVisible()
  await dialog.getByRole('button', { name: 'Enviar Reporte' }).click()
  // The title of 300 characters is 45 over the limit, and the message about it has to stand in two
  // places.
  await expect(page.getByText('El campo título admite como máximo 255 caracteres.')).toHaveCount(2)

  await dialog.getByLabel('Título del Bug').fill('Lista en blanco')
  await dialog.getByRole('button', { name: 'Enviar Reporte' }).click()
  await expect(page.getByText('¡Reporte enviado! Te llegará por WhatsApp 📱')).toBeVisible()
  await expect(dialog).toHaveCount(0)
  // Should nothing have been recorded, report is undefined and the comparison below fails. Fields
  // beyond those listed there are allowed.
  const [report] = await control.effects()
  expect(report?.body).toMatchObject({
    titulo: 'Lista en blanco',
    url: page.url(),
    navegador: 'Chrome',
    captura: { name: 'pantalla.png' },
  })
})

test('a report that waits for the connection isn’t announced as sent', async ({ page, context, control }) => {
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Título del Bug').fill('Sin señal')
  await dialog.getByLabel('Descripción').fill('En terreno')
  await context.setOffline(true)
  await dialog.getByRole('button', { name: 'Enviar Reporte' }).click()
  await expect(dialog).toHaveCount(0)
  await expect(page.getByText('Enviando reporte...')).toHaveCount(0)
  // Looked for only after the dialog and the progress message are gone; any sooner, the
  // announcement might merely be late.
  await expect(page.getByText('¡Reporte enviado!')).toHaveCount(0)
  expect(await control.effects()).toEqual([])
})
