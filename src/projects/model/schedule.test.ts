/*
 * Checks where tasks, milestones and the project land in the Gantt rows and in the calendar, and
 * on which day the schedule opens. The fixtures carry only the fields that these builders need,
 * and each test overrides the dates that matter to it.
 */
import { expect, test } from 'vitest'
import { dayOf } from '@/lib/format'
import { buildCalendarEvents } from '@/projects/model/calendarEvents'
import { buildGanttRows, type ScheduledTask } from '@/projects/model/schedule'
import type { Milestone, ShownTask } from '@/projects/model/tasks'
import { dayNumber, nearestDay } from '@/projects/page/schedule/timeline'

const project = {
  id: 1,
  nombre: 'Red',
  estado: 'en_progreso',
  porcentaje_avance: 40,
  fecha_inicio: '2026-03-01',
  fecha_fin_estimada: '2026-04-01',
}
const task = (values: Partial<ScheduledTask>): ScheduledTask => ({
  id: 7,
  titulo: 'Cablear',
  estado: 'pendiente',
  porcentaje_avance: 0,
  created_at: '2026-03-10T15:00:00Z',
  ...values,
})
/**
 * Has the same number as the default task, so only the prefixes `tarea-` and `hito-` keep their
 * rows apart.
 */
const milestone = { id: 7, titulo: 'Entrega', estado: 'completado', fecha_limite: null }

// A single date gets three days: due on the 25th starts on the 22nd. Dates in the wrong order are
// swapped, and without dates the day of creation gets five days.
test.each([
  ['only due', { fecha_vencimiento: '2026-03-25' }, '2026-03-22', '2026-03-25'],
  ['only started', { fecha_inicio: '2026-03-20' }, '2026-03-20', '2026-03-23'],
  ['one day', { fecha_inicio: '2026-03-20', fecha_vencimiento: '2026-03-20' }, '2026-03-20', '2026-03-21'],
  [
    'due before its start',
    { fecha_inicio: '2026-03-25', fecha_vencimiento: '2026-03-20' },
    '2026-03-20',
    '2026-03-25',
  ],
  ['no days', {}, '2026-03-10', '2026-03-15'],
])('a task with %s has a place', (_, values, from, until) => {
  // Row 0 is the project, so the only task is row 1.
  const row = buildGanttRows(project, [], [task(values)])[1]!
  expect([dayOf(row.start), dayOf(row.end)]).toEqual([from, until])
})

test('milestones follow their tasks; what has no day says so', () => {
  // Milestone 99 isn't in the list, so its task gets no row.
  const rows = buildGanttRows(
    project,
    [milestone],
    [task({ id: 1 }), task({ hito_id: 7 }), task({ hito_id: 99 })],
  )
  expect(rows.map(({ id, name }) => [id, name])).toEqual([
    ['proyecto-1', 'Red'],
    ['tarea-7', '⚠️ Cablear'],
    ['hito-7', '⚠️ Entrega'],
    ['tarea-1', '⚠️ Cablear'],
  ])
  expect(rows[2]).toMatchObject({ progress: 100, isDisabled: true })
})

test('the calendar keeps the project whatever is filtered, and counts a finished milestone as completed', () => {
  const tasks = [task({ fecha_inicio: '2026-03-20', fecha_vencimiento: '2026-03-25' })] as ShownTask[]
  const goals = [{ ...milestone, fecha_limite: '2026-03-30' }] as Milestone[]
  const ids = (...filters: [kind?: 'tareas' | 'hitos' | 'todos', state?: string]) =>
    buildCalendarEvents(project, tasks, goals, ...filters).map(({ id }) => id)
  const own = ['proyecto-rango', 'proyecto-inicio', 'proyecto-fin']
  expect(ids()).toEqual([...own, 'tarea-7', 'hito-7'])
  expect(ids('tareas')).toEqual([...own, 'tarea-7'])
  // The filter says `completada` and the milestone `completado`, yet it matches; the pending task
  // drops out.
  expect(ids('todos', 'completada')).toEqual([...own, 'hito-7'])
  // With only an end, all three project events start on that day.
  const onlyEnd = buildCalendarEvents({ ...project, fecha_inicio: null }, [], [])
  expect(onlyEnd.map(({ id, start }) => [id, start])).toEqual([
    ['proyecto-rango', '2026-04-01'],
    ['proyecto-inicio', '2026-04-01'],
    ['proyecto-fin', '2026-04-01'],
  ])
})

test('the schedule of a project that is over opens at its last bar', () => {
  // Leaves out the project's row, whose longer span would hide where the bars end.
  const [, ...bars] = buildGanttRows(
    project,
    [],
    [
      task({ fecha_inicio: '2026-03-02', fecha_vencimiento: '2026-03-05' }),
      task({ id: 8, fecha_inicio: '2026-03-20', fecha_vencimiento: '2026-03-25' }),
    ],
  )
  // Noon in local time keeps clear of the edges of the day.
  const day = (text: string) => dayNumber(new Date(`${text}T12:00:00`))
  // After the last bar its end wins, within a bar the day itself, and before the first bar its
  // start.
  expect(nearestDay(bars, day('2026-09-01'))).toBe(day('2026-03-25'))
  expect(nearestDay(bars, day('2026-03-21'))).toBe(day('2026-03-21'))
  expect(nearestDay(bars, day('2025-01-01'))).toBe(day('2026-03-02'))
})
