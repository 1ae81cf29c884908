/*
 * Follows a deal from its first activity to the won stage, and checks how the proposal editor
 * treats text that somebody has already written. Several tests steer the order of events
 * themselves: they cut the connection, hold back the template's answer or make the server fail,
 * and then look at what the page kept. Where a second user takes part, that page is opened and
 * listening before the change it has to show. The tests start from deals that already exist, such
 * as deal 4 in the stage 'Calificado'.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { card, column, pullCard } from '../support/pullCard'
import { expect, test } from '../support/test'

const TITLE = 'Caja y control de inventario'
const BOARD = '/crm/deals?vista=tablero'
/**
 * A locator is looked up again at each use, so the same helper works after a reload or a
 * navigation.
 */
const editor = (page: Page) => page.getByRole('textbox', { name: 'Texto de la propuesta' })

test('a deal is talked about, moves along the board, gets a proposal and is won', async ({
  page,
  browser,
  signIn,
  server,
}) => {
  await signIn('agente')
  await page.goto('/crm/deals/4')
  await page.getByRole('button', { name: 'Nueva Actividad' }).first().click()
  await page.getByPlaceholder('Describe la actividad...').fill('Quiere ver los lectores funcionando.')
  await page.getByRole('button', { name: 'Guardar Actividad' }).click()
  await expect(page.getByRole('list', { name: 'Actividades' })).toContainText('Quiere ver los lectores')

  await page.getByRole('button', { name: 'Nueva', exact: true }).click()
  await page.getByPlaceholder('Ej: Llamar para seguimiento').fill('Llevar dos lectores')
  await page.getByRole('button', { name: 'Crear Tarea' }).click()
  await expect(page.getByRole('list', { name: 'Tareas' })).toContainText('Llevar dos lectores')

  // The coordinator needs a separate context, because two sessions in one context would share
  // their cookies.
  const colleague = await (await browser.newContext({ baseURL: server })).newPage()
  await signIn('coordinador', colleague)
  await colleague.goto(BOARD)
  // The starting column is confirmed first, so that the title appearing under 'Propuesta' proves a
  // move and not just a slow load.
  await expect(column(colleague, 'Calificado')).toContainText(TITLE)
  await listens(colleague)

  await page.goto(BOARD)
  await pullCard(page, TITLE, column(page, 'Propuesta'))
  await expect(column(page, 'Propuesta')).toContainText(TITLE)
  await expect(column(colleague, 'Propuesta')).toContainText(TITLE)

  await card(page, TITLE).click()
  await page.getByRole('link', { name: 'Nueva Propuesta' }).click()
  await expect(editor(page)).toContainText('Librería Punto Aparte')
  await page.getByRole('button', { name: 'Guardar Propuesta' }).click()
  await expect(page.getByText('Propuesta creada exitosamente.')).toBeVisible()

  await page.goto('/crm/deals/4')
  // This test saves one proposal, so a count of two means that the deal already had one and that
  // saving did not add a second copy.
  await expect(page.getByRole('list', { name: 'Propuestas' }).getByRole('listitem')).toHaveCount(2)
  await page.getByRole('combobox', { name: 'Etapa' }).selectOption('Ganado')
  // The colleague's board has not been reloaded since it was opened; the new stage has to reach it
  // by itself.
  await expect(column(colleague, 'Ganado')).toContainText(TITLE)
})

test('a stage that is chosen without a connection stays chosen, and arrives', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/crm/deals/4')
  const stage = page.getByRole('combobox', { name: 'Etapa' })
  await expect(stage).toHaveValue('calificado')
  await context.setOffline(true)
  await stage.selectOption('negociacion')
  // The notice and the chosen value are checked while still offline: the select must not fall back
  // to 'calificado' because the request could not go out.
  await expect(page.getByText('Sin conexión').first()).toBeVisible()
  await expect(stage).toHaveValue('negociacion')
  await context.setOffline(false)
  // The whole list is compared, so the change has to arrive exactly once and nothing else may be
  // recorded beside it.
  await expect
    .poll(async () => (await control.effects()).map(({ path }) => path))
    .toEqual(['/crm/deals/4/change-estado'])
})

