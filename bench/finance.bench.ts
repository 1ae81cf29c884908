/*
 * Compares finance screens at a small and a large size: typing a price in an invoice of 5 and of
 * 200 lines, and opening 50 and 2000 budgets. It also times the list of 5000 customers in a new
 * invoice. Each measurement loads an ordinary page first, sets a route that enlarges the next
 * screen's props, and goes there by a link. Routes are taken off before the page closes.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { pressAndPaint, typeAndPaint, usual } from './acts'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

/** Invoices, budgets and their customers, as a company has them that lives by them. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const few = await typePrice(context, 5)
    const many = await typePrice(context, 200)
    const fifty = await openBudgets(context, 50)
    const thousands = await openBudgets(context, 2000)
    // The ratios ask whether the cost grows with the size: 200 lines are forty times as many as 5,
    // yet a key may take at most twice as long.
    return [
      { name: 'invoice_200_lines_key_over_5', value: many.key / few.key, unit: 'times', goal: 2 },
      { name: 'invoice_200_lines_key_longest_task', value: many.longest, unit: 'ms', goal: 50 },
      { name: 'budgets_2000_first_paint_over_50', value: thousands / fifty, unit: 'times', goal: 2 },
      { name: 'invoice_customers_5000_open', value: await openCustomers(context), unit: 'ms', goal: 100 },
    ]
  })

type Props = Record<string, unknown>

/** Changes what the next visit to an address answers. */
async function answerWith(page: Page, address: string, change: (props: Props) => Props): Promise<void> {
  // Holds for all later visits to this exact path until the routes are removed, which the repeated
  // opening of the budgets relies on. It reads JSON, so it has to be set for an address that a
  // link leads to, not for a full page load.
  await page.route(
    url => url.pathname === address,
    async route => {
      const response = await route.fetch()
      const answer = await response.json()
      await route.fulfill({ response, json: { ...answer, props: change(answer.props) } })
    },
  )
}

/** An invoice of the demo that nobody has approved yet. */
const INVOICE = '/finanzas/facturaciones/203'

async function typePrice(context: BrowserContext, lines: number): Promise<{ key: number; longest: number }> {
  const page = await context.newPage()
  await page.goto(INVOICE)
  await answerWith(page, `${INVOICE}/edit`, props => {
    const facturacion = props.facturacion as { items: object[] }
    const items = Array.from({ length: lines }, () => facturacion.items[0])
    return { ...props, facturacion: { ...facturacion, items } }
  })
  await page.getByRole('link', { name: 'Editar' }).click()
  // The last line being there means that the whole invoice has been drawn.
  await page.getByRole('listitem', { name: `Línea ${lines}`, exact: true }).waitFor()
  await page.waitForTimeout(1000)
  const line = page.getByRole('listitem', { name: 'Línea 3', exact: true })
  const price = (await line.getByRole('textbox', { name: 'Precio' }).elementHandle())!
  const type = (round: number) => price.evaluate(typeAndPaint, String(1000 + round))
  const key = await usual(page, type)
  const longest = await longestTask(page, async () => {
    // Rounds 100 to 104 type 1100 to 1104, prices apart from those of the first rounds above, so
    // the field does change.
    for (let round = 0; round < 5; round++) await type(100 + round)
  })
  // A reply still being changed would otherwise fail when its page closes.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.close()
  return { key, longest }
}

/** From the press to the first budgets on the screen. */
async function openBudgets(context: BrowserContext, count: number): Promise<number> {
  const page = await context.newPage()
  await page.goto('/crm/monedas')
  await answerWith(page, '/finanzas/presupuestos', props => {
    const known = props.presupuestos as object[]
    // The known budgets are repeated in order, and new ids from 10,000 up keep the copies
    // distinct.
    const presupuestos = Array.from({ length: count }, (_, index) => ({
      ...known[index % known.length],
      id: 10_000 + index,
    }))
    return { ...props, presupuestos }
  })
  const times: number[] = []
  for (let round = 0; round < 5; round++) {
    const link = page.getByRole('link', { name: /^Presupuestos/ })
    await link.waitFor()
    await page.waitForTimeout(1000)
    const entry = (await link.elementHandle())!
    times.push(await computingOf(page, () => entry.evaluate(openTable, 'Presupuestos')))
    // Back to the currencies, so that the next round opens the budgets from the same place. The
    // link is looked up again then, as the page may have drawn it anew.
    await page.getByRole('link', { name: /^Monedas/ }).click()
    await page.waitForURL('**/crm/monedas')
  }
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.close()
  return Math.min(...times)
}

/**
 * Runs in the page, so it can use nothing from this module but its arguments.
 */
function openTable(link: Element, name: string): Promise<void> {
  ;(link as HTMLElement).click()
  return new Promise(resolve => {
    new MutationObserver((_changes, observer) => {
      // Ten rows count as the first paint, whether or not the rest are drawn by then. Fewer than
      // ten would never resolve it.
      if (document.querySelectorAll(`table[aria-label="${name}"] tbody tr`).length < 10) return
      observer.disconnect()
      // The frame callback runs before the paint and the timeout after it, so the time includes
      // putting the rows on the screen.
      requestAnimationFrame(() => setTimeout(resolve))
    }).observe(document.body, { childList: true, subtree: true })
  })
}

async function openCustomers(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.goto('/finanzas/facturaciones')
  await answerWith(page, '/finanzas/facturaciones/create', props => {
    const known = props.empresasCrm as object[]
    const empresasCrm = Array.from({ length: 5000 }, (_, index) => ({
      ...known[index % known.length],
      id: 10_000 + index,
      nombre_empresa: `Cliente ${index}`,
    }))
    return { ...props, empresasCrm }
  })
  await page.getByRole('link', { name: 'Nueva Factura' }).click()
  const choice = page.getByRole('combobox', { name: 'Empresa' })
  // A first opening outside the measurement; what is loaded or prepared once doesn't burden the
  // rounds below.
  await choice.click()
  await page.getByRole('listbox').getByRole('option').first().waitFor()
  await page.keyboard.press('Escape')
  await page.waitForTimeout(1000)
  const times: number[] = []
  for (let round = 0; round < 5; round++) {
    const button = (await choice.elementHandle())!
    times.push(await computingOf(page, () => button.evaluate(pressAndPaint)))
    // Proves that the press opened the list, and makes sure that Escape has something to close
    // before the next round.
    await page.getByRole('listbox').getByRole('option').first().waitFor()
    await page.keyboard.press('Escape')
    await page.waitForTimeout(300)
  }
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.close()
  return Math.min(...times)
}
