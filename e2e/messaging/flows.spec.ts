/*
 * Draws and edits bot flows on a React Flow canvas, with mouse and keyboard, alone and with a
 * second person at the same flow. The helpers find nodes, edges and the trigger's panel on
 * whichever page they are given, so the same steps serve both people. Several tests reload or look
 * at the other page, because what the canvas shows at once needn't be stored yet. Tests on live
 * changes await `listens` before the colleague acts.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

/**
 * The text may match anywhere in the node, so a name must be found in one node of the flow for a
 * click on it to work.
 */
const box = (page: Page, name: string) => page.locator('.react-flow__node', { hasText: name })
const arrows = (page: Page) => page.locator('.react-flow__edge')

const trigger = (page: Page) => page.getByRole('region', { name: 'Disparador' })

async function join(page: Page, from: string, to: string, way: string) {
  // `mouse.down` presses wherever the pointer is, so each hover has to come before its press or
  // release. Letting go on the target opens a dialog, and `way` names the button there that
  // decides which exit of the first node is linked.
  await box(page, from).locator('.source').hover()
  await page.mouse.down()
  await box(page, to).locator('.target').hover()
  await page.mouse.up()
  await page.getByRole('dialog').getByRole('button', { name: way }).click()
}

test('a bot is drawn, set up and found again', async ({ page, signIn }) => {
  // Asking for a paragraph leaves out the text area in which the same words are typed.
  const said = page.getByRole('paragraph').filter({ hasText: 'Hola, ¿qué necesitas?' })
  await signIn('admin')
  await page.goto('/whatsapp/flujos')
  await page.getByRole('button', { name: 'Nuevo flujo' }).click()
  await page.getByLabel('Nombre').fill('Saludo de prueba')
  await page.getByPlaceholder('Palabra o frase').fill('hola')
  await page.getByRole('button', { name: 'Crear flujo' }).click()

  await page.getByRole('button', { name: 'Agregar nodo' }).click()
  await page.getByRole('dialog').getByLabel('Nombre').fill('Bienvenida')
  await page.getByRole('button', { name: 'Crear nodo' }).click()
  await page.getByRole('button', { name: 'Editar', exact: true }).click()
  await page.getByLabel('Texto del mensaje').fill('Hola, ¿qué necesitas?')
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(said).toBeVisible()

  // Set up before the link is drawn, so that its answer can't be missed. The request is known by
  // the "configuracion" in its body.
  const isLinked = page.waitForResponse(response =>
    Boolean(response.request().postData()?.includes('"configuracion"')),
  )
  await join(page, 'Inicio', 'Bienvenida', 'Siguiente')
  await expect(arrows(page)).toHaveCount(1)
  // The arrow is on the canvas before the server need have stored it. Reloading without this wait
  // could break the request off and lose the link.
  await isLinked
  await page.reload()
  await expect(arrows(page)).toHaveCount(1)
  await box(page, 'Bienvenida').click()
  await expect(said).toBeVisible()
})

test('a link that the server refuses is taken back, and a deleted step takes its links along', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('admin')
  await page.goto('/whatsapp/flujos/4')
  await expect(arrows(page)).toHaveCount(1)
  // One failure only, so that the removal is refused but deleting the node afterwards isn't
  // hindered.
  await control.fault({ method: 'PUT', path: '/whatsapp/flujos/4/nodos/401', status: 500, times: 1 })
  await page.locator('.react-flow__edge').focus()
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Quitar conexión' }).click()
  // The message comes before the count on purpose: one arrow is also what stood there before the
  // press, so counting alone could pass before the refusal.
  await expect(page.getByText('No se pudo guardar la conexión')).toBeVisible()
  await expect(arrows(page)).toHaveCount(1)

  await box(page, 'Nota').click()
  await page.getByRole('button', { name: 'Eliminar' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click()
  await expect(arrows(page)).toHaveCount(0)
})

test('half-written settings survive a reload and a press beside them', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/whatsapp/flujos/1')
  await box(page, 'Papel en camino').click()
  await page.getByRole('button', { name: 'Editar', exact: true }).click()
  await page.getByLabel('Texto del mensaje').fill('A medias')
  // Choosing another node takes the form away without saving. The draft has to be offered again
  // rather than be dropped.
  await box(page, 'Despedida').click()
  await page.getByRole('button', { name: 'Seguir editando' }).click()
  await expect(page.getByLabel('Texto del mensaje')).toHaveValue('A medias')
  // Leaving with unsaved text may raise a question, and a page with an open dialog stands still
  // until it is answered.
  page.on('dialog', dialog => dialog.accept())
  // Leaves a moment between typing and reload. What the page holds in memory is gone afterwards,
  // so the draft must be kept elsewhere by then.
  await page.waitForTimeout(600)
  await page.reload()
  await box(page, 'Papel en camino').click()
  await page.getByRole('button', { name: 'Seguir editando' }).click()
  await expect(page.getByLabel('Texto del mensaje')).toHaveValue('A medias')
})

