import { dateAs } from '@/lib/dates'
import type { VisitWindows } from '@/servicedesk/model/incident'

type Text = string | null | undefined

const WEEKDAY = /lunes|martes|mi[eé]rcoles|jueves|viernes|s[aá]bado|domingo/

const clock = (time: Text) => time?.slice(0, 5) || '00:00'

/** An agreed time in words: "vie, 7 mar de 10:00 a 12:30", "Lunes, Miercoles de 09:00 a 18:00". */
export function formatVentanaVisita(fecha: Text, inicio: Text, fin: Text): string {
  if (!fecha) return ''
  return `${dayInWords(fecha)} de ${clock(inicio)} a ${clock(fin)}`
}

function dayInWords(text: string): string {
  if (WEEKDAY.test(text.toLowerCase())) {
    const names = text.split(',').map(name => name.trim())
    return names.map(name => name.charAt(0).toUpperCase() + name.slice(1).toLowerCase()).join(', ')
  }
  const date = localDay(text.split(' ')[0]!)
  return Number.isNaN(date.getTime()) ? text : dateAs('lun, 5 may', date)
}

function localDay(text: string): Date {
  const [first = '', second = '', third = ''] = text.split(/[-/]/)
  if (text.includes('/') && third.length === 4) return new Date(`${third}-${two(second)}-${two(first)}T00:00`)
  return text.includes('/') ? new Date(text) : new Date(`${text}T00:00`)
}

const two = (figures: string) => figures.padStart(2, '0')

/** When the technician is expected, by the first window that has a date; later ones are for later visits. */
export function textoProximaVisita(incidente: VisitWindows): string | undefined {
  const window = ([1, 2] as const).find(number => incidente[`fecha_agendamiento_${number}`])
  if (!window) return undefined
  const date = incidente[`fecha_agendamiento_${window}`]!
  const start = incidente[`hora_inicio_${window}`]
  const end = incidente[`hora_fin_${window}`]
  const hours = start && end ? ` (${start.slice(0, 5)} - ${end.slice(0, 5)})` : ''
  // At noon no time zone moves it to another day.
  const day = /^\d{4}-\d{2}-\d{2}$/.test(date) ? dateAs('lunes, 5 de mayo de 2025', date) : date
  return day + hours
}
