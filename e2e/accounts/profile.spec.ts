/*
 * Covers what people do with their own account: photo, personal data, signature, open sessions,
 * password and deletion. The flows guarded by a password are first tried with a wrong or too weak
 * entry, to see the message and which fields are emptied, and then with an accepted one. Where the
 * server's view matters, the tests read `control.effects()` or check from a second browser context
 * that a session is really gone.
 */
import { expect, test } from '../support/test'

/**
 * Typed wherever a page asks for the current password, so it has to be the one the demo accounts
 * have.
 */
const PASSWORD = process.env.DEMO_PASSWORD ?? 'velora-demo'

test('a profile gets its photo, its data and a signature', async ({ page, control, signIn }) => {
  await signIn('tecnico')
  await page.goto('/profile')
  // A Markdown file is no image and has to be turned down. Both paths are relative to the
  // directory the tests are run from.
  await page.getByLabel('Cambiar foto').setInputFiles('server/README.md')
  await expect(page.getByText('Formato no válido')).toBeVisible()
  await page.getByLabel('Cambiar foto').setInputFiles('public/images/banner-dashboard.png')
  await expect(page.getByText('Foto cargada')).toBeVisible()
  // Choosing a picture just loads it into the page; nothing is sent before 'Guardar Foto' is
  // clicked.
  expect(await control.effects()).toEqual([])
  await page.getByRole('button', { name: 'Guardar Foto' }).click()
  await expect(page.getByText('Tu foto quedó guardada.')).toBeVisible()

  await page.getByRole('button', { name: 'Editar' }).click()
  await page.getByLabel('Dirección').fill('Portugal 702')
  // Without `exact` the name would match any button whose name contains 'Guardar'.
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByRole('definition').filter({ hasText: 'Portugal 702' })).toBeVisible()

  await page.getByRole('button', { name: 'Registrar firma' }).click()
  // Saves with the pad still empty. This must not send anything, which the list of paths at the
  // end confirms by holding one signature entry.
  await page.getByRole('button', { name: 'Guardar Firma' }).click()
  // `boundingBox` and `page.mouse` share viewport coordinates. With the pad at (100, 200) the
  // stroke runs from (140, 260) to (260, 290).
  const pad = (await page.getByLabel('Área para firmar').boundingBox())!
  await page.mouse.move(pad.x + 40, pad.y + 60)
  await page.mouse.down()
  // Eight intermediate moves give the pad a drawn line instead of a single jump.
  await page.mouse.move(pad.x + 160, pad.y + 90, { steps: 8 })
  await page.mouse.up()
  await page.getByRole('button', { name: 'Guardar Firma' }).click()
  await expect(page.getByAltText('Tu firma')).toBeVisible()
  const paths = (await control.effects()).map(({ path }) => path)
  expect(paths).toEqual(['/users/update-photo', '/profile/personal', '/users/update-signature'])
})

test('a session left open elsewhere is closed with the password', async ({
  page,
  browser,
  signIn,
  baseURL,
}) => {
  // A separate context has its own cookies, so the same account holds two independent sessions.
  const elsewhere = await browser.newContext({ baseURL })
  const other = await elsewhere.newPage()
  await signIn('agente', other)
  await signIn('agente')
  await page.goto('/users/sessions')
  await expect(page.getByText('Esta sesión')).toBeVisible()
  // Earlier tests may have left some on this server.
  await page
    .getByRole('button', { name: /^Cerrar la sesión de/ })
    .first()
    .click()
  const password = page.getByPlaceholder('Tu contraseña')
  await expect(password).toBeFocused()
  // Enter on the empty field has to give an error, and Escape has to withdraw the question.
  await password.press('Enter')
  await expect(page.getByText('El campo contraseña es obligatorio.')).toBeVisible()
  await password.press('Escape')
  await expect(password).toHaveCount(0)

  await page.getByRole('button', { name: /^Cerrar otras/ }).click()
  await page.getByLabel('Confirma tu contraseña').fill('otra')
  await page.getByRole('button', { name: 'Cerrar todas' }).click()
  await expect(page.getByText('La contraseña no es correcta.')).toBeVisible()
  await page.getByLabel('Confirma tu contraseña').fill(PASSWORD)
  await page.getByLabel('Confirma tu contraseña').press('Enter')
  // The button goes away once no other session is left to close.
  await expect(page.getByRole('button', { name: /^Cerrar otras/ })).toHaveCount(0)
  // Opening a protected page from the other context shows that its session has ended on the server
  // and not just in the list.
  await other.goto('/dashboard')
  await expect(other).toHaveURL(/\/login$/)
  await elsewhere.close()
})

test('the password form empties and focuses what has to be typed again', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/profile/password')
  const [current, fresh, repeated] = [
    page.getByLabel('Contraseña Actual'),
    page.getByLabel('Nueva Contraseña', { exact: true }),
    page.getByLabel('Confirmar Contraseña'),
  ]
  await current.fill(PASSWORD)
  await fresh.fill('corta')
  await repeated.fill('corta')
  await page.getByRole('button', { name: 'Guardar' }).click()
  // A new password that is refused is emptied and focused, while the correct current one stays, so
  // it need not be typed again.
  await expect(fresh).toBeFocused()
  await expect(fresh).toHaveValue('')
  await expect(current).toHaveValue(PASSWORD)
  await fresh.fill('Cordillera-2027')
  await repeated.fill('Cordillera-2027')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('Guardado.')).toBeVisible()
  await expect(current).toHaveValue('')
})

test('an account is deleted by its owner alone', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/profile/delete')
  await page.getByRole('button', { name: 'Delete Account' }).click()
  const dialog = page.getByRole('dialog')
  const password = dialog.getByPlaceholder('Password')
  await password.fill('otra')
  // The button that opens the dialog has the same name, so the search is limited to the dialog.
  await dialog.getByRole('button', { name: 'Delete Account' }).click()
  await expect(dialog.getByRole('alert')).toHaveText('La contraseña no es correcta.')
  await expect(password).toHaveValue('')
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Delete Account' }).click()
  // Cancelling has to discard the earlier error, so that the reopened dialog starts without it.
  await expect(dialog.getByRole('alert')).toHaveCount(0)
  await password.fill(PASSWORD)
  await dialog.getByRole('button', { name: 'Delete Account' }).click()
  await expect(page).toHaveURL(/\/$/)
})
