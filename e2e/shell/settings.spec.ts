/*
 * Checks that saving one part of the settings leaves the rest alone: fields of another card on the
 * same page, and changes that a second person made meanwhile. For the second person the tests open
 * a browser context of its own, with its own session. Both have the same state on screen before
 * either saves, so the later save comes from a page that is out of date.
 */
import { expect, test } from '../support/test'

test('a card of settings stores its own fields; what was typed in another one says so and can be discarded', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/soporte/admin/configuracion')
  const prefix = page.getByLabel('Prefijo')
  // Read from the page, because discarding has to bring back just this value.
  const stored = await prefix.inputValue()
  await prefix.fill('HD')
  await page.getByLabel('Nombre del remitente').fill('Mesa de ayuda')
  await page.getByRole('button', { name: 'Guardar remitente' }).click()
  await expect(page.getByText(/guardad/i).first()).toBeVisible()

  // Leaving and opening again separates the two: the sender's name was stored, while the prefix
  // 'HD' was never sent and comes back as a draft with its notice.
  await page.goto('/dashboard')
  await page.goto('/soporte/admin/configuracion')
  await expect(page.getByLabel('Nombre del remitente')).toHaveValue('Mesa de ayuda')
  await expect(prefix).toHaveValue('HD')
  await expect(page.getByText(/Hay un borrador guardado/)).toBeVisible()
  await page.getByRole('button', { name: 'Descartar' }).click()
  await expect(prefix).toHaveValue(stored)
  await expect(page.getByText(/Hay un borrador guardado/)).toBeHidden()
})

test('two people with the same settings open take back nothing of each other', async ({
  page,
  browser,
  server,
  signIn,
}) => {
  const other = await (await browser.newContext({ baseURL: server })).newPage()
  // Both dialogs are opened before anything is saved, so mine still shows the old description when
  // theirs has changed it.
  for (const one of [page, other]) {
    await signIn('admin', one)
    await one.goto('/soporte/admin/roles-portal')
    await one
      .getByRole('button', { name: /^Acciones/ })
      .first()
      .click()
    await one.getByRole('menuitem', { name: 'Editar' }).click()
  }
  const [mine, theirs] = [page.getByRole('dialog'), other.getByRole('dialog')]
  await theirs.getByLabel('Descripción').fill('Ve sus facturas')
  await theirs.getByRole('button', { name: 'Guardar' }).click()
  await expect(theirs).toBeHidden()
  await mine.getByLabel('Nombre').fill('Encargada')
  await mine.getByRole('button', { name: 'Guardar' }).click()
  await expect(mine).toBeHidden()
  // The new name and the colleague's description stand together. A save that sent back the whole
  // dialog would have restored the old description.
  await expect(page.getByRole('listitem').filter({ hasText: 'Encargada' }).first()).toContainText(
    'Ve sus facturas',
  )

  // What was cancelled isn't there at the next opening.
  await page.getByRole('button', { name: 'Acciones de Encargada' }).click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  await mine.getByLabel('Nombre').fill('Otra cosa')
  await mine.getByRole('button', { name: 'Cancelar' }).click()
  await page.getByRole('button', { name: 'Acciones de Encargada' }).click()
  await page.getByRole('menuitem', { name: 'Editar' }).click()
  await expect(mine.getByLabel('Nombre')).toHaveValue('Encargada')
})

test("each switch of the chat's buttons keeps what a colleague has chosen meanwhile", async ({
  page,
  browser,
  server,
  signIn,
}) => {
  const other = await (await browser.newContext({ baseURL: server })).newPage()
  for (const one of [page, other]) {
    await signIn('admin', one)
    await one.goto('/whatsapp/chat-oficial/configuracion')
    await expect(one.getByRole('switch', { name: 'Emojis' })).toBeChecked()
  }
  // The colleague goes first. When the second page saves 'Sticker', its own switch for 'Emojis'
  // was last loaded as on.
  for (const [one, name] of [
    [other, 'Emojis'],
    [page, 'Sticker'],
  ] as const) {
    await one.getByRole('switch', { name }).click()
    await one.getByRole('button', { name: 'Guardar configuración' }).last().click()
    // The first save must be through before the second starts, or the order wouldn't be certain.
    await expect(one.getByText('Botones del chat guardados')).toBeVisible()
  }
  // The second page must show 'Emojis' as off too, though it was switched off in the other
  // browser.
  for (const name of ['Emojis', 'Sticker']) await expect(page.getByRole('switch', { name })).not.toBeChecked()
})
