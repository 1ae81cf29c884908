import type { GoogleEvent } from '@/crm/agenda/agenda'
import { dayIn } from '../../core/days'

/** What stands in the calendar of whoever linked theirs: the same appointments for everybody here. */
export const googleEvents = (): GoogleEvent[] =>
  [
    { id: 'google_almuerzo', titulo: 'Almuerzo con proveedores', startAt: dayIn(1), hora_inicio: '13:30' },
    { id: 'google_capacitacion', titulo: 'Capacitación de ventas', startAt: dayIn(4), todo_el_dia: true },
    { id: 'google_dentista', titulo: 'Dentista', startAt: dayIn(9), hora_inicio: '18:15' },
  ].map(event => ({ ...event, es_google: true, enlace: 'https://calendar.google.com/calendar/r' }))
