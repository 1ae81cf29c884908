import { expect, test } from '../support/test'

test('a step that goes takes only its own mail along, and no campaign starts without a connection', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto('/crm/herramientas/campanas/create')
  await page.getByLabel('Nombre').fill('Tres correos')
  await page.getByRole('tab', { name: 'Destinatarios' }).click()
  await page.getByRole('button', { name: 'Elegir los de esta página' }).click()
  await page.getByRole('tab', { name: 'Pasos' }).click()
  const bodies = page.locator('[contenteditable=true]')
  for (const [place, word] of ['Uno', 'Dos', 'Tres'].entries()) {
    if (place) await page.getByRole('button', { name: 'Agregar paso' }).click()
    await page.getByLabel('Asunto').nth(place).fill(word)
    await bodies.nth(place).click()
    await page.keyboard.type(`Texto ${word}`)
  }
  await page.getByRole('button', { name: 'Eliminar el paso 1' }).click()
  await expect(bodies).toHaveText(['Texto Dos', 'Texto Tres'])
  await bodies.first().press('Control+End')
  await page.keyboard.type('!')
  await page.getByRole('button', { name: 'Crear Campaña' }).click()
  await expect(page.getByText('Campaña creada')).toBeVisible()

  await context.setOffline(true)
  await page.getByRole('button', { name: 'Iniciar' }).click()
  await expect(page.getByText('solo se puede hacer con conexión')).toBeVisible()
  await context.setOffline(false)
  const written = await control.effects()
  expect(written.map(({ path }) => path)).toEqual(['/crm/herramientas/campanas'])
  const { pasos } = written[0]!.body as { pasos: { asunto: string; cuerpo_html: string }[] }
  expect(pasos.map(({ asunto, cuerpo_html }) => [asunto, cuerpo_html])).toEqual([
    ['Dos', expect.stringContaining('Texto Dos!')],
    ['Tres', expect.stringContaining('Texto Tres')],
  ])
})

test('an appointment appears on a colleague’s screen without emptying what is typed there', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  await signIn('coordinador')
  await page.goto('/whatsapp/calendario')
  await page.getByRole('button', { name: 'Nueva Cita' }).click()
  await page.getByLabel('Nombre del cliente').fill('A medio escribir')

  const other = await (await browser.newContext({ baseURL, locale: 'es-CL' })).newPage()
  await signIn('agente', other)
  await other.goto('/whatsapp/calendario')
  await other.getByRole('button', { name: 'Nueva Cita' }).click()
  await other.getByLabel('Nombre del cliente').fill('Rosa Nueva')
  await other.getByRole('button', { name: 'Crear Cita' }).click()

  await expect(page.getByText('Rosa Nueva').first()).toBeAttached()
  await expect(page.getByLabel('Nombre del cliente')).toHaveValue('A medio escribir')
})
