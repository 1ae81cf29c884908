/*
 * Tries out what the screens have in common: messages, signing in again, code that fails to load,
 * the keyboard, crashes and double presses. Several tests fill in a new area and press the button
 * as two separate steps, so that a fault or a lost session can be put in between. Trouble is
 * staged through the control fixture, routes, cleared cookies or code run inside the page. Many
 * steps first wait for the page to settle, because a press that comes too early would test
 * something else.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

/**
 * Exact, so that a longer text containing the same words isn't taken for the message.
 */
const message = (page: Page, text: string) => page.getByText(text, { exact: true })

/**
 * Leaves the form filled in but not sent. Opening it anew also means that the input of an earlier
 * call has to be typed again.
 */
async function fillArea(page: Page, name: string) {
  await page.goto('/areas/create')
  await page.getByLabel('Nombre').fill(name)
}
const create = (page: Page) => page.getByRole('button', { name: 'Crear Área' }).click()

test('an expired token costs a second press, not what was typed', async ({ page, signIn, control }) => {
  await signIn('admin')
  await fillArea(page, 'Flota')
  // Meant for the next POST alone. The second press finds no fault and goes through without
  // anything being typed again.
  await control.fault({ method: 'POST', path: '/areas', status: 419 })
  await create(page)
  await expect(message(page, 'Token de seguridad actualizado. Intenta de nuevo.')).toBeVisible()

  await create(page)
  await expect(page.getByRole('row', { name: /Flota/ })).toBeVisible()
})

test('a refusal and a crash are messages, and what was typed stays', async ({ page, signIn, control }) => {
  await signIn('admin')
  await fillArea(page, 'Flota')
  await control.fault({ method: 'POST', path: '/areas', status: 403 })
  await create(page)
  await expect(message(page, 'No tienes permiso para realizar esta acción.')).toBeVisible()

  await control.fault({ method: 'POST', path: '/areas', status: 500 })
  await create(page)
  await expect(page.getByText('El servidor respondió con el error 500.')).toBeVisible()
  // The error has to be told by the message alone, with no frame showing the server's own page.
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page.getByLabel('Nombre')).toHaveValue('Flota')
})

test('who sends or types while the session ends is back there after signing in, and nothing is made twice', async ({
  page,
  context,
  signIn,
  control,
}) => {
  // Expects the sign-in page to be open already. It doesn't open the form itself, so the heading
  // at the end proves that signing in led back there.
  const signInAgain = async () => {
    await page.getByLabel('Correo electrónico').fill('admin@velora.test')
    await page.getByLabel('Contraseña', { exact: true }).fill(process.env.DEMO_PASSWORD ?? 'velora-demo')
    await page.keyboard.press('Enter')
    await expect(page.getByRole('heading', { name: 'Crear Área' })).toBeVisible()
  }
  await signIn('admin')
  await fillArea(page, 'Flota')
  // An answer still on its way would bring the old session back.
  await page.waitForLoadState('networkidle')
  await context.clearCookies()
  await create(page)
  // The chats ask every now and then, and may have fetched a new token before the press.
  const again = message(page, 'Token de seguridad actualizado. Intenta de nuevo.')
  const ended = message(page, 'Tu sesión terminó')
  // Either message may come first. If only the token was renewed, the press has to be repeated
  // before the end of the session shows.
  await expect(again.or(ended)).toBeVisible()
  if (await again.isVisible()) await create(page)
  await expect(ended).toBeVisible()
  // Something else that went out without a session brought one that knows of no form.
  await context.clearCookies()
  // Requests of the context share their cookies with the page, so the session begun here is the
  // one that the sign-in below meets.
  await context.request.get('/login')
  await signInAgain()
  // Nobody pressed the button again: what was sent when the session ended is made good after
  // signing in, and the form is empty for the next area.
  await expect(message(page, 'Área creada exitosamente.')).toBeVisible()
  await expect(page.getByLabel('Nombre')).toHaveValue('')

  await page.getByLabel('Nombre').fill('Talleres')
  // Here it would bring one that knows of no form.
  await page.goto('about:blank')
  await context.clearCookies()
  await page.goto('/areas/create')
  await signInAgain()
  await expect(page.getByLabel('Nombre')).toHaveValue('Talleres')
  // Flota was sent and took hold once. Talleres was only typed, so it comes back into its field
  // but leaves no effect.
  expect((await control.effects()).map(({ path }) => path)).toEqual(['/areas'])
})

