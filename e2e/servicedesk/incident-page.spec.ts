/*
 * Follows one incident on its own page, from validating its data to handing it to a technician,
 * and checks what dialogs and forms do when others act at the same time or the network fails.
 * Further people get pages and sessions of their own, so their view can be compared with the
 * agent's. A dialog must open with the present state and not with old entries, and what was
 * cancelled must not be sent. Notes and dates entered offline have to appear once the connection
 * is back.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

const PAGE = '/qpl/incidentes/1001'
/**
 * Given to the pages that are opened beside the test's own, so that all of them show the same
 * layout and the same formats.
 */
const SIZE = { viewport: { width: 1440, height: 900 }, locale: 'es-CL' }

const chooseState = async (page: Page, name: string) => {
  await page.getByRole('button', { name: 'Cambiar estado' }).click()
  await page.getByRole('menuitem', { name }).click()
}

test('from an open incident to the technician’s list', async ({ page, signIn, browser, baseURL }) => {
  // Three people have their pages open.
  test.setTimeout(120_000)
  const colleague = await browser.newPage({ baseURL, ...SIZE })
  await signIn('coordinador', colleague)
  await colleague.goto(PAGE)
  // Awaited before the agent changes anything: the colleague's page is never reloaded, so a change
  // made too early might never show there.
  await listens(colleague)

  await signIn('agente')
  await page.goto(PAGE)
  await chooseState(page, 'Coordinado')
  // The state is refused as long as nothing has been validated. The steps that follow supply what
  // is missing, and the same choice is then made again.
  await expect(page.getByText('Debe completar al menos un dato de validación')).toBeVisible()

  await page.getByRole('button', { name: 'Validar datos' }).click()
  const dialog = page.getByRole('dialog')
  // The region comes first, because the choice of the comuna is made within it.
  await dialog.getByLabel('Región').click()
  await page.getByRole('option', { name: 'Biobío' }).click()
  await dialog.getByLabel('Comuna').click()
  await page.getByRole('option', { name: 'Talcahuano' }).click()
  await dialog.getByLabel('Dirección').fill('Av. Colón')
  await dialog.getByLabel('Número').fill('431')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('Av. Colón 431').first()).toBeVisible()

  await page.getByRole('button', { name: 'Agregar fecha' }).click()
  await page.getByLabel('Tipo', { exact: true }).selectOption('semana')
  // Checked in the wrong order on purpose of the expectation below: the days must come out as 'Lu
  // - Ma', in the order of the week.
  await page.getByLabel('Martes').check()
  await page.getByLabel('Lunes').check()
  await page.getByRole('button', { name: 'Agregar fecha' }).click()
  await expect(page.getByText('Lu - Ma')).toBeVisible()
  // The form stands ready for the next date, so its number has gone on from 1 to 2.
  await expect(page.getByLabel('Fecha n.º')).toHaveValue('2')

  await chooseState(page, 'Coordinado')
  await dialog.getByLabel('¿Por qué medio').selectOption('llamada')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog).toBeHidden()

  await page.getByRole('button', { name: 'Asignar técnico' }).click()
  await dialog.getByLabel('Seleccionar técnico').selectOption({ label: 'Matías Araya Huenchullán' })
  await dialog.getByRole('button', { name: 'Asignar Técnico' }).click()
  await expect(dialog).toBeHidden()

  // Nobody touched the colleague's page.
  await expect(colleague.getByRole('heading', { name: 'Asignación' })).toBeVisible()
  // Shows without a reload, so the news has reached a page that was merely open.
  await expect(colleague.getByText('Matías Araya Huenchullán').first()).toBeVisible()
  await expect(colleague.getByText('Av. Colón 431').first()).toBeVisible()

  const technician = await browser.newPage({ baseURL, ...SIZE })
  await signIn('tecnico', technician)
  await technician.goto('/qpl/mi-panel/mis-incidentes')
  await expect(technician.getByText('QPL-21001').first()).toBeVisible()
})

