/*
 * Measures call centre pages against a long history. The server runs in this process, so the
 * records are filled in directly before the browser starts, and its computing time can be read
 * from the process itself. Where only the page matters, answerWithin replaces `fetch` before the
 * page's scripts run, and no server takes part in those answers. Server time, reading and drawing
 * are measured apart and added up where a user would wait for all of them.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext, Page } from '@playwright/test'
import { calls, voiceMessages } from '../server/callcentre/records'
import { asTenant } from '../server/core/context'
import { createServer } from '../server/core/server'
import { transaction } from '../server/core/transaction'
import { pressAndPaint, usual } from './acts'
import { inBrowser, signIn } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

const COMPANY = 2
const CALLS = 100_000
const MESSAGES = 2000

/** A call centre after years: its history and voice messages on the server, and pages that stay open all day. */
export default async (): Promise<Figure[]> => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  const server = await createServer({ port: 0, dataDir })
  try {
    fill()
    return await inBrowser(server.url, async context => {
      await signIn(context)
      const answer = (query: string) => answering(context, `/admin/central/cdr?${query}`)
      // The three filters are asked one after the other; the slowest one's best time becomes the
      // figure.
      const pages = [
        await answer('disposition=BUSY'),
        await answer('search=marta'),
        await answer('search=hotel&disposition=ANSWERED&fecha_inicio=2020-01-01'),
      ]
      const voicemail = await openVoicemail(context)
      const dashboard = await keepDashboard(context)
      return [
        { name: 'calls_100000_filtered_page', value: Math.max(...pages), unit: 'ms', goal: 150 },
        { name: 'voicemail_2000_open', value: voicemail.open, unit: 'ms', goal: 200 },
        { name: 'voicemail_2000_longest_task_mark_read', value: voicemail.mark, unit: 'ms', goal: 50 },
        { name: 'call_centre_500_agents_reply', value: dashboard.reply, unit: 'ms', goal: 16 },
        { name: 'call_centre_heap_after_1000_replies', value: dashboard.growth, unit: 'times', goal: 1.1 },
        { name: 'report_50000_rows_over_20', value: await drawReports(context), unit: 'times', goal: 1.5 },
      ]
    })
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

/** Copies of the demo's records, one for each minute. */
function fill() {
  const copies = <Row extends { id: number }>(rows: readonly Row[], count: number) =>
    Array.from({ length: count }, (_, index) => {
      // The id is left out, so that the copy gets one of its own.
      const { id: _id, ...copy } = rows[index % rows.length]!
      // The oldest copy comes first and the newest is a minute old. 100,000 calls reach back about
      // 69 days, so a filter from 2020 on leaves none of them out.
      return { copy, at: new Date(Date.now() - (count - index) * 60_000).toISOString() }
    })
  transaction(() =>
    asTenant(COMPANY, () => {
      // The copies are complete before the first is created, so new records aren't copied in turn.
      for (const { copy, at } of copies(calls.all(), CALLS)) calls.create({ ...copy, calldate: at })
      for (const { copy, at } of copies(voiceMessages.all(), MESSAGES))
        voiceMessages.create({ ...copy, origdate: at, read: false })
    }),
  )
}

/** What the server computes for an answer, in ms, at its best: it runs in this process, which does nothing else then. */
async function answering({ request }: BrowserContext, address: string): Promise<number> {
  const times: number[] = []
  for (let time = 0; time < 8; time++) {
    const before = process.cpuUsage()
    // Asks as Inertia does within the app, which gives the page's data as JSON. The context's
    // request shares the cookies from signIn.
    const response = await request.get(address, { headers: { 'X-Inertia': 'true' } })
    // A refusal would take little computing and could become the minimum.
    if (!response.ok()) throw new Error(`${address} answered ${response.status()}`)
    const { user, system } = process.cpuUsage(before)
    // cpuUsage counts in microseconds.
    times.push((user + system) / 1000)
  }
  return Math.min(...times)
}

const tab = (page: Page, name: RegExp) => page.getByRole('tab', { name }).elementHandle()

/** From the question to the messages on screen: the server's answer, its reading and the first look at the list. */
async function openVoicemail(context: BrowserContext) {
  const page = await context.newPage()
  const answer = await answering(context, '/admin/central/api/voicemail/all-messages')
  await page.goto('/admin/central/voicemail')
  await page.getByRole('tab', { name: /^Mensajes/ }).waitFor()
  await page.getByRole('heading', { name: 'Emergencias' }).waitFor()
  await page.waitForTimeout(2000)
  const [boxes, messages] = [await tab(page, /^Buzones/), await tab(page, /^Mensajes/)]
  // Going to the messages and back makes each round start from the same tab and draw the list
  // anew. The time covers both presses.
  const draw = await usual(page, async () => {
    await messages!.evaluate(pressAndPaint)
    await boxes!.evaluate(pressAndPaint)
  })
  const refresh = await page.getByRole('button', { name: 'Actualizar' }).elementHandle()
  const read = await usual(page, async () => {
    // The wait begins before the press, so that a quick answer can't be missed.
    const answered = page.waitForResponse(/all-messages/)
    await refresh!.evaluate(pressAndPaint)
    await (await answered).finished()
    // The body has arrived by now; this gives the page time to read and draw it while still being
    // measured.
    await page.waitForTimeout(50)
  })
  // The buttons for marking are on this tab, and the rounds above ended on the other one.
  await messages!.evaluate(pressAndPaint)
  const mark = await longestTask(page, async () => {
    for (let message = 0; message < 5; message++) {
      const answered = page.waitForResponse(response => response.request().method() === 'PATCH')
      await page.getByRole('button', { name: 'Marcar como leído' }).first().click()
      await (await answered).finished()
      await page.waitForTimeout(200)
    }
  })
  await page.close()
  return { open: answer + read + draw, mark }
}

/** Answers for an address from within the page, so that only the page's own work counts. */
function answerWithin({ part, text }: { part: string; text: string }) {
  // Kept for requests to other addresses. A matching one gets a new Response each time, because a
  // body can be read only once.
  const ask = window.fetch
  window.fetch = async (input, init) =>
    String(input).includes(part)
      ? new Response(text, { headers: { 'Content-Type': 'application/json' } })
      : ask(input, init)
}

async function keepDashboard(context: BrowserContext) {
  const page = await context.newPage()
  const agents = Array.from({ length: 500 }, (_, index) => ({
    name: `Agente ${index}`,
    extension: String(3000 + index),
    status: ['online', 'busy', 'paused'][index % 3],
  }))
  const queues = Array.from({ length: 200 }, (_, index) => ({
    name: `Cola ${index}`,
    members_count: index,
    waiting: 3,
    active: 2,
  }))
  const text = JSON.stringify({ success: true, data: { agents_online: 170, agents, queues } })
  await page.addInitScript(answerWithin, { part: '/api/realtime', text })
  await page.goto('/admin/central/dashboard')
  await page.getByText('Cola 5', { exact: true }).waitFor()
  await page.waitForTimeout(2000)
  const refresh = (await page.getByRole('button', { name: 'Actualizar' }).elementHandle())!
  const whole = await usual(page, () => refresh.evaluate(pressAndPaint))
  // Parses the same text in the page to learn what that costs alone, which is then taken off the
  // whole. Only `success` is returned, so that the large object needn't travel back.
  const parsing = await usual(page, () =>
    page.evaluate(text => new Promise(resolve => setTimeout(() => resolve(JSON.parse(text).success))), text),
  )
  const session = await context.newCDPSession(page)
  const heapAfter = async (replies: number) => {
    await refresh.evaluate(async (button, count) => {
      for (let reply = 0; reply < count; reply++) {
        ;(button as HTMLElement).click()
        // A short gap between presses lets the page handle the reply before the next one.
        await new Promise(resolve => setTimeout(resolve, 5))
      }
    }, replies)
    // Only what the page still holds on to should count, not garbage that happens to be waiting.
    await session.send('HeapProfiler.collectGarbage')
    const { usedSize } = await session.send('Runtime.getHeapUsage')
    return usedSize
  }
  const early = await heapAfter(100)
  // The first 100 replies let the heap settle, and 900 more make 1000. From 20 MB to 22 MB would
  // be 1.1.
  const growth = (await heapAfter(900)) / early
  await page.close()
  return { reply: whole - parsing, growth }
}

/** How much longer a table of raw figures takes when most of its rows aren't shown. */
async function drawReports(context: BrowserContext): Promise<number> {
  const times: number[] = []
  for (const count of [20, 50_000]) {
    // A page for each size, since the text is fixed when the init script is added.
    const page = await context.newPage()
    const mensajes_resumen = Array.from({ length: count }, (_, index) => ({ día: index, total: index * 2 }))
    const data = {
      ...{ resumen: {}, por_dia: [], por_hora: [], por_resultado: {}, colas: [], agentes: [], mensajes: [] },
      mensajes_resumen,
    }
    const text = JSON.stringify({ success: true, data })
    await page.addInitScript(answerWithin, { part: '/api/analytics', text })
    await page.goto('/admin/central/analytics')
    await page.getByText('Sin datos', { exact: true }).waitFor()
    await page.waitForTimeout(2000)
    const [others, messages] = [await tab(page, /^Agentes/), await tab(page, /^Mensajes/)]
    times.push(
      await usual(page, async () => {
        await messages!.evaluate(pressAndPaint)
        await others!.evaluate(pressAndPaint)
      }),
    )
    await page.close()
  }
  // If 20 rows take 12 ms and 50,000 take 18 ms, the result is 1.5; a table that drew every row
  // would be far above that.
  return times[1]! / times[0]!
}
