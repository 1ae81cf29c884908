/*
 * Follows a new employee from the file that an admin creates to the marks made on a phone and back
 * to the admin's attendance list. The admin's page and the phone use separate browser contexts, so
 * each keeps its own session and the phone can go offline alone.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

const photo = {
  name: 'foto.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

async function mark(page: Page, label: string) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: `Marcar ${label}`, exact: true }).click()
  await (await chooser).setFiles(photo)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: `Marcar ${label}` })
    .click()
  // A second mark may follow at once, so the helper returns after the dialog has gone.
  await expect(page.getByRole('dialog')).toBeHidden()
}

test('whoever gets a file with a schedule clocks in, with and without a connection', async ({
  page,
  browser,
  server,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/rrhh/colaboradores/create?usuario=6')
  await page.getByRole('button', { name: 'Información Laboral' }).click()
  await page.getByLabel('Horario', { exact: true }).selectOption('Terreno')
  await page.getByRole('button', { name: 'Documentos' }).click()
  await page.getByRole('button', { name: 'Agregar documento' }).click()
  // The file is added without its type, which makes the first "Crear ficha" fail while the section
  // is closed.
  await page.locator('#seccion-documentos input[type=file]').setInputFiles(photo)
  await page.getByRole('button', { name: 'Cerrar Documentos' }).click()
  // A closed section opens when something in it has to be mended.
  await page.getByRole('button', { name: 'Crear ficha' }).click()
  // Nothing here opens the section by hand, so reaching this field proves that it opened by
  // itself.
  await page.getByLabel('Tipo de documento').selectOption('Contrato de trabajo')
  await page.getByRole('button', { name: 'Crear ficha' }).click()
  await expect(page.getByText('foto.png')).toBeVisible()

  const context = await browser.newContext({ baseURL: server })
  const phone = await context.newPage()
  await signIn('tecnico2', phone)
  await phone.goto('/mi-panel/mi-asistencia')
  await expect(phone.getByText(/^(Terreno|Fin de semana sur): /)).toBeVisible()
  await mark(phone, 'Entrada')
  await context.setOffline(true)
  await mark(phone, 'Salida')
  await expect(phone.getByText('Espera la conexión')).toBeVisible()
  // The mark counts on the phone before the server has it, so "Salida" must not be offered a
  // second time.
  await expect(phone.getByRole('button', { name: 'Marcar Salida' })).toBeHidden()
  await context.setOffline(false)
  await expect(phone.getByText('Espera la conexión')).toBeHidden()

  await page.goto('/rrhh/asistencia?search=Javiera')
  await page.getByRole('row', { name: /Javiera Pizarro/ }).click()
  // Both marks have arrived, the one sent at once and the one that waited, and neither has a
  // position.
  await expect(page.getByRole('list', { name: 'Marcas' }).getByText('Sin ubicación')).toHaveCount(2)
})
