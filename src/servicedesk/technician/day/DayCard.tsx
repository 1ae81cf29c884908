/*
 * Draws one visit of the day as a card with its number, badges, address, planned date and two
 * buttons. The card keeps no state: whether it can be opened or removed is decided by its parent,
 * and a removal is only reported through onRemove. Badges come partly from the row and partly from
 * isClosed, and dayState settles which state is worth showing.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Eye, MapPin, Trash2 } from 'lucide-react'
import { priorityTone } from '@/lib/priorities'
import { estadosTecnico } from '@/servicedesk/model/QPLEstados'
import { bareState } from '@/servicedesk/model/visitStage'
import { KindBadge, PlannedDate } from '@/servicedesk/technician/WorkRowParts'
import type { WorkRow } from '@/servicedesk/technician/workListRow'
import { addressOf, addressOfPage, nameOfRow, stateOfRow } from '@/servicedesk/technician/workRowTexts'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'

/**
 * isClosed affects only the look, a muted text and the Cerrado badge. A closed visit can still be
 * opened and removed if the other two flags allow it.
 */
type DayCardProps = {
  row: WorkRow
  isClosed: boolean
  canOpen: boolean
  canRemove: boolean
  onRemove: () => void
}

/** One visit of the day. Its whole surface opens it, for thumbs on the move. */
export function DayCard({ row, isClosed, canOpen, canRemove, onRemove }: DayCardProps) {
  const { main, area } = addressOf(row)
  // The first number that is not empty. It also names the open and remove buttons, so that a
  // screen reader can tell the cards apart.
  const number = row.incidente || row.ticket_qpl_interno || '-'
  // Undefined when the row has no state to tell; the badge is then left out.
  const state = dayState(row)
  return (
    <article className={clsx('relative flex flex-col gap-1', isClosed && 'text-muted-foreground')}>
      <header className="flex flex-wrap items-center gap-1.5">
        <span className="mr-1 text-muted-foreground tabular-nums">{number}</span>
        <KindBadge row={row} />
        {isClosed && <Badge tone="error">Cerrado</Badge>}
        <span className="ml-auto flex gap-1.5">
          {row.prioridad && (
            <Badge tone={priorityTone(row.prioridad)} className="capitalize">
              {row.prioridad}
            </Badge>
          )}
          {state && <Badge look={state.look}>{state.label}</Badge>}
        </span>
      </header>
      <h3 className="wrap-anywhere line-clamp-2 font-semibold text-base">{nameOfRow(row)}</h3>
      <p className="flex gap-1.5 text-muted-foreground">
        <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden />
        <span className="wrap-anywhere line-clamp-2 min-w-0">
          {main || 'Sin dirección'}
          {area && <span className="max-phone:hidden"> · {area}</span>}
        </span>
      </p>
      <footer className="flex items-center gap-2">
        <div className="mr-auto flex min-w-0 flex-wrap items-center gap-x-3">
          {/* Later windows are for later visits. */}
          <PlannedDate row={{ ...row, fecha_agendamiento_2: null }} />
          {row.codigo_comercio && (
            <code className="text-muted-foreground text-xs">{row.codigo_comercio}</code>
          )}
        </div>
        <OpenButton row={row} name={`Ver ${number}`} canOpen={canOpen} />
        <Button
          variant="ghost"
          size="icon"
          aria-label={`Quitar ${number} de la jornada`}
          title="Quitar"
          className="relative z-1 text-error-ink"
          disabled={!canRemove}
          onClick={onRemove}
        >
          <Trash2 aria-hidden />
        </Button>
      </footer>
    </article>
  )
}

/** States without words of their own show as they are stored. */
function dayState(row: WorkRow) {
  // For a task or a row with a closing, estado_tecnico does not decide the badge, so the shared
  // text is taken without looking at it.
  if (row._tipo === 'tarea' || row.closing) return stateOfRow(row)
  // The bare form is what the list of known states is searched for. An empty result means no badge
  // at all.
  const state = bareState(row.estado_tecnico)
  if (!state) return undefined
  // Object.hasOwn counts only the entries of the list itself, where the in operator would also
  // accept inherited names such as "toString". A state outside the list becomes its own label,
  // without a look.
  return Object.hasOwn(estadosTecnico, state) ? stateOfRow(row) : { label: state, look: undefined }
}

function OpenButton({ row, name, canOpen }: { row: WorkRow; name: string; canOpen: boolean }) {
  // The const assertion keeps the literal types "ghost" and "icon". As plain strings they would
  // not fit the variants that Button and buttonClass accept.
  const look = { variant: 'ghost', size: 'icon' } as const
  if (!canOpen) {
    return (
      <Button {...look} aria-label={name} disabled>
        <Eye aria-hidden />
      </Button>
    )
  }
  // The after layer fills the article, which is the nearest positioned element, and so makes the
  // whole card a link. The remove button lies above it through z-1; otherwise pressing it would
  // open the visit.
  return (
    <Link
      href={addressOfPage(row)}
      aria-label={name}
      title="Ver"
      className={buttonClass({ ...look, className: 'after:absolute after:inset-0' })}
    >
      <Eye aria-hidden />
    </Link>
  )
}
