/*
 * Plays through project work in the browser: tasks, linked records, estimates, the schedule, a
 * file import and the drawing board. Several tests seat a second user in a browser context of
 * their own and check that a change made on one screen appears on the other or survives its
 * saving. Others cut the connection, make changes, and count the effects recorded by control once
 * it is back. Reloads separate what was really kept from what the page merely still had in memory.
 * Waits for requests are set up ahead of the action that causes them.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

/**
 * Role names match by substring unless exact is set, so a short tab name could otherwise hit a
 * longer one too.
 */
const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click()

test('a task goes from its form to done, before the eyes of a colleague', async ({
  page,
  browser,
  server,
  signIn,
}) => {
  // A context of its own has its own cookies, which lets two users be signed in side by side.
  const other = await (await browser.newContext({ baseURL: server })).newPage()
  await signIn('tecnico', other)
  await other.goto('/proyectos/3')
  await openTab(other, 'Tareas')
  const seen = other.getByRole('region', { name: 'Tareas por estado' })
  // This is awaited before the task is made, since a change announced while the colleague's page
  // is not yet listening could pass it by.
  await listens(other)

  await signIn('coordinador')
  await page.goto('/proyectos')
  await page.getByRole('link', { name: /^Bodega en Concepción/ }).click()
  await openTab(page, 'Tareas')
  await page.getByRole('button', { name: 'Nueva tarea' }).click()
  const form = page.getByRole('dialog')
  // Pressed with an empty form on purpose: nothing may be sent, and the focus has to land on the
  // missing title.
  await form.getByRole('button', { name: 'Crear tarea' }).click()
  await expect(form.getByLabel('Título')).toBeFocused()
  await form.getByLabel('Título').fill('Medir la puerta')
  await form.getByRole('combobox', { name: 'Asignados' }).click()
  await page.getByRole('option', { name: 'Matías Araya' }).click()
  // Closes the list of people, which stays open after a choice. The form beneath it has to stay
  // open, as the next lines go on filling it in.
  await page.keyboard.press('Escape')
  await form.getByLabel('Hito').selectOption('Entrega al cliente')
  await form.getByLabel('Inicio').fill('2027-02-01')
  await form.getByLabel('Vencimiento').fill('2027-02-05')
  await form.getByLabel('Horas estimadas').fill('3')
  await form.getByRole('button', { name: 'Crear tarea' }).click()
  await expect(form).toBeHidden()
  // The colleague's page is not reloaded, so the task must have been brought to it.
  await expect(seen.getByText('Medir la puerta')).toBeVisible()

  // Without exact, the button that completes the task would match as well, for its name contains
  // the same title.
  await seen.getByRole('button', { name: 'Medir la puerta', exact: true }).click()
  const sheet = other.getByRole('dialog')
  await sheet.getByLabel('Comentario').fill('Mide 90 cm')
  await sheet.getByRole('button', { name: 'Comentar' }).click()
  await expect(sheet.getByRole('article').getByText('Mide 90 cm')).toBeVisible()

  await openTab(page, 'Lista')
  await page.getByRole('button', { name: 'Completar Medir la puerta' }).click()
  // Both screens must reach the same progress, the colleague's again without a reload.
  for (const screen of [page, other])
    await expect(screen.getByLabel('Avance del proyecto')).toHaveAttribute('aria-valuenow', '50')
})

test('links that are chosen without a connection leave each other alone', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/proyectos/3')
  const choose = async (field: string, option: string) => {
    await page.getByRole('combobox', { name: field }).click()
    await page.getByRole('option', { name: option }).click()
  }
  // Their lists have to be there before the connection goes.
  await page.getByRole('combobox', { name: 'Contacto' }).click()
  // An opened list may still be empty. Seeing one of its options proves that the entries have been
  // loaded.
  await expect(page.getByRole('option', { name: 'Leonor Quintanilla Soto' })).toBeVisible()
  await page.keyboard.press('Escape')
  await context.setOffline(true)
  await choose('Contacto', 'Leonor Quintanilla Soto')
  await choose('Empresa', 'Café Trueque')
  await context.setOffline(false)
  // Two fields were chosen, so two writes are expected. The reload waits for both, and the page
  // then has to show both links together.
  await expect.poll(async () => (await control.effects()).length).toBe(2)
  await page.reload()
  await expect(page.getByRole('combobox', { name: 'Contacto' })).toContainText('Leonor')
  await expect(page.getByRole('combobox', { name: 'Empresa' })).toContainText('Café Trueque')
})

