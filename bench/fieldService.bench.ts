/*
 * Measures the screens of field service with the records of a big customer, and the making of a
 * work order's HTML, which needs no browser. Map, board and calendar run as coordinator; then the
 * cookies are cleared, and the offline history runs as the technician whose tickets it looks for.
 * Replies are enlarged on their way to the page, and the results are milliseconds except for the
 * board, which is compared with the table of the same tickets.
 */
import type { BrowserContext } from '@playwright/test'
import { crearBloque } from '@/fieldservice/workOrders/bloqueDefaults'
import { generarHtmlOt } from '@/fieldservice/workOrders/document/generarHtmlOt'
import type { BlockType } from '@/fieldservice/workOrders/template'
import { pressAndPaint, usual } from './acts'
import { computingOf, signIn, withClient } from './browser'
import { copies, openWith, type Row } from './otherRows'
import type { Figure } from './run'
import { allWorkDuring } from './tasks'

const TECHNICIAN = 5

/** Maps, boards and a technician's past at the size that big customers have. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context, 'coordinador@velora.test')
    const map = await filterMap(context)
    const board = await showBoard(context)
    const calendar = await turnMonth(context)
    await context.clearCookies()
    await signIn(context, 'tecnico@velora.test')
    return [
      { name: 'live_map_1100_filter', value: map, unit: 'ms', goal: 100 },
      { name: 'work_order_60_blocks', value: makeOrder(), unit: 'ms', goal: 5 },
      { name: 'kanban_500_over_table', value: board, unit: 'x', goal: 1.5 },
      { name: 'calendar_400_next_month', value: calendar, unit: 'ms', goal: 150 },
      { name: 'offline_history_20000', value: await goOffline(context), unit: 'ms', goal: 200 },
    ]
  })

/** A thousand tickets and a hundred people around Santiago; one row of the filters at a time. */
async function filterMap(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await openWith(page, '/fieldservice/2/mapa', props => {
    // Copies are made of each kind separately, so people and tickets keep the fields that belong
    // to their kind.
    const of = (kind: string) => props.ubicaciones!.filter(({ tipo_ubicacion }) => tipo_ubicacion === kind)
    const spread = (index: number) => ({
      latitud: -33.45 + ((index * 37) % 100) / 400,
      longitud: -70.65 + ((index * 61) % 100) / 400,
    })
    props.ubicaciones = [
      ...copies(of('usuario'), 100, index => ({ ...spread(index), user_id: index + 1 })),
      ...copies(of('ticket'), 1000, spread),
    ]
  })
  const rows = page.getByRole('group', { name: 'Mostrar en el mapa' }).getByRole('checkbox')
  await rows.first().waitFor()
  await page.waitForTimeout(2000)
  const boxes = await rows.elementHandles()
  const filter = await usual(page, round => boxes[round % boxes.length]!.evaluate(pressAndPaint))
  await page.close()
  return filter
}

function makeOrder(): number {
  const types: BlockType[] = ['header', 'info_grid', 'tabla_equipos', 'tecnico', 'firmas', 'texto_libre']
  // Six types in turn make ten blocks of each.
  const blocks = Array.from({ length: 60 }, (_, index) => crearBloque(types[index % types.length]!))
  const times = Array.from({ length: 200 }, () => {
    const start = performance.now()
    generarHtmlOt(blocks, {}, {}, null)
    return performance.now() - start
  })
  // The middle of 200 runs, so neither the slow first ones nor a lucky one decides. Without the
  // comparator, sort would order the numbers as text and put 10 before 9.
  return times.sort((a, b) => a - b)[100]!
}

const BOARDS = '/qpl/terreno/tickets'

/** From the press to the painted view, with the same rows in both. */
async function showBoard(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await openWith(page, BOARDS, props => {
    const tickets = props.tickets as unknown as { data: Row[] }
    tickets.data = copies(tickets.data, 500, index => ({ incidente: `INC-${10_000 + index}` }))
  })
  await page.getByRole('tab', { name: 'Kanban' }).waitFor()
  await page.waitForTimeout(2000)
  const times: Record<'Kanban' | 'Tabla', number[]> = { Kanban: [], Tabla: [] }
  for (let round = 0; round < 6; round++) {
    // Taking turns makes a press leave the other view, and spreads a slow spell of the machine
    // over both.
    for (const view of ['Kanban', 'Tabla'] as const) {
      const tab = (await page.getByRole('tab', { name: view }).elementHandle())!
      times[view].push(
        await computingOf(page, async () => {
          await tab.evaluate(pressAndPaint)
          await page.getByText('INC-10000').first().waitFor()
          // Drawing that goes on after the first ticket is visible counts too.
          await page.waitForTimeout(1000)
        }),
      )
    }
  }
  await page.close()
  // Both views show the same 500 tickets, so the ratio tells what the board costs beyond the
  // table, on a slow machine as on a fast one.
  return Math.min(...times.Kanban) / Math.min(...times.Tabla)
}

/** Four hundred visits in each month. */
async function turnMonth(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await openWith(page, BOARDS, props => {
    const tickets = props.tickets as unknown as { data: Row[] }
    const start = new Date()
    tickets.data = copies(tickets.data, 1200, index => ({
      historial_visitas: {
        visitas: [
          {
            numero_visita: 1,
            resultado: 'exitoso',
            fecha_cierre: new Date(start.getFullYear(), start.getMonth() + (index % 3), 1 + (index % 28), 12),
          },
        ],
      },
    }))
  })
  await page.getByRole('tab', { name: 'Calendario' }).click()
  await page.waitForTimeout(3000)
  const ways = [
    (await page.getByRole('button', { name: 'Mes siguiente' }).elementHandle())!,
    (await page.getByRole('button', { name: 'Mes anterior' }).elementHandle())!,
  ]
  // Even rounds go forward and odd ones back, so the calendar moves between filled months however
  // many rounds there are.
  const month = await usual(page, round => ways[round % 2]!.evaluate(pressAndPaint))
  await page.close()
  return month
}

/** Twenty thousand tickets of the company on the device, five hundred of them finished by this technician. */
async function goOffline(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  // Matches an address without `since` after it, which is the full load; requests for later
  // changes reach the server as they are.
  const changes = /offline-sync\/fieldservice\/changes(?!.*since)/
  await page.route(changes, async route => {
    const response = await route.fetch()
    const { fs_tickets, ...others } = await response.json()
    const json = {
      ...others,
      fs_tickets: copies(fs_tickets, 20_000, index => ({
        numero_ticket: `KVR-${10_000 + index}`,
        estado: 'cerrado',
        tecnico_id: index % 40 ? 1000 + index : TECHNICIAN,
      })),
    }
    await route.fulfill({ response, json })
  })
  // Set up before the page opens, or the reply could come before anybody waits for it.
  const arrived = page.waitForResponse(changes)
  await page.goto('/fieldservice/2/mi-panel/historial')
  await arrived
  // Gives the page time to store the tickets, since the history has to come from the device once
  // the network is gone.
  await page.waitForTimeout(8000)
  const times: number[] = []
  for (let round = 0; round < 4; round++) {
    times.push(
      await allWorkDuring(page, async () => {
        // The measured work runs from the loss of the network until fifty rows stand in the table.
        await context.setOffline(true)
        await page.waitForFunction(() => document.querySelectorAll('tbody tr').length >= 50)
      }),
    )
    await context.setOffline(false)
    await page.waitForTimeout(4000)
  }
  await page.close()
  return Math.min(...times)
}
