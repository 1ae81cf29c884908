/*
 * Checks the supervisor's view of field tickets as a board, a table and a calendar, all on the
 * address in AT. The filters live in the query of that address, so the tests read it back through
 * queryOf to see what each view keeps or drops. One test reassigns an incident while a technician
 * has it open and then orders an export; the other goes from a calendar entry to a visit and
 * corrects a serial there.
 */
import { listens } from '../support/listening'
import { expect, test } from '../support/test'
import { PHONE } from './phone'

const AT = '/qpl/terreno/tickets'
/**
 * Turns the query into a plain object: `?per_page=50&search=QPL-22502` gives { per_page: '50',
 * search: 'QPL-22502' }. Values stay text, and of a repeated key the last one counts.
 */
const queryOf = (url: string) => Object.fromEntries(new URL(url).searchParams)

test('a supervisor finds who waits, and gives the incident to another technician', async ({
  page,
  signIn,
  control,
  browser,
  baseURL,
}) => {
  const phone = await browser.newPage({ ...PHONE, baseURL, locale: 'es-CL' })
  await signIn('tecnico2', phone)
  await phone.goto('/qpl/mi-panel/incidentes/5502')
  await expect(phone.getByRole('button', { name: 'Tomar incidente' })).toBeVisible()
  // The technician's page has to be listening before the incident is given away, as it must learn
  // of that without a reload.
  await listens(phone)

  await signIn('coordinador')
  await page.goto(`${AT}?per_page=50`)
  await page.getByRole('tab', { name: 'Kanban' }).click()
  const column = page.getByRole('region', { name: /Asignado/ })
  await expect(column.getByText(/Inc: QPL-/).first()).toBeVisible()
  expect(queryOf(page.url())).toMatchObject({ view_mode: 'kanban' })
  // The board has no pages, so per_page leaves the address. It must not be forgotten, though: back
  // in the table the 50 is expected again, together with the search typed on the board.
  expect(queryOf(page.url())).not.toHaveProperty('per_page')

  await page.getByRole('textbox', { name: 'Buscar ticket, comercio o técnico' }).fill('QPL-22502')
  // Waits until the search has narrowed the board to one ticket, so the menu opens on a list that
  // no longer changes.
  await expect(page.getByText('Total: 1', { exact: true })).toBeVisible()
  await column.getByRole('button', { name: 'Acciones de QPL-22502' }).click()
  await page.getByRole('menuitem', { name: 'Reasignar' }).click()
  const dialog = page.getByRole('dialog', { name: 'Asignación Técnico Terreno' })
  await dialog.getByLabel('Nuevo técnico').selectOption({ label: 'Matías Araya Huenchullán' })
  await dialog.getByRole('button', { name: 'Asignar Técnico' }).click()
  await expect(dialog).toHaveCount(0)
  await expect(column.getByText('Matías Araya Huenchullán')).toBeVisible()
  // The time on the card has to start again with the new technician.
  await expect(column.getByText('0m', { exact: true })).toBeVisible()
  // Whoever had it open learns it there.
  await expect(phone.getByText('Este incidente lo tiene Matías Araya Huenchullán.')).toBeVisible()
  await expect(phone.getByRole('button', { name: 'Tomar incidente' })).toHaveCount(0)

  await page.getByRole('tab', { name: 'Tabla' }).click()
  // Two rows are the heading and the one ticket found.
  await expect(page.getByRole('table', { name: 'Tickets en terreno' }).getByRole('row')).toHaveCount(2)
  expect(queryOf(page.url())).toMatchObject({ per_page: '50', search: 'QPL-22502' })

  // The order takes effect, its answer is lost: the next try isn't a second order.
  await control.fault({ method: 'POST', path: `${AT}/exportar`, drop: true, times: 1 })
  await page.getByRole('button', { name: 'Exportar' }).click()
  await expect(page.getByText('Exportación iniciada')).toBeVisible()
  const orders = (await control.effects()).filter(({ path }) => path === `${AT}/exportar`)
  // An array here must match in length too, so the repeated attempt may not leave a second order.
  // The order carries the filters and the sorting, but no page size, since an export isn't paged.
  expect(orders.map(({ body }) => body)).toMatchObject([{ search: 'QPL-22502', sort_order: 'desc' }])
  expect(orders[0]!.body).not.toHaveProperty('per_page')
})

test('a visit on the calendar leads to its page, where a wrong serial is corrected', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto(`${AT}?view_mode=calendario&buscar_ticket=QPL-22511`)
  const calendar = page.getByRole('region', { name: 'Visitas y asignaciones' })
  // The visit may have been last month.
  const visit = calendar.getByText(/V3 QPL:/)
  // count() doesn't wait. Before the calendar is drawn it would return 0 and send the test a month
  // back for nothing.
  await calendar.getByRole('tab', { name: 'Mes' }).waitFor()
  if (!(await visit.count())) await calendar.getByRole('button', { name: 'Mes anterior' }).click()
  await visit.click()
  await page.getByRole('link', { name: 'Ver visita 3' }).click()

  const serials = page.getByRole('region', { name: 'Series de la visita 3' })
  await serials.getByRole('button', { name: 'Editar serie MX55111' }).click()
  const dialog = page.getByRole('dialog', { name: 'Editar serie' })
  const field = dialog.getByLabel('Serie')
  // Collects the serials that the page asks the server about, to show how often it asks and not
  // just what it displays.
  const checks: string[] = []
  page.on('request', request => {
    if (request.url().includes('validar-serie')) checks.push(queryOf(request.url()).serie!)
  })
  // Apart from its case this is the serial already recorded, and the 9 follows at once. One check
  // is expected, for MX551119 in capitals; the lower-case copy must cause none.
  await field.fill('mx55111')
  await field.pressSequentially('9')
  await expect(dialog.getByText('Serie no encontrada')).toBeVisible()
  expect(checks).toEqual(['MX551119'])

  // The first save fails with a 500. The dialog has to stay open with the text as typed, so that a
  // second press is enough.
  await control.fault({ method: 'PUT', path: `${AT}/actualizar-serie-historial/5511`, status: 500, times: 1 })
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByText(/Inténtalo de nuevo/)).toBeVisible()
  await expect(field).toHaveValue('mx551119')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await expect(dialog).toHaveCount(0)
  // The field keeps lower case, while the saved serial is shown in capitals.
  await expect(serials.getByText('MX551119')).toBeVisible()
})
