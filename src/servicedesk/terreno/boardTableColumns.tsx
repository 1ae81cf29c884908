/*
 * Defines what the table shows of a row, once for a desk and once for a phone. Both sets read the
 * row through the helpers of boardRow and share the badges and the waiting time, but the phone
 * gives several fields as plain text where the desk draws components. Both are functions, because
 * their buttons depend on something outside the row: the connection for the desk, the means to
 * change technicians for the phone.
 */
import { Link } from '@inertiajs/react'
import { Eye } from 'lucide-react'
import { formatDate } from '@/lib/format'
import {
  type BoardRow,
  lastVisit,
  merchantOf,
  technicianOf,
  technicianState,
} from '@/servicedesk/terreno/boardRow'
import { IncidentState, TechnicianState, TicketNumbers } from '@/servicedesk/terreno/RowBadges'
import type { TechnicianChange } from '@/servicedesk/terreno/useTechnicianChange'
import { WaitingTime } from '@/servicedesk/terreno/WaitingTime'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { type Column, TwoLines } from '@/ui/DataTable'

const detailOf = ({ id }: BoardRow) => route('qpl.terreno.tickets.show', id)

export const deskColumns = (isOnline: boolean): Column<BoardRow>[] => [
  {
    key: 'incidente',
    header: 'Ticket',
    sortable: true,
    width: '9rem',
    cell: row => <TicketNumbers row={row} />,
  },
  {
    key: 'comercio',
    header: 'Comercio',
    sortable: true,
    width: '10.5rem',
    // The title gives the merchant's whole name on hovering, however the cell lays it out.
    cell: row => (
      <span title={merchantOf(row)}>
        <TwoLines first={merchantOf(row)} second={row.codigo_comercio || 'N/A'} />
      </span>
    ),
  },
  {
    key: 'region',
    header: 'Región',
    sortable: true,
    width: '7.5rem',
    cell: row => <Cut>{row.region_display || 'Sin región'}</Cut>,
  },
  {
    key: 'comuna',
    header: 'Comuna',
    sortable: true,
    width: '7.25rem',
    cell: row => <Cut>{row.comuna_display || 'Sin comuna'}</Cut>,
  },
  {
    key: 'tecnico',
    header: 'Técnico',
    sortable: true,
    width: '7.25rem',
    cell: row => {
      const name = technicianOf(row)
      // This goes by the name and not by `tecnico_qpl_id`, which is what the menu's unassign item
      // looks at.
      if (!name) return <em className="text-muted-foreground">Sin asignar</em>
      return (
        <span className="text-success-ink">
          <Cut>{name}</Cut>
        </span>
      )
    },
  },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    width: '9.25rem',
    // The second badge is left out when `technicianState` gives nothing. It is `named` here
    // because it stands right under the incident's badge.
    cell: row => (
      <div className="flex flex-col items-start gap-0.5">
        <IncidentState row={row} />
        {technicianState(row) && <TechnicianState row={row} named />}
      </div>
    ),
  },
  {
    key: 'cierre',
    header: 'Último cierre',
    sortable: true,
    width: '7.75rem',
    cell: row => <LastClosing row={row} />,
  },
  {
    key: 'asignacion',
    header: 'Espera',
    sortable: true,
    width: '6.25rem',
    // The cell stays empty for a row that has no waiting time.
    cell: row => <WaitingTime row={row} />,
  },
  {
    key: 'ver',
    header: '',
    hasButtons: true,
    width: '3.5rem',
    // A link has no disabled state of its own, so offline a disabled button takes its place, with
    // the same icon and the same label for screen readers.
    cell: row =>
      isOnline ? (
        <ButtonLink
          variant="ghost"
          size="icon"
          href={detailOf(row)}
          aria-label={`Ver detalle de ${merchantOf(row)}`}
          title="Ver detalle"
        >
          <Eye aria-hidden />
        </ButtonLink>
      ) : (
        <Button variant="ghost" size="icon" disabled aria-label={`Ver detalle de ${merchantOf(row)}`}>
          <Eye aria-hidden />
        </Button>
      ),
  },
]

/**
 * Shows two lines at most and keeps the whole text in the title. The children have to be plain
 * text, because they are also the value of that attribute.
 */
function Cut({ children }: { children: string }) {
  return (
    <span className="line-clamp-2 break-words" title={children}>
      {children}
    </span>
  )
}

/**
 * Goes by the last visit alone: while that one has no closing date the cell shows '-', even if an
 * earlier visit was closed.
 */
function LastClosing({ row }: { row: BoardRow }) {
  const visit = lastVisit(row)
  if (!visit?.fechaCierre) return '-'
  // A `resultado` other than 'exitoso' is drawn as a failure, and a missing one leaves the badge
  // out.
  const { fechaCierre, numeroVisita, totalVisitas, resultado } = visit
  return (
    <div className="flex flex-col items-start gap-0.5 whitespace-nowrap">
      <span className="tabular-nums">{formatDate(fechaCierre)}</span>
      <span className="text-muted-foreground text-xs">
        Visita {numeroVisita} de {totalVisitas}
      </span>
      {resultado && (
        <Badge tone={resultado === 'exitoso' ? 'success' : 'error'}>
          {resultado === 'exitoso' ? 'Exito' : 'Sin exito'}
        </Badge>
      )}
    </div>
  )
}

/** A phone's card, with its own buttons in the place of a menu. */
export const phoneColumns = (change: TechnicianChange | undefined): Column<BoardRow>[] => [
  { key: 'ticket', header: '', cell: row => <TicketNumbers row={row} /> },
  {
    key: 'estado',
    header: '',
    phone: 'corner',
    // Unlike the desk's cell, this one shows the technician's state without "Tec: ".
    cell: row => (
      <div className="flex flex-col items-end gap-1">
        <IncidentState row={row} />
        {technicianState(row) && <TechnicianState row={row} />}
      </div>
    ),
  },
  { key: 'comercio', header: 'Comercio:', cell: merchantOf },
  { key: 'codigo', header: 'Codigo:', cell: row => row.codigo_comercio || 'N/A' },
  { key: 'region', header: 'Region:', cell: row => row.region_display || 'Sin región' },
  { key: 'comuna', header: 'Comuna:', cell: row => row.comuna_display || 'Sin comuna' },
  { key: 'tecnico', header: 'Tecnico:', cell: row => technicianOf(row) || 'Sin asignar' },
  { key: 'cierre', header: 'Cierre:', cell: closingInWords },
  { key: 'espera', header: '', cell: row => <WaitingTime row={row} /> },
  {
    key: 'acciones',
    header: '',
    hasButtons: true,
    // Takes the place of the row's link and menu, which TicketsTable leaves out on a phone.
    // Without `change` only "Ver" remains.
    cell: row => (
      <div className="flex gap-2 pt-2">
        <Link href={detailOf(row)} className="button button-outline">
          Ver
        </Link>
        {change && (
          <Button variant="outline" onClick={() => change.reassign(row)}>
            Reasignar
          </Button>
        )}
      </div>
    ),
  },
]

/**
 * The one-line counterpart of LastClosing, with the same rule for '-'. A last visit closed as
 * number 2 gives its date followed by "(Visita 2)"; total and result are left out.
 */
function closingInWords(row: BoardRow): string {
  const visit = lastVisit(row)
  return visit?.fechaCierre ? `${formatDate(visit.fechaCierre)} (Visita ${visit.numeroVisita})` : '-'
}
