/*
 * Measures screens with a large company's prices, stock places and equipment, and then the
 * calendar in a customer's portal. The pages get their many records from routes that enlarge or
 * invent the replies. The first three measurements need the ordinary user and the last one the
 * portal's, so the cookies are cleared between them and the order matters. Besides times, it
 * counts two things that should stay small: tables drawn for closed regions, and requests for a
 * turned month.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { pressAndPaint, typeAndPaint, usual } from './acts'
import { computingOf, signIn, withClient } from './browser'
import { copies, openWith, type Row } from './otherRows'
import type { Figure } from './run'
import { workBetween } from './tasks'

const RATES = 30
const PLACES = 1000
const PIECES = 200
const ACTIVITIES = 500
const PORTAL = '/portal-fieldservice'

/** Prices, places and equipment of a big company, and a customer's busy month. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const rates = await typePrice(context)
    const places = await listPlaces(context)
    const scan = await scanPieces(context)
    await context.clearCookies()
    await signIn(context, 'local@velora.test', PORTAL)
    const month = await turnMonth(context)
    return [
      { name: 'rate_cards_30_keystroke', value: rates.keystroke, unit: 'ms', goal: 16 },
      { name: 'rate_cards_30_tables_of_closed_regions', value: rates.tables, unit: 'tables', goal: 0 },
      { name: 'stock_locations_1000_first_rows', value: places.opening, unit: 'ms', goal: 100 },
      { name: 'stock_locations_1000_keystroke', value: places.keystroke, unit: 'ms', goal: 16 },
      { name: 'movement_200_scanned_piece', value: scan, unit: 'ms', goal: 50 },
      { name: 'activities_500_next_month', value: month.turn, unit: 'ms', goal: 200 },
      { name: 'activities_500_requests_a_month', value: month.requests, unit: 'requests', goal: 1 },
    ]
  })

/** Thirty rates, each with prices for every region and zone, and one of their regions open. */
async function typePrice(context: BrowserContext) {
  const page = await context.newPage()
  await openWith(page, '/fieldservice/2/tarifas/tipo/1', props => {
    // Up to 16 regions with three zones each give a rate 48 prices, which makes 1440 prices for
    // the thirty rates.
    const regions = props.regiones!.slice(0, 16)
    const precios = regions.flatMap(({ id }) =>
      ['cercana', 'lejana', 'extrema'].map(zona => ({
        region_id: id,
        zona,
        es_precio_base: true,
        monto: 30_000,
      })),
    )
    props.tarifas = copies(props.tarifas!, RATES, index => ({
      nombre: `Tarifa ${index}`,
      precios: precios.map((price, place) => ({ ...price, id: index * 100 + place, tarifa_id: index + 1 })),
    }))
  })
  const prices = page.getByRole('region', { name: /^Precios por región/ })
  await prices.nth(RATES - 1).waitFor()
  // Counted before a region is opened below, so a table found here belongs to a closed one.
  const tables = await prices.getByRole('table').count()
  await prices.first().getByRole('button', { expanded: false }).first().click()
  await page.getByRole('button', { name: 'Editar la zona Cercana' }).click()
  await page.waitForTimeout(2000)
  const field = (await page.getByLabel('Precio Cliente').elementHandle())!
  const keystroke = await usual(page, round => field.evaluate(typeAndPaint, String(31_000 + round)))
  await page.close()
  return { keystroke, tables }
}

/** From the answer to the first rows, the page's own work with them. */
async function listPlaces(context: BrowserContext) {
  const address = '/fieldservice/2/inventario/ubicaciones'
  const times: number[] = []
  let keystroke = 0
  for (let round = 0; round < 4; round++) {
    const page = await context.newPage()
    // Left without an answer, a search stays pending and no new rows arrive between keystrokes.
    // The figure then shows the typing alone.
    await page.route(`**${address}*`, async route => {
      // What is typed doesn't wait for its answer.
      if (new URL(route.request().url()).searchParams.has('search')) return
      const response = await route.fetch()
      const answer = await response.json()
      const place = (index: number): Row => ({ nombre: `Bodega ${index}` })
      answer.props.ubicaciones = copies(answer.props.ubicaciones, PLACES, place)
      await route.fulfill({ response, json: answer })
    })
    // Starting from a neighbouring tab makes the places come by a request of the page itself,
    // which `pressAndSee` looks for.
    await page.goto('/fieldservice/2/inventario/campos-custom')
    const tab = (await page.getByRole('tab', { name: 'Ubicaciones' }).elementHandle())!
    await page.waitForTimeout(2000)
    // The span begins when the reply has fully arrived, so the server's own time is left out.
    times.push(await workBetween(page, ['answered', 'seen'], () => tab.evaluate(pressAndSee, 'Bodega 0')))
    // Typing is measured once, on the last page; the earlier rounds serve the opening alone.
    if (round === 3) {
      await page.waitForTimeout(2000)
      const search = (await page.getByPlaceholder('Buscar ubicaciones...').elementHandle())!
      // The text grows by a letter each turn: turn 3 gives `bod`.
      keystroke = await usual(page, turn => search.evaluate(typeAndPaint, 'bodega central'.slice(0, turn)))
    }
    await page.close()
  }
  return { opening: Math.min(...times), keystroke }
}

