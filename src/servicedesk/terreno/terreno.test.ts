/*
 * Checks the rules that turn a board row into a column, a waiting time, calendar events and a last
 * visit. The builders below make rows that differ from one plain default only in what a case is
 * about, and the waiting times are measured against a fixed clock.
 */
import { expect, it } from 'vitest'
import type { IncidentVisitRecord } from '@/servicedesk/model/incident'
import { type BoardRow, lastVisit } from '@/servicedesk/terreno/boardRow'
import { fieldEvents } from '@/servicedesk/terreno/fieldEvents'
import { columnOf } from '@/servicedesk/terreno/kanbanColumns'
import { waitingTime } from '@/servicedesk/terreno/waitingTime'

const NOW = Date.parse('2026-10-07T12:00:00Z')
/**
 * A negative count gives a moment in the future: -5 is 12:05 on the same day.
 */
const minutesAgo = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString()

/**
 * By default a row has no technician state, no assignment date and no visits, so a case has to
 * name the ones it needs.
 */
const row = (changes: Partial<BoardRow>): BoardRow => ({
  id: 7,
  incidente: 'QPL-7',
  estado: 'coordinado',
  prioridad: 'media',
  codigo_comercio: 'C-1',
  nombre_fantasia: 'Café Altura',
  created_at: '2026-10-01T12:00:00Z',
  ...changes,
})
const visited = (...visitas: IncidentVisitRecord[]) => row({ historial_visitas: { visitas } })

it.each([
  ['asignado', null, 'asignado'],
  ['pendiente_asignacion', null, 'asignado'],
  [null, null, 'asignado'],
  ['en_camino', null, 'en_ruta'],
  ['en_sitio [reparacion]', null, 'en_sitio'],
  ['finalizado [tarde]', 'exitoso', 'finalizado_exito'],
  ['finalizado', null, 'finalizado_sin_exito'],
  ['cancelado', 'exitoso', 'finalizado_sin_exito'],
])('a technician at %s with the result %s stands under %s', (estado_tecnico, resultado_cierre, column) => {
  expect(columnOf({ estado_tecnico, resultado_cierre })).toBe(column)
})

// The pairs sit on the edges: 479 minutes are still normal and 480 raise the alert, while 72 hours
// make the third full day and turn critical. 53 hours are 2 days and 5 hours.
it.each([
  [45, '45m', 'normal'],
  [7 * 60 + 59, '7h 59m', 'normal'],
  [8 * 60, '8h 0m', 'alerta'],
  [53 * 60, '2d 5h', 'alerta'],
  [72 * 60, '3d 0h', 'critico'],
])('who was assigned %i minutes ago has waited for %s', (minutes, text, level) => {
  expect(waitingTime(row({ fecha_asignacion_tecnico: minutesAgo(minutes) }), NOW)).toEqual({ text, level })
})

it('nobody waits once the visit is over, or before it was given to anybody', () => {
  const assigned = { fecha_asignacion_tecnico: minutesAgo(60) }
  expect(waitingTime(row({ ...assigned, estado_tecnico: 'finalizado [tarde]' }), NOW)).toBeNull()
  expect(waitingTime(row({ fecha_asignacion_tecnico: minutesAgo(-5) }), NOW)).toBeNull()
  // An unreadable date gives no waiting time, and the creation date that the row also has doesn't
  // step in for it.
  expect(waitingTime(row({ fecha_asignacion_tecnico: 'pronto' }), NOW)).toBeNull()
})

it('the calendar shows every closed visit, and an assignment only before the first one', () => {
  const several = visited(
    { fecha_cierre: '2026-10-02T15:00:00Z', resultado: 'en_espera' },
    { fecha_cierre: null },
    { fecha_cierre: '2026-10-05T15:00:00Z', resultado: 'exitoso' },
  )
  // The open second visit gets no event, yet it keeps its number and is counted: the ids go from
  // v1 to v3, and `visits` is 3.
  expect(fieldEvents([several])).toMatchObject([
    { id: '7-v1', title: '⏳ V1 Inc:QPL-7 - Café Altura', tone: 'warning', visits: 3 },
    { id: '7-v3', title: '✅ V3 Inc:QPL-7 - Café Altura', tone: 'success', number: 3 },
  ])
  // One open visit is enough to suppress the assignment event too.
  expect(fieldEvents([visited({ fecha_cierre: null })])).toEqual([])
  // Without an assignment date the event starts at the creation date, and the internal ticket
  // takes the place of the incident number in the title.
  expect(fieldEvents([row({ ticket_qpl_interno: 'PV-9' })])).toMatchObject([
    { id: '7-assign', title: '📋 QPL:PV-9 - Café Altura', start: '2026-10-01T12:00:00Z', visit: null },
  ])
})

it('the last visit counts as last even before it was closed', () => {
  expect(lastVisit(row({}))).toBeNull()
  expect(lastVisit(visited({ fecha_cierre: '2026-10-02T15:00:00Z' }, {}))).toMatchObject({
    numeroVisita: 2,
    totalVisitas: 2,
    fechaCierre: null,
  })
})
