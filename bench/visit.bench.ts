import type { Page } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'

const VISITS = 25
/** The first ones find code that was never run. */
const WARM_UP = 8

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
    const bareTable = await timeBareTable(page)
    return [
      { name: 'visit_work_over_server', value: median('work'), unit: 'ms', goal: 16 },
      { name: 'list_over_bare_table', value: median('work') / bareTable, unit: 'x', goal: 1.25 },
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

/** The same rows without any client: read from the answer's text and written into the page as HTML. */
const timeBareTable = (page: Page): Promise<number> =>
  page.evaluate(async visits => {
    const table = document.querySelector('table')!
    const bare = table.cloneNode(true) as HTMLTableElement
    table.replaceWith(bare)
    const list = bare.tBodies[0]!
    const rows = [...list.rows].map(({ outerHTML }) => outerHTML)
    const answers = [rows, rows.toReversed()].map(page => JSON.stringify({ rows: page }))
    const times: number[] = []
    for (let visit = 0; visit < visits; visit++) {
      const begun = performance.now()
      list.innerHTML = JSON.parse(answers[visit % 2]!).rows.join('')
      const ready = performance.now()
      const work = await new Promise<number>(resolve =>
        requestAnimationFrame(() => {
          const resumed = performance.now()
          setTimeout(() => resolve(ready - begun + performance.now() - resumed))
        }),
      )
      times.push(work)
      await new Promise(resolve => setTimeout(resolve, 150))
    }
    return times.sort((a, b) => a - b)[times.length >> 1]!
  }, VISITS)
