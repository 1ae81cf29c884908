/*
 * Takes visitors through login, the mailed second step, password reset, forced password change,
 * registration, reCAPTCHA and passkeys. The tests work the visible forms, mostly through
 * `fillLogin` and `logIn`, and judge by messages and by the URL a person ends up on. Codes and
 * links come from the server's outbox through `lastMessage`, so they have to be read after the
 * page has confirmed the step that sends them. The outside reCAPTCHA service and the fingerprint
 * reader are simulated in the browser, and both have to be in place before the sign-in that uses
 * them.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, test } from '../support/test'

const PASSWORD = process.env.DEMO_PASSWORD ?? 'velora-demo'
/**
 * Fifteen characters, enough for the minimum of eight that the reset form demands.
 */
const NEW_PASSWORD = 'Cordillera-2027'

async function fillLogin(page: Page, name: string, password = PASSWORD) {
  await page.getByLabel('Correo electrónico').fill(`${name}@velora.test`)
  await page.getByLabel('Contraseña', { exact: true }).fill(password)
}

/**
 * Returns right after the click and doesn't wait for an outcome, since a sign-in may lead to the
 * dashboard, a second step or an error. The caller has to assert which.
 */
async function logIn(page: Page, name: string, password = PASSWORD) {
  await page.goto('/login')
  await fillLogin(page, name, password)
  await page.getByRole('button', { name: 'Iniciar sesión', exact: true }).click()
}

/**
 * Limited to Sonner's own elements, so that the same text elsewhere on the page doesn't count.
 */
const toast = (page: Page, text: string) => page.locator('[data-sonner-toast]').filter({ hasText: text })

/** The last message that the server sent to somebody. */
async function lastMessage(page: Page): Promise<string> {
  // The newest message is the last in the list. If there is none, the callers' `match` finds
  // nothing and the test fails at that point.
  const messages = (await (await page.request.get('/__control/outbox')).json()) as { text: string }[]
  return messages.at(-1)?.text ?? ''
}

test('a person signs in, is remembered, and lands on the page they wanted', async ({ page }) => {
  // Asking for a protected page first makes it the destination after sign-in, instead of the
  // dashboard.
  await page.goto('/areas')
  await expect(page).toHaveURL('/login')
  await fillLogin(page, 'coordinador', 'equivocada')
  await page.getByLabel('Recordarme').check()
  await page.getByRole('button', { name: 'Iniciar sesión', exact: true }).click()
  await expect(toast(page, 'Estas credenciales no coinciden con nuestros registros.')).toBeVisible()
  // A refused sign-in empties the password but keeps the address.
  await expect(page.getByLabel('Contraseña', { exact: true })).toHaveValue('')
  await expect(page.getByLabel('Correo electrónico')).toHaveValue('coordinador@velora.test')

  // The box was ticked for the refused attempt, and the address still has to survive a reload.
  await page.reload()
  await expect(page.getByLabel('Correo electrónico')).toHaveValue('coordinador@velora.test')
  await page.getByLabel('Contraseña', { exact: true }).fill(PASSWORD)
  await page.getByLabel('Recordarme').uncheck()
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/areas')
  await expect(toast(page, '¡Bienvenido de vuelta!')).toHaveCount(1)
  // Signing in with the box unticked has to remove the address stored earlier.
  expect(await page.evaluate(() => localStorage.getItem('rememberedEmail'))).toBeNull()
})

test('an account with a second step asks for the mailed code', async ({ page }) => {
  await logIn(page, 'dospasos')
  await expect(toast(page, 'Verificando autenticación de dos pasos...')).toBeVisible()
  // Once this page is open the code has been mailed, so the outbox can be read.
  await expect(page).toHaveURL('/two-factor/challenge')
  const code = (await lastMessage(page)).match(/\d{6}/)![0]
  // Makes sure the wrong code differs from the real one: for 481920 it is 000000, and for 000000
  // it is 111111.
  const wrong = code === '000000' ? '111111' : '000000'
  // No button is clicked: six digits in the field have to be enough to submit it.
  await page.getByLabel('Código').fill(wrong)
  await expect(page.getByText('El código no es correcto.')).toBeVisible()
  await page.getByLabel('Código').fill(code)
  await expect(page).toHaveURL('/dashboard')
})

