/*
 * Defines the table columns for expense reports, along with the small components that draw their
 * cells. `reportColumns` lists the columns in the order they appear and hands single fields, or
 * the whole report, to those components. The mode decides whether there is a service column, how
 * tight the cells are, and whether the reference is a link or plain text. Missing values show as a
 * dash or a fallback, so a report with gaps still gets a full row.
 */
import clsx from 'clsx'
import { Banknote, Bike, Bus, Car, type LucideIcon, MapPin, Ship } from 'lucide-react'
import { formatDate, formatPesos, formatTime } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import {
  type ExpenseReportRecord,
  reportStates,
  transportLabel,
  tripKinds,
} from '@/shell/visits/expenses/expenseReport'
import { Badge, type Tone } from '@/ui/Badge'
import type { Column } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/** Whose trips the board shows: to incidents, or to field-service tickets. */
export type BoardMode = 'qpl' | 'fieldservice'

type Report = ExpenseReportRecord

/**
 * The second entry is a text colour, given only where it carries meaning: 'auto', 'taxi' and
 * 'taxi_app' share the car, and the colour tells them apart.
 */
const TRANSPORT_MARKS = new Map<string, [icon: LucideIcon, ink?: string]>([
  ['auto', [Car]],
  ['moto', [Bike]],
  ['bus', [Bus]],
  ['taxi', [Car, 'text-warning-ink']],
  ['taxi_app', [Car, 'text-primary-ink']],
  ['barcasa', [Ship]],
])

export function TransportIcon({ transport }: { transport: string }) {
  // The defaults work on two levels. A transport that isn't in the map gets the pin, and an entry
  // without a colour gets the muted one: 'bus' gives a muted bus, 'taxi' a car in the warning
  // colour.
  const [Icon, ink = 'text-muted-foreground'] = TRANSPORT_MARKS.get(transport) ?? [MapPin]
  // Hidden from screen readers, so whoever uses the icon without TransportMark has to supply the
  // text.
  return <Icon className={`size-4 shrink-0 ${ink}`} aria-hidden />
}

export function TransportMark({ transport }: { transport: string }) {
  return (
    <span className="inline-flex items-center gap-1.5 whitespace-nowrap">
      <TransportIcon transport={transport} />
      {transportLabel(transport)}
    </span>
  )
}

export function PaymentBadge({ report }: { report: Report }) {
  // A missing `pagado` counts as not paid, just like false.
  const [tone, label]: [Tone, string] = report.pagado ? ['success', 'Pagado'] : ['neutral', 'Pendiente']
  return (
    <Badge tone={tone} icon={<Banknote aria-hidden />}>
      {label}
    </Badge>
  )
}

/**
 * Builds a new array at each call. The service column is spread in between transport and reference
 * for 'fieldservice' alone; in 'qpl' an empty array takes its place, so no gap is left.
 */
export function reportColumns(mode: BoardMode): Column<Report>[] {
  const service: Column<Report> = {
    key: 'servicio',
    header: 'Servicio',
    // The ticket, its service and the name may each be missing; any of these gaps ends in a dash.
    cell: ({ field_service_ticket }) => {
      const name = field_service_ticket?.servicio?.nombre
      return name ?? '-'
    },
  }
  const columns: Column<Report>[] = [
    {
      key: 'tecnico',
      header: 'Técnico',
      className: 'font-medium',
      cell: ({ usuario }) => usuario?.name ?? '-',
    },
    {
      key: 'fecha',
      header: 'Fecha',
      // Day and time stand below each other, so that the decisions stay in sight.
      className: 'tabular-nums',
      cell: ({ created_at }) => (
        <>
          <span className="whitespace-nowrap">{formatDate(created_at)}</span> {formatTime(created_at)}
        </>
      ),
    },
    {
      key: 'tipo',
      header: 'Tipo',
      phone: 'none',
      cell: ({ tipo_rendicion }) => <Badge icon={false}>{tripKinds.label(tipo_rendicion)}</Badge>,
    },
    {
      key: 'transporte',
      header: 'Transporte',
      // 'otro' has no entry in TRANSPORT_MARKS, so a report without a transport shows the pin.
      cell: ({ tipo_transporte }) => <TransportMark transport={tipo_transporte ?? 'otro'} />,
    },
    ...(mode === 'fieldservice' ? [service] : []),
    {
      key: 'referencia',
      header: 'Referencia',
      cell: report => <Reference report={report} mode={mode} />,
    },
    {
      key: 'monto',
      header: 'Monto',
      align: 'end',
      // `Number` takes the distance as text or as a number. Null gives 0 and undefined gives NaN;
      // neither is above 0, so the second line is left out instead of reading 'null km'.
      cell: ({ valor_total, kilometros }) => (
        <>
          <div className="font-medium">{formatPesos(valor_total, '-')}</div>
          {Number(kilometros) > 0 && (
            <div className="whitespace-nowrap text-muted-foreground text-xs">{kilometros} km</div>
          )}
        </>
      ),
    },
    {
      key: 'estado',
      header: 'Estado',
      phone: 'corner',
      cell: ({ estado }) => <StatusBadge of={reportStates} value={estado} />,
    },
    { key: 'pago', header: 'Pago', cell: report => <PaymentBadge report={report} /> },
  ]
  // Field service has one column more.
  return mode === 'qpl'
    ? columns
    : columns.map(column => ({ ...column, className: clsx(column.className, 'pr-0') }))
}

/** The incident opens beside the board, which keeps its place. */
export function Reference({ report, mode }: { report: Report; mode: BoardMode }) {
  const { qpl_incidente_id, field_service_ticket_id, numero_visita } = report
  // The space before the number doesn't break, which keeps 'Visita 2' on one line. Without a visit
  // number this is an empty string and can be appended anywhere below.
  const visit = numero_visita ? ` (Visita\u00a0${numero_visita})` : ''
  if (mode === 'fieldservice') return `#${field_service_ticket_id}${visit}`
  // There is nothing to link to without an incident: visit 2 gives '- (Visita 2)', and no visit
  // gives a single dash.
  if (!qpl_incidente_id) return visit ? `-${visit}` : '-'
  // The second address is built only when the lookup of the first gives null or undefined.
  const address =
    routeIfKnown('qpl.incidentes.show', [qpl_incidente_id]) ??
    route('qpl.mi-panel.ver-incidente', { incidente: qpl_incidente_id, readonly: 1 })
  return (
    <>
      <a
        href={address}
        target="_blank"
        rel="noopener noreferrer"
        className="font-medium text-primary-ink hover:underline"
      >
        #{qpl_incidente_id}
      </a>
      {visit}
    </>
  )
}
