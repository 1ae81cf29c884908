/*
 * Checks actions on many incidents at once, and above all who is meant by them. The bar named
 * 'Selección' is there only while something is chosen, so its absence is the proof of an empty
 * choice. A choice must fall when the filters change, stay when an action fails, and shrink to the
 * failed ones after a partial success. The bodies in control.effects() show whether the server was
 * given the same incidents that the page had announced.
 */
import { expect, test } from '../support/test'

const LIST = '/qpl/incidentes'
/**
 * Without exact, names that merely contain the word, such as the button 'Seleccionar los', could
 * be matched by a locator of the same role.
 */
const BOX = { name: 'Seleccionar', exact: true } as const

test('what is chosen belongs to the filters in sight, also remembered ones, and a late answer chooses nothing', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto(LIST)
  const bar = page.getByRole('region', { name: 'Selección' })
  const search = page.getByPlaceholder('Número, comercio o dirección')
  await search.fill('concepcion')
  // The address changes when the filter has taken hold; leaving earlier could mean that there is
  // nothing to remember.
  await expect(page).toHaveURL(/search=concepcion/)

  // Another visit, by an address without filters: the list is asked again with the remembered ones.
  await page.goto(LIST)
  await expect(search).toHaveValue('concepcion')
  await expect(page).toHaveURL(/search=concepcion/)
  await page.getByRole('checkbox', BOX).first().check()
  // The ids of all matches come 1.5 seconds late, which leaves room to change the search while
  // they are under way.
  await control.fault({ path: '/qpl/incidentes/todos-ids', delay: 1500 })
  await bar.getByRole('button', { name: /^Seleccionar los/ }).click()
  await search.fill('talcahuano')
  await expect(bar).toHaveCount(0)
  await expect(page).toHaveURL(/search=talcahuano/)
  // Longer than the delay of 1500, so the late answer has arrived by now. The bar was already gone
  // before; the second look shows that the answer for 'concepcion' didn't bring it back.
  await page.waitForTimeout(1600)
  await expect(bar).toHaveCount(0)

  await page.getByRole('checkbox', BOX).first().check()
  await bar.getByRole('button', { name: /^Seleccionar los/ }).click()
  // The total is read from the page, so the test doesn't depend on how many incidents the data
  // holds. The bar, the question and the deleted ids must all agree with it.
  const total = await page.getByRole('navigation', { name: 'Páginas' }).locator('p span').last().innerText()
  await expect(bar).toContainText(`${total} incidentes`)
  await bar.getByRole('button', { name: 'Más' }).click()
  await page.getByRole('menuitem', { name: 'Eliminar' }).click()
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText(`ELIMINAR PERMANENTEMENTE ${total} incidentes`)
  await question.getByRole('button', { name: 'Eliminar' }).click()
  await expect(page.getByText('Ningún incidente con estos filtros')).toBeVisible()
  await expect(bar).toHaveCount(0)
  const [deleted] = await control.effects()
  // The page shows just a part of the matches, but the request must carry the ids of all of them.
  // Number is needed because the total was read as text.
  expect((deleted!.body as { incidente_ids: number[] }).incidente_ids).toHaveLength(Number(total))
})

test('chosen incidents go to a technician with the choice itself; a loading message ends with its request', async ({
  page,
  signIn,
  control,
  browser,
  baseURL,
}) => {
  await signIn('coordinador')
  await page.goto(`${LIST}?search=QPL-21000`)
  const bar = page.getByRole('region', { name: 'Selección' })
  await page.getByRole('checkbox', BOX).check()
  await bar.getByRole('button', { name: 'Asignar' }).click()
  await page.getByRole('menuitem', { name: 'Asignar técnico' }).click()
  const dialog = page.getByRole('dialog').first()
  await dialog.getByRole('combobox').focus()
  // Opens the options by keyboard; picking one already assigns, with no further button.
  await page.keyboard.press('ArrowDown')
  await page.getByRole('option', { name: 'Javiera Pizarro Lagos' }).click()
  await expect(page.getByText('Javiera Pizarro Lagos quedó a cargo de 1 incidente.')).toBeVisible()
  await expect(page.getByRole('row', { name: /QPL-21000/ })).toContainText('Javiera Pizarro')
  // Still chosen after the success, which the rest of the test relies on: it goes on with the same
  // incident.
  await expect(bar).toContainText('1 incidente seleccionado')
  // Leaves aside effects that have nothing to do with actions on many incidents.
  const assignments = (await control.effects()).filter(({ path }) => path.includes('/bulk/'))
  expect(assignments.map(({ body }) => body)).toEqual([{ incidente_ids: [1000], tecnico_qpl_id: 6 }])

  // A page with cookies of its own, so the coordinator stays signed in on the first one.
  const technician = await browser.newPage({ baseURL })
  await signIn('tecnico2', technician)
  await technician.goto('/qpl/mi-panel/mis-incidentes')
  await expect(technician.getByText('QPL-21000').first()).toBeVisible()
  await technician.close()

  await control.fault({ path: `${LIST}/bulk/marcar-rendido`, status: 500 })
  await bar.getByRole('button', { name: 'Más' }).click()
  await page.getByRole('menuitem', { name: 'Marcar como rendidos' }).click()
  await expect(page.getByText(/error 500/)).toBeVisible()
  // The loading message must go with the failed request too, and not stay beside the error.
  await expect(page.getByText(/^Marcando/)).toHaveCount(0)
  await expect(bar).toContainText('1 incidente seleccionado')
})

test('after a partial success only those who got nothing stay chosen, and a lost answer sends nothing twice', async ({
  page,
  signIn,
}) => {
  await signIn('agente')
  await page.goto(`${LIST}?search=QPL-21000`)
  await page.getByRole('button', { name: 'Acciones' }).click()
  await page.getByRole('menuitem', { name: 'Enviar WhatsApp' }).click()
  const dialog = page.getByRole('dialog')
  // Exact, so that a longer name that begins with 'Enviar' isn't taken for it.
  const send = dialog.getByRole('button', { name: 'Enviar', exact: true })
  await dialog.getByRole('radio', { name: /retiro_equipo/ }).check()
  await expect(dialog.getByRole('radio', { name: /visita_agendada/ })).toBeDisabled()
  await expect(dialog.getByRole('checkbox', { name: /Berta Lillo/ })).toBeDisabled()
  const unreachable = dialog.getByRole('checkbox', { name: /Iván Cisternas/ })
  const reachable = dialog.getByRole('checkbox', { name: /Hernán Vidal/ })
  // One number that will fail and one that will work are sent together, which makes the partial
  // success further down.
  await unreachable.check()
  await reachable.check()

  // The server has it, and its answer gets lost.
  const isSend = '**/whatsapp-oficial/enviar-template'
  // Fetch before abort: the message is sent, and only the news of it is lost. The second press is
  // let through.
  await page.route(isSend, async route => route.fetch().then(() => route.abort()), { times: 1 })
  await send.click()
  await expect(dialog.getByText(/no quedará duplicado/)).toBeVisible()
  await send.click()
  await expect(page.getByText('✅ 1 enviado | ⚠️ 1 fallido')).toBeVisible()
  await expect(dialog.getByText(/Iván Cisternas: El número no puede/)).toBeVisible()
  await expect(unreachable).toBeChecked()
  // Whoever got the message is no longer chosen, so another press would reach only the one who got
  // nothing.
  await expect(reachable).not.toBeChecked()
  // Two presses count as one message out of three; a second sending would show 2/3.
  await expect(dialog.getByText('✉️ 1/3')).toHaveCount(1)
})
