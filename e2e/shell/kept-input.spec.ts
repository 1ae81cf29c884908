/*
 * Leaves, reloads and closes half-filled forms and checks what stands in the fields afterwards.
 * The first test follows two drafts of the same form through the history, reloads and several tabs
 * of one browser context; the second goes back and forth through a customer's questions; the third
 * jumps between notes that are being edited. The steps of a test build on each other: what one
 * leaves behind is what a later one expects to find, so they can't be reordered.
 */
import { expect, test } from '../support/test'
import { stepBack } from '../support/wayBack'

// Each step loads the whole client anew.
test.setTimeout(150_000)

const NOTICE = /Hay un borrador guardado/

test('a form stands as it was after the way back, a reload and a new tab, until it is sent or given up', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('agente')
  await page.goto('/crm/contactos')
  await page.getByRole('link', { name: 'Nuevo Contacto' }).first().click()
  const name = page.getByRole('textbox', { name: 'Nombre', exact: true })
  await name.fill('Rosa')
  await page.getByRole('link', { name: 'Volver' }).click()
  // The form has to be gone before the way back begins. Otherwise the value could be read from a
  // form that was never left.
  await expect(name).toBeHidden()
  await page.goBack()
  await expect(name).toHaveValue('Rosa')
  await page.getByLabel('Apellido').fill('Paredes')
  await page.reload()
  await expect(page.getByLabel('Apellido')).toHaveValue('Paredes')
  // A reload in the same tab fills the fields without a word. The notice is expected further down,
  // where a new tab takes up a draft that a closed one left.
  await expect(page.getByText(NOTICE)).toBeHidden()

  // Two tabs, two contacts.
  const other = await context.newPage()
  await other.goto('/crm/contactos/create')
  await other.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Ema')
  // A fixed pause before the first tab closes: its draft has to outlive it, since the end of the
  // test looks for 'Paredes' again.
  await page.waitForTimeout(600)
  await page.close()
  await other.reload()
  // 'Ema' and not 'Rosa': a reloaded tab takes up its own draft, though the closed tab has left
  // another for the same address.
  await expect(other.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('Ema')
  await other.close()

  const later = await context.newPage()
  await later.goto('/crm/contactos/create')
  await expect(later.getByText(NOTICE)).toBeVisible()
  // Two drafts are left by now, and the one typed last is offered first.
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('Ema')
  await later.getByRole('button', { name: 'Descartar' }).click()
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('')
  // Discarding gave up Ema's draft alone, so the next visit brings the older one, known by its
  // surname.
  await later.goto('/crm/contactos/create')
  await expect(later.getByLabel('Apellido')).toHaveValue('Paredes')
  await later.getByRole('button', { name: 'Crear Contacto' }).click()
  await expect(later.getByText(/creado/).first()).toBeVisible()
  await later.goto('/crm/contactos/create')
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('')
  // An empty field passes the check above at once. Looking again after half a second catches a
  // draft that is filled in late.
  await later.waitForTimeout(500)
  await expect(later.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('')
})

test('the way back from a question leads to the one before, and a reload leaves the customer at his', async ({
  page,
  signIn,
}) => {
  await signIn('cliente', page, '/portal-soporte')
  await page.goto('/portal-soporte/tickets')
  await page.goto('/portal-soporte/tickets/nuevo')
  await page.getByRole('button', { name: /Algo dejó de funcionar/ }).click()
  const question = page.getByRole('main').getByRole('heading', { level: 2 })
  const first = await question.textContent()
  await page.getByRole('button', { name: /Google Workspace/ }).click()
  // The next question must stand there before a step back, or there would be nothing to undo yet.
  await expect(question).not.toHaveText(first!)
  await stepBack(page)
  await expect(question).toHaveText(first!)
  await stepBack(page)
  await page.getByRole('button', { name: /Algo dejó de funcionar/ }).click()
  await stepBack(page)
  await expect(page.getByRole('button', { name: /Algo dejó de funcionar/ })).toBeVisible()
  // No answer is left to take back, so this step leaves the questions for the list that was opened
  // before them.
  await page.goBack()
  await expect(page).toHaveURL(/\/tickets$/)

  await page.goForward()
  await page.getByRole('button', { name: /Algo dejó de funcionar/ }).click()
  await page.getByRole('button', { name: /Google Workspace/ }).click()
  const second = await question.textContent()
  await page.reload()
  await expect(question).toHaveText(second!)
})

test('the pencil of another note takes the place of no half-written one', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/qpl/incidentes/1001')
  const note = page.getByRole('textbox', { name: 'Nota' })
  for (const text of ['Primera', 'Segunda']) {
    await page.getByRole('button', { name: 'Agregar nota' }).click()
    await note.fill(text)
    // The button that opens the form and the one that sends it share a name; the search within the
    // form picks the second.
    await page.locator('form').getByRole('button', { name: 'Agregar nota' }).click()
    await expect(note).toBeHidden()
  }
  await page.getByRole('button', { name: 'Agregar nota' }).click()
  await note.fill('Tercera, a medias')
  // The locator is looked up anew at each use, so it still finds a note after the list has been
  // drawn again.
  const pencilOf = (text: string) =>
    page.getByRole('listitem').filter({ hasText: text }).getByRole('button', { name: 'Editar nota' })
  await pencilOf('Primera').click()
  await note.fill('Primera corregida')
  await pencilOf('Segunda').click()
  await expect(note).toHaveValue('Segunda')
  await pencilOf('Primera').click()
  await expect(note).toHaveValue('Primera corregida')
  await page.getByRole('button', { name: 'Guardar nota' }).click()
  await expect(pencilOf('Primera corregida')).toBeVisible()
  // Saving the correction doesn't empty the field: it returns to the new note that was begun
  // before a pencil was pressed.
  await expect(note).toHaveValue('Tercera, a medias')
  await page.reload()
  await expect(note).toHaveValue('Tercera, a medias')
})
