/*
 * Describes the columns of the incident table: how each cell is drawn, which ones can be sorted
 * and where they go on a phone. The list is built anew from two options, one that adds the
 * merchant's number of tickets and one that appends the distance column. Small helpers below
 * choose the visit to show and name its day. Cells run when rows are drawn, so they can use
 * constants declared further down.
 */
import { formatDay, today } from '@/lib/format'
import { shortName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { DistanceCell } from '@/servicedesk/incidents/list/DistanceCell'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { DrivingDistances } from '@/servicedesk/incidents/list/useDrivingDistances'
import { merchantAddress, merchantName, WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import {
  formatEstadoIncidente,
  formatFechaAgendamiento,
  formatFechaCorta,
  getEstadoIncidenteClase,
} from '@/servicedesk/model/incidenteFormatters'
import { Badge } from '@/ui/Badge'
import { type Column, TwoLines } from '@/ui/DataTable'

type ColumnOptions = {
  /** Only merchants with several incidents are shown: how many matters then. */
  ticketsMultiples: boolean
  /** While the list looks near a place. */
  distances?: { driving: DrivingDistances; isComputing: boolean }
}

export function incidentColumns({ ticketsMultiples, distances }: ColumnOptions): Column<IncidentRow>[] {
  // Built on each call but appended only when `distances` is given, hence the optional chaining.
  // An incident without a driving distance gets `undefined`, which the cell handles.
  const distance: Column<IncidentRow> = {
    key: 'distancia',
    header: 'Distancia',
    width: '8.5rem',
    cell: incidente => (
      <DistanceCell
        incidente={incidente}
        driving={distances?.driving[incidente.id]}
        isComputing={distances?.isComputing ?? false}
      />
    ),
  }
  return [
    {
      // Numbers are given in order: the newest ones first is what "by incident" means.
      key: 'created_at',
      header: 'Incidente',
      sortable: true,
      width: '7.5rem',
      phone: 'title',
      cell: ({ incidente, created_at }) => (
        <TwoLines
          first={<span className="text-primary-ink tabular-nums">{incidente}</span>}
          second={formatFechaCorta(created_at)}
        />
      ),
    },
    {
      key: 'nombre_fantasia',
      header: 'Comercio',
      sortable: true,
      phone: 'title',
      cell: incidente => (
        <TwoLines
          first={merchantName(incidente)}
          second={
            ticketsMultiples
              ? `${incidente.tickets_comercio} tickets · ${merchantAddress(incidente)}`
              : merchantAddress(incidente)
          }
        />
      ),
    },
    {
      key: 'estado',
      header: 'Estado',
      sortable: true,
      width: '11.5rem',
      phone: 'corner',
      // State and closing result go together into both look and text, so incidents in the same
      // state can differ here.
      cell: ({ estado, resultado_cierre }) => (
        <Badge look={getEstadoIncidenteClase(estado, resultado_cierre)}>
          {formatEstadoIncidente(estado, resultado_cierre)}
        </Badge>
      ),
    },
    {
      key: 'prioridad',
      header: 'Prioridad',
      sortable: true,
      width: '6.5rem',
      cell: ({ prioridad }) => <span className={PRIORITY_INK[prioridad]}>{priorities.label(prioridad)}</span>,
    },
    {
      key: 'tecnico',
      header: 'Técnico',
      className: 'truncate',
      sortable: true,
      width: '8.5rem',
      cell: ({ tecnico_qpl: person }) => shortName(person) || '—',
    },
    { key: 'visita', header: 'Visita', sortable: true, width: '8rem', cell: agreedVisit },
    ...(distances ? [distance] : []),
  ]
}

/**
 * Priorities without an entry get no class and keep the ordinary ink.
 */
const PRIORITY_INK: Record<string, string> = {
  alta: 'font-semibold',
  critica: 'font-semibold text-error-ink',
}

/** The latest window that was agreed on. */
function agreedVisit(incidente: IncidentRow) {
  // Searches from the end, so the order of `WINDOW_NUMBERS` decides which window is the latest. A
  // date is what counts: a window with hours but no date is passed over.
  const number = WINDOW_NUMBERS.findLast(one => incidente[`fecha_agendamiento_${one}`])
  if (!number) return '—'
  // Cuts "09:30:00" to "09:30". With one hour missing the other stands alone, without a dash.
  const from = incidente[`hora_inicio_${number}`]?.slice(0, 5)
  const until = incidente[`hora_fin_${number}`]?.slice(0, 5)
  return (
    <TwoLines
      first={dayName(incidente[`fecha_agendamiento_${number}`]!)}
      second={[from, until].filter(Boolean).join(' – ')}
    />
  )
}

/**
 * Shifts in days from today, as `today` takes them.
 */
const NEAR_DAYS = [
  [-1, 'Ayer'],
  [0, 'Hoy'],
  [1, 'Mañana'],
] as const

function dayName(value: string): string {
  // Compares the date part as text, without making a `Date`, so no time zone can move the day.
  const day = value.slice(0, 10)
  const near = NEAR_DAYS.find(([shift]) => today(shift) === day)
  if (near) return near[1]
  // Tests the shape only. A value that doesn't begin with such a date goes uncut to the other
  // formatter.
  return /^\d{4}-\d\d-\d\d$/.test(day) ? formatDay(day) : formatFechaAgendamiento(value)
}
