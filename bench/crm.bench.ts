/*
 * Finds the longest single task that blocks the page while a full agenda turns its months and a
 * board of deals opens and has a card dragged. Both screens are reached by a link from the
 * contacts, because the enlarged records are put into the reply to that visit. The two run in
 * turn, three rounds over, on fresh pages, and the dragging uses the board that the opening has
 * just drawn.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

/** Tidying of memory falls into a round now and then; what the client does is there every time. */
const ROUNDS = 3

/** The agenda and the board of deals, as a big sales team has them. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const rounds: { month: number; open: number; move: number }[] = []
    for (let round = 0; round < ROUNDS; round++)
      rounds.push({ month: await nextMonth(context), ...(await boardOfDeals(context)) })
    // Each figure takes its own best round: the least month may come from the first round and the
    // least move from the third.
    const least = (part: 'month' | 'open' | 'move') => Math.min(...rounds.map(figures => figures[part]))
    return [
      { name: 'agenda_1000_next_month_longest_task', value: least('month'), unit: 'ms', goal: 50 },
      { name: 'deals_board_500_open_longest_task', value: least('open'), unit: 'ms', goal: 50 },
      { name: 'deals_board_500_move_longest_task', value: least('move'), unit: 'ms', goal: 50 },
    ]
  })

type Props = Record<string, unknown>

/** The real screen, reached from the list of contacts, with as many records as `change` makes. */
async function openWith(context: BrowserContext, address: string, change: (props: Props) => Props) {
  const page = await context.newPage()
  await page.goto('/crm/contactos')
  await page.getByRole('table').waitFor()
  // Matches path and query from the beginning, so `/crm/deals?vista=tablero` catches the board and
  // lets a plain `/crm/deals` through. The reply must be JSON, so the route suits visits by link
  // and not a full page load. The props are replaced as a whole, and `change` has to hand back the
  // ones it leaves alone.
  await page.route(
    url => (url.pathname + url.search).startsWith(address),
    async route => {
      const response = await route.fetch()
      const answer = await response.json()
      await route.fulfill({ response, json: { ...answer, props: change(answer.props) } })
    },
  )
  return page
}

const DAY = 86_400_000

async function nextMonth(context: BrowserContext): Promise<number> {
  const page = await openWith(context, '/crm/agenda', props => {
    const [task] = props.tareas as object[]
    const tareas = Array.from({ length: 1000 }, (_, index) => {
      // The days run from 15 before today to 74 after it, with 11 or 12 tasks on each, so the
      // months turned to are filled as well.
      const day = new Date(Date.now() + ((index % 90) - 15) * DAY).toISOString().slice(0, 10)
      return { ...task, id: 10_000 + index, titulo: `Visita ${index}`, fecha_inicio: day, fecha_fin: day }
    })
    return { ...props, tareas }
  })
  await page.getByRole('link', { name: /^Agenda/ }).click()
  await page.getByText('más', { exact: false }).first().waitFor()
  await page.waitForTimeout(1000)
  const longest = await longestTask(page, async () => {
    // Two months are turned, and the longest task of both together is the result.
    for (let step = 0; step < 2; step++) {
      await page.getByRole('button', { name: 'Mes siguiente' }).click()
      await page.waitForTimeout(500)
    }
  })
  await page.close()
  return longest
}

async function boardOfDeals(context: BrowserContext): Promise<{ open: number; move: number }> {
  const page = await openWith(context, '/crm/deals?vista=tablero', props => {
    const [deal] = (props.deals as { data: object[] }).data
    const stages = ['prospecto', 'calificado', 'propuesta', 'negociacion', 'ganado', 'perdido']
    // The stages take turns, so the six columns hold 83 or 84 deals each. `Negocio 0`, the card
    // that is moved later, stands in `prospecto`.
    const data = Array.from({ length: 500 }, (_, index) => ({
      ...deal,
      id: 10_000 + index,
      titulo: `Negocio ${index}`,
      etapa: stages[index % stages.length],
    }))
    return { ...props, deals: { ...(props.deals as object), data } }
  })
  await page.getByRole('link', { name: /^Negocios/ }).click()
  await page.getByRole('tab', { name: 'Tablero' }).waitFor()
  await page.waitForTimeout(1000)
  // Found beforehand, so that the measured part consists of nothing but a click at known
  // coordinates.
  const tab = (await page.getByRole('tab', { name: 'Tablero' }).boundingBox())!
  const open = await longestTask(page, async () => {
    // Looking for something on the page would be work of the page too.
    await page.mouse.click(tab.x + 10, tab.y + 10)
    await page.waitForTimeout(3000)
  })
  const move = await moveCard(page)
  await page.close()
  return { open, move }
}

async function moveCard(page: Page): Promise<number> {
  const { x, y } = (await page.getByRole('button', { name: 'Negocio 0', exact: true }).boundingBox())!
  await page.waitForTimeout(500)
  return longestTask(page, async () => {
    await page.mouse.move(x + 40, y + 12)
    await page.mouse.down()
    // The card goes 300 pixels to the right and 128 down in 30 steps of 10 pixels across, so the
    // page has to follow a drag and not one jump.
    await page.mouse.move(x + 340, y + 140, { steps: 30 })
    await page.mouse.up()
    // What the drop sets off still belongs to the move.
    await page.waitForTimeout(800)
  })
}
