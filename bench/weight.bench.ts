import { brotliCompressSync } from 'node:zlib'
import type { BrowserContext } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'

/** As many as the server of the whole platform names. */
const NAMED_ROUTES = 1500

/** How much script travels, compressed, before a page shows its content. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    const signInPage = await scriptBefore(context, '/login', 'form')
    await signIn(context)
    const staffScreen = await scriptBefore(context, '/cargos', 'table')
    const portal = await scriptBefore(context, '/rrhh/portal', 'main li')
    const growth = NAMED_ROUTES / staffScreen.routes
    return [
      { name: 'script_before_sign_in', value: grown(signInPage, growth), unit: 'kB', goal: 150 },
      { name: 'script_before_staff_screen', value: grown(staffScreen, growth), unit: 'kB', goal: 170 },
      { name: 'script_before_portal', value: grown(portal, growth), unit: 'kB', goal: 170 },
    ]
  })

/** The table of named routes is part of the whole. */
type Weight = { whole: number; table: number; routes: number }

const grown = ({ whole, table }: Weight, growth: number) => (whole + table * (growth - 1)) / 1000

async function scriptBefore(context: BrowserContext, address: string, content: string): Promise<Weight> {
  const page = await context.newPage()
  await page.goto(address)
  await page.locator(content).first().waitFor()
  const { whole, table } = await page.evaluate(() => {
    const { Ziggy } = globalThis as unknown as Page
    const [drawing] = performance.getEntriesByName('drawing')
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // What the page asks for afterwards keeps nobody waiting.
    const before = files.filter(({ name, startTime }) => /\.js$/.test(name) && startTime < drawing!.startTime)
    return {
      whole: before.reduce((total, { encodedBodySize }) => total + encodedBodySize, 0),
      table: JSON.stringify(Ziggy.routes),
    }
  })
  await page.close()
  return { whole, table: brotliCompressSync(table).byteLength, routes: Object.keys(JSON.parse(table)).length }
}

type Page = { Ziggy: { routes: object } }
