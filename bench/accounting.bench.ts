/*
 * Measures three accounting pages in a real browser, with the server's own answers enlarged on
 * their way to the page. A measurement opens its own page, has answerWith rewrite the props of one
 * address, and only then clicks the link that asks for it. The route has to be in place before
 * that click, and the answer has to be JSON with a `props` field. Functions handed to `evaluate`
 * run inside the page, so they can use only their arguments and the browser's globals.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { pressAndPaint, typeAndPaint, usual } from './acts'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'

const ACCOUNTS = 2000
const LINES = 300
const MOVEMENTS = 500

/** Statements, entries and movements at the size that large companies have. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const balance = await openBalance(context)
    return [
      { name: 'balance_2000_accounts_over_bare_table', value: balance, unit: 'times', goal: 2 },
      { name: 'entry_300_lines_keystroke', value: await typeAmount(context), unit: 'ms', goal: 50 },
      { name: 'movements_500_tick', value: await tickMovement(context), unit: 'ms', goal: 50 },
    ]
  })

type Props = Record<string, unknown>

/** Changes what the next visits to an address answer. */
async function answerWith(page: Page, address: string | RegExp, change: (props: Props) => Props) {
  // Only the path is compared, so a query string makes no difference. The route stays for the life
  // of the page, and `change` runs anew for every matching request.
  await page.route(
    ({ pathname }) => (typeof address === 'string' ? pathname === address : address.test(pathname)),
    async route => {
      const response = await route.fetch()
      const answer = await response.json()
      // Passing `response` along keeps the server's status and headers; apart from `props`, the
      // fields of the answer stay as they were.
      await route.fulfill({ response, json: { ...answer, props: change(answer.props) } })
    },
  )
}

/**
 * Goes round the rows until `count` is reached and gives the copies ids of their own. Three rows
 * and a count of 5 give rows 0, 1, 2, 0, 1 with ids 10000 to 10004. With no rows at all the
 * results hold nothing but an id.
 */
const many = <Row>(rows: Row[], count: number) =>
  Array.from({ length: count }, (_, index) => ({ ...rows[index % rows.length]!, id: 10_000 + index }))

/** What two thousand accounts add to a visit with a handful, against a table that has only their texts. */
async function openBalance(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.goto('/contabilidad/reportes')
  // Shared by the route and by openRows: it is read at the time of the visit, so it must be set
  // before visit() is called.
  let count = 5
  await answerWith(page, '/contabilidad/reportes/balance-general', props => {
    // openRows waits for at least `count` table rows, so an account that the page left out of its
    // table could keep it waiting.
    const known = (props.cuentas as { tipo: string; saldo: number }[]).filter(
      ({ tipo, saldo }) => ['activo', 'pasivo', 'patrimonio'].includes(tipo) && saldo !== 0,
    )
    return { ...props, cuentas: many(known, count) }
  })
  const visit = async () => {
    const link = page.getByRole('link', { name: /^Balance General/ })
    await link.waitFor()
    await page.waitForTimeout(500)
    // Looked up beforehand, so that the search for the link isn't part of the measured time.
    const button = (await link.elementHandle())!
    const time = await computingOf(page, () => button.evaluate(openRows, count))
    const rows = await page
      .locator('main tbody tr')
      .evaluateAll(rows => rows.map(row => [...row.children].map(cell => cell.textContent ?? '')))
    await page.goBack()
    return { time, rows }
  }
  const own: number[] = []
  const bare: number[] = []
  // An unmeasured visit first, so that what the page does only once doesn't fall into the first
  // round.
  await visit()
  for (let round = 0; round < 5; round++) {
    count = 5
    const few = await visit()
    count = ACCOUNTS
    const all = await visit()
    // The visit with 5 accounts stands for the fixed cost of opening the page. If all take 90 ms,
    // few 30 ms and the bare table 30 ms, the result is (90 - 30) / 30 = 2.
    own.push(all.time - few.time)
    bare.push(await computingOf(page, () => page.evaluate(drawBare, all.rows)))
  }
  await page.close()
  return Math.min(...own) / Math.min(...bare)
}

function openRows(link: Element, count: number): Promise<void> {
  ;(link as HTMLElement).click()
  return new Promise(resolve => {
    // The click only starts the visit: its answer can't arrive before this task ends, so the
    // observer is there in time.
    new MutationObserver((_changes, observer) => {
      if (document.querySelectorAll('main tbody tr').length < count) return
      observer.disconnect()
      // The timeout set inside the frame callback runs after that frame's layout and painting,
      // which therefore count too.
      requestAnimationFrame(() => setTimeout(resolve))
    }).observe(document.body, { childList: true, subtree: true })
  })
}

/** Element by element, as any client has to. */
function drawBare(rows: string[][]): Promise<void> {
  const table = document.createElement('table')
  for (const cells of rows) {
    const row = table.insertRow()
    for (const text of cells) row.insertCell().textContent = text
  }
  document.querySelector('main')!.prepend(table)
  return new Promise(resolve =>
    requestAnimationFrame(() =>
      setTimeout(() => {
        // insertRow creates a tbody, so a table left in `main` would match the selector by which
        // openRows counts its rows.
        table.remove()
        resolve()
      }),
    ),
  )
}

async function typeAmount(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.goto('/contabilidad/asientos?estado=borrador')
  await page.getByRole('table', { name: 'Asientos' }).getByRole('row').nth(1).click()
  await answerWith(page, /\/contabilidad\/asientos\/\d+\/edit$/, props => {
    const asiento = props.asiento as { lineas: object[] }
    const lineas = Array.from({ length: LINES }, (_, index) => asiento.lineas[index % asiento.lineas.length])
    return { ...props, asiento: { ...asiento, lineas } }
  })
  await page.getByRole('link', { name: 'Editar' }).click()
  const field = page.getByLabel('Debe, línea 150', { exact: true })
  await field.waitFor()
  await page.waitForTimeout(2000)
  const amount = (await field.elementHandle())!
  // The text differs from round to round, 1000 up to 1014, so that there is a change to draw each
  // time.
  const time = await usual(page, round => amount.evaluate(typeAndPaint, String(1000 + round)))
  await page.close()
  return time
}

async function tickMovement(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.goto('/contabilidad/transferencias')
  await answerWith(page, '/contabilidad/bancos/conciliacion', props => {
    const list = props.movimientos as { data: { estado_conciliacion: string }[] }
    const open = list.data.filter(({ estado_conciliacion }) => estado_conciliacion === 'pendiente')
    return { ...props, movimientos: { ...list, data: many(open, MOVEMENTS) } }
  })
  await page.getByRole('link', { name: /^Conciliación/ }).click()
  const box = page.getByRole('table', { name: 'Movimientos' }).locator('tbody').getByRole('checkbox').nth(250)
  await box.waitFor()
  await page.waitForTimeout(2000)
  const tick = (await box.elementHandle())!
  // The same box is pressed in all rounds, so it goes back and forth between ticked and unticked.
  const time = await usual(page, () => tick.evaluate(pressAndPaint))
  await page.close()
  return time
}
