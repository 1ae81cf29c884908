/*
 * Measures deliveries of 200 lines and lists of up to 10,000 products in the browser, and the
 * saving of a 500-line delivery on the server. Saving is timed first, directly against the records
 * in this process, and clears its stock rows away before a browser opens. The screens get their
 * size from comingTo, which rewrites the props of an in-app visit, so the stored data stays as it
 * is. Opening is given as the quotient of 5000 records to 50, which tells how the cost grows
 * rather than how quick the machine is.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext, Page } from '@playwright/test'
import { asTenant } from '../server/core/context'
import { createServer } from '../server/core/server'
import { transaction } from '../server/core/transaction'
import { movements, stock } from '../server/finance/records'
import { book } from '../server/finance/stock/book'
import { pressAndPaint, typeAndPaint, usual } from './acts'
import { computingOf, inBrowser, signIn } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

type Props = Record<string, unknown>

/** Deliveries of two hundred lines and lists of thousands of products, as a big warehouse has them. */
export default async (): Promise<Figure[]> => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  const server = await createServer({ port: 0, dataDir })
  try {
    const saving = asTenant(2, saveDelivery)
    return await inBrowser(server.url, async context => {
      await signIn(context)
      const [few, many] = [await delivery(context, 50), await delivery(context, 5000)]
      const [short, long] = [await stockList(context, 50), await stockList(context, 5000)]
      const key = await searchProduct(context)
      return [
        { name: 'delivery_200_lines_5000_products_scan', value: many.scan, unit: 'ms', goal: 16 },
        {
          name: 'delivery_200_lines_5000_products_open',
          value: many.open / few.open,
          unit: 'times',
          goal: 2,
        },
        { name: 'delivery_200_lines_5000_products_choice', value: many.choice, unit: 'ms', goal: 100 },
        { name: 'delivery_10000_products_keystroke', value: key, unit: 'ms', goal: 16 },
        { name: 'delivery_500_lines_saved', value: saving, unit: 'times', goal: 3 },
        { name: 'stock_5000_first_screenful', value: long.open / short.open, unit: 'times', goal: 1.5 },
        { name: 'stock_5000_longest_task_afterwards', value: long.afterwards, unit: 'ms', goal: 50 },
      ]
    })
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

/** Beside the mere writing of as many records. */
function saveDelivery(): number {
  const items = Array.from({ length: 500 }, (_, index) => ({
    producto_id: 50_000 + index,
    cantidad: 3,
    costo_unitario: 1000,
  }))
  const entry = { tipo: 'entrada', fecha: '2026-05-04', almacen_destino_id: 1, items }
  // This booking isn't timed. It leaves stock rows for the 500 products, which the query below
  // collects for the bulk run.
  book(entry)
  const best = (work: () => void) => {
    const times = Array.from({ length: 15 }, () => {
      const before = process.cpuUsage()
      transaction(work)
      // How a short time is parted into both is a guess of the system.
      const { user, system } = process.cpuUsage(before)
      return user + system
    })
    return Math.min(...times)
  }
  const rows = stock.where(({ producto_id }) => producto_id >= 50_000)
  // The yardstick is one update for each collected stock row and one new movement, in a single
  // transaction. A result of 3 means that booking costs three times as much.
  const bulk = best(() => {
    for (const { id, cantidad } of rows) stock.update(id, { cantidad: cantidad + 1 })
    movements.create({ ...entry, numero: 'MOV-0', estado: 'borrador' })
  })
  const booked = best(() => void book(entry))
  // The made-up products go out of the stock again, so that they aren't there for the screens
  // opened later.
  for (const { id } of rows) stock.remove(id)
  return booked / bulk
}

/** The real screen, reached from another one of its module, with as many records as `change` makes. */
async function comingTo(context: BrowserContext, address: string, change: (props: Props) => Props) {
  const page = await context.newPage()
  await page.route(
    url => (url.pathname + url.search).startsWith(address),
    async route => {
      // Only visits made by Inertia get JSON. A full page load is HTML, which json() couldn't
      // parse, so it passes untouched.
      if (!route.request().headers()['x-inertia']) return route.continue()
      const response = await route.fetch()
      const answer = await response.json()
      await route.fulfill({ response, json: { ...answer, props: change(answer.props) } })
    },
  )
  // Starting elsewhere makes the target an Inertia visit through a link; going there directly
  // would bypass the change.
  await page.goto('/inventario')
  await page.getByText('Últimos Movimientos').waitFor()
  await page.waitForTimeout(1500)
  return page
}

const goods = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: 1000 + index,
    codigo: `P-${index}`,
    codigo_barras: `780${10_000_000 + index}`,
    nombre: `Repuesto número ${index}`,
    precio_unitario: 1990,
    precio_compra: 1000,
  }))

