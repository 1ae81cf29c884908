import { mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext, Page } from '@playwright/test'
import { build } from 'vite'
import { signIn, withClient } from './browser'
import { links, steps } from './flows/largeFlow'
import type { Figure } from './run'
import { longestTask, workBetween } from './tasks'

/** Tidying of memory falls into a round now and then; what the client does is there every time. */
const ROUNDS = 5
const FLOW = '/whatsapp/flujos/1'
const BUILT = process.env.BUILD_DIR ?? 'dist'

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
  const script = scriptOfEditor()
  const rounds: { own: number; bare: number; key: number; menu: number }[] = []
  for (let round = 0; round < ROUNDS; round++)
    rounds.push({ bare: await drawBareKit(context, kit), ...(await openLargeFlow(context)) })
  const least = (part: 'own' | 'bare' | 'key' | 'menu') => Math.min(...rounds.map(figures => figures[part]))
  return [
    { name: 'flow_300_to_bare_kit', value: least('own') / least('bare'), unit: 'x', goal: 1.5 },
    { name: 'flow_300_longest_task_of_a_key', value: least('key'), unit: 'ms', goal: 16 },
    { name: 'flow_300_menu_of_50_cases_opens', value: least('menu'), unit: 'ms', goal: 100 },
    { name: 'flow_editor_script', value: script.added, unit: 'kB', goal: 150 },
    { name: 'flow_list_graph_kits', value: script.kitsInList, unit: 'files', goal: 0 },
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
  await page.getByRole('button', { name: 'Draw' }).click()
  await page.waitForTimeout(1000)
  const work = await workOf(page, 'button', '.react-flow__edge', links.length)
  await page.close()
  return work
}

async function openFlow(page: Page, name: string, links: number): Promise<number> {
  await page.locator('a[href$="/whatsapp/flujos"]').first().click()
  await page.getByRole('table').waitFor()
  await page.waitForTimeout(1000)
  return workOf(page, `tr:has-text("${name}") td`, '.react-flow__edge', links)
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
  // A visit costs something with any flow: only what the large one adds is its drawing.
  const small = await openFlow(page, 'Agendar visita', 1)
  const own = (await openFlow(page, 'Soporte de equipos', links.length)) - small

  await page.locator('.react-flow__node', { hasText: 'Menú' }).click()
  await page.getByRole('button', { name: 'Editar', exact: true }).waitFor()
  // Its first ten cases stand at once and fill the screen; the others follow in small steps.
  const menu = await workOf(page, 'aside button:has-text("Editar")', 'button[title="Eliminar case"]', 10)

  await page.getByRole('button', { name: 'Cancelar' }).click()
  await page.locator('.react-flow__node', { hasText: 'Paso 30' }).click()
  await page.getByRole('button', { name: 'Editar', exact: true }).click()
  await page.getByLabel('Texto del mensaje').click()
  await page.waitForTimeout(1000)
  const key = await longestTask(page, () => page.keyboard.type('Hola, buenas', { delay: 80 }))
  // What was typed would stand in the next round's page.
  await page.getByRole('button', { name: 'Cancelar' }).click()
  await page.close()
  return { own, menu, key }
}

type Chunk = { file: string; imports?: string[] }

/** What a screen needs before it stands, by the list of what was built. */
function scriptsOf(chunks: Record<string, Chunk>, source: string, found = new Set<string>()): Set<string> {
  const { file, imports = [] } = chunks[source]!
  if (found.has(file)) return found
  found.add(file)
  for (const name of imports) scriptsOf(chunks, name, found)
  return found
}

function scriptOfEditor() {
  const chunks: Record<string, Chunk> = JSON.parse(readFileSync(join(BUILT, 'manifest.json'), 'utf8'))
  const list = scriptsOf(chunks, 'src/messaging/flowBuilder/FlowList.screen.tsx')
  const editor = scriptsOf(chunks, 'src/messaging/flowBuilder/FlowEditor.screen.tsx')
  const frame = scriptsOf(chunks, 'src/shell/StaffFrame.tsx')
  const added = [...editor].filter(file => !list.has(file) && !frame.has(file))
  const hasKit = (file: string) => readFileSync(join(BUILT, file), 'utf8').includes('react-flow__')
  return {
    added: added.reduce((sum, file) => sum + statSync(join(BUILT, `${file}.br`)).size, 0) / 1000,
    kitsInList: [...list].filter(hasKit).length,
  }
}