test('a dialog neither takes back what a colleague decided nor sends what was cancelled', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto(PAGE)
  const dialog = page.getByRole('dialog')

  await chooseState(page, 'Irrecuperable')
  await dialog.getByLabel('Motivo de la baja').fill('Se quemó')
  await dialog.getByRole('button', { name: 'Cancelar' }).click()
  await chooseState(page, 'Equipo Retirado QPL')
  // The reason cancelled for one state must not turn up under another, where it could be saved by
  // mistake.
  await expect(dialog.getByLabel('Motivo de la baja')).toHaveValue('')
  await dialog.getByRole('button', { name: 'Cancelar' }).click()

  // The answer is lost: the reason stays, and the second press changes nothing twice.
  await chooseState(page, 'Irrecuperable')
  await dialog.getByLabel('Motivo de la baja').fill('Lo atropelló un camión')
  // Takes away the answer of the next change. The dialog has to stay open with its text, so that
  // the same change can be sent again.
  await control.fault({ method: 'POST', path: `${PAGE}/cambiar-estado`, drop: true })
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText('no quedará duplicado')).toBeVisible()
  await expect(dialog.getByLabel('Motivo de la baja')).toHaveValue('Lo atropelló un camión')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog).toBeHidden()
  const changes = (await control.effects()).filter(({ path }) => path.endsWith('/cambiar-estado'))
  // One change for two presses, and no trace of 'Se quemó', which was cancelled. The unused way of
  // contact goes along as an empty text.
  expect(changes.map(({ body }) => body)).toEqual([
    { estado: 'irrecuperable', medio_coordinacion: '', motivo_baja: 'Lo atropelló un camión' },
  ])

  await page.getByRole('button', { name: 'Reasignar agente' }).click()
  const before = await dialog.getByLabel('Nuevo agente').inputValue()
  await dialog.getByRole('button', { name: 'Cancelar' }).click()
  // Picks an agent who differs from the present one, so there is a change to see: '4' gives '3',
  // anything else gives '4'.
  const other = before === '4' ? '3' : '4'
  // Goes past the dialog, as a change by someone else would, so the page can't know of it from its
  // own form.
  await page.evaluate(async agente_id => {
    const token = document.querySelector<HTMLMetaElement>('meta[name="csrf-token"]')!.content
    await fetch('/qpl/incidentes/1001/reasignar', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Accept: 'application/json', 'X-CSRF-TOKEN': token },
      body: JSON.stringify({ agente_id }),
    })
  }, other)
  // The news takes a while, and the field is filled when the dialog opens, so the whole block is
  // repeated and not just the reading. Cancelling before the expectation leaves the dialog closed
  // for the next round.
  await expect(async () => {
    await page.getByRole('button', { name: 'Reasignar agente' }).click()
    const now = await dialog.getByLabel('Nuevo agente').inputValue()
    await dialog.getByRole('button', { name: 'Cancelar' }).click()
    expect(now).toBe(other)
  }).toPass()
})

test('notes and dates wait for the connection, each in its own place', async ({ page, signIn, context }) => {
  await signIn('agente')
  await page.goto(PAGE)
  const note = page.getByRole('textbox', { name: /^Nota/ })
  // The star keeps this apart from the field 'Fecha n.º', which begins with the same word.
  const date = page.getByLabel(/^Fecha \*/)
  await page.getByRole('button', { name: 'Agregar nota' }).click()
  await note.fill('Abre a las diez')
  // Both forms are opened while there is a connection; from here on the same buttons send what
  // they hold.
  await page.getByRole('button', { name: 'Agregar fecha' }).click()
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Agregar nota' }).click()
  await expect(note).toBeHidden()
  for (const day of ['2091-03-04', '2091-03-05']) {
    await date.fill(day)
    await page.getByRole('button', { name: 'Agregar fecha' }).click()
    // The emptied field shows that the first date has been taken in, so the second can't overwrite
    // it.
    await expect(date).toHaveValue('')
  }
  await context.setOffline(false)
  // Written the Chilean way, day before month: 2091-03-04 appears as 4/3/2091. Both dates must
  // arrive, so the second may not replace the first while they wait.
  await expect(page.getByText('4/3/2091')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByText('5/3/2091')).toBeVisible()
  await expect(page.getByText('Abre a las diez').first()).toBeVisible()
})
