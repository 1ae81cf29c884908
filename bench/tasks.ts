import type { Page } from '@playwright/test'

type TraceEvent = {
  name: string
  pid: number
  tid: number
  ts: number
  tdur?: number
  args: { name?: string }
}

/** In milliseconds; `work` is processor time. */
export type Task = { at: number; work: number }

/** What the page does meanwhile, by processor time: what else the machine does then doesn't count. */
export const tasksDuring = (page: Page, act: () => Promise<void>) => traced(page, act, false)

/** The same with its workers, such as the one that holds the device's database, all together. */
export const allWorkDuring = async (page: Page, act: () => Promise<void>): Promise<number> =>
  (await traced(page, act, true)).reduce((sum, { work }) => sum + work, 0)

async function traced(page: Page, act: () => Promise<void>, withWorkers: boolean): Promise<Task[]> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline'] })
  await act()
  const { traceEvents }: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()))
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid}:${tid}`
  const isPage = ({ name, args }: TraceEvent) =>
    name === 'thread_name' &&
    (args.name === 'CrRendererMain' || (withWorkers && args.name?.startsWith('DedicatedWorker')))
  const pages = new Set(traceEvents.filter(isPage).map(threadOf))
  const tasks = traceEvents.filter(event => event.name === 'RunTask' && pages.has(threadOf(event)))
  if (tasks.length === 0) throw new Error('The browser told of no task')
  return tasks.map(({ ts, tdur = 0 }) => ({ at: ts / 1000, work: tdur / 1000 })).sort((a, b) => a.at - b.at)
}

export const longestTask = async (page: Page, act: () => Promise<void>): Promise<number> =>
  (await tasksDuring(page, act)).reduce((longest, { work }) => Math.max(longest, work), 0)