test('a forgotten password is replaced through the mailed link, once', async ({ page }) => {
  await page.goto('/login')
  await page.getByRole('link', { name: '¿Olvidaste tu contraseña?' }).click()
  await expect(page).toHaveURL('/forgot-password')
  await page.getByLabel('Correo electrónico').fill('agente@velora.test')
  await page.getByRole('button', { name: 'Enviar' }).click()
  await expect(toast(page, '¡Enlace de recuperación enviado al correo!')).toBeVisible()
  await expect(page.getByLabel('Correo electrónico')).toHaveValue('')
  // Takes everything from 'http' up to the next white space.
  const link = (await lastMessage(page)).match(/http\S+/)![0]

  // Puts the same value in both fields, so a refusal can't come from a mismatch.
  const choose = async (password: string) => {
    await page.getByLabel('Nueva contraseña').fill(password)
    await page.getByLabel('Repite la contraseña').fill(password)
    await page.getByRole('button', { name: 'Guardar contraseña' }).click()
  }
  await page.goto(link)
  await expect(page.getByLabel('Correo electrónico')).toHaveValue('agente@velora.test')
  // Five characters are too few. The refusal must not use up the link, because the next attempt
  // goes through the same page.
  await choose('corta')
  await expect(toast(page, 'La contraseña no cumple con: Mínimo 8 caracteres.')).toBeVisible()
  await choose(NEW_PASSWORD)
  await expect(toast(page, '¡Contraseña restablecida! Inicia sesión con tu nueva contraseña.')).toBeVisible()
  await expect(page).toHaveURL('/login')

  await page.goto(link)
  // Tries a different password on the used link. The sign-in with `NEW_PASSWORD` that follows then
  // shows that this attempt changed nothing.
  await choose(`${NEW_PASSWORD}!`)
  await expect(toast(page, 'Este enlace ya no es válido. Pide uno nuevo.')).toBeVisible()
  await logIn(page, 'agente', NEW_PASSWORD)
  await expect(page).toHaveURL('/dashboard')
})

test('a temporary password has to be changed before anything else', async ({ page }) => {
  await logIn(page, 'temporal')
  await expect(page.getByText('Hola Constanza Vera Aguilera, tu contraseña es temporal.')).toBeVisible()
  // Opening another page has to lead to the password form as long as the temporary one is in
  // force.
  await page.goto('/areas')
  await expect(page.getByRole('heading', { name: 'Actualiza tu Contraseña' })).toBeVisible()

  // Leaves the current password alone, so the second call works only if the page kept that field
  // after the refusal.
  const send = async (password: string) => {
    await page.getByLabel('Nueva Contraseña', { exact: true }).fill(password)
    await page.getByLabel('Confirmar Nueva Contraseña').fill(password)
    await page.getByRole('button', { name: 'Actualizar Contraseña' }).click()
  }
  await page.getByLabel('Contraseña Actual').fill(PASSWORD)
  // The new password equals the current one and has to be refused.
  await send(PASSWORD)
  await expect(page.getByText('No se pudo actualizar la contraseña')).toBeVisible()
  await expect(page.getByLabel('Contraseña Actual')).toHaveValue(PASSWORD)
  await expect(page.getByLabel('Nueva Contraseña', { exact: true })).toHaveValue('')
  await send(NEW_PASSWORD)
  await expect(page).toHaveURL('/dashboard')
})

test('a new account is confirmed by mail, on pages that are always light', async ({ page }) => {
  const root = page.locator('html')
  // With a dark system preference, a page that follows it gets the `dark` class. Registration must
  // not have it, and the page behind the link must.
  await page.emulateMedia({ colorScheme: 'dark' })
  await page.goto('/register')
  await expect(page.getByLabel('Name')).toBeFocused()
  await expect(root).not.toHaveClass(/dark/)
  await page.getByRole('link', { name: 'Already registered?' }).click()
  await expect(root).toHaveClass(/dark/)

  await page.goBack()
  await page.getByLabel('Name').fill('Ana Díaz')
  await page.getByLabel('Email').fill('ana@velora.test')
  await page.getByLabel('Password', { exact: true }).fill(NEW_PASSWORD)
  // Name and address have to survive the reload, but not the password, which is typed again below.
  await page.reload()
  await expect(page.getByLabel('Name')).toHaveValue('Ana Díaz')
  await expect(page.getByLabel('Email')).toHaveValue('ana@velora.test')
  await expect(page.getByLabel('Password', { exact: true })).toHaveValue('')
  await page.getByLabel('Password', { exact: true }).fill(NEW_PASSWORD)
  await page.getByLabel('Confirm Password').fill('otra')
  await page.getByRole('button', { name: 'Register' }).click()
  await expect(page.getByRole('alert')).toContainText('no coincide')
  await expect(page.getByLabel('Password', { exact: true })).toHaveValue('')
  await page.getByLabel('Password', { exact: true }).fill(NEW_PASSWORD)
  await page.getByLabel('Confirm Password').fill(NEW_PASSWORD)
  await page.getByRole('button', { name: 'Register' }).click()

  await expect(page.getByText('Thanks for signing up!')).toBeVisible()
  await page.getByRole('button', { name: 'Resend Verification Email' }).click()
  await expect(page.getByText('A new verification link has been sent')).toBeVisible()
  // The outbox ends with the message just sent again, and its link both confirms the address and
  // leads on to the dashboard.
  await page.goto((await lastMessage(page)).match(/http\S+/)![0])
  await expect(page).toHaveURL('/dashboard')
})

