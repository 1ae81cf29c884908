/*
 * Times four screens of the service desk in a real browser, with the server's replies changed to
 * the sizes under test. Each function opens its own page, puts a route in front of the real answer
 * before it goes to the screen, waits until things have settled, measures and closes the page
 * again. They share one signed-in context and run one after another, so the work of one page
 * doesn't fall into the time of the next.
 */
import type { BrowserContext, Request } from '@playwright/test'
import { chooseAndPaint, pressAndPaint, typeAndPaint, usual } from './acts'
import { signIn, withClient } from './browser'
import type { Figure } from './run'

const MANY = 20_000

/** What agents do all day, at the size that big customers have. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const merchants = await searchMerchants(context)
    const templates = await openTemplates(context)
    return [
      { name: 'incidents_20000_chosen_tick', value: await tickIncident(context), unit: 'ms', goal: 16 },
      { name: 'merchants_20000_keystroke', value: merchants.keystroke, unit: 'ms', goal: 50 },
      { name: 'merchants_20000_rows_drawn', value: merchants.rows, unit: 'rows', goal: 100 },
      { name: 'import_10000_changed_filter', value: await filterImport(context), unit: 'ms', goal: 100 },
      { name: 'templates_200_first_contacts', value: templates.wait, unit: 'ms', goal: 1000 },
      { name: 'templates_200_requests_at_once', value: templates.atOnce, unit: 'requests', goal: 6 },
    ]
  })

/** One row of fifty, with all incidents of the company chosen. */
async function tickIncident(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.route('**/qpl/incidentes/todos-ids*', async route => {
    const response = await route.fetch()
    const { todos_ids } = await response.json()
    // Made-up ids fill the list up to 20,000: with 120 real ones, 19,880 are added, counting from
    // 1,000,000.
    const others = Array.from({ length: MANY - todos_ids.length }, (_, index) => 1_000_000 + index)
    await route.fulfill({ response, json: { todos_ids: [...todos_ids, ...others] } })
  })
  await page.goto('/qpl/incidentes?per_page=50')
  const boxes = page.getByRole('checkbox', { name: 'Seleccionar', exact: true })
  await boxes.nth(49).check()
  await page.getByRole('button', { name: /^Seleccionar los/ }).click()
  // The page writes the number with a dot. Its appearance shows that the made-up ids have arrived
  // and are chosen.
  await page.getByText('20.000', { exact: true }).waitFor()
  await page.waitForTimeout(3000)
  // Found beforehand: that takes the page longer than the tick.
  const rows = await boxes.elementHandles()
  // The round picks the row, beginning with the sixth box; fifty boxes leave room up to round 44.
  const tick = await usual(page, round => rows[round + 5]!.evaluate(pressAndPaint))
  await page.close()
  return tick
}

async function searchMerchants(context: BrowserContext) {
  const page = await context.newPage()
  await page.route('**/search-comercios', async route => {
    const response = await route.fetch()
    const known: object[] = await response.json()
    const json = Array.from({ length: MANY }, (_, index) => ({
      ...known[index % known.length],
      id: index + 1,
      codigo_comercio: `C${100_000 + index}`,
    }))
    await route.fulfill({ response, json })
  })
  await page.goto('/qpl/incidentes/create')
  await page
    .getByRole('combobox', { name: /comercio/i })
    .first()
    .click()
  const search = page.getByPlaceholder('Buscar por código, nombre o razón social...')
  const options = page.getByRole('listbox').getByRole('option')
  await options.nth(5).waitFor()
  await page.waitForTimeout(2000)
  const field = (await search.elementHandle())!
  // C1 begins all 20,000 codes, C10 half of them and C1000 only a hundred, so the words go from
  // broad to narrow and back again.
  const words = ['C1', 'C10', 'C1000', 'a', 'al', 'alm', 's', 'sa', 'san']
  const keystroke = await usual(page, round => field.evaluate(typeAndPaint, words[round % words.length]!))
  // These are the rows present in the document, not the matches, so a list that draws only what is
  // in sight stays low.
  const rows = await options.count()
  await page.close()
  return { keystroke, rows }
}

/** Two lists of ten thousand rows, of which one is on show. */
async function filterImport(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.route(/\/qpl\/import\/3\/(duplicados|logs)/, async route => {
    const response = await route.fetch()
    const { data: known } = await response.json()
    // Codes repeat after 3000 rows, so the first thousand codes stand there four times and the
    // other two thousand three times.
    const data = Array.from({ length: 10_000 }, (_, index) => ({
      ...known[index % known.length],
      codigo_comercio: `C${100_000 + (index % 3000)}`,
    }))
    await route.fulfill({ response, json: { data, total: data.length } })
  })
  await page.goto('/qpl/import/3')
  await page.getByRole('tab', { name: 'Registro (' }).click()
  await page.getByRole('tab', { name: 'Registro (10.000)' }).waitFor()
  await page.getByRole('tab', { name: 'Duplicados (10.000)' }).click()
  const kind = page.locator('main select').first()
  await kind.waitFor()
  await page.waitForTimeout(2000)
  const select = (await kind.elementHandle())!
  // The value goes 1, 2, 3, 4 and back to 1, so neighbouring rounds never ask for the same choice.
  const filter = await usual(page, round => select.evaluate(chooseAndPaint, 1 + (round % 4)))
  const found = await page.getByRole('row').count()
  // A lone row may be just the heading, and a filter that leaves nothing would be measured too
  // cheaply.
  if (found < 2) throw new Error('The filter found nothing')
  await page.close()
  return filter
}

/** From the press to people who can be chosen, with two hundred incidents. */
async function openTemplates(context: BrowserContext) {
  const page = await context.newPage()
  await page.route('**/qpl/incidentes/todos-ids*', async route => {
    const response = await route.fetch()
    const { todos_ids } = await response.json()
    await route.fulfill({ response, json: { todos_ids: todos_ids.slice(0, 200) } })
  })
  await page.goto('/qpl/incidentes?per_page=50')
  await page.getByRole('checkbox', { name: 'Seleccionar', exact: true }).first().check()
  await page.getByRole('button', { name: /^Seleccionar los/ }).click()
  await page.getByText('200', { exact: true }).waitFor()
  await page.waitForTimeout(2000)
  let running = 0
  let atOnce = 0
  // The dialog's own script isn't a question to the server.
  const count = (change: number) => (request: Request) => {
    if (request.resourceType() === 'script') return
    running += change
    atOnce = Math.max(atOnce, running)
  }
  // Listened for only after the pause: a request begun earlier would be taken off at its end
  // without ever having been added.
  page.on('request', count(1))
  page.on('requestfinished', count(-1))
  page.on('requestfailed', count(-1))
  const waits: number[] = []
  for (let opening = 0; opening < 4; opening++) {
    await page.getByRole('button', { name: 'Más', exact: true }).click()
    const start = performance.now()
    await page.getByRole('menuitem', { name: 'Enviar WhatsApp' }).click()
    await page.getByRole('dialog').getByRole('checkbox').first().waitFor()
    waits.push(performance.now() - start)
    // Gives the opening's remaining requests time to be counted and to end before the dialog
    // closes.
    await page.waitForTimeout(1500)
    await page.keyboard.press('Escape')
    // Otherwise the next round could find the old dialog's checkbox and stop its clock too early.
    await page.getByRole('dialog').waitFor({ state: 'hidden' })
  }
  await page.close()
  // The quickest, which the rest of the machine delayed least.
  return { wait: Math.min(...waits), atOnce }
}
