import { dateAs } from '@/lib/dates'
import { joined } from '@/servicedesk/model/address'
import { getEstadoTecnicoBadge, getEstadoTecnicoLabel } from '@/servicedesk/model/QPLEstados'
import { TONES, type ToneName } from '@/servicedesk/model/tones'
import { bareState } from '@/servicedesk/model/visitStage'
import type { WorkListRow, WorkRow } from '@/servicedesk/technician/workListRow'

/** Some dates come with the hour behind them; agreed days may be words with blanks, as "Lunes a viernes". */
const TIME_OF_DAY = /[ T]\d{1,2}:\d{2}.*$/

const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text)

const dayInWords = (text: string) => (isDay(text) ? dateAs('5 may 2025', text) : text)

type Planned = { date: string; hours: string }

/** The first agreed time: later ones are for later visits. */
function plannedTime(row: WorkListRow): Planned | undefined {
  if (row._tipo === 'tarea')
    return row.fecha_programada ? { date: row.fecha_programada, hours: '' } : undefined
  const window = ([1, 2] as const).find(number => row[`fecha_agendamiento_${number}`])
  if (!window) return undefined
  const [start, end] = [row[`hora_inicio_${window}`], row[`hora_fin_${window}`]]
  return {
    date: row[`fecha_agendamiento_${window}`]!,
    hours: start && end ? ` (${start.slice(0, 5)} - ${end.slice(0, 5)})` : '',
  }
}

/** When a row is agreed for, as it was written; nothing for work that is still to be arranged. */
export const plannedDate = (row: WorkListRow): string | undefined => plannedTime(row)?.date

/** "7 mar 2025 (10:00 - 12:30)"; nothing for work that is still to be arranged. */
export function plannedText(row: WorkListRow): string | undefined {
  const planned = plannedTime(row)
  if (!planned) return undefined
  const date = row._tipo === 'tarea' ? planned.date.slice(0, 10) : planned.date.replace(TIME_OF_DAY, '')
  return dayInWords(date) + planned.hours
}

/** Where the work is: the street with its area beneath, or the area alone. */
export function addressOf(row: WorkListRow): { main: string; area: string } {
  const { direccion_validada, numero_validado, local_validado, comuna, region } = row
  const street = direccion_validada
    ? joined([direccion_validada, numero_validado, local_validado], ' ')
    : row.direccion || row.direccion_comercio || row.dir_concat || ''
  const received = typeof comuna === 'object' ? comuna : null
  const receivedRegion = typeof region === 'object' ? region?.nombre : region
  const area = joined([
    row.comuna_validada || (received ? received.nombre : (comuna as string)),
    row.region_validada || received?.region?.nombre || receivedRegion,
  ])
  return street ? { main: street, area } : { main: area, area: '' }
}

export const nameOfRow = ({ nombre_fantasia, razon_social, comercio }: WorkListRow) =>
  nombre_fantasia || razon_social || comercio?.nombre_fantasia || 'Sin nombre'

const TASK_TONES = new Map<string, ToneName>([
  ['pendiente', 'warning'],
  ['asignado', 'info'],
  ['en_ruta', 'cyan'],
  ['en_sitio', 'purple'],
  ['finalizado', 'success'],
  ['sin_exito', 'error'],
])

export function stateOfRow({ _tipo, estado, estado_label, estado_tecnico, closing }: WorkRow) {
  if (closing === 'refused') return { label: 'Cierre rechazado', look: TONES.error.badge }
  if (closing === 'waiting') return { label: 'Cerrado, por enviar', look: TONES.warning.badge }
  if (_tipo === 'tarea') {
    return {
      label: estado_label || estado || '—',
      look: TONES[TASK_TONES.get(estado ?? '') ?? 'muted'].badge,
    }
  }
  const state = bareState(estado_tecnico)
  return { label: getEstadoTecnicoLabel(state), look: getEstadoTecnicoBadge(state) }
}

const ROUTES = {
  tarea: 'qpl.mi-panel.mis-tareas.show',
  ticket: 'qpl.mi-panel.ver-ticket',
  incidente: 'qpl.mi-panel.ver-incidente',
}

export const addressOfPage = ({ _tipo, id }: WorkListRow) => route(ROUTES[_tipo] ?? ROUTES.incidente, id)

/** What a visit takes, for phones that keep it ahead: tasks are closed on a page of their own. */
export const pagesOfVisit = (row: WorkListRow): string[] => [
  addressOfPage(row),
  ...(row._tipo === 'tarea' ? [route('qpl.mi-panel.mis-tareas.cierre', row.id)] : []),
]
