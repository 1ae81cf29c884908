/*
 * Takes two figures from a server started in this process and two from admin pages in a browser.
 * For the first pair it visits the login page beside an endless SQL statement, then updates
 * incidents directly through their records with and without triggers. That server is closed and
 * its data deleted before the browser starts with another one, where routes supply the log entries
 * and query results, so that the page's work is what counts. Ratios are used where the speed of
 * the machine would otherwise decide.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext } from '@playwright/test'
import { triggers } from '../server/admin/records'
import { asTenant } from '../server/core/context'
import { createServer } from '../server/core/server'
import { transaction } from '../server/core/transaction'
import { incidents } from '../server/servicedesk/incidents/records'
import { noticeTemplates } from '../server/shell/noticeTemplates'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

const ROUNDS = 5

/** The tools of the platform's owner with much to show, and what the rules of companies cost the server. */
export default async (): Promise<Figure[]> => {
  const onServer = await withServer(async url => [
    {
      name: 'visit_beside_runaway_sql_over_usual',
      value: await besideRunawaySql(url),
      unit: 'times',
      goal: 1.5,
    },
    {
      name: 'incidents_5000_with_20_triggers_over_none',
      value: savedWithTriggers(),
      unit: 'times',
      goal: 1.2,
    },
  ])
  const inBrowser = await withClient(async context => {
    await signIn(context, 'superadmin@velora.test')
    return [
      { name: 'log_5000_100_more_longest_task', value: await growLog(context), unit: 'ms', goal: 50 },
      { name: 'console_1000_rows_first_screenful', value: await showRows(context), unit: 'ms', goal: 100 },
    ]
  })
  return [...onServer, ...inBrowser]
}

