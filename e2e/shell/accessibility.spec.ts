import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { AxeResults } from 'axe-core'
import { menuFiles } from '../../server/core/request/discover'
import type { MenuEntry } from '../../src/shell/navigation/defineMenu'
import { MODULE_IDS, ModuleGroups } from '../../src/shell/navigation/moduleGroups'
import { MODULE_STYLES } from '../../src/shell/navigation/moduleStyles'
import { expect, test } from '../support/test'

declare const axe: { run(options: object): Promise<AxeResults> }

/** Evaluated, not added to the page: its policy runs no scripts but our own. */
const AXE = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** For one test. What a module has beyond that stands in further ones, which run side by side. */
const PAGES = 6
const menus = (await menuFiles()).flatMap(menu => Object.values(menu.default as Record<string, MenuEntry>))

test.describe.configure({ mode: 'parallel' })

/** Ends when the page has all that it asked for, and has drawn it. */
function watchRequests(page: Page): () => Promise<void> {
  const underWay = new Set<unknown>()
  page.on('request', request => underWay.add(request))
  page.on('requestfinished', request => underWay.delete(request))
  page.on('requestfailed', request => underWay.delete(request))
  const drawn = () =>
    page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestIdleCallback(done))))
  return async () => {
    do await drawn()
    while (underWay.size > 0)
  }
}

/** What is wrong on the page, in both themes. */
async function faultsOf(page: Page): Promise<string[]> {
  const check = async (options: object) => {
    const { violations } = await page.evaluate(options => axe.run(options), options)
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 300)}`))
  }
  const switchTheme = () => page.evaluate(() => document.documentElement.classList.toggle('dark'))
  const light = await check({ resultTypes: ['violations'] })
  await switchTheme()
  // The other theme changes nothing but colours.
  const dark = await check({ resultTypes: ['violations'], runOnly: ['color-contrast'] })
  await switchTheme()
  return [...light, ...dark.map(fault => `dark: ${fault}`)]
}

for (const id of MODULE_IDS) {
  const tests = Math.ceil(menus.filter(({ group }) => group === id).length / PAGES)
  for (let place = 0; place < tests; place++) {
    const part = tests > 1 ? ` (${place + 1} of ${tests})` : ''
    test(`everybody can use the pages of ${ModuleGroups[id].name}${part}`, async ({ page, signIn }) => {
      // A busy machine needs several times as long.
      test.slow()
      await signIn('admin')
      const isReady = watchRequests(page)
      await page.goto('/dashboard')
      await page.evaluate(AXE)
      const modules = page.getByRole('navigation', { name: 'Módulos' })
      // Some count what waits there.
      const module = modules.getByRole('button', {
        name: new RegExp(`^${MODULE_STYLES[id].shortLabel}( \\d+)?$`),
      })
      await module.click()
      const menu = page.getByRole('navigation', { name: ModuleGroups[id].name, exact: true })
      const entries = menu.locator('a:not([target])')
      await entries.first().waitFor()
      const addresses = await entries.evaluateAll(links =>
        links.map(link => (link as HTMLAnchorElement).pathname),
      )
      const own = [...new Set(addresses)].filter((_, index) => index % tests === place)
      for (const address of own) {
        // Some entries lead to pages of another module.
        if (!(await menu.isVisible())) await module.click()
        // The window stays, and with it what checks it: a new one for each page would take most of the time.
        const answer = page.waitForResponse(response => new URL(response.url()).pathname === address)
        await entries
          .and(page.locator(`[href$="${address}"]`))
          .first()
          .click()
        await answer
        await isReady()
        expect.soft(await faultsOf(page), address).toEqual([])
      }
    })
  }
}