test('a late template asks before it takes the place of what was written', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  const address = '**/crm/propuestas/procesar-plantilla-base'
  // The promise's executor runs at once, so `answer` already holds the real `resolve` by the time
  // it is called below. The empty function only gives the variable a value until then.
  let answer = () => {}
  const written = new Promise<void>(resolve => {
    answer = resolve
  })
  // Every template request waits for `written` and then fails with 500. The route has to be in
  // place before the page opens, because the page asks for its template while loading.
  await page.route(address, route => written.then(() => route.fulfill({ status: 500 })))
  await page.goto('/crm/propuestas/create?deal_id=4')
  await editor(page).fill('Lo que conversamos el lunes.')
  // Only now may the template's answer arrive, after the text is in the editor. Released earlier,
  // it would meet an empty editor and there would be nothing to ask about.
  answer()
  const question = page.getByRole('dialog', { name: 'Reemplazar contenido' })
  await question.getByRole('button', { name: 'Conservar lo escrito' }).click()
  await expect(editor(page)).toHaveText('Lo que conversamos el lunes.')

  // Back with its draft, the page has nothing to ask.
  const template = page.waitForResponse(address)
  // The wait for the response was set up before the reload, so that a quick answer is not missed.
  // `written` is resolved by now, so the route, still active, answers without delay.
  await page.reload()
  await template
  await expect(page.getByRole('button', { name: 'Usar plantilla' })).toBeEnabled()
  await expect(editor(page)).toHaveText('Lo que conversamos el lunes.')
  // A hidden question means something only once the template has been answered and the button is
  // usable again; checked earlier, it would pass before the page had a chance to ask.
  await expect(question).toBeHidden()

  // Without the route, the next request reaches the server, where `control` makes it fail instead.
  await page.unroute(address)

  // The next try is asked for on purpose. What the server can't fill in says so.
  await control.fault({ path: '/crm/propuestas/procesar-plantilla-base', status: 500 })
  await page.getByRole('button', { name: 'Usar plantilla' }).click()
  await question.getByRole('button', { name: 'Sí, reemplazar' }).click()
  await expect(page.getByText('La propuesta contiene datos de ejemplo')).toBeVisible()
  await expect(editor(page)).toContainText('No hay presupuesto seleccionado')
})

test('an untouched template follows the deal that is chosen, and its total', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/crm/propuestas/create?deal_id=4')
  await expect(editor(page)).toContainText('Librería Punto Aparte')
  // Nothing has been typed into the editor, so changing the deal may replace its content without a
  // question.
  await page.getByLabel('Negocio').click()
  await page.getByRole('option', { name: /80 habitaciones/ }).click()
  await expect(editor(page)).toContainText('Hotel Mirador del Ancla')
  await expect(editor(page)).not.toContainText('Librería')
  // The dots separate thousands, and the same notation has to come back in the text: 4.500.000
  // gives 'Total: $4.500.000'.
  await page.getByLabel('Valor total').fill('4.500.000')
  await expect(editor(page)).toContainText('Total: $4.500.000')
})

test('the browser’s way back asks before it takes what was written in a dialog', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/crm/deals')
  await page.getByText(TITLE).click()
  await page.getByRole('button', { name: 'Nueva Actividad' }).first().click()
  const text = page.getByPlaceholder('Describe la actividad...')
  await text.fill('Lo que dijo por teléfono')
  // Going back from inside the page returns immediately, so the test can answer the question
  // instead of waiting for a navigation.
  await page.evaluate(() => history.back())
  const question = page.getByRole('alertdialog', { name: '¿Salir sin guardar?' })
  await question.getByRole('button', { name: 'Cancelar' }).click()
  await expect(text).toHaveValue('Lo que dijo por teléfono')
  await page.getByRole('button', { name: 'Guardar Actividad' }).click()
  await expect(page.getByRole('list', { name: 'Actividades' })).toContainText('Lo que dijo por teléfono')
  // Once the activity is saved nothing is left to lose, so going back must work without a
  // question. A single step has to end on the list, which also shows that the cancelled attempt
  // left the history in order.
  await page.goBack()
  await expect(page).toHaveURL(/\/crm\/deals$/)
})
