/*
 * Measures four back-office pages whose answers are made up or enlarged by Playwright routes.
 * Scanning runs in a second browser while the calendar, dashboard and form are measured one after
 * the other in the first; both use the same server. The functions given to `evaluate` act inside
 * the page and resolve once the result is drawn, while computingOf, `usual` or longestTask measure
 * around them.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { pressAndPaint, usual } from './acts'
import { computingOf, inBrowser, signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

const SCANS = 100
const MERCHANTS = 10_000
/** What a page does for itself after it has opened isn't measured. */
const SETTLING = 1500

/** What the warehouse and supervisors do all day, at the size that big customers have. */
export default (): Promise<Figure[]> =>
  withClient(async (context, address) => {
    await signIn(context)
    // The scanner waits for answers nearly all the time, in a browser of its own: a trace sees all pages of one.
    const scanning = inBrowser(address, async other => {
      await signIn(other)
      return scanTerminals(other)
    })
    // Both calls differ only in the number of bookings, and their quotient shows how the cost
    // grows: ten times the bookings may take four times as long.
    const few = await drawBookings(context, 150)
    const many = await drawBookings(context, 1500)
    const [technicians, days] = await drawDashboard(context)
    const form = await chooseMerchant(context)
    const scans = await scanning
    return [
      { name: 'scans_100_lost_or_out_of_order', value: scans.lost, unit: 'scans', goal: 0 },
      { name: 'scans_100_longest_task', value: scans.longest, unit: 'ms', goal: 50 },
      { name: 'dashboard_60_technicians', value: technicians, unit: 'ms', goal: 100 },
      { name: 'dashboard_31_days', value: days, unit: 'ms', goal: 100 },
      { name: 'bookings_1500_over_150', value: many / few, unit: 'times', goal: 4 },
      { name: 'merchants_10000_choice_opens', value: form.opening, unit: 'ms', goal: 100 },
      { name: 'merchants_10000_choice_keystroke', value: form.keystroke, unit: 'ms', goal: 100 },
    ]
  })

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** A hand scanner is quicker than the server. */
async function scanTerminals(context: BrowserContext) {
  const page = await context.newPage()
  const serials = Array.from({ length: SCANS }, (_, index) => `KV${100_000 + index}`)
  const sent: string[] = []
  await page.route('**/qpl/inventario/scan-retirar', async route => {
    // Noted on arrival and before the pause, so `sent` holds the order in which the page sent its
    // requests.
    sent.push(route.request().postDataJSON().serie)
    // Answers take 400 ms while scans come about every 150 ms, so the next serials arrive before
    // the first is answered.
    await pause(400)
    await route.fulfill({ json: { success: true, tipo: 'retirada', message: 'Serie recibida en bodega' } })
  })
  await page.goto('/qpl/inventario')
  // Focus is set just this once. The keyboard types wherever the focus is, so the page has to keep
  // or restore it after each scan.
  await page.getByLabel('Serie recibida').click()
  // A single task counts here, also one that comes late on a crowded machine.
  await page.waitForTimeout(3 * SETTLING)
  const longest = await longestTask(page, async () => {
    for (const serial of serials) {
      // Started before the typing, so that scans begin 150 ms apart, or later if the typing itself
      // takes longer.
      const next = pause(150)
      await page.keyboard.type(serial)
      await page.keyboard.press('Enter')
      await next
    }
    while (sent.length < SCANS) await pause(200)
    await page.waitForTimeout(2000)
  })
  await page.close()
  // Compares place by place, so two neighbours that changed places count as 2.
  return { longest, lost: serials.filter((serial, place) => sent[place] !== serial).length }
}

/** From the press on "Aplicar" to the figures, the chart among them. */
async function drawDashboard(context: BrowserContext): Promise<[technicians: number, days: number]> {
  const page = await context.newPage()
  const replies = new Map<string, object>()
  await page.route('**/qpl/dashboard-financiero/metricas*', async route => {
    const asked = route.request().url()
    // The server is asked once for each address; later rounds get the same enlarged reply, so they
    // all draw the same figures.
    const known = replies.get(asked) ?? enlarged(await (await route.fetch()).json())
    replies.set(asked, known)
    await route.fulfill({ json: known })
  })
  await page.goto('/qpl/dashboard-financiero')
  // Taken once for both tabs, which relies on the button staying the same element when the tab
  // changes.
  const apply = (await page.getByRole('button', { name: 'Aplicar' }).elementHandle())!
  const draw = async (name: string) => {
    await page.getByRole('tab', { name }).click()
    await page.getByRole('figure').first().waitFor()
    await page.waitForTimeout(SETTLING)
    return usual(page, () => apply.evaluate(pressAndWait, '[role=tabpanel]'))
  }
  // The tabs are measured in turn, because the elements of an array are awaited from left to
  // right.
  const times: [number, number] = [await draw('Técnicos'), await draw('Facturación')]
  await page.close()
  return times
}

