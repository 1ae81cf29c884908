/*
 * Draws expense reports as a badge, as a searchable column with its sum of money, and as cards for
 * the column and for a phone's list. Standing, reference and search texts come from reportTexts,
 * and both cards share one head line. Nothing here holds state: a click hands the whole report
 * back to the caller, and searching and paging are left to SearchableColumn.
 */
import clsx from 'clsx'
import { Banknote, CircleCheck, CircleX, Clock, Eye, type LucideIcon, Receipt } from 'lucide-react'
import { formatPesos } from '@/lib/format'
import { TransportIcon } from '@/servicedesk/expenses/reportColumns'
import { formatFechaHora } from '@/servicedesk/model/incidenteFormatters'
import {
  placeOf,
  referenceOf,
  STANDINGS,
  type Standing,
  searchedOf,
  standingOf,
} from '@/servicedesk/technician/mine/reportTexts'
import { type ColumnProps, SearchableColumn } from '@/servicedesk/technician/mine/SearchableColumn'
import { type ExpenseReportRecord, tripKinds } from '@/shell/visits/expenses/expenseReport'
import { Badge, type Tone } from '@/ui/Badge'

type Report = ExpenseReportRecord

/**
 * Keyed by Standing, so a new standing does not compile until it has a tone and an icon.
 */
const LOOKS: Record<Standing, [tone: Tone, icon: LucideIcon]> = {
  pagado: ['success', Banknote],
  pendiente: ['warning', Clock],
  aprobado: ['info', CircleCheck],
  rechazado: ['error', CircleX],
}

/**
 * Asks for just the two fields that decide the standing, so a caller needs no whole report.
 */
export function RendicionStatusBadge(report: Pick<Report, 'estado' | 'pagado'>) {
  const standing = standingOf(report)
  const [tone, Icon] = LOOKS[standing]
  return (
    <Badge tone={tone} icon={<Icon aria-hidden />}>
      {STANDINGS[standing]}
    </Badge>
  )
}

/** A rejection shows first here, also of a report that was paid all the same. */
function edgeOf({ estado, pagado }: Report): string {
  // The order is the reverse of standingOf, which asks for payment first. A report both rejected
  // and paid therefore has a red edge in the column while its badge says "Pagado". Any other
  // unpaid state, known or not, ends in amber, as it ends in 'pendiente' there.
  if (estado === 'rechazado') return 'border-l-red-500'
  if (pagado) return 'border-l-emerald-500'
  return estado === 'aprobado' ? 'border-l-blue-500' : 'border-l-amber-500'
}

type RendicionColumnProps = ColumnProps<Report> & {
  /** What all its reports are worth. */
  total: number
}

/**
 * Number() lets amounts arrive as text, which + would otherwise join instead of add. Null and
 * unreadable values count as 0, since a single NaN would spoil the sum: 1000, null and "500" give
 * 1500.
 */
const worthOf = (reports: Report[]) =>
  reports.reduce((total, { valor_total }) => total + (Number(valor_total) || 0), 0)

/**
 * `found` is undefined while nothing is searched, and then the given total shows. A search without
 * hits passes an empty array, which is truthy, so the amount is 0 and not the total.
 */
export function RendicionColumn({ total, ...column }: RendicionColumnProps) {
  return (
    <SearchableColumn
      {...column}
      searched={searchedOf}
      placeholder="Ticket, comercio, tipo..."
      emptyIcon={Receipt}
      emptyText="Sin rendiciones"
      amount={found => formatPesos(found ? worthOf(found) : total)}
      card={report => <RendicionCard key={report.id} rendicion={report} onClick={column.onCardClick} />}
    />
  )
}

type CardProps = { rendicion: Report; onClick: (report: Report) => void }

/** A report as it stands in a column. */
export function RendicionCard({ rendicion, onClick }: CardProps) {
  // The whole card is one button, hence spans inside it: a button may not hold block elements such
  // as p or div. The date is cut to day and month, "05/03/2025 14:30" becoming "05/03". `shrink-0`
  // keeps the cards from being squeezed in the column's scrolling flex box.
  return (
    <button
      type="button"
      onClick={() => onClick(rendicion)}
      className={clsx(
        'flex w-full shrink-0 flex-col gap-1 rounded-md border border-border border-l-4 px-2.5 py-2 text-left hover:bg-muted/50',
        edgeOf(rendicion),
      )}
    >
      <Head report={rendicion} />
      <span className="flex w-full justify-between gap-2 text-muted-foreground text-xs">
        <span className="truncate">🎫 {referenceOf(rendicion) || '-'}</span>
        <span className="max-w-[100px] truncate">{placeOf(rendicion) || '-'}</span>
      </span>
      <span className="flex w-full justify-between gap-2 text-muted-foreground text-xs">
        <span>Visita #{rendicion.numero_visita}</span>
        <span className="tabular-nums">📅 {formatFechaHora(rendicion.created_at).slice(0, 5)}</span>
      </span>
    </button>
  )
}

/** A report as it stands in a phone's list. */
export function RendicionListCard({ rendicion, onClick }: CardProps) {
  const { incidente, field_service_ticket: ticket, numero_visita, created_at } = rendicion
  // The incident goes before the field-service ticket, and unlike referenceOf it falls back to its
  // own id when it has no number. Here only the button opens the report, not the whole card.
  return (
    <article className="card flex flex-col gap-1.5 p-3">
      <Head report={rendicion} />
      <p className="flex justify-between gap-2 text-muted-foreground tabular-nums">
        <span>{formatFechaHora(created_at).slice(0, 10)}</span>
        <span>Visita #{numero_visita}</span>
      </p>
      {incidente ? (
        <p className="truncate">🎫 {incidente.ticket_qpl_interno || `#${incidente.id}`}</p>
      ) : (
        ticket && (
          <p className="truncate">
            🔧 FS-{ticket.id}
            {ticket.servicio?.nombre && ` · ${ticket.servicio.nombre}`}
          </p>
        )
      )}
      <footer className="flex items-center justify-between gap-2">
        <RendicionStatusBadge estado={rendicion.estado} pagado={rendicion.pagado} />
        <ViewButton onClick={() => onClick(rendicion)} />
      </footer>
    </article>
  )
}

/**
 * A report without a means of transport gets the icon of 'otro'.
 */
function Head({ report: { tipo_rendicion, tipo_transporte, valor_total } }: { report: Report }) {
  return (
    <span className="flex w-full items-center gap-1.5">
      <TransportIcon transport={tipo_transporte ?? 'otro'} />
      <span className="min-w-0 flex-1 truncate font-medium">{tripKinds.label(tipo_rendicion)}</span>
      <b className="whitespace-nowrap text-success-ink tabular-nums">{formatPesos(valor_total, '-')}</b>
    </span>
  )
}

/**
 * Also used by the terminals' list card. The explicit type keeps it from submitting a form around
 * it, and `min-h-11` gives a finger 44 px at the usual root size.
 */
export const ViewButton = ({ onClick }: { onClick: () => void }) => (
  <button
    type="button"
    onClick={onClick}
    className="inline-flex min-h-11 items-center gap-1.5 rounded-sm px-2 font-medium text-primary-ink"
  >
    <Eye className="size-4" aria-hidden />
    Ver
  </button>
)
