/*
 * Measures in kB how much compressed script pages fetch before they draw their content, and how
 * much a device downloads after a small change of words. The default export runs the two groups in
 * turn and joins their figures into one list. The pages share one browser context, so the order of
 * sign-ins and cookie clearings decides as whom each page is opened. The update figures come from
 * `updateAfter`, which builds the client anew for each replaced text.
 */
import type { BrowserContext } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'
import { updateAfter } from './update'

/** The portal of field service, which customers open on their phones. */
const FIELD = '/portal-fieldservice'

/**
 * The list awaits `scripts()` before it calls `updates()`, so no build runs while the browser
 * measures.
 */
export default async (): Promise<Figure[]> => [...(await scripts()), ...(await updates())]

/** What each device fetches for a new version. */
async function updates(): Promise<Figure[]> {
  // The text must still be in the file, or `updateAfter` throws: whoever rewords the screen has to
  // change the words here too.
  const screen = await updateAfter('accounts/areas/AreaList.screen.tsx', 'Áreas', 'Las áreas')
  const card = await updateAfter('ui/Card.tsx', '"card"', '"card grow"')
  const dialog = await updateAfter('ui/floating/Dialog.tsx', 'Cerrar', 'Salir')
  return [
    { name: 'update_after_word_in_screen', value: screen, unit: 'kB', goal: 200 },
    { name: 'update_after_word_in_card', value: card, unit: 'kB', goal: 300 },
    { name: 'update_after_word_in_dialog', value: dialog, unit: 'kB', goal: 300 },
  ]
}

/** How much script travels, compressed, before a page shows its content. The table of named routes is part of it. */
const scripts = () =>
  withClient(async context => {
    const signInPage = await scriptBefore(context, '/login', 'form')
    await signIn(context)
    const staffScreen = await scriptBefore(context, '/cargos', 'table')
    const portal = await scriptBefore(context, '/rrhh/portal', 'main li')
    const project = await scriptBefore(context, '/proyectos/1', '[role=tab]')
    // Clearing the cookies lets the next sign-in start without the session of the user before.
    await context.clearCookies()
    await signIn(context, 'superadmin@velora.test')
    const wiki = await scriptBefore(context, '/wiki/admin', 'table')
    await context.clearCookies()
    const customersSignIn = await scriptBefore(context, `${FIELD}/login`, 'form')
    await signIn(context, 'local@velora.test', FIELD)
    const customersTickets = await scriptBefore(context, `${FIELD}/mis-tickets`, 'main li')
    return [
      { name: 'script_before_sign_in', value: signInPage, unit: 'kB', goal: 150 },
      { name: 'script_before_staff_screen', value: staffScreen, unit: 'kB', goal: 170 },
      { name: 'script_before_portal', value: portal, unit: 'kB', goal: 170 },
      { name: 'script_before_project', value: project, unit: 'kB', goal: 170 },
      { name: 'script_before_wiki_administration', value: wiki, unit: 'kB', goal: 170 },
      { name: 'script_before_customers_sign_in', value: customersSignIn, unit: 'kB', goal: 150 },
      { name: 'script_before_customers_tickets', value: customersTickets, unit: 'kB', goal: 200 },
    ]
  })

async function scriptBefore(context: BrowserContext, address: string, content: string): Promise<number> {
  const page = await context.newPage()
  await page.goto(address)
  await page.locator(content).first().waitFor()
  // The page must have an entry named `drawing` by now, because its start time is the limit. A
  // script requested at 400 ms counts if the drawing began at 450 ms, but not if it began at 390
  // ms.
  const bytes = await page.evaluate(() => {
    const [drawing] = performance.getEntriesByName('drawing')
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // What the page asks for afterwards keeps nobody waiting.
    const before = files.filter(({ name, startTime }) => /\.js$/.test(name) && startTime < drawing!.startTime)
    return before.reduce((total, { encodedBodySize }) => total + encodedBodySize, 0)
  })
  await page.close()
  return bytes / 1000
}
