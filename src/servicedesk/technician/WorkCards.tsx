/*
 * Draws the technician's rows as a list of cards. WorkCards asks canOpen about each row and hands
 * the answer, together with a selection mark, to WorkCard, which takes its texts from
 * workRowTexts. nextStep then decides the card's foot: a row with a step gets a wide link that
 * names it and a phone link beside it, while a row without one gets a small outlined Ver. Both
 * links lead to the same page, so the step changes wording and size but not the target.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Eye, MapPin, Navigation, PencilLine, Phone, SquareCheckBig } from 'lucide-react'
import type { ReactNode } from 'react'
import { joined } from '@/servicedesk/model/address'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import {
  KindBadge,
  PlannedDate,
  SelectionMark,
  type WorkRowsProps,
} from '@/servicedesk/technician/WorkRowParts'
import { rowKey, type WorkRow } from '@/servicedesk/technician/workListRow'
import { addressOf, addressOfPage, nameOfRow, stateOfRow } from '@/servicedesk/technician/workRowTexts'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'

/** The technician's work on a phone: what is under way offers its next step at once. */
export function WorkCards({ rows, empty, canOpen, ...selection }: WorkRowsProps) {
  if (rows.length === 0) return <div className="card">{empty}</div>
  return (
    <ul className="flex flex-col gap-3" aria-label="Mis incidentes">
      {rows.map(row => {
        // One key serves React, the border and the mark. SelectionMark derives it with rowKey as
        // well, so the green border and the check mark of a day's row appear together.
        const key = rowKey(row)
        return (
          <li key={key} className={clsx('card p-4', selection.inDay.has(key) && 'border-success')}>
            <WorkCard row={row} canOpen={canOpen(row)} mark={<SelectionMark row={row} {...selection} />} />
          </li>
        )
      })}
    </ul>
  )
}

function WorkCard({ row, canOpen, mark }: { row: WorkRow; canOpen: boolean; mark: ReactNode }) {
  const { main, area } = addressOf(row)
  const { label, look } = stateOfRow(row)
  const { incidente, ticket_qpl_interno, codigo_comercio } = row
  // Undefined means that nothing is under way. The card then shows Ver next to the planned date
  // and leaves out the phone link.
  const step = nextStep(row)
  return (
    <article className="relative flex flex-col gap-1.5">
      <header className="flex min-h-7 items-center gap-2.5 text-muted-foreground">
        <span className="relative z-1">{mark}</span>
        <span className="tabular-nums">{incidente || ticket_qpl_interno || '-'}</span>
        <KindBadge row={row} />
        <Badge look={look} className="ml-auto">
          {label}
        </Badge>
      </header>
      <h3 className="font-semibold text-lg leading-6">{nameOfRow(row)}</h3>
      <p className="flex gap-2 text-muted-foreground">
        <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden />
        <span className="min-w-0">
          <span className="line-clamp-2">{main || 'Sin dirección'}</span>
          {area && <span className="block text-xs">{area}</span>}
        </span>
      </p>
      <div className="flex items-end justify-between gap-3">
        <div className="flex flex-col gap-1.5">
          <PlannedDate row={row} />
          <p className="text-muted-foreground text-xs">
            {joined([codigo_comercio || '-', ticket_qpl_interno && `QPL: ${ticket_qpl_interno}`], ' · ')}
          </p>
        </div>
        {!step && (
          <OpenLink row={row} canOpen={canOpen} look={{ variant: 'outline' }}>
            <Eye aria-hidden />
            Ver
          </OpenLink>
        )}
      </div>
      {step && (
        <div className="mt-1.5 flex gap-2.5">
          <OpenLink row={row} canOpen={canOpen} look={{ className: 'h-12 flex-1 text-base' }}>
            {step.icon}
            {step.text}
          </OpenLink>
          <CallLink row={row} />
        </div>
      )}
    </article>
  )
}

/** What is under way is one touch away. */
function nextStep(row: WorkRow): { icon: ReactNode; text: string } | undefined {
  // Comes first because a refused closing has to be corrected whatever the stage says. Further
  // down, the test on row.closing would leave such a row at en_sitio without a step.
  if (row.closing === 'refused') return { icon: <PencilLine aria-hidden />, text: 'Corregir' }
  // A task keeps its state in estado, the other kinds in estado_tecnico.
  const stage = getEtapaVisita(row._tipo === 'tarea' ? row.estado : row.estado_tecnico, [])
  if (stage === 'tomar_ticket') return { icon: <Navigation aria-hidden />, text: 'Seguir la ruta' }
  // On site, a closing of another kind than refused leaves no step, so the card falls back to Ver.
  // At tomar_ticket the closing is not looked at.
  if (stage !== 'en_sitio' || row.closing) return undefined
  return { icon: <SquareCheckBig aria-hidden />, text: 'Seguir la visita' }
}

type OpenLinkProps = {
  row: WorkRow
  canOpen: boolean
  look: Parameters<typeof buttonClass>[0]
  children: ReactNode
}

/** Its touch area is the whole card: gloves and sun make small targets hard. */
function OpenLink({ row, canOpen, look, children }: OpenLinkProps) {
  // A link has no disabled state, so a real button takes its place. It lacks the stretched area,
  // and the card then does not react to touch as a whole.
  if (!canOpen) {
    return (
      <button type="button" disabled className={buttonClass(look)}>
        {children}
      </button>
    )
  }
  // The after layer is placed against the article, the nearest positioned element around it, and
  // reaches 1rem beyond it to cover the p-4 padding of the list item. A positioned wrapper in
  // between would shrink the area. The mark and the phone link carry z-1 to stay above this layer;
  // without it a touch on them would open the page.
  return (
    <Link
      href={addressOfPage(row)}
      className={buttonClass({ ...look, className: clsx('after:absolute after:-inset-4', look.className) })}
    >
      {children}
    </Link>
  )
}

function CallLink({ row }: { row: WorkRow }) {
  // Spaces are dropped for the tel: address, so "2 345 678" becomes "2345678". A missing, empty or
  // blank number ends up falsy and gives no link.
  const phone = row.telefono_validado?.replace(/\s/g, '')
  if (!phone) return null
  return (
    <a
      href={`tel:${phone}`}
      aria-label={`Llamar a ${nameOfRow(row)}`}
      className={buttonClass({ variant: 'outline', className: 'relative z-1 h-12 w-14' })}
    >
      <Phone aria-hidden />
    </a>
  )
}