test('an estimate keeps what was typed, and its counts can be typed anew', async ({ page, signIn }) => {
  await signIn('coordinador')
  await page.goto('/proyectos/calculadora?estimacion=1')
  await openTab(page, 'RRHH')
  const count = page.getByLabel('Cant.').first()
  // If the field turned an empty text into 0, typing 3 would leave 03 or 30. The keys go to
  // whatever has the focus, which fill has left in this field.
  await count.fill('')
  await page.keyboard.type('3')
  await expect(count).toHaveValue('3')
  await openTab(page, 'Dashboard')
  // Leaves the estimate without saving it, then opens it again from the list. The typed count has
  // to survive that way as an unsaved change.
  await page.getByRole('button', { name: 'Todas las estimaciones' }).click()
  await page
    .getByRole('button', { name: /Red del hotel/ })
    .first()
    .click()
  await expect(page.getByText('todavía no guardaste')).toBeVisible()
  await openTab(page, 'RRHH')
  // A locator is looked up anew at each use, so count now means the field of the reopened
  // estimate.
  await expect(count).toHaveValue('3')
})

test('two people who work on one estimate keep what both have changed', async ({
  page,
  browser,
  server,
  signIn,
}) => {
  const other = await (await browser.newContext({ baseURL: server })).newPage()
  await signIn('coordinador')
  await signIn('proyectos', other)
  // Both load the estimate before either saves, so the second save starts from a copy that knows
  // nothing of the first.
  for (const screen of [page, other]) await screen.goto('/proyectos/calculadora?estimacion=1')
  // Waiting for the message puts the two saves strictly one after the other.
  const save = async (screen: Page) => {
    await screen.getByRole('button', { name: 'Guardar', exact: true }).click()
    await expect(screen.getByText('Estimación guardada exitosamente')).toBeVisible()
  }
  await openTab(page, 'RRHH')
  await page.getByLabel('Cant.').first().fill('5')
  await save(page)
  await openTab(other, 'Infraestructura')
  await other.getByLabel('Ítem').first().fill('Fibra doble')
  await save(other)
  await openTab(other, 'RRHH')
  // Nobody typed 5 on this screen. It shows that the colleague's save took in the count saved
  // before it, instead of writing the old one back.
  await expect(other.getByLabel('Cant.').first()).toHaveValue('5')
})

test('the schedule moves a task by keys, once for several steps', async ({ page, control, signIn }) => {
  await signIn('coordinador')
  await page.goto('/proyectos/1')
  await openTab(page, 'Cronograma')
  await page.getByRole('slider', { name: 'Fin de Configurar la red de huéspedes' }).focus()
  // Three quick presses move the end of the task by three steps, and the page is expected to
  // gather them into one write.
  for (let step = 0; step < 3; step++) await page.keyboard.press('ArrowRight')
  await expect.poll(async () => (await control.effects()).length).toBe(1)
  const [moved] = await control.effects()
  // Just the due date travels. A body with the whole task could overwrite what others have changed
  // in the meantime.
  expect(Object.keys(moved!.body as object)).toEqual(['fecha_vencimiento'])
})

test('what an import left out is listed until somebody puts it away', async ({ page, signIn }) => {
  await signIn('coordinador')
  await page.goto('/proyectos/1')
  await openTab(page, 'Tareas')
  await page.getByRole('button', { name: 'Importar', exact: true }).click()
  const form = page.getByRole('dialog')
  await form.locator('input[type=file]').setInputFiles({
    name: 'tareas.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from('descripcion;titulo\n"Pisos 1; 2";Pintar\nNadie sabe cuál;'),
  })
  await form.getByLabel('Hito').selectOption('Equipos')
  await form.getByRole('combobox', { name: 'Asignados' }).click()
  await page.getByRole('option', { name: 'Matías Araya' }).click()
  await page.keyboard.press('Escape')
  await form.getByRole('button', { name: 'Importar 1 tarea' }).click()
  const left = page.getByRole('region', { name: 'Líneas sin importar' })
  await expect(left).toContainText('Línea 3: título vacío')
  // The list of skipped lines must outlive the page, and it goes away when somebody closes it.
  await page.reload()
  await left.getByRole('button', { name: 'Cerrar la lista' }).click()
  await expect(left).toBeHidden()
})

