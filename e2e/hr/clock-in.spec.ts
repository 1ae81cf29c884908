import { PHONE, photoFile } from '../servicedesk/phone'
import { expect, test } from '../support/test'

test.use(PHONE)

test('a mark is on the phone from its press on, however long the position takes', async ({
  page,
  signIn,
  control,
}) => {
  await page.addInitScript(() => {
    navigator.geolocation.getCurrentPosition = () => undefined
  })
  await signIn('tecnico')
  await page.goto('/mi-panel/mi-asistencia')
  const file = await photoFile(page, 'yo.jpg')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Marcar Entrada' }).click()
  await (await chooser).setFiles(file)
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Marcar Entrada' }).click()
  await expect(dialog.getByRole('button', { name: 'Registrando...' })).toBeVisible()
  const pressedAt = Date.now()
  await expect.poll(() => page.evaluate('offlineStorage.getRequestQueue()')).toHaveLength(1)

  // The phone closes the page, and shows another one later.
  await page.goto('about:blank')
  await page.waitForTimeout(3000)
  await page.goto('/dashboard')
  const marks = async () => (await control.effects()).filter(({ path }) => path.endsWith('/marcar'))
  await expect.poll(marks, { timeout: 20_000 }).toMatchObject([{ body: { tipo: 'entrada' } }])
  await page.goto('/mi-panel/mi-asistencia')
  const { marcas } = await page.evaluate(
    () => JSON.parse(document.getElementById('app')!.dataset.page!).props.jornada,
  )
  expect(Math.abs(Date.parse(marcas[0].momento) - pressedAt)).toBeLessThan(2500)
  await expect(page.getByText('Espera la conexión')).toHaveCount(0)
})
