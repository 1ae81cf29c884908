import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext, Page } from '@playwright/test'
import { build } from 'vite'
import { signIn, withClient } from './browser'
import { links, steps } from './flows/largeFlow'
import type { Figure } from './run'
import { longestTask, workBetween } from './tasks'

/** Tidying of memory falls into a round now and then; what the client does is there every time. */
const ROUNDS = 3
const FLOW = '/whatsapp/flujos/1'

/** The editor of bots, with a flow of 300 steps and 450 links. */
export default async (): Promise<Figure[]> => {
  const folder = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  try {
    await build({
      configFile: false,
      logLevel: 'error',
      base: '/kit/',
      build: { outDir: folder, emptyOutDir: true, rolldownOptions: { input: 'bench/flows/bareKit.html' } },
    })
    return await withClient(context => measure(context, folder))
  } finally {
    rmSync(folder, { recursive: true, force: true })
  }
}

async function measure(context: BrowserContext, kit: string): Promise<Figure[]> {
  await signIn(context)
  const weight = await scriptOfEditor(context)
  const rounds: { own: number; bare: number; key: number; menu: number }[] = []
  for (let round = 0; round < ROUNDS; round++)
    rounds.push({ bare: await drawBareKit(context, kit), ...(await openLargeFlow(context)) })
  const least = (part: 'own' | 'bare' | 'key' | 'menu') => Math.min(...rounds.map(figures => figures[part]))
  return [
    { name: 'flow_300_to_bare_kit', value: least('own') / least('bare'), unit: 'x', goal: 1.5 },
    { name: 'flow_300_longest_task_of_a_key', value: least('key'), unit: 'ms', goal: 16 },
    { name: 'flow_300_menu_of_50_cases_opens', value: least('menu'), unit: 'ms', goal: 100 },
    { name: 'flow_editor_script', value: weight.editor, unit: 'kB', goal: 150 },
    { name: 'flow_list_graph_kits', value: weight.kitsInList, unit: 'files', goal: 0 },
  ]
}

/** Marks the press, and the moment at which so many of these are on the page. */
const markWhenDrawn = (page: Page, selector: string, count: number) =>
  page.evaluate(
    ([selector, count]) => {
      performance.clearMarks()
      addEventListener('pointerdown', () => performance.mark('pressed'), { once: true, capture: true })
      const observer = new MutationObserver(() => {
        if (document.querySelectorAll(selector).length < count) return
        observer.disconnect()
        requestAnimationFrame(() => setTimeout(() => performance.mark('drawn')))
      })
      observer.observe(document.body, { childList: true, subtree: true })
    },
    [selector, count] as const,
  )

/** What the page computes from a press there until all of it is drawn. */
async function workOf(page: Page, button: string, selector: string, count: number): Promise<number> {
  const { x, y, width, height } = (await page.locator(button).first().boundingBox())!
  await markWhenDrawn(page, selector, count)
  return workBetween(page, ['pressed', 'drawn'], async () => {
    await page.mouse.click(x + width / 2, y + height / 2)
    await page.waitForFunction(() => performance.getEntriesByName('drawn').length, null, { polling: 500 })
  })
}

async function drawBareKit(context: BrowserContext, folder: string): Promise<number> {
  const page = await context.newPage()
  await page.route('**/kit/**', route =>
    route.fulfill({ path: join(folder, new URL(route.request().url()).pathname.slice('/kit/'.length)) }),
  )
  await page.goto('/kit/bench/flows/bareKit.html')
  const work = await workOf(page, 'button', '.react-flow__edge', links.length)
  await page.close()
  return work
}

async function openLargeFlow(context: BrowserContext) {
  const page = await context.newPage()
  // Both have their script by now: a small flow brings it.
  await page.goto('/whatsapp/flujos/4')
  await page.locator('.react-flow__edge').first().waitFor()
  await page.route(
    url => url.pathname === FLOW,
    async route => {
      const response = await route.fetch()
      const answer = await response.json()
      await route.fulfill({ response, json: { ...answer, props: { ...answer.props, nodos: steps } } })
    },
  )
  await page
    .getByRole('link', { name: /^Flujos/ })
    .first()
    .click()
  await page.getByRole('table').waitFor()
  await page.waitForTimeout(1000)
  const row = 'tr:has-text("Soporte de equipos") td'
  const own = await workOf(page, row, '.react-flow__edge', links.length)

  await page.locator('.react-flow__node', { hasText: 'Menú' }).click()
  await page.getByRole('button', { name: 'Editar', exact: true }).waitFor()
  const menu = await workOf(page, 'aside button:has-text("Editar")', 'button[title="Eliminar case"]', 50)

  await page.getByRole('button', { name: 'Cancelar' }).click()
  await page.locator('.react-flow__node', { hasText: 'Paso 30' }).click()
  await page.getByRole('button', { name: 'Editar', exact: true }).click()
  await page.getByLabel('Texto del mensaje').click()
  await page.waitForTimeout(1000)
  const key = await longestTask(page, () => page.keyboard.type('Hola, buenas', { delay: 80 }))
  await page.close()
  return { own, menu, key }
}

type File = { name: string; encodedBodySize: number }

async function scriptOfEditor(context: BrowserContext) {
  const page = await context.newPage()
  const scripts = (): Promise<File[]> =>
    page.evaluate(() =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => /\.js$/.test(name))
        .map(({ name, encodedBodySize }) => ({ name, encodedBodySize })),
    )
  await page.goto('/whatsapp/flujos')
  await page.getByRole('table').waitFor()
  await page.waitForLoadState('networkidle')
  const before = await scripts()
  const texts = await Promise.all(before.map(async ({ name }) => (await context.request.get(name)).text()))
  await page.getByText('Encuesta de satisfacción').click()
  await page.locator('.react-flow__edge').first().waitFor()
  await page.waitForLoadState('networkidle')
  const known = new Set(before.map(({ name }) => name))
  const added = (await scripts()).filter(({ name }) => !known.has(name))
  await page.close()
  return {
    editor: added.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0) / 1000,
    kitsInList: texts.filter(text => text.includes('react-flow__')).length,
  }
}