test('two people draw on one board, and a reload before the server has it costs no stroke', async ({
  page,
  browser,
  server,
  signIn,
}) => {
  const other = await (await browser.newContext({ baseURL: server })).newPage()
  await signIn('coordinador')
  await signIn('agente', other)
  await page.goto('/proyectos/pizarron/1')
  await other.goto('/proyectos/pizarron/1')
  // Both boards have to be drawn before the mouse is used; the canvas gets 30 seconds because the
  // usual wait may be too short for it.
  for (const screen of [page, other])
    await expect(screen.locator('canvas').first()).toBeVisible({ timeout: 30_000 })
  await listens(other)
  const address = '**/dibujo'
  // Saving fails while reading still works, so the stroke exists in this browser and nowhere else.
  await page.route(address, route => (route.request().method() === 'PUT' ? route.abort() : route.continue()))
  const lost = page.waitForEvent('requestfailed', request => request.url().endsWith('/dibujo'))
  // Set up once the colleague's page is listening, to catch the read that follows when the drawing
  // is finally saved.
  const taken = other.waitForResponse(
    response => response.url().endsWith('/dibujo') && response.request().method() === 'GET',
  )
  await page.getByTestId('toolbar-rectangle').click({ force: true })
  await page.mouse.move(900, 700)
  // A press that draws nothing leaves nothing behind, on no device.
  await page.mouse.down()
  await page.mouse.up()
  // The tool is chosen again, since the press that drew nothing may have used up the first choice.
  await page.getByTestId('toolbar-rectangle').click({ force: true })
  await page.mouse.move(900, 700)
  await page.mouse.down()
  // The intermediate moves make it a real drag, here 100 pixels wide and 80 high.
  await page.mouse.move(1000, 780, { steps: 5 })
  await page.mouse.up()
  // Reloading before the save has failed would not show that a refused stroke is kept.
  await lost
  await page.unroute(address)
  // The page sends the stroke by itself after the reload, so the wait must already be running. The
  // route is lifted first, or this attempt would be aborted too.
  const saved = page.waitForResponse(
    response => response.url().endsWith('/dibujo') && response.request().method() === 'PUT',
  )
  await page.reload()
  expect((await saved).ok()).toBe(true)
  const { elementos } = await (await taken).json()
  // The board as the colleague received it. Without the stroke there would be six elements, and an
  // empty rectangle from the first press would make eight.
  expect(elementos).toHaveLength(7)
})

test('a task that is changed twice without a connection keeps both changes, and stands where it was put', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/proyectos/3')
  await openTab(page, 'Tareas')
  await openTab(page, 'Lista')
  // The pattern covers the title before and after the renaming, so the same helper finds the row
  // both times.
  const edit = async () => {
    await page
      .getByRole('row', { name: /arriendos|galpones/ })
      .getByRole('button')
      .last()
      .click()
    await page.getByRole('menuitem', { name: 'Editar' }).click()
  }
  const form = page.getByRole('dialog')
  const save = form.getByRole('button', { name: 'Guardar cambios' })
  // Opened and cancelled once while connected, so that what the form needs is there when the
  // connection is gone.
  await edit()
  await form.getByRole('button', { name: 'Cancelar' }).click()
  await context.setOffline(true)
  await edit()
  await form.getByLabel('Título').fill('Comparar galpones')
  await save.click()
  await expect(form).toBeHidden()
  await edit()
  // The second edit must start from the first, though the server has not seen it. A form with the
  // old title could put that title back on saving.
  await expect(form.getByLabel('Título')).toHaveValue('Comparar galpones')
  await form.getByLabel('Estado').selectOption('en_progreso')
  await save.click()
  await expect(form).toBeHidden()
  await openTab(page, 'Tablero')
  const column = page.getByRole('region', { name: 'En Progreso', exact: true })
  await expect(column).toContainText('Comparar galpones')
  await context.setOffline(false)
  // Each of the two savings arrives as a write of its own.
  await expect.poll(async () => (await control.effects()).length).toBe(2)
  await page.reload()
  // Checked again after the reload: the new title must stand in the column that was chosen
  // offline.
  await expect(column).toContainText('Comparar galpones')
})
