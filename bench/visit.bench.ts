import type { Page } from '@playwright/test'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'

const VISITS = 25
/** The first ones find code that was never run. */
const WARM_UP = 8
const LISTS = 20

/** From a click to a painted list of 50 rows: what the client adds to the server's answer. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const page = await context.newPage()
    await page.goto('/ciudades?per_page=50&sort=nombre_ciudad')
    await page.getByRole('row').nth(20).waitFor()
    // What loads after the screen is not part of a visit.
    await page.waitForTimeout(3000)

    const visits: Visit[] = []
    for (let visit = 0; visit < VISITS; visit++) {
      visits.push(await timeVisit(page))
      await page.waitForTimeout(150)
    }
    const median = (part: keyof Visit) => {
      const times = visits.slice(WARM_UP).map(visit => visit[part])
      return times.sort((a, b) => a - b)[times.length >> 1]!
    }
    const list = await computing(page, () => timeVisit(page))
    const bareTable = await computing(page, await showBareTable(page))
    return [
      { name: 'visit_work_over_server', value: median('work'), unit: 'ms', goal: 16 },
      { name: 'list_computing_over_bare_table', value: list / bareTable, unit: 'x' },
      { name: 'visit_over_server_with_wait_for_display', value: median('work') + median('wait'), unit: 'ms' },
    ]
  })

/** `wait`: the display refreshes 60 times a second, and new rows are ready somewhere in between. */
type Visit = { work: number; wait: number }

/** Sorts the list, a visit that brings 50 other rows, and takes the answer's own time off. */
const timeVisit = (page: Page): Promise<Visit> =>
  page.evaluate(async () => {
    const head = document.querySelector<HTMLButtonElement>('th button')!
    const list = document.querySelector('tbody')!
    performance.clearResourceTimings()
    const painted = new Promise<{ ready: number; frame: number; end: number }>(resolve => {
      new MutationObserver((_changes, observer) => {
        observer.disconnect()
        const ready = performance.now()
        requestAnimationFrame(() => {
          const frame = performance.now()
          setTimeout(() => resolve({ ready, frame, end: performance.now() }))
        })
      }).observe(list, { childList: true, subtree: true, characterData: true })
    })
    const clicked = performance.now()
    head.click()
    const { ready, frame, end } = await painted
    const [answer] = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const wait = frame - ready
    return { wait, work: end - clicked - wait - (answer!.responseEnd - answer!.startTime) }
  })

/** One list of 50 rows. */
async function computing(page: Page, show: () => Promise<unknown>): Promise<number> {
  const lists = async () => {
    for (let list = 0; list < LISTS; list++) await show()
  }
  return (await computingOf(page, lists)) / LISTS
}

/** The same rows without any client: read from the answer's text and written into the page as HTML. */
async function showBareTable(page: Page): Promise<() => Promise<unknown>> {
  await page.evaluate(() => {
    const bare = document.querySelector('table')!.cloneNode(true) as HTMLTableElement
    document.querySelector('table')!.replaceWith(bare)
    const list = bare.tBodies[0]!
    const rows = [...list.rows].map(({ outerHTML }) => outerHTML)
    const answers = [rows.toReversed(), rows].map(page => JSON.stringify({ rows: page }))
    Object.assign(globalThis, {
      show() {
        answers.reverse()
        list.innerHTML = JSON.parse(answers[0]!).rows.join('')
        return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
      },
    })
  })
  return () => page.evaluate(() => (globalThis as unknown as { show: () => Promise<void> }).show())
}