test('without a connection nothing is sent, kept or announced', async ({ page, context, control }) => {
  await page.goto('/login')
  await fillLogin(page, 'agente')
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Iniciar sesión', exact: true }).click()
  await expect(toast(page, 'Esta operación solo se puede hacer con conexión')).toHaveCount(1)
  await expect(page.getByLabel('Correo electrónico')).toHaveValue('agente@velora.test')
  await context.setOffline(false)
  // Nothing is expected to happen, so there is no event to wait for. The half second gives a
  // request that was wrongly queued time to show up.
  await page.waitForTimeout(500)
  expect(await control.effects()).toEqual([])
  // The form still holds both values, so a second click is enough once the connection is back.
  await page.getByRole('button', { name: 'Iniciar sesión', exact: true }).click()
  await expect(page).toHaveURL('/dashboard')
})

test('reCAPTCHA gives its token to the sign-in, or stops it', async ({ page }) => {
  // Both interceptions have to be set before the page is opened, since they act on its HTML and on
  // the script it loads.
  await switchOnRecaptcha(page)
  await page.route('https://www.google.com/recaptcha/**', route =>
    route.fulfill({ contentType: 'text/javascript', body: FAKE_RECAPTCHA }),
  )
  await page.goto('/login')
  await fillLogin(page, 'agente')
  const submit = page.getByRole('button', { name: 'Iniciar sesión', exact: true })

  // The simulated `execute` reads this flag at each call, so the outcome can be switched between
  // clicks without a reload.
  await page.evaluate(() => Object.assign(window, { recaptchaFails: true }))
  await submit.click()
  await expect(toast(page, 'Error al verificar reCAPTCHA. Por favor, recarga la página.')).toBeVisible()

  await page.evaluate(() => Object.assign(window, { recaptchaFails: false }))
  // Starts waiting before the click; the other way round, the POST could be gone before anyone
  // listened.
  const [sent] = await Promise.all([
    page.waitForRequest(request => request.method() === 'POST'),
    submit.click(),
  ])
  expect(sent.postDataJSON()).toMatchObject({ recaptcha_token: 'human', email: 'agente@velora.test' })
})

test('without its script reCAPTCHA stops the sign-in', async ({ page }) => {
  await switchOnRecaptcha(page)
  // With the script blocked `window.grecaptcha` is never defined, and the form has to say so
  // instead of sending without a token.
  await page.route('https://www.google.com/recaptcha/**', route => route.abort())
  await logIn(page, 'agente')
  await expect(toast(page, 'Error: reCAPTCHA no está inicializado. Recarga la página.')).toBeVisible()
})

/**
 * `render` keeps the options it is given, and `execute` later calls back through them: the error
 * callback when `recaptchaFails` is true, otherwise the success callback with the token 'human'.
 * `ready` runs its listener at once. A single widget is remembered, so a second `render` would
 * replace the first.
 */
const FAKE_RECAPTCHA = `
  let widget
  window.grecaptcha = {
    ready: listener => listener(),
    render: (place, options) => { widget = options; return 0 },
    reset: () => {},
    execute: () => window.recaptchaFails ? widget['error-callback']() : widget.callback('human'),
  }`