/**
 * Runs inside the page and leaves two marks there for the caller to measure between. It presses,
 * waits until the first row of the table holds the text, and resolves after the marks are set.
 */
function pressAndSee(button: Element, text: string): Promise<void> {
  // Older entries have to go, since the first XHR in the list is later taken for the one this
  // press sent.
  performance.clearResourceTimings()
  ;(button as HTMLElement).click()
  return new Promise(resolve => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('tbody tr')?.textContent?.includes(text)) return
      observer.disconnect()
      // With their place on the page; a busy machine would put off the next frame.
      document.body.getBoundingClientRect()
      performance.mark('seen')
      setTimeout(() => {
        const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
        const { responseEnd } = requests.find(({ initiatorType }) => initiatorType === 'xmlhttprequest')!
        // Set after `seen`, but dated back to the end of the reply, so it still comes first in
        // time. The pause before it gives the browser time to list the request and keeps this
        // search out of the measured span.
        performance.mark('answered', { startTime: responseEnd })
        resolve()
      }, 1500)
    }).observe(document.body, { childList: true, subtree: true })
  })
}

/** The last of two hundred: each stands in the list before the next one is read. */
async function scanPieces(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.route('**/equipos/buscar*', route => {
    const code = new URL(route.request().url()).searchParams.get('codigo')!
    // `INV-185` becomes id 185, so each scanned code is a different piece.
    const id = Number(code.slice(4))
    return route.fulfill({ json: [{ id, codigo_interno: code, ubicacion_id: 1, modelo: 'N86' }] })
  })
  await page.goto('/fieldservice/2/inventario/movimientos/create')
  await page.getByLabel('Código o serie').click()
  const scan = async (count: number) => {
    await page.keyboard.insertText(`INV-${count}`)
    await page.keyboard.press('Enter')
    // The function runs in the browser and can't see variables from here, so `count` is passed
    // along as an argument. Waiting for the row keeps one scan from overtaking the one before.
    await page.waitForFunction(
      count => document.querySelectorAll('section[aria-label=Equipos] li').length >= count,
      count,
    )
  }
  const measured = 15
  // The first 185 pieces fill the list without being timed. Round 0 then scans number 186 and
  // round 14 number 200.
  for (let count = 1; count <= PIECES - measured; count++) await scan(count)
  const time = await usual(page, round => scan(PIECES - measured + round + 1))
  await page.close()
  return time
}

async function turnMonth(context: BrowserContext) {
  const page = await context.newPage()
  let requests = 0
  await page.route('**/actividades/eventos*', async route => {
    requests++
    const start = new URL(route.request().url()).searchParams.get('start')!
    // At 15:00 UTC an activity has the same date in time zones from twelve hours behind to eight
    // ahead. The 500 activities spread over 35 days, 14 or 15 on each.
    const first = new Date(`${start.slice(0, 10)}T15:00:00Z`).getTime()
    const json = Array.from({ length: ACTIVITIES }, (_, index) => ({
      id: index + 1,
      title: `Mantención ${index}`,
      start: new Date(first + (index % 35) * 86_400_000).toISOString(),
      estado: 'programada',
      prioridad: 'media',
    }))
    await route.fulfill({ json })
  })
  await page.goto(`${PORTAL}/actividades`)
  await page.getByText('más', { exact: false }).first().waitFor()
  await page.waitForTimeout(2000)
  const next = (await page.getByRole('button', { name: 'Mes siguiente' }).elementHandle())!
  // Forgets the requests of the first load, so that the sum divided by the six turns gives the
  // requests for one month.
  requests = 0
  const turns: number[] = []
  for (let round = 0; round < 6; round++) {
    turns.push(await drawnMonth(page, () => next.evaluate(pressAndPaint)))
  }
  await page.close()
  return { turn: Math.min(...turns), requests: requests / turns.length }
}

/** The month is drawn twice: empty, and with what the server knows of it. */
const drawnMonth = (page: Page, turn: () => Promise<void>) =>
  computingOf(page, async () => {
    await turn()
    // Holds the measurement open until the activities have come and the second drawing is done.
    await page.waitForTimeout(700)
  })
