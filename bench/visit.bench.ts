import type { Page } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'

const VISITS = 15

/** From a click to the painted list of 50 rows: what the client adds to the server's answer. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const page = await context.newPage()
    await page.goto('/cargos?per_page=50&sort=nombre_cargo')
    await page.getByRole('row').nth(20).waitFor()

    const added: number[] = []
    for (let visit = 0; visit < VISITS; visit++) added.push(await timeVisit(page))
    added.sort((a, b) => a - b)
    return [{ name: 'visit_over_server', value: added[Math.floor(VISITS / 2)]!, unit: 'ms', goal: 16 }]
  })

/** Sorts the list, which is a visit that brings 50 new rows, and takes the answer's own time off. */
const timeVisit = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const head = document.querySelector<HTMLButtonElement>('th button')!
    const list = document.querySelector('tbody')!
    performance.clearResourceTimings()
    const painted = new Promise<number>(resolve => {
      new MutationObserver((_changes, observer) => {
        observer.disconnect()
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
      }).observe(list, { childList: true, subtree: true, characterData: true })
    })
    const clicked = performance.now()
    head.click()
    const end = await painted
    const [answer] = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return end - clicked - (answer!.responseEnd - answer!.startTime)
  })
