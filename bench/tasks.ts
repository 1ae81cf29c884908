import type { Page } from '@playwright/test'

type TraceEvent = { name: string; pid: number; tid: number; tdur?: number; args: { name?: string } }

/** The page's tasks, each in milliseconds of processor time: what else the machine does then doesn't count. */
export async function tasksDuring(page: Page, act: () => Promise<void>): Promise<number[]> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline'] })
  await act()
  const { traceEvents }: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()))
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid}:${tid}`
  const isPage = (event: TraceEvent) => event.name === 'thread_name' && event.args.name === 'CrRendererMain'
  const pages = new Set(traceEvents.filter(isPage).map(threadOf))
  const tasks = traceEvents.filter(event => event.name === 'RunTask' && pages.has(threadOf(event)))
  if (tasks.length === 0) throw new Error('The browser told of no task')
  return tasks.map(({ tdur = 0 }) => tdur / 1000)
}

export const longestTask = async (page: Page, act: () => Promise<void>): Promise<number> =>
  (await tasksDuring(page, act)).reduce((longest, task) => Math.max(longest, task), 0)