test('a screen that gets lost on the way is missed, and the first one awaited', async ({ page, signIn }) => {
  // The braces stand for either name, so one pattern holds back the code of both screens used
  // here.
  const code = '**/assets/{Area,Position}List*'
  await signIn('admin')
  await page.route(code, route => route.abort())
  // The wait begins before the page is opened, because the request may fail while goto is still
  // running.
  const failed = page.waitForEvent('requestfailed')
  await page.goto('/areas')
  await failed
  await page.unroute(code)
  // Lifting the route tells the page nothing. The event plays the return of the connection, and
  // the screen has to come without a reload.
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await expect(page.getByRole('heading', { name: 'Áreas' })).toBeVisible()

  // Now a screen is already shown, so the loss is announced by a message and the link has to be
  // pressed again.
  await page.route(code, route => route.abort())
  await page.getByRole('link', { name: 'Cargos' }).click()
  await expect(message(page, 'No se pudo abrir la página')).toBeVisible()
  await page.unroute(code)
  await page.getByRole('link', { name: 'Cargos' }).click()
  await expect(page.getByRole('heading', { name: 'Cargos' })).toBeVisible()
})

test('the way back repeats no message', async ({ page, signIn }) => {
  await signIn('admin')
  await fillArea(page, 'Flota')
  await create(page)
  const created = message(page, 'Área creada exitosamente.')
  await expect(created).toBeVisible()
  // Waits until the message has gone by itself. Otherwise one seen after the way back could be the
  // old one.
  await expect(created).toHaveCount(0)

  await page.getByRole('link', { name: 'Cargos' }).click()
  await expect(page.getByRole('heading', { name: 'Cargos' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('row', { name: /Flota/ })).toBeVisible()
  // Long enough for a message to appear.
  await page.waitForTimeout(500)
  await expect(created).toHaveCount(0)
})

test('the keyboard opens the menu and goes on in the screen it leads to', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/dashboard')
  // The buttons' tooltips come a moment later and would take a press at that moment with them.
  await page.waitForLoadState('networkidle')
  const panel = page.getByRole('navigation', { name: 'Admin Panel' })
  await page.getByRole('button', { name: 'Admin', exact: true }).press('Enter')
  await panel.getByRole('textbox').press('ArrowDown')
  // Goes to whatever has the focus, since the first arrow has moved it out of the text field.
  await page.keyboard.press('ArrowDown')
  await expect(panel.getByRole('link', { name: 'Usuarios' })).toBeFocused()
  await panel.getByRole('link', { name: 'Áreas' }).press('Enter')
  await expect(page.getByRole('heading', { name: 'Áreas' })).toBeVisible()
  // Two steps reach the screen's own link only if the focus has followed into the new screen and
  // not stayed in the menu.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await expect(page.getByRole('link', { name: 'Crear Área' })).toBeFocused()

  await page.keyboard.press('Control+b')
  await expect(panel).toHaveCount(0)
  // The panel must stay hidden after a reload, so the choice has to be remembered beyond the page.
  await page.reload()
  await expect(page.getByRole('button', { name: 'Mostrar panel' })).toBeVisible()
})

test('a screen that crashed is drawn again, not the page that the window was opened with', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/areas')
  await expect(page.getByRole('heading', { name: 'Áreas' })).toBeVisible()
  // Makes reading the format of a number formatter throw, so that a screen that formats numbers
  // crashes while it is drawn. The genuine property is kept aside for the repair.
  await page.evaluate(() => {
    const numbers = Intl.NumberFormat.prototype
    const own = Object.getOwnPropertyDescriptor(numbers, 'format')!
    const get = () => {
      throw new Error('roto')
    }
    // Has to stay configurable, or putting the genuine property back would throw.
    Object.defineProperty(numbers, 'format', { get, configurable: true })
    // The genuine property is known only inside this call, so a later call can ask for the repair
    // through an event but not do it itself.
    addEventListener('mend', () => Object.defineProperty(numbers, 'format', own))
  })
  // Following the link keeps the window and the broken formatter with it; a fresh load would mend
  // it. Áreas thereby stays the page that the window was opened with.
  await page.getByRole('link', { name: 'Ciudades' }).click()
  await expect(page.getByRole('alert')).toContainText('roto')
  await page.evaluate(() => dispatchEvent(new Event('mend')))
  await page.getByRole('button', { name: 'Intentar de nuevo' }).click()
  await expect(page.getByRole('heading', { name: 'Ciudades' })).toBeVisible()
  // Counting starts at 0, so this waits for a fourth row and with it for a list that has really
  // been filled.
  await expect(page.getByRole('row').nth(3)).toBeVisible()
})

test('one press leads past the menu, and the first menu opens with its entries', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/areas')
  await expect(page.getByRole('row').nth(3)).toBeVisible()
  await page.keyboard.press('Tab')
  await expect(page.getByRole('link', { name: 'Saltar al contenido' })).toBeFocused()
  await page.keyboard.press('Enter')
  await page.keyboard.press('Tab')
  // One step after the skip link leads to a control of the screen, with the menu's entries left
  // out.
  await expect(page.getByRole('button', { name: 'Compartir' })).toBeFocused()

  await page.getByRole('button', { name: 'Acciones' }).first().press('Enter')
  await page.getByRole('menu').waitFor()
  // One millisecond leaves no time for waiting, so the entries have to be there together with the
  // menu.
  await expect(page.getByRole('menu').getByRole('menuitem')).toHaveText(['Editar', 'Eliminar'], {
    timeout: 1,
  })
})

