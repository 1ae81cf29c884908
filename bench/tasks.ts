import type { Page } from '@playwright/test'

type TraceEvent = {
  name: string
  cat?: string
  pid: number
  tid: number
  ts: number
  dur?: number
  tdur?: number
  args: { name?: string; src_file?: string }
}

/** In milliseconds; `work` is processor time. */
export type Task = { at: number; work: number }

/** What the page does meanwhile, by processor time: what else the machine does then doesn't count. */
export const tasksDuring = async (page: Page, act: () => Promise<void>): Promise<Task[]> =>
  (await traced(page, act)).tasks

/** The same with its workers, such as the one that holds the device's database, all together. */
export const allWorkDuring = async (page: Page, act: () => Promise<void>): Promise<number> =>
  (await traced(page, act, true)).tasks.reduce((sum, { work }) => sum + work, 0)

/** What the page computes from one `performance.mark` of its own to another. */
export async function workBetween(page: Page, [from, to]: [string, string], act: () => Promise<void>) {
  const { tasks, marks } = await traced(page, act)
  const [start, end] = [marks.get(from), marks.get(to)]
  if (start === undefined || end === undefined) throw new Error(`The page never came from ${from} to ${to}`)
  // The press itself is marked within its own task.
  const first = tasks.findLastIndex(({ at }) => at <= start)
  return tasks.slice(first).reduce((sum, { at, work }) => (at < end ? sum + work : sum), 0)
}

async function traced(page: Page, act: () => Promise<void>, withWorkers = false) {
  const browser = page.context().browser()!
  const categories = ['disabled-by-default-devtools.timeline', 'blink.user_timing', 'toplevel']
  await browser.startTracing(page, { categories })
  await act()
  const { traceEvents }: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()))
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid}:${tid}`
  const isPage = ({ name, args }: TraceEvent) =>
    name === 'thread_name' &&
    (args.name === 'CrRendererMain' || (withWorkers && args.name?.startsWith('DedicatedWorker')))
  const pages = new Set(traceEvents.filter(isPage).map(threadOf))
  const events = traceEvents.filter(event => pages.has(threadOf(event)))
  // The browser tidies its memory up while a page has nothing to do. What a page's own work sets off stays within it.
  const tidying = events.filter(({ args }) => args.src_file?.startsWith('v8/src/heap/'))
  const isTidying = ({ ts, dur = 0 }: TraceEvent) => tidying.some(own => own.ts >= ts && own.ts <= ts + dur)
  const tasks = events
    .filter(event => event.name === 'RunTask' && !isTidying(event))
    .map(({ ts, tdur = 0 }) => ({ at: ts / 1000, work: tdur / 1000 }))
    .sort((a, b) => a.at - b.at)
  if (tasks.length === 0) throw new Error('The browser told of no task')
  const marks = events.filter(({ cat }) => cat?.includes('user_timing'))
  return { tasks, marks: new Map(marks.map(({ name, ts }) => [name, ts / 1000])) }
}

export const longestTask = async (page: Page, act: () => Promise<void>): Promise<number> =>
  (await tasksDuring(page, act)).reduce((longest, { work }) => Math.max(longest, work), 0)
