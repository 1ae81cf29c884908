import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { AxeResults } from 'axe-core'
import { MODULE_IDS, ModuleGroups } from '../../src/shell/navigation/moduleGroups'
import { MODULE_STYLES } from '../../src/shell/navigation/moduleStyles'
import { expect, test } from '../support/test'

declare const axe: { run(options: object): Promise<AxeResults> }

/** Evaluated, not added to the page: its policy runs no scripts but our own. */
const AXE = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** What is wrong on a page, in both themes. */
async function faultsOf(page: Page, address: string): Promise<string[]> {
  await page.goto(address)
  await page.waitForLoadState('networkidle')
  await page.evaluate(AXE)
  const check = async (options: object) => {
    const { violations } = await page.evaluate(options => axe.run(options), options)
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 300)}`))
  }
  const light = await check({})
  await page.evaluate(() => document.documentElement.classList.toggle('dark'))
  // The other theme changes nothing but colours.
  const dark = await check({ runOnly: ['color-contrast'] })
  return [...light, ...dark.map(fault => `dark: ${fault}`)]
}

async function expectNoFaults(page: Page, addresses: string[]): Promise<void> {
  for (const address of addresses) expect.soft(await faultsOf(page, address), address).toEqual([])
}

for (const id of MODULE_IDS) {
  test(`everybody can use the pages of ${ModuleGroups[id].name}`, async ({ page, signIn }) => {
    test.slow()
    await signIn('admin')
    await page.goto('/dashboard')
    const rail = page.getByRole('navigation', { name: 'Módulos' })
    await rail.getByRole('link').first().waitFor()
    const module = rail.getByRole('button', { name: MODULE_STYLES[id].shortLabel, exact: true })
    test.skip((await module.count()) === 0, 'The module has no pages yet.')
    await module.click()
    const entries = page.getByRole('navigation', { name: ModuleGroups[id].name }).locator('a:not([target])')
    await entries.first().waitFor()
    const addresses = await entries.evaluateAll(links =>
      links.map(link => (link as HTMLAnchorElement).pathname),
    )
    await expectNoFaults(page, [...new Set(addresses)])
  })
}
