/*
 * Draws terminals as a state badge, as a searchable column and as cards for the column and for a
 * phone's list. One table gives each known state its tone, icon and edge, and all lookups by a
 * stored state pass through `lookOf`, which has an answer for unknown ones too. Clicks hand the
 * whole record to the caller; search and paging belong to SearchableColumn.
 */
import clsx from 'clsx'
import { CircleX, Clock, type LucideIcon, Package, PackageCheck, ShieldCheck, Truck } from 'lucide-react'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { TONES, type ToneName } from '@/servicedesk/model/tones'
import { ViewButton } from '@/servicedesk/technician/mine/reportCards'
import { type ColumnProps, SearchableColumn } from '@/servicedesk/technician/mine/SearchableColumn'
import {
  knownState,
  type SerialState,
  searchedOf,
  stateLabel,
} from '@/servicedesk/technician/mine/serialTexts'
import { Badge } from '@/ui/Badge'

type Serial = TerminalSerialRecord
/**
 * `tone` colours the badge, `edge` the left border of the column card, and `icon` serves both the
 * badge and the column's header.
 */
type Look = { tone: ToneName; icon: LucideIcon; edge: string }

/**
 * For states that serialTexts does not list; grey, like the "Otras" column that gathers them.
 */
const UNKNOWN: Look = { tone: 'muted', icon: Package, edge: 'border-l-slate-400' }

/**
 * The edges repeat the bar colours that the board gives its columns, so change both together. The
 * class names are written out whole because Tailwind finds only complete names in the source. The
 * first two states share a tone and differ by icon and edge.
 */
export const SERIAL_LOOKS: Record<SerialState, Look> = {
  atendida: { tone: 'warning', icon: Clock, edge: 'border-l-amber-500' },
  retirada: { tone: 'warning', icon: PackageCheck, edge: 'border-l-orange-500' },
  verificada: { tone: 'info', icon: ShieldCheck, edge: 'border-l-slate-400' },
  devuelta: { tone: 'emerald', icon: Truck, edge: 'border-l-emerald-500' },
  descartada: { tone: 'error', icon: CircleX, edge: 'border-l-red-500' },
}

/**
 * Goes through knownState and does not index the table with raw text, which could hit an inherited
 * name such as "constructor". 'rendida' gets UNKNOWN.
 */
function lookOf(state: string): Look {
  const known = knownState(state)
  return known ? SERIAL_LOOKS[known] : UNKNOWN
}

/**
 * An unknown state still gets a badge: muted, with its stored text as the label.
 */
export function SerieStateBadge({ estado }: { estado: string }) {
  const { tone, icon: Icon } = lookOf(estado)
  return (
    <Badge look={TONES[tone].badge} icon={<Icon aria-hidden />}>
      {stateLabel(estado)}
    </Badge>
  )
}

/**
 * The default text serves callers that give none, as the "Otras" column does.
 */
export function SerieColumn({
  emptyText = 'Sin series',
  ...column
}: ColumnProps<Serial> & { emptyText?: string }) {
  return (
    <SearchableColumn
      {...column}
      searched={searchedOf}
      placeholder="Serie, QPL, código..."
      emptyIcon={Package}
      emptyText={emptyText}
      card={serial => <SerieCard key={serial.id} serie={serial} onClick={column.onCardClick} />}
    />
  )
}

/**
 * `serie` is the whole record here, although the record has a field of the same name. Both cards
 * rename it to `serial` so that `serie` can mean that field.
 */
type CardProps = { serie: Serial; onClick: (serial: Serial) => void }

/** A terminal as it stands in a column. */
export function SerieCard({ serie: serial, onClick }: CardProps) {
  const { serie, codigo_comercio, comercio, incidente, fecha_retiro, estado } = serial
  // An incident without a number shows "-" here, whereas the list card falls back to "#" and its
  // id. Spans stand inside because the whole card is a button.
  return (
    <button
      type="button"
      onClick={() => onClick(serial)}
      className={clsx(
        'flex w-full shrink-0 flex-col gap-1 rounded-md border border-border border-l-4 px-2.5 py-2 text-left hover:bg-muted/50',
        lookOf(estado).edge,
      )}
    >
      <span className="flex w-full items-start justify-between gap-2">
        <span className="min-w-0">
          <b className="block truncate font-mono">{serie}</b>
          <span className="block truncate text-muted-foreground text-xs">{codigo_comercio}</span>
        </span>
        <span className="max-w-[120px] shrink-0 truncate">{comercio?.nombre_fantasia || '-'}</span>
      </span>
      <span className="flex w-full justify-between gap-2 text-muted-foreground text-xs">
        <span className="truncate">🎫 {incidente?.ticket_qpl_interno || '-'}</span>
        <span className="whitespace-nowrap tabular-nums">📅 {fecha_retiro || '-'}</span>
      </span>
    </button>
  )
}

/** A terminal as it stands in a phone's list. */
export function SerieListCard({ serie: serial, onClick }: CardProps) {
  const { serie, codigo_comercio, comercio, incidente, fecha_retiro, fecha_devolucion, estado } = serial
  // Merchant, incident and return date take up room only when present; the pickup date keeps its
  // place with a "-". Only the button opens the terminal.
  return (
    <article className="card flex flex-col gap-1.5 p-3">
      <div className="flex items-start justify-between gap-2">
        <div className="min-w-0">
          <b className="block truncate font-mono">{serie}</b>
          <span className="text-muted-foreground text-xs">{codigo_comercio}</span>
        </div>
        <SerieStateBadge estado={estado} />
      </div>
      {comercio?.nombre_fantasia && <p className="truncate">🏪 {comercio.nombre_fantasia}</p>}
      {incidente && <p className="truncate">🎫 {incidente.ticket_qpl_interno || `#${incidente.id}`}</p>}
      <footer className="flex items-center gap-3 text-muted-foreground">
        <span className="tabular-nums">Retiro: {fecha_retiro || '-'}</span>
        {fecha_devolucion && <span className="text-success-ink tabular-nums">Dev: {fecha_devolucion}</span>}
        <span className="-my-1 -mr-1 ml-auto">
          <ViewButton onClick={() => onClick(serial)} />
        </span>
      </footer>
    </article>
  )
}
