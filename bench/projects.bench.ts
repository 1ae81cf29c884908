/*
 * Measures a project's task board, its file import, sorting by name and the building of schedule
 * rows. The first two run in a signed-in browser, three rounds each, with the quickest kept. The
 * last two call the model's functions directly in this process and give ratios of two times, so
 * their goals hold no milliseconds.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { buildGanttRows, type ScheduledTask } from '@/projects/model/schedule'
import { inOrder } from '@/projects/model/taskOrders'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

/** Of several, the quickest: the rest of the machine delays the others. */
const ROUNDS = 3

/** One project with as much in it as a large company's. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const moves: number[] = []
    const files: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      moves.push(await moveOnBoard(context))
      files.push(await readFile(context))
    }
    return [
      { name: 'tasks_board_500_move_longest_task', value: Math.min(...moves), unit: 'ms', goal: 50 },
      { name: 'tasks_file_5000_lines_shown', value: Math.min(...files), unit: 'ms', goal: 300 },
      { name: 'tasks_2000_by_name_to_bare_sort', value: sortByName(), unit: 'times', goal: 1.5 },
      { name: 'schedule_10000_to_5000_tasks', value: scheduleRows(), unit: 'times', goal: 2.3 },
    ]
  })

const STATES = ['pendiente', 'en_progreso', 'completada', 'cancelada']

async function openTasks(context: BrowserContext, change?: (task: object) => object[]): Promise<Page> {
  const page = await context.newPage()
  // Set before the page is opened, so the first request for the board is caught. The first real
  // task serves as the pattern for the made-up ones, so the project needs at least one.
  if (change)
    await page.route('**/proyectos/1/kanban*', async route => {
      const response = await route.fetch()
      const { tareas } = await response.json()
      await route.fulfill({ response, json: { tareas: change(tareas[0]) } })
    })
  await page.goto('/proyectos/1')
  await page.getByRole('tab', { name: 'Tareas', exact: true }).click()
  // With replaced tasks the exact count proves that they arrived; otherwise any number will do.
  await page.getByText(change ? '500 tareas' : /^\d+ tareas$/).waitFor()
  await page.waitForTimeout(1500)
  return page
}

/** From the press to the card's new place: no single piece of work may hold up the page. */
async function moveOnBoard(context: BrowserContext): Promise<number> {
  // The states take turns, so each gets 125 of the 500 cards, and Tarea 0 begins in pendiente.
  const page = await openTasks(context, task =>
    Array.from({ length: 500 }, (_, index) => ({
      ...task,
      id: 10_000 + index,
      titulo: `Tarea ${index}`,
      estado: STATES[index % STATES.length],
      orden: index,
    })),
  )
  const card = page.getByRole('button', { name: 'Tarea 0', exact: true })
  const { x, y } = (await card.boundingBox())!
  const longest = await longestTask(page, async () => {
    await page.mouse.move(x + 40, y + 12)
    await page.mouse.down()
    await page.mouse.move(x + 330, y + 140, { steps: 30 })
    await page.mouse.up()
    await page.waitForTimeout(800)
  })
  await page.close()
  return longest
}

async function readFile(context: BrowserContext): Promise<number> {
  const page = await openTasks(context)
  await page.getByRole('button', { name: 'Importar', exact: true }).click()
  const lines = Array.from(
    { length: 5000 },
    (_, index) => `Tarea ${index},"Piso 4, ala norte",pendiente,media,2027-03-20,2027-03-25,4`,
  )
  const heading = 'titulo,descripcion,estado,prioridad,fecha_inicio,fecha_vencimiento,horas_estimadas'
  const file = {
    name: 'tareas.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from([heading, ...lines].join('\n')),
  }
  const field = page.locator('input[type=file]')
  await field.waitFor()
  await page.waitForTimeout(800)
  const work = await computingOf(page, async () => {
    await field.setInputFiles(file)
    // The button names the count, so it appears only when all 5000 lines have been read.
    await page.getByRole('button', { name: 'Importar 5.000 tareas' }).waitFor()
  })
  await page.close()
  return work
}

/** The quickest of many, in ms: neither the machine's other work nor a sweep of the memory falls into that one. */
function quickest(work: () => unknown): number {
  // The work must be synchronous: a promise would be timed only up to its return.
  const times = Array.from({ length: 100 }, () => {
    const start = performance.now()
    work()
    return performance.now() - start
  })
  return Math.min(...times)
}

function sortByName(): number {
  const tasks = Array.from({ length: 2000 }, (_, index) => ({
    titulo: `Revisión ñandú ${(index * 7919) % 2000}`,
    prioridad: 'media',
    fecha_vencimiento: null,
    orden: 0,
  }))
  const { compare } = new Intl.Collator('es')
  // toSorted leaves the list as it is, so each of the 100 runs meets the same disorder.
  const bare = () => tasks.toSorted((one, other) => compare(one.titulo, other.titulo))
  // 1 would mean that inOrder costs no more than sorting with the bare collator.
  return quickest(() => inOrder(tasks, 'nombre_asc')) / quickest(bare)
}

function scheduleRows(): number {
  const project = { id: 1, nombre: 'Red', porcentaje_avance: 0, fecha_inicio: '2027-01-04' }
  const milestones = Array.from({ length: 200 }, (_, id) => ({
    id: id + 1,
    titulo: `Hito ${id}`,
    estado: 'pendiente',
    fecha_limite: '2027-06-30',
  }))
  const rowsOf = (count: number) => {
    // Built outside the returned function, so the time covers buildGanttRows alone.
    const tasks: ScheduledTask[] = Array.from({ length: count }, (_, id) => ({
      id: id + 1,
      titulo: `Tarea ${id}`,
      estado: 'pendiente',
      hito_id: 1 + (id % 200),
      fecha_inicio: `2027-03-${10 + (id % 9)}`,
      fecha_vencimiento: `2027-04-${10 + (id % 9)}`,
      porcentaje_avance: 0,
      created_at: '2027-01-02T12:00:00Z',
    }))
    return () => buildGanttRows(project, milestones, tasks)
  }
  // Twice the tasks in twice the time gives 2, while work that grows with the square would come
  // near 4.
  return quickest(rowsOf(10_000)) / quickest(rowsOf(5000))
}
