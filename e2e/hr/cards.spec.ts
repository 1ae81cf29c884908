import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

const PEOPLE = 'Nombre;RUT;Cargo\nAna Pérez;11.111.111-1;Bodeguera\nLuis Soto;22.222.222-2;Conductor\n'

test('a card gets its code when it is stored, and another press changes the same card', async ({
  page,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/rrhh/generador-credenciales')
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Ana Pérez')
  await page.getByRole('textbox', { name: 'Cargo', exact: true }).fill('Bodeguera')
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByText('Completa los campos obligatorios')).toBeVisible()
  await page.getByRole('textbox', { name: 'RUT', exact: true }).fill('11.111.111-1')
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByRole('img', { name: 'Código QR' })).toBeVisible()
  await page.getByRole('button', { name: 'Actualizar', exact: true }).click()
  await expect(page.getByText('Credencial actualizada correctamente')).toBeVisible()
  expect((await control.effects()).map(({ method }) => method)).toEqual(['POST', 'PUT'])

  // A colleague deletes it meanwhile: what lies in the editor isn't lost.
  const colleague = await page.context().newPage()
  colleague.on('dialog', question => question.accept())
  await colleague.goto('/rrhh/generador-credenciales')
  await colleague.getByRole('tab', { name: 'Guardadas' }).click()
  await colleague
    .getByRole('row', { name: /Ana Pérez/ })
    .getByRole('button')
    .last()
    .click()
  await colleague.getByRole('menuitem', { name: 'Eliminar' }).click()
  await expect(colleague.getByRole('row', { name: /Ana Pérez/ })).toBeHidden()
  await page.getByRole('button', { name: 'Actualizar', exact: true }).click()
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByRole('img', { name: 'Código QR' })).toBeVisible()
})

test('a batch that breaks off gives nobody a second card when it begins again', async ({
  page,
  control,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/rrhh/generador-credenciales')
  await page.getByRole('tab', { name: 'Lote' }).click()
  await page
    .locator('input[accept*=csv]')
    .setInputFiles({ name: 'lote.csv', mimeType: 'text/csv', buffer: Buffer.from(PEOPLE) })
  await expect(page.getByText('2 filas cargadas')).toBeVisible()
  await page.route('**/credenciales/guardar', async route => {
    const isSecond = route.request().postData()?.includes('Luis Soto')
    if (!isSecond) return route.continue()
    await route.fulfill({ status: 422, json: { success: false, message: 'El disco está lleno.' } })
  })
  const start = page.getByRole('button', { name: 'Generar lote' })
  await start.click()
  await expect(page.getByText('Error al generar lote: El disco está lleno.')).toBeVisible()

  await page.unroute('**/credenciales/guardar')
  await loseAnswer(page, '**/credenciales/guardar')
  await start.click()
  await expect(page.getByText(/no llegó la respuesta/i).first()).toBeVisible()
  const download = page.waitForEvent('download')
  await start.click()
  expect((await download).suggestedFilename()).toMatch(/^credenciales_lote_\d+\.zip$/)
  const stored = (await control.effects()).filter(({ method }) => method === 'POST')
  expect(stored.map(({ body }) => (body as { nombre_colaborador: string }).nombre_colaborador)).toEqual([
    'Ana Pérez',
    'Luis Soto',
  ])
})
