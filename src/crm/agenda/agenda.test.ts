/*
 * Pins down the agenda's rules for dates and companies by calling its plain functions with fixed
 * input, without drawing a component: how long a task lasts, how a month is laid out, on which
 * days items stand, and what stays chosen when the company changes.
 */
import { expect, it } from 'vitest'
import { withCompany } from '@/crm/agenda/about'
import { itemsOfTask } from '@/crm/agenda/agendaItems'
import { byDay, monthGrid, weekdayNames } from '@/crm/agenda/calendar/monthGrid'
import { taskDuration } from '@/crm/agenda/taskDuration'

it.each([
  ['2026-12-19', '2026-12-21', null, null, true, '3 días'],
  ['2026-12-19', '2026-12-19', '09:00', '18:00', true, '1 día'],
  // The clocks go forward that night.
  ['2026-09-05', '2026-09-07', null, null, true, '3 días'],
  ['2026-12-19', '2026-12-19', '09:15', '10:45:00', false, '1h 30m'],
  ['2026-12-19', '2026-12-19', '09:15', '09:40', false, '25m'],
  ['2026-12-19', '2026-12-20', '09:15', '09:40', false, null],
  ['2026-12-19', null, null, null, true, null],
])(
  'from %s to %s, %s to %s, all day %s: %s',
  (fecha_inicio, fecha_fin, hora_inicio, hora_fin, todo_el_dia, lasts) => {
    expect(taskDuration({ fecha_inicio, fecha_fin, hora_inicio, hora_fin, todo_el_dia })).toBe(lasts)
  },
)

// Months count from 0, so 5 is June. Weeks begin on Monday here: a first day on a Sunday leaves (0
// - 1 + 7) % 7 = 6 cells empty.
it.each([
  ['June 2026 begins on a Monday', 2026, 5, 0, 30],
  ['February 2026 begins on a Sunday', 2026, 1, 6, 28],
  ['2028 is a leap year', 2028, 1, 1, 29],
])('%s', (_, year, month, empty, days) => {
  const grid = monthGrid({ year, month }, 1)
  expect([grid.empty, grid.days.length]).toEqual([empty, days])
})

it('begins the week on any day, and puts nothing on a day that is none', () => {
  expect(weekdayNames('es-ES', 1)).toEqual(['LUN', 'MAR', 'MIÉ', 'JUE', 'VIE', 'SÁB', 'DOM'])
  const task = {
    id: 1,
    titulo: 'Feria',
    tipo_tarea: 'otro',
    prioridad: 'media',
    estado: 'pendiente',
    todo_el_dia: true,
  }
  const items = itemsOfTask({ ...task, fecha_inicio: '2026-12-30', fecha_fin: '2027-01-01' })
  // The task crosses the end of the year and stands on three days; the text that is no date adds
  // no key.
  expect([...byDay([...items, { startAt: 'mañana' }]).keys()]).toEqual([
    '2026-12-30',
    '2026-12-31',
    '2027-01-01',
  ])
})

it('lets go of what belongs to another company', () => {
  const contacts = [
    { id: 1, crm_empresa_id: '7' },
    { id: 2, crm_empresa_id: 8 },
  ]
  const about = { crm_empresa_id: '', crm_contacto_id: '1', crm_deal_id: '5' }
  // The id "7" is text in the row, as some come, and still matches. The deal goes because no row
  // is found for it.
  expect(withCompany(about, '7', contacts, [])).toEqual({
    crm_empresa_id: '7',
    crm_contacto_id: '1',
    crm_deal_id: '',
  })
  expect(withCompany(about, '8', contacts, []).crm_contacto_id).toBe('')
  // No company lets go of the contact too, although `ofCompany` would then offer all of them.
  expect(withCompany(about, '', contacts, []).crm_contacto_id).toBe('')
})