/** A delivery that is put right: its two hundred lines stand there from the start. */
async function openDelivery(context: BrowserContext, products: number) {
  // Lines take products in turn. With 50 products, the 1st, 51st, 101st and 151st line share id
  // 1000; with 5000 every line has its own.
  const page = await comingTo(context, '/inventario/movimientos/create', props => ({
    ...props,
    productos: goods(products),
    movimiento: {
      id: 1,
      numero: 'MOV-00001',
      tipo: 'entrada',
      fecha: '2026-05-04',
      almacen_destino_id: 1,
      items: Array.from({ length: 200 }, (_, index) => ({
        producto_id: 1000 + (index % products),
        cantidad: 1,
        costo_unitario: 1000,
      })),
    },
  }))
  const link = (await page.getByRole('link', { name: 'Nueva Entrada' }).elementHandle())!
  // The last of the 200 lines is the sign, so a page that has drawn only the first ones doesn't
  // count as open.
  const open = await computingOf(page, () => link.evaluate(openAndPaint, '[data-line="200"]'))
  await page.waitForTimeout(1500)
  return { page, open }
}

async function delivery(context: BrowserContext, products: number) {
  const opened: number[] = []
  let page: Page | undefined
  for (let round = 0; round < 3; round++) {
    // Closes the page of the round before, so that the last one is left for the scans and choices.
    await page?.close()
    const next = await openDelivery(context, products)
    page = next.page
    opened.push(next.open)
  }
  const field = (await page!.getByLabel('Código', { exact: true }).elementHandle())!
  // Steps of 7 modulo 50 give P-0, P-7 and on to P-49, then P-6: fifty different codes, all among
  // the delivery's lines at either size.
  const scan = await usual(page!, round => field.evaluate(scanAndPaint, `P-${(round * 7) % 50}`))
  const products200 = await page!.locator('[data-line] [role=combobox]').elementHandles()
  const choice = await usual(page!, async round => {
    await products200[round]!.evaluate(pressAndPaint)
    await page!.keyboard.press('Escape')
  })
  await page!.close()
  return { open: Math.min(...opened), scan, choice }
}

/** Until the new page is painted. Asking for it from outside would be work of the page too. */
function openAndPaint(link: Element, sign: string): Promise<void> {
  return new Promise(resolve => {
    // It watches before the click below, so a page that comes at once isn't missed.
    const watcher = new MutationObserver(() => {
      if (!document.querySelector(sign)) return
      watcher.disconnect()
      // A frame callback runs before the paint, and the timeout set in it comes after.
      requestAnimationFrame(() => setTimeout(resolve))
    })
    watcher.observe(document.body, { childList: true, subtree: true })
    ;(link as HTMLElement).click()
  })
}

/**
 * Acts like a barcode scanner: the whole code stands in the field at once and Enter follows. No
 * input event is sent, so the page must read the field when the key comes.
 */
function scanAndPaint(field: Element, code: string): Promise<void> {
  ;(field as HTMLInputElement).value = code
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }))
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

async function searchProduct(context: BrowserContext): Promise<number> {
  const { page } = await openDelivery(context, 10_000)
  await page.locator('[data-line] [role=combobox]').first().click()
  const field = (await page.getByPlaceholder('Buscar...').last().elementHandle())!
  await page.waitForTimeout(1000)
  // Broad and narrow searches by turns: Repuesto is in every name, número 8 in 1111 of the 10,000,
  // xyz in none.
  const words = ['r', 're', 'rep', '99', '999', 'xyz', 'p-4', 'p-47', 'número 8']
  const key = await usual(page, round => field.evaluate(typeAndPaint, words[round % words.length]!))
  await page.close()
  return key
}

/** From the press to the first rows, and what the page still has to do then: the device's copy is part of it. */
async function stockList(context: BrowserContext, rows: number) {
  const opened: number[] = []
  const tasks: number[] = []
  for (let round = 0; round < 3; round++) {
    const page = await comingTo(context, '/inventario/stock', props => {
      const known = props.stocks as object[]
      const stocks = Array.from({ length: rows }, (_, index) => ({
        ...known[index % known.length],
        id: 1000 + index,
        producto_id: 1000 + index,
      }))
      return { ...props, stocks }
    })
    const link = (await page.getByRole('link', { name: /^Stock Qué hay/ }).elementHandle())!
    opened.push(await computingOf(page, () => link.evaluate(openAndPaint, 'table[aria-label=Stock]')))
    // Begins once the table is painted, so opening itself is left out, and watches for three
    // seconds.
    tasks.push(await longestTask(page, () => page.waitForTimeout(3000)))
    await page.close()
  }
  return { open: Math.min(...opened), afterwards: Math.min(...tasks) }
}