/** As a server would that uses the outside service. */
async function switchOnRecaptcha(page: Page) {
  await page.route('**/login', async route => {
    // The sign-in itself is a POST to the same address and has to pass through unchanged.
    if (route.request().method() !== 'GET') return route.continue()
    const response = await route.fetch()
    const html = await response.text()
    // The page's props sit in the HTML as JSON with its quotes written as entities. The text opens
    // the props object with two extra keys and ends in a comma, so the existing props have to
    // follow it. `JSON.parse` keeps the last of equal keys, so a server that sent these two itself
    // would override them.
    const props =
      '&quot;props&quot;:{&quot;recaptchaEnabled&quot;:true,&quot;recaptchaSiteKey&quot;:&quot;key&quot;,'
    // Whose server has a key lets the service's script in.
    const policy = (response.headers()['content-security-policy'] ?? '').replace(
      'script-src ',
      'script-src https://www.google.com ',
    )
    // Playwright gives header names in lower case, so this key replaces the server's policy
    // instead of adding a second one.
    const headers = { ...response.headers(), 'content-security-policy': policy }
    await route.fulfill({ response, headers, body: html.replace('&quot;props&quot;:{', props) })
  })
}

test.describe('with a fingerprint reader', () => {
  // The virtual device belongs to one page, and each test gets a new page, so it is added before
  // each of them.
  test.beforeEach(({ context, page }) => addAuthenticator(context, page))

  test('a passkey signs in, and only with a fresh proof', async ({ page }) => {
    await logIn(page, 'agente')
    const offer = page.getByRole('dialog', { name: 'Activa el inicio rápido con autenticación biométrica' })
    await offer.getByRole('button', { name: 'Activar ahora' }).click()
    // A busy machine takes its time to make a key.
    await expect(toast(page, '¡Autenticación biométrica activada!')).toBeVisible({ timeout: 20_000 })
    await expect(offer).toBeHidden()

    await logOut(page)
    // Deliberately not awaited yet: the listener has to exist before the click, and the captured
    // request is read further down for the replay.
    const proof = page.waitForRequest('**/biometric/login')
    await page.getByRole('button', { name: 'Entrar con huella o rostro' }).click()
    await expect(page).toHaveURL('/dashboard')

    await logOut(page)
    const data = (await proof).postDataJSON()
    // Sends the proof that has already been used once more, after signing out. The server has to
    // answer 422, and the dashboard must still lead to the login, which shows that no session was
    // opened.
    const replay = await page.request.post('/biometric/login', {
      data,
      headers: { Accept: 'application/json' },
    })
    expect(replay.status()).toBe(422)
    await page.goto('/dashboard')
    await expect(page).toHaveURL('/login')
  })

  test('the offer comes back a week after it was put off', async ({ page }) => {
    await logIn(page, 'agente')
    await page.getByRole('button', { name: 'Recordarme en 1 semana' }).click()
    const until = await page.evaluate(() => localStorage.getItem('biometric_prompt_dismissed_until'))
    // A day has 86,400,000 milliseconds. Rounding absorbs the moments since the click, so 6.9999
    // days count as 7.
    expect(Math.round((Date.parse(until!) - Date.now()) / 86_400_000)).toBe(7)
    await page.reload()
    // `toBeHidden` passes at once when there is no dialog, so without this pause an offer that
    // appears late would go unnoticed.
    await page.waitForTimeout(1500)
    await expect(page.getByRole('dialog')).toBeHidden()
    // Moves the stored date into the past instead of waiting a week; the reload makes the page
    // read it again.
    await page.evaluate(() =>
      localStorage.setItem('biometric_prompt_dismissed_until', '2020-01-01T00:00:00.000Z'),
    )
    await page.reload()
    await expect(page.getByRole('dialog')).toBeVisible()
  })
})

/**
 * Waits for the login page, so the caller's next step starts from a session that has ended.
 */
async function logOut(page: Page) {
  await page.getByRole('button', { name: /^Cuenta de/ }).click()
  await page.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
  await expect(page).toHaveURL('/login')
}

/** A device whose owner always puts the finger on. */
async function addAuthenticator(context: BrowserContext, page: Page) {
  // DevTools sessions exist in Chromium alone, so the passkey tests need that browser.
  const devtools = await context.newCDPSession(page)
  // Has to come before the authenticator is added, as it switches on the virtual WebAuthn
  // environment for this page.
  await devtools.send('WebAuthn.enable')
  // Describes a reader built into the device that can store the key itself. The last two options
  // answer the user check and the touch automatically, so no prompt holds up the test.
  await devtools.send('WebAuthn.addVirtualAuthenticator', {
    options: {
      protocol: 'ctap2',
      transport: 'internal',
      hasResidentKey: true,
      hasUserVerification: true,
      isUserVerified: true,
      automaticPresenceSimulation: true,
    },
  })
}