function enlarged(reply: { data: Record<string, object[]> }) {
  const { ranking, facturacion_diaria, facturacion_acumulada } = reply.data
  // A reply may lack some of the parts, so only those present are enlarged. The ranking gets ids 1
  // to 60.
  if (ranking) reply.data.ranking = repeated(ranking, 60, id => ({ id }))
  // The place is padded to two digits, so 7 becomes day 07; 31 places fill the month exactly.
  const dated = (place: number) => ({ fecha: `2026-12-${String(place).padStart(2, '0')}` })
  if (facturacion_diaria && facturacion_acumulada) {
    reply.data.facturacion_diaria = repeated(facturacion_diaria, 31, dated)
    reply.data.facturacion_acumulada = repeated(facturacion_acumulada, 31, dated)
  }
  return reply
}

/**
 * Places count from 1, and what `own` returns is spread last, so it replaces the field of the same
 * name in the copied row.
 */
const repeated = (rows: object[], count: number, own: (place: number) => object) =>
  Array.from({ length: count }, (_, index) => ({ ...rows[index % rows.length], ...own(index + 1) }))

/** A month of visits, asked for anew. */
async function drawBookings(context: BrowserContext, count: number): Promise<number> {
  const page = await context.newPage()
  let round = 0
  await page.route('**/qpl/calendario/eventos*', route => {
    const first = Date.parse(new URL(route.request().url()).searchParams.get('start')!)
    // Part of every title, so that a refresh brings new texts and the page has something to draw.
    round++
    const eventos = Array.from({ length: count }, (_, index) => {
      // Spreads the bookings over 35 days from the start that the page asked for: 150 give 4 or 5
      // a day, 1500 give 42 or 43. Index 40 falls on the sixth day at 08:00.
      const day = new Date(first + (index % 35) * 86_400_000).toISOString().slice(0, 10)
      const hour = String(8 + (index % 10)).padStart(2, '0')
      return {
        title: `Comercio ${index} de la vuelta ${round}`,
        start: `${day}T${hour}:00`,
        end: `${day}T${hour}:45`,
        extendedProps: { reserva_id: index + 1, hora_inicio: `${hour}:00`, hora_fin: `${hour}:45` },
      }
    })
    return route.fulfill({ json: { success: true, eventos } })
  })
  await page.goto('/qpl/calendario')
  await page
    .getByText(/Comercio \d+ de la vuelta/)
    .first()
    .waitFor()
  await page.waitForTimeout(SETTLING)
  const refresh = await page.getByRole('button', { name: 'Actualizar' }).elementHandle()
  const time = await usual(page, () => refresh!.evaluate(pressAndWait, 'section'))
  await page.close()
  return time
}

async function chooseMerchant(context: BrowserContext) {
  const page = await context.newPage()
  await page.route('**/qpl/series/create', async route => {
    // The answer is read as JSON, so the form has to be reached by the link on the list page and
    // not by loading its address.
    const response = await route.fetch()
    const visited = await response.json()
    visited.props.comercios = Array.from({ length: MERCHANTS }, (_, index) => ({
      codigo_comercio: `C${100_000 + index}`,
      nombre_fantasia: `Almacén ${index} de la esquina`,
    }))
    await route.fulfill({ response, json: visited })
  })
  await page.goto('/qpl/series')
  await page.getByRole('link', { name: 'Nueva Serie' }).click()
  const closed = page.getByRole('combobox', { name: 'Comercio' })
  await closed.waitFor()
  await page.waitForTimeout(2000)
  const choice = (await closed.elementHandle())!
  const openings: number[] = []
  for (let round = 0; round < 8; round++) {
    openings.push(await computingOf(page, () => choice.evaluate(pressAndPaint)))
    await page.getByRole('option').first().waitFor()
    // Closes the list so that the next press opens it again. After the last round it stays open,
    // as typeIn needs its field focused.
    if (round < 7) await page.keyboard.press('Escape')
    await page.waitForTimeout(300)
  }
  // Neighbouring words differ, also when round 9 starts over with '1', so each round changes the
  // text. They range from an 'e' that is in every name to 'C1009', which begins only a hundred of
  // the codes.
  const words = ['1', '12', '123', 'e', 'es', 'esq', 'C1', 'C10', 'C1009']
  const keystroke = await usual(page, round => typeIn(page, words[round % words.length]!))
  await page.close()
  // The third quickest of eight openings.
  return { opening: openings.sort((a, b) => a - b)[2]!, keystroke }
}

const typeIn = (page: Page, text: string) => page.evaluate(typeIntoFocused, text)

function typeIntoFocused(text: string): Promise<void> {
  // Writes to whatever has the focus and replaces its whole text, so one call stands for one
  // keystroke whatever was there before.
  const field = document.activeElement as HTMLInputElement
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, text)
  field.dispatchEvent(new Event('input', { bubbles: true }))
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

/** Until the place that was busy shows the answer, and a few frames at least: it isn't busy from the start. */
async function pressAndWait(button: Element, place: string): Promise<void> {
  ;(button as HTMLElement).click()
  // The page has these five frames to mark the place as busy; after them the wait lasts only as
  // long as the mark does.
  for (let frames = 0, isBusy = false; frames < 5 || isBusy; frames++) {
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    isBusy = document.querySelector(`${place}[aria-busy=true]`) !== null
  }
}
