/*
 * Drives the credential generator as an admin, entering single cards by hand and whole batches
 * from a CSV. Tests read results from the page and, where repeated requests matter, from the
 * server's record in control.effects(). Refusals, lost answers and late requests are arranged in
 * the browser with routes, which have to be in place before the press that sends the request. The
 * last test stores nothing and compares the measured boxes of card and text.
 */
import type { Page } from '@playwright/test'
import { loseAnswer } from '../support/loseAnswer'
import { expect, test } from '../support/test'

const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
/**
 * The first line is a header and isn't counted, so the upload reports "2 filas cargadas" for three
 * lines of text.
 */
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
  // RUT is still empty here, so this press has to end in the message about required fields and
  // send nothing.
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByText('Completa los campos obligatorios')).toBeVisible()
  await page.getByRole('textbox', { name: 'RUT', exact: true }).fill('11.111.111-1')
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByRole('img', { name: 'Código QR' })).toBeVisible()
  // The stored card stays in the editor and its button now reads "Actualizar", so a second press
  // changes that card.
  await page.getByRole('button', { name: 'Actualizar', exact: true }).click()
  await expect(page.getByText('Credencial actualizada correctamente')).toBeVisible()
  // The exact list also proves that the refused first press sent no request: one POST for storing,
  // then one PUT for the change.
  expect((await control.effects()).map(({ method }) => method)).toEqual(['POST', 'PUT'])

  // A colleague deletes it meanwhile: what lies in the editor isn't lost.
  const colleague = await page.context().newPage()
  // Playwright dismisses native dialogs when nobody listens, which would answer a confirmation
  // with no. The listener therefore has to be there before "Eliminar" is pressed.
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
  // This update meets a card that is gone. No field is filled again before "Guardar", so the new
  // QR code shows that the editor kept its contents and went back to storing a new card.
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
  // Ana's request goes on to the server, while the one that names Luis Soto is answered here with
  // a 422. The batch thus breaks off with one of its two cards stored.
  await page.route('**/credenciales/guardar', async route => {
    const isSecond = route.request().postData()?.includes('Luis Soto')
    if (!isSecond) return route.continue()
    await route.fulfill({ status: 422, json: { success: false, message: 'El disco está lleno.' } })
  })
  const start = page.getByRole('button', { name: 'Generar lote' })
  await start.click()
  await expect(page.getByText('Error al generar lote: El disco está lleno.')).toBeVisible()

  // Without this the 422 handler would stay registered, and Luis Soto's request could still be
  // refused in the browser.
  await page.unroute('**/credenciales/guardar')
  await loseAnswer(page, '**/credenciales/guardar')
  await start.click()
  await expect(page.getByText(/no llegó la respuesta/i).first()).toBeVisible()
  // The wait starts before the press, as a download that begins earlier than its listener would be
  // missed.
  const download = page.waitForEvent('download')
  await start.click()
  expect((await download).suggestedFilename()).toMatch(/^credenciales_lote_\d+\.zip$/)
  // The button was pressed three times, yet each person has one POST. The try that got the 422
  // never reached the server, so it isn't counted either.
  const stored = (await control.effects()).filter(({ method }) => method === 'POST')
  expect(stored.map(({ body }) => (body as { nombre_colaborador: string }).nombre_colaborador)).toEqual([
    'Ana Pérez',
    'Luis Soto',
  ])
})

/** Requests to this address reach the server once they are let go. */
async function holdBack(page: Page, address: string) {
  let letGo = () => {}
  // The executor runs at once, so letGo already holds the real resolve when the function returns
  // it. A resolved promise stays resolved: requests that come after the release pass without a
  // wait.
  const isFree = new Promise<void>(resolve => {
    letGo = resolve
  })
  // Registering a route is asynchronous. Callers await this function before the press whose
  // request they want to hold.
  await page.route(address, async route => {
    await isFree
    await route.continue()
  })
  return letGo
}

