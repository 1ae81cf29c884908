import type { BrowserContext, Response } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'

/** How much script travels, compressed, before a page shows its content. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    const signInPage = await scriptBefore(context, '/login', 'form')
    await signIn(context)
    const staffScreen = await scriptBefore(context, '/cargos', 'table')
    return [
      { name: 'script_before_sign_in', value: signInPage, unit: 'kB', goal: 150 },
      { name: 'script_before_staff_screen', value: staffScreen, unit: 'kB', goal: 260 },
    ]
  })

async function scriptBefore(context: BrowserContext, address: string, content: string): Promise<number> {
  const page = await context.newPage()
  const scripts: Response[] = []
  page.on('response', response => {
    if (response.request().resourceType() === 'script') scripts.push(response)
  })
  await page.goto(address, { waitUntil: 'commit' })
  await page.locator(content).first().waitFor()
  const sizes = await Promise.all(scripts.map(script => script.request().sizes()))
  await page.close()
  return sizes.reduce((total, { responseBodySize }) => total + responseBodySize, 0) / 1000
}
