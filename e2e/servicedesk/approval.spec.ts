/*
 * Follows expense reports through the list where a supervisor rejects, selects and approves them,
 * and checks that a technician gets no say in it. The page asks through the browser's own dialogs;
 * a listener records each question and answers as the variable answer says at that moment. What
 * was really written is read from control, so a question that is declined can be told from one
 * that is accepted.
 */
import { expect, test } from '../support/test'

test('a supervisor judges one report and a whole selection', async ({ page, signIn, control }) => {
  const questions: string[] = []
  // Read when a dialog opens, so an assignment between two clicks changes the reply to the next
  // question. Once a listener is registered, every dialog has to be accepted or dismissed, or the
  // page stays blocked.
  let answer = true
  page.on('dialog', dialog => {
    questions.push(dialog.message())
    return answer ? dialog.accept() : dialog.dismiss()
  })
  // Keeps the last part of the path and the body, so /…/rechazar becomes the pair of rechazar and
  // what was sent.
  const writes = async () =>
    (await control.effects())
      .filter(({ path }) => path.includes('rendiciones'))
      .map(({ path, body }) => [path.split('/').at(-1), body] as const)

  await signIn('coordinador')
  await page.goto('/qpl/rendiciones')
  await page.getByRole('checkbox', { name: 'Pendiente' }).check()
  const rows = page.getByRole('table', { name: 'Rendiciones' }).getByRole('row')
  // The heading is a row too: seven rows are six reports, and nth(1) is the first of them.
  await expect(rows).toHaveCount(7)

  await rows.nth(1).getByRole('button', { name: 'Rechazar' }).click()
  const dialog = page.getByRole('dialog', { name: 'Rechazar rendición' })
  // Without a reason the rejection must stop in the dialog. The list of writes below would show a
  // second entry if it had been sent.
  await dialog.getByRole('button', { name: 'Rechazar' }).click()
  await expect(page.getByText('Debe indicar el motivo del rechazo')).toBeVisible()
  await dialog.getByLabel('Motivo del rechazo').fill('Falta la boleta')
  await dialog.getByRole('button', { name: 'Rechazar' }).click()
  await expect(page.getByText('Rendición rechazada')).toBeVisible()
  await expect(rows).toHaveCount(6)
  expect(await writes()).toMatchObject([['rechazar', { motivo_rechazo: 'Falta la boleta' }]])

  // The selected report is still pending, so there is nothing to pay.
  await rows.nth(1).getByRole('checkbox').check()
  await page.getByRole('button', { name: /^Marcar pagadas/ }).click()
  await expect(page.getByText('No hay rendiciones aprobadas sin pagar seleccionadas')).toBeVisible()
  await page.getByRole('checkbox', { name: 'Aprobado' }).check()
  await page.getByRole('button', { name: 'Seleccionar todas las que cumplen los filtros' }).click()
  // Each button counts the reports its action fits: 7 can be paid, and 5 can be approved, the six
  // pending ones less the one rejected.
  await expect(page.getByRole('button', { name: 'Marcar pagadas (7)' })).toBeVisible()

  answer = false
  await page.getByRole('button', { name: 'Aprobar (5)' }).click()
  // The question was declined, so the rejection is still the sole write.
  expect(await writes()).toHaveLength(1)
  answer = true
  await page.getByRole('button', { name: 'Aprobar (5)' }).click()
  await expect(page.getByText('5 rendiciones aprobadas')).toBeVisible()
  expect(questions).toEqual(Array(2).fill('¿Está seguro de aprobar 5 rendiciones?'))
  await expect(page.getByRole('region', { name: 'Selección' })).toHaveCount(0)
  await expect(page.getByText('0 rendiciones')).toBeVisible()
})

test('a technician sees his own reports and decides nothing', async ({ page, signIn }) => {
  await signIn('tecnico2')
  await page.goto('/qpl/rendiciones?highlight=1')
  // Waiting for a row of his own gives the zero counts below their meaning, as a page still
  // loading would pass them too.
  await expect(page.getByRole('cell', { name: 'Javiera Pizarro Lagos' }).first()).toBeVisible()
  await expect(page.getByRole('cell', { name: /Matías/ })).toHaveCount(0)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Aprobar' })).toHaveCount(0)
})