test('what comes late for one card leaves the next one alone', async ({ page, signIn }) => {
  const field = (name: string) => page.getByRole('textbox', { name, exact: true })
  const enter = async (name: string, document: string) => {
    await field('Nombre').fill(name)
    await field('RUT').fill(document)
    await field('Cargo').fill('Bodeguera')
  }
  const openAna = async () => {
    await page.getByRole('tab', { name: 'Guardadas' }).click()
    await page.getByRole('row', { name: /Ana Pérez/ }).click()
    // The editor holds Luis's unsaved entries when this helper is called, so the page asks first.
    // Waiting for Ana's name afterwards makes sure her card is open before anything late is
    // released.
    await page.getByRole('button', { name: 'Dejar sin guardar' }).click()
    await expect(field('Nombre')).toHaveValue('Ana Pérez')
  }
  await signIn('admin')
  await page.goto('/rrhh/generador-credenciales')
  await enter('Ana Pérez', '11.111.111-1')
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await expect(page.getByRole('img', { name: 'Código QR' })).toBeVisible()
  const title = page.getByText(/^Editando KVR-\d+$/)
  // Keeps Ana's own title, "Editando KVR-" and her number, to compare with at the end.
  const number = await title.innerText()

  await page.getByRole('button', { name: 'Nueva credencial' }).click()
  await enter('Luis Soto', '22.222.222-2')
  // Both addresses are held before the photo is chosen and "Guardar" is pressed, so neither answer
  // can arrive while Luis's card is still in the editor.
  const sendPhoto = await holdBack(page, '**/credenciales/foto')
  const store = await holdBack(page, '**/credenciales/guardar')
  const photo = { name: 'luis.png', mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') }
  await page.locator('input[type=file]').first().setInputFiles(photo)
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await openAna()
  // Listens before the release, because the answer may come faster than the next line runs.
  const hasPhoto = page.waitForResponse('**/credenciales/foto')
  sendPhoto()
  await hasPhoto
  store()
  // This message tells that Luis's card was stored. The two checks below need it first, as they
  // would also pass if nothing had arrived yet: Ana's title has to stay, and Luis's photo must not
  // appear on her card.
  await expect(page.getByText('Credencial guardada correctamente')).toBeVisible()
  await expect(title).toHaveText(number)
  await expect(page.getByAltText('Foto de la credencial')).toBeHidden()
})

test('a batch asks before it takes the place of a card that was being entered', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/rrhh/generador-credenciales')
  const name = page.getByRole('textbox', { name: 'Nombre', exact: true })
  await name.fill('Ana Pérez')
  await page.getByRole('tab', { name: 'Lote' }).click()
  await page
    .locator('input[accept*=csv]')
    .setInputFiles({ name: 'lote.csv', mimeType: 'text/csv', buffer: Buffer.from(PEOPLE) })
  await expect(page.getByText('2 filas cargadas')).toBeVisible()
  // The name typed above was never stored, so the batch has to ask. "Cancelar" must leave the
  // editor as it was, which the last check reads from the field.
  await page.getByRole('button', { name: 'Generar lote' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancelar' }).click()
  await page.getByRole('tab', { name: 'Generador' }).click()
  await expect(name).toHaveValue('Ana Pérez')
})

test('what is written on a vertical card stays on it', async ({ page, signIn }) => {
  await signIn('admin')
  await page.goto('/rrhh/generador-credenciales')
  await page.getByLabel('Orientación').selectOption('Vertical')
  // Both texts are long on purpose, to press against the narrow width of a vertical card.
  await page.getByLabel('Departamento').fill('Operaciones en Terreno de la Zona Sur Austral')
  await page.getByLabel('WhatsApp').fill('+56 9 8123 4567 o la central de la casa matriz')
  // Each face is checked by one text on it. getByText matches part of a text, so "Operaciones en
  // Terreno" finds the whole department line.
  for (const [face, text] of [
    ['frente', 'Operaciones en Terreno'],
    ['dorso', 'Si encuentra esta tarjeta'],
  ] as const) {
    const side = page.locator(`[data-face=${face}]`)
    const [edge, line] = await Promise.all([side.boundingBox(), side.getByText(text).boundingBox()])
    // Both comparisons are strict, so touching the edge fails too. On a face that starts at 100
    // and is 200 wide, the line has to begin after 100 and end before 300.
    expect(line!.x).toBeGreaterThan(edge!.x)
    expect(line!.x + line!.width).toBeLessThan(edge!.x + edge!.width)
  }
})