async function withServer(measure: (url: string) => Promise<Figure[]>): Promise<Figure[]> {
  // A new directory for every run, so that nothing from an earlier one is found; it is deleted
  // only after the server has closed.
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  // Port 0 lets the system choose a free port, which is why the address is taken from server.url.
  const server = await createServer({ port: 0, dataDir, control: true })
  try {
    return await measure(server.url)
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

/**
 * Sorts the given array in place. With an even number of values it takes the upper of the two in
 * the middle: index 150 of 300.
 */
const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!

/** Visits one after the other, for as long as an endless statement may run. */
async function besideRunawaySql(url: string): Promise<number> {
  const signedIn = await fetch(`${url}/__control/sign-in`, {
    method: 'POST',
    body: JSON.stringify({ email: 'superadmin@velora.test' }),
  })
  const cookies = signedIn.headers.getSetCookie().map(cookie => cookie.split(';')[0]!)
  // The token is percent-encoded in the cookie, while the header takes it decoded, hence
  // decodeURIComponent in `ask`.
  const token = cookies.find(cookie => cookie.startsWith('XSRF-TOKEN='))?.slice('XSRF-TOKEN='.length)
  const ask = async (sql: string) => {
    const response = await fetch(`${url}/admin/db/sql`, {
      method: 'POST',
      headers: {
        Cookie: cookies.join('; '),
        'X-XSRF-TOKEN': decodeURIComponent(token ?? ''),
        Accept: 'application/json',
        'Content-Type': 'application/json',
      },
      body: JSON.stringify({ sql }),
    })
    return (await response.json()) as { type: string }
  }
  const visit = async () => {
    const start = performance.now()
    // Reading the text to its end makes the time cover the whole answer and not just its headers.
    await (await fetch(`${url}/login`)).text()
    return performance.now() - start
  }
  // If the console refused even this, the endless statement would be refused at once as well, and
  // there would be nothing to measure beside it.
  if ((await ask('SELECT 1')).type !== 'select') throw new Error('The console refuses to answer')
  const usual: number[] = []
  for (let count = 0; count < 300; count++) usual.push(await visit())
  let isOver = false
  // The recursion has no condition to stop at, so only a limit on the server's side can end it. It
  // isn't awaited here, because the visits below have to run in the meantime.
  const endless = ask('WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n) SELECT max(i) FROM n')
  void endless.then(() => {
    isOver = true
  })
  const beside: number[] = []
  // isOver can change only while a visit is awaited, so at least one visit is made. The last one
  // may outlast the statement.
  while (!isOver) beside.push(await visit())
  // Being cut off shows as an error. Another type would mean that the statement finished and was
  // no longer a runaway.
  if ((await endless).type !== 'error') throw new Error('The endless statement came to an end')
  return middle(beside) / middle(usual)
}

/** All watch incidents, each another change. */
function savedWithTriggers(): number {
  const states = ['contacto', 'agendado', 'confirmado', 'en_ruta', 'cancelado']
  const watch = () => {
    // The 20 triggers go round the five states, so four of them watch for each. Their condition
    // names `estado`, while the saves below change only `prioridad`.
    for (let number = 0; number < 20; number++)
      triggers.create({
        nombre: `Regla ${number}`,
        descripcion: null,
        modelo: 'Modules\\QPL\\Models\\QplIncidente',
        evento: 'updated',
        campo_condicion: 'estado',
        valor_anterior: null,
        valor_nuevo: states[number % states.length]!,
        template_id: noticeTemplates.all()[0]!.id,
        tipo_destinatario: 'asignado',
        destinatario_config: null,
        activo: true,
        notificar_app: true,
        notificar_email: false,
        notificar_whatsapp: false,
      })
  }
  const forget = () => {
    // Also removes triggers that the demo data may bring, so that the rounds without triggers
    // really have none.
    for (const { id } of triggers.all()) triggers.remove(id)
  }
  return asTenant(2, () => {
    const [known] = incidents.all()
    // The copies take over all values but the id, as each needs its own.
    const { id: _, ...values } = known!
    const made = transaction(() => Array.from({ length: 5000 }, () => incidents.create(values).id))
    let round = 0
    const save = () => {
      // The parity of the round alternates the priority, so every save changes the value that the
      // previous one left: round 1 writes alta, round 2 baja, round 3 alta.
      round++
      const before = process.cpuUsage()
      transaction(() => {
        for (const id of made) incidents.update(id, { prioridad: round % 2 ? 'alta' : 'baja' })
      })
      // How a short time is parted into both is a guess of the system.
      const { user, system } = process.cpuUsage(before)
      return user + system
    }
    forget()
    // Unmeasured, so that the first measured round doesn't pay for warming up.
    save()
    const times = { without: [] as number[], with: [] as number[] }
    // Both kinds take turns, so that a machine getting slower or faster affects them alike.
    for (let turn = 0; turn < ROUNDS; turn++) {
      times.without.push(save())
      watch()
      times.with.push(save())
      forget()
    }
    return Math.min(...times.with) / Math.min(...times.without)
  })
}

/**
 * Entry 30 is a warning (30 % 4 = 2) with 30 ms and usuario 30. As 30 is divisible by ten, it also
 * carries the text of an error in `extra`.
 */
const entry = (number: number) => ({
  timestamp: '01-01-2027, 09:00',
  level: ['debug', 'info', 'warning', 'error'][number % 4],
  message: `GET qpl.incidentes.index: 200 en ${number % 90} ms, usuario ${number % 40}`,
  ...(number % 10 === 0 && { extra: 'Error: muestra\n    at enviar (correo.ts:48)' }),
})

/** A full log gets a hundred entries at once. */
async function growLog(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  let sent = 0
  await page.route('**/admin/logs/poll*', route => {
    // `sent` is 0 only at the first poll, which gets 5000 entries; later ones get 100. It grows
    // with every entry made, so the cursor is 5000 after the first answer and 5100 after the
    // second.
    const entries = Array.from({ length: sent ? 100 : 5000 }, () => entry(sent++))
    return route.fulfill({ json: { entries, cursor: sent } })
  })
  await page.goto('/admin/logs')
  await page.getByText('5.000 entradas').waitFor()
  await page.waitForTimeout(1000)
  const rounds: number[] = []
  for (let round = 0; round < 3; round++) {
    const before = sent
    rounds.push(await longestTask(page, () => page.waitForTimeout(4000)))
    // Without a poll in these four seconds the page would have been idle, and its short tasks
    // would say nothing about adding entries.
    if (sent === before) throw new Error('The log asked for nothing')
  }
  await page.close()
  return Math.min(...rounds)
}

/** From the answer to painted rows. */
async function showRows(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  const columns = Array.from({ length: 20 }, (_, place) => `columna_${place}`)
  const rows = Array.from({ length: 1000 }, (_, row) =>
    Object.fromEntries(columns.map((name, place) => [name, `Valor ${row * place}`])),
  )
  await page.route('**/admin/db/sql', route =>
    route.fulfill({ json: { type: 'select', columns, rows, count: rows.length, time: 3 } }),
  )
  await page.goto('/admin/db/consola')
  const field = page.getByRole('textbox', { name: 'Consulta SQL' })
  await field.waitFor()
  await page.waitForTimeout(2000)
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await field.fill(`SELECT ${round}`)
    const shown = () =>
      page.evaluate(
        count =>
          new Promise<void>(resolve => {
            // Set up before the key is pressed, so that no change is missed. Earlier results have
            // to stay on the page for this count: round 0 waits for the first table, round 1 for
            // the second.
            new MutationObserver((_changes, observer) => {
              if (document.querySelectorAll('table').length <= count) return
              observer.disconnect()
              requestAnimationFrame(() => setTimeout(resolve))
            }).observe(document.body, { childList: true, subtree: true })
            document
              .querySelector('textarea')!
              .dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', ctrlKey: true, bubbles: true }))
          }),
        round,
      )
    times.push(await computingOf(page, shown))
    await page.waitForTimeout(300)
  }
  await page.close()
  return Math.min(...times)
}