test('two people at one flow see what the other changes, and lose nothing of their own', async ({
  page,
  browser,
  signIn,
}) => {
  const other = await (await browser.newContext()).newPage()
  await signIn('admin')
  await signIn('admin', other)
  for (const one of [page, other]) {
    await one.goto('/whatsapp/flujos/4')
    // Both start with the one link on screen, so its disappearance later on is the colleague's
    // doing and not a canvas still loading.
    await expect(arrows(one)).toHaveCount(1)
    await listens(one)
  }
  await box(page, 'Nota').click()
  await page.getByRole('button', { name: 'Editar', exact: true }).click()
  await page.getByRole('textbox', { name: /Pregunta/ }).fill('¿Qué tal la visita?')

  await arrows(other).focus()
  await other.keyboard.press('Enter')
  await other.getByRole('button', { name: 'Quitar conexión' }).click()
  // The link goes from this page while its form is open, and the form must not close or reset over
  // it.
  await expect(arrows(page)).toHaveCount(0)
  await box(other, 'Nota').click()
  await other.getByRole('button', { name: 'Eliminar' }).click()
  await other.getByRole('alertdialog').getByRole('button', { name: 'Eliminar' }).click()

  await expect(page.getByText('Otra persona eliminó este nodo')).toBeVisible()
  await expect(page.getByRole('textbox', { name: /Pregunta/ })).toHaveValue('¿Qué tal la visita?')
  // Saving a node that the colleague deleted brings it back with the typed question, and the
  // colleague finds it on the canvas without a reload.
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await box(other, 'Nota').click()
  await expect(other.getByText('¿Qué tal la visita?')).toBeVisible()
})

test('whoever saves a step hears first of what a colleague has stored there unseen', async ({
  page,
  browser,
  signIn,
}) => {
  const other = await (await browser.newContext()).newPage()
  // News don't reach this page.
  await page.routeWebSocket(/\/app\//, () => undefined)
  // The socket handler above passes nothing on to a server, so the page has an open connection
  // that stays silent. It applies to sockets opened after it, hence its place before the sign-in.
  await signIn('admin')
  await signIn('admin', other)
  const text = (one: Page) => one.getByLabel('Texto del mensaje')
  for (const one of [page, other]) {
    await one.goto('/whatsapp/flujos/1')
    await box(one, 'Papel en camino').click()
    await one.getByRole('button', { name: 'Editar', exact: true }).click()
  }
  const save = (one: Page) => one.getByRole('button', { name: 'Guardar', exact: true }).click()
  await text(other).fill('Llega el lunes')
  await save(other)
  // The field goes away once the save is through. Without waiting for that, the other save might
  // come first and meet no conflict.
  await expect(text(other)).toHaveCount(0)

  await text(page).fill('Llega el martes')
  // This first save is held back and names the colleague's text, while the typed one stays in the
  // field. Pressing again, now knowingly, puts "Llega el martes" in its place.
  await save(page)
  await expect(page.getByText('lo cambió a «Llega el lunes»')).toBeVisible()
  await expect(page.getByText('Otra persona cambió este nodo mientras lo editabas')).toBeVisible()
  await expect(text(page)).toHaveValue('Llega el martes')
  await save(page)
  await expect(text(page)).toHaveCount(0)
  await expect(page.getByText('Llega el martes')).toBeVisible()
})

test('a flow is linked by keyboard, and goes live only when it can answer', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/whatsapp/flujos/3')
  await page.getByRole('button', { name: 'Editar flujo' }).click()
  await page.getByRole('dialog').getByLabel('Modo').selectOption('manual')
  await page.getByRole('dialog').getByRole('button', { name: 'Guardar' }).click()
  // The flow has no nodes yet, so the change of mode is refused and the dialog has to be
  // cancelled.
  await expect(page.getByText('agrega al menos un nodo')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }).click()

  await page.getByRole('button', { name: 'Agregar nodo' }).click()
  await page.getByRole('dialog').getByLabel('Nombre').fill('Saludo')
  await page.getByRole('button', { name: 'Crear nodo' }).click()
  // The new step is chosen once it is there.
  await expect(page.getByRole('heading', { name: 'Saludo' })).toBeVisible()
  // Had this come before the new node was chosen, that choice could have taken the panel away from
  // "Inicio" again.
  await box(page, 'Inicio').focus()
  await page.keyboard.press('Enter')
  await expect(page.getByText('Aquí comienza el flujo')).toBeVisible()
  await page.getByRole('combobox', { name: 'Conectar con…' }).press('Enter')
  // The list must be open with the node in it before the arrow key moves, or the key would have
  // nothing to choose from.
  await expect(page.getByRole('option', { name: /Saludo/ })).toBeVisible()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Siguiente' }).press('Enter')
  await expect(arrows(page)).toHaveCount(1)
})

