import { dateAs } from '@/lib/dates'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'

type Planned = Pick<FieldTaskRecord, 'fecha_programada' | 'hora_inicio' | 'hora_fin'>

/** "viernes, 7 de marzo, 10:00 a 12:30", as far as it was planned. */
export function taskTime({ fecha_programada, hora_inicio, hora_fin }: Planned): string {
  // At noon no time zone moves it to another day.
  const date = fecha_programada && new Date(`${fecha_programada.slice(0, 10)}T12:00`)
  const day = date && !Number.isNaN(date.getTime()) ? dateAs('lunes, 5 de mayo', date) : fecha_programada
  const hours = [hora_inicio, hora_fin].flatMap(time => (time ? [time.slice(0, 5)] : []))
  return [day, hours.join(' a ')].filter(Boolean).join(', ')
}