test('a module switch goes back when the server never heard of it', async ({ page, signIn }) => {
  await signIn('superadmin')
  await page.goto('/empresas/2/modulos')
  const module = page.getByRole('switch').first()
  await expect(module).toBeChecked()
  // Only the change itself is cut off. Other requests to the same addresses are passed on as
  // usual.
  await page.route('**/modulos/**', route =>
    route.request().method() === 'PATCH' ? route.abort() : route.fallback(),
  )
  await module.click()
  await expect(message(page, 'El servidor no respondió')).toBeVisible()
  await expect(module).toBeChecked()
})

test('the second half of a double press does nothing to a button that has changed', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/dashboard')
  // What minds presses comes a moment after the page.
  await page.waitForLoadState('networkidle')
  const hide = page.getByRole('button', { name: 'Ocultar panel' })
  const show = page.getByRole('button', { name: 'Mostrar panel' })
  await show.click()
  // Measured while the button is there, because the mouse below presses a place and not an
  // element. Its second half hits whatever has come to stand there.
  const { x, y, width, height } = (await hide.boundingBox())!
  // Keeps the double press apart from the click before it, which would otherwise be close enough
  // to be counted with it.
  await page.waitForTimeout(500)
  await page.mouse.dblclick(x + width / 2, y + height / 2, { delay: 60 })
  // Had the second half worked the changed button, the panel would be open again and this button
  // gone.
  await expect(show).toBeVisible()
  await show.click()
  await expect(hide).toBeVisible()
})

test('a double tap on the bin of a line takes one line', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/rrhh/convenios/create')
  await page.waitForLoadState('networkidle')
  const lines = page.getByRole('textbox', { name: /^Condición \d$/ })
  // The line numbered at exists only after its button has been pressed, so adding and filling take
  // turns.
  for (const [at, text] of ['Carnet', 'Contrato', 'Antigüedad'].entries()) {
    await page.getByRole('button', { name: 'Agregar condición' }).click()
    await lines.nth(at).fill(text)
  }
  const bin = page.getByRole('button', { name: 'Quitar la condición 1' })
  await bin.scrollIntoViewIfNeeded()
  // The place is kept for both halves. When Carnet goes, Contrato moves up and its bin lies under
  // the same point, where a second press would take it as well.
  const { x, y } = (await bin.boundingBox())!
  for (const _half of [1, 2]) {
    await page.mouse.click(x + 10, y + 10)
    await page.waitForTimeout(150)
  }
  // Of Carnet, Contrato and Antigüedad only the first may be gone.
  await expect(lines).toHaveCount(2)
  await expect(lines.first()).toHaveValue('Contrato')
  // Whoever means it takes the next one too.
  await bin.click()
  await expect(lines).toHaveCount(1)
})

test('whoever presses one button quickly, or does something else in between, is never held up', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/dashboard')
  await page.waitForLoadState('networkidle')
  // Lays two plain buttons over the page, with handlers of their own. A press that goes missing
  // can then be put down to what minds presses on the page and not to a screen's own code.
  await page.evaluate(() => {
    document.body.insertAdjacentHTML(
      'beforeend',
      `<div style="position:fixed;inset:0;z-index:999;background:white;padding:40px">
        <ul><li><output id="count">0</output> cables <button type="button" id="more">+</button></li></ul>
        <input id="text" value="Hola"><button type="button" id="send">Enviar</button><output id="sent">0</output>
      </div>`,
    )
    const at = (id: string) => document.getElementById(id) as HTMLInputElement
    const addOne = (id: string) => {
      at(id).textContent = String(Number(at(id).textContent) + 1)
    }
    at('more').onclick = () => addOne('count')
    // The label follows the text, so the button changes between two presses, as in the tests
    // above, but here both presses are meant.
    const rename = () => {
      at('send').textContent = at('text').value ? 'Enviar' : 'Grabar'
    }
    at('text').oninput = rename
    // With Hola in the field the first press counts 1, empties it and turns the label to Grabar.
    // Typing ok brings Enviar back, and the next press counts 2.
    at('send').onclick = () => {
      if (at('text').value) addOne('sent')
      at('text').value = ''
      // Setting a value from code fires no input event, so the label has to be renewed by hand.
      rename()
      // The typing below goes to whatever has the focus, so it has to be put back into the field.
      at('text').focus()
    }
  })
  // Five quick presses on a button that stays the same, and each of them has to count.
  for (let press = 0; press < 5; press++) await page.locator('#more').click({ delay: 30 })
  await expect(page.locator('#count')).toHaveText('5')

  await page.locator('#send').click()
  await page.waitForTimeout(100)
  await page.keyboard.type('ok')
  // Comes shortly after the first press on the same button, but typing in between makes it a new
  // intention.
  await page.locator('#send').click()
  await expect(page.locator('#sent')).toHaveText('2')
})