test('an empty row in JSON breaks nothing, and Backspace beside the canvas deletes no step', async ({
  page,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/whatsapp/flujos/4')
  await page.getByRole('button', { name: 'Agregar nodo' }).click()
  await page.getByRole('dialog').getByLabel('Nombre').fill('Anotar')
  await page.getByRole('dialog').getByLabel('Tipo de nodo').selectOption('qpl_agregar_nota')
  await page.getByRole('button', { name: 'Crear nodo' }).click()
  await page.getByRole('button', { name: 'Editar', exact: true }).click()
  // This is valid JSON, so it gets as far as the drawing of the node, which then meets null where
  // it would look for a branch or a header.
  await page.getByLabel('Configuración (JSON)').fill('{"ramas": [null], "cabeceras": [null]}')
  await expect(box(page, 'Anotar')).toContainText('Sin guardar')
  await page.getByRole('button', { name: '+ Insertar Variable' }).click()
  await page.getByText('De este flujo').click()
  // The braces are escaped to be taken literally. The variable goes into the form and has to be
  // seen in the saved node further down.
  await page.getByRole('button', { name: /\{\{nota\}\}/ }).click()
  await page.getByRole('button', { name: 'Guardar', exact: true }).focus()
  // The node is still selected while the focus is on a button outside the canvas, and React Flow
  // deletes selected nodes on Backspace by default. Enter then works the button, which only helps
  // if the node is still there.
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Enter')
  await expect(page.getByText('{{nota}}')).toBeVisible()
  await expect(box(page, 'Anotar')).not.toContainText('Sin guardar')
})

test('two people at the trigger keep the keywords of both', async ({ page, browser, signIn }) => {
  const other = await (await browser.newContext()).newPage()
  await signIn('admin')
  await signIn('admin', other)
  for (const one of [page, other]) {
    await one.goto('/whatsapp/flujos/1')
    await listens(one)
    // Both open the trigger and add a row before either saves, so each form starts from the same
    // stored keywords.
    await trigger(one).getByRole('button', { name: 'Editar' }).click()
    await trigger(one).getByRole('button', { name: 'Añadir' }).click()
  }
  const last = (one: Page) => trigger(one).getByPlaceholder('Palabra o frase').last()
  await last(page).fill('horario')
  await last(other).fill('precio')
  await trigger(other).getByRole('button', { name: 'Guardar' }).click()
  // Five rows are those already in this form, its own unsaved "horario" among them, plus the
  // colleague's "precio". Waiting for them makes sure that the next save is made with the
  // colleague's word present.
  await expect(trigger(page).getByPlaceholder('Palabra o frase')).toHaveCount(5)
  await trigger(page).getByRole('button', { name: 'Guardar' }).click()
  // Neither page is reloaded, so the first one to save also has to receive the word that was
  // stored after its own.
  for (const one of [page, other])
    for (const word of ['horario', 'precio']) await expect(trigger(one).getByText(word)).toBeVisible()
})
