/*
 * Checks three administrative screens for what happens when work is interrupted: a lost answer, a
 * reload, a deletion by somebody else, a dialog closed too early. Each test first brings about the
 * interruption, through `control.fault`, a direct request or plain navigation, and then carries on
 * in the same page to see what was kept. Locators are looked up anew at each use, so those
 * declared once serve before and after a reload or a reopened dialog.
 */
import { expect, test } from '../support/test'

test('a key is kept, tried out and never shown', async ({ page, signIn, control }) => {
  await signIn('admin')
  await page.goto('/admin/configuraciones')
  const card = page.getByRole('article', { name: 'Apollo' })
  await expect(card).toContainText('Error conexión')
  await card.getByRole('button', { name: 'Configurar' }).click()
  const dialog = page.getByRole('dialog', { name: 'Apollo' })
  const key = dialog.getByLabel('Clave de la API')

  // Nothing is lost where no answer comes, and the next try goes through.
  await key.fill('clave-de-prueba')
  await control.fault({ method: 'PUT', path: '/admin/configuraciones/apollo', drop: true, times: 1 })
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog.getByText('Error al guardar la configuración')).toBeVisible()
  await expect(key).toHaveValue('clave-de-prueba')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  // Once saved, the field is emptied and only its placeholder tells that a key is stored.
  await expect(key).toHaveValue('')
  await expect(key).toHaveAttribute('placeholder', /Guardado/)
  await page.keyboard.press('Escape')
  // A new key replaces the earlier verdict on the connection; only the trial below turns it into
  // 'Conectado'.
  await expect(card).toContainText('Pendiente verificar')

  await card.getByRole('button', { name: 'Probar conexión' }).click()
  await expect(page.getByText('Conexión exitosa').first()).toBeVisible()
  await expect(card).toContainText('Conectado')
  // The key was typed, lost once and sent again, so a draft of it might have been left in the
  // browser. Neither the storage nor the recorded effects may contain it.
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain('clave-de-prueba')
  expect(JSON.stringify(await control.effects())).not.toContain('clave-de-prueba')
})

test('what was written for the wiki outlives a reload and a colleague who deletes it', async ({
  page,
  signIn,
}) => {
  await signIn('superadmin')
  await page.goto('/wiki/admin')
  // Used before and after the reload. It searches for the old title both times, because the new
  // one has not been saved on the server.
  const open = async () => {
    await page.getByRole('tab', { name: /Artículos/ }).click()
    await page.getByPlaceholder('Buscar por título...').fill('Atajos para un incidente en Terreno')
    await page.getByRole('button', { name: 'Editar Atajos para un incidente en Terreno' }).click()
  }
  await open()
  const title = page.getByRole('dialog').getByLabel('Título')
  await title.fill('Atajos del técnico')
  // Gives the draft time to be stored, as the test has no visible sign to wait for.
  await page.waitForTimeout(600)
  // A page with unsaved text may ask before it is left; the answer has to be ready before the
  // reload.
  page.once('dialog', question => question.accept())
  await page.reload()
  await open()
  await expect(title).toHaveValue('Atajos del técnico')

  const address = '/wiki/admin?search=Atajos para un incidente en Terreno'
  // With this header Inertia answers with the page's data as JSON, which is where the article's id
  // comes from.
  const { props } = await (await page.request.get(address, { headers: { 'X-Inertia': 'true' } })).json()
  const token = await page.locator('meta[name="csrf-token"]').getAttribute('content')
  const { id } = props.articulos.data[0]
  // Stands in for the colleague: the request shares the cookies of the page, but the open dialog
  // learns nothing of it.
  const deletion = await page.request.delete(`/wiki/admin/articulos/${id}`, {
    headers: { 'X-CSRF-TOKEN': token ?? '', Accept: 'application/json' },
  })
  expect(deletion.ok()).toBe(true)

  await page.getByRole('dialog').getByRole('button', { name: 'Actualizar' }).click()
  await page.getByRole('button', { name: 'Guardar como nuevo' }).click()
  await expect(page.getByText('Artículo creado')).toBeVisible()
  // The address follows the new title: 'Atajos del técnico' becomes `atajos-del-tecnico`, in lower
  // case, without the accent and with hyphens for spaces.
  await page.goto('/wiki/articulo/atajos-del-tecnico')
  await expect(page.getByRole('heading', { name: 'Atajos del técnico' }).first()).toBeVisible()
})

test('an upload left behind ends by itself, and the next dialog is empty', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/digitalizacion')
  const file = { name: 'ilegible.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4\n%%EOF') }
  await page.getByRole('button', { name: 'Subir documento' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.locator('input[type=file]').setInputFiles(file)
  // Two seconds keep the upload under way while the dialog is closed and another page is opened.
  await control.fault({ method: 'POST', path: '/digitalizacion', delay: 2000, times: 1 })
  // Without `exact`, 'Subir' would also fit any longer name that contains it, such as 'Subir
  // documento'.
  await dialog.getByRole('button', { name: 'Subir', exact: true }).click()
  await dialog.getByRole('button', { name: 'Cancelar' }).click()
  // Another page meanwhile doesn't cut it off.
  await page
    .getByRole('link', { name: /Contrato de arriendo/ })
    .first()
    .click()
  await expect(page).toHaveURL(/digitalizacion\/\d+$/)
  await expect(page.getByText('Documento subido: ilegible.pdf')).toBeVisible()
  // Checked again after the notice: the finished upload must not pull the user away from the page
  // they are reading.
  await expect(page).toHaveURL(/digitalizacion\/\d+$/)

  await page.getByRole('link', { name: 'Volver' }).click()
  await page.getByRole('button', { name: 'Subir documento' }).click()
  await expect(dialog.getByText('Arrastra un archivo')).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Subir', exact: true })).toBeDisabled()
  await dialog.getByRole('button', { name: 'Cancelar' }).click()

  await page.getByRole('link', { name: /ilegible\.pdf/ }).click()
  await expect(page).toHaveURL(/digitalizacion\/\d+$/)
  // The recognition tells the page when it has ended.
  await expect(page.getByText('No se pudo leer')).toBeVisible({ timeout: 10_000 })
})
