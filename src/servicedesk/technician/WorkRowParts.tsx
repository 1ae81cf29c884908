import clsx from 'clsx'
import { CalendarDays, Check, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Selection } from '@/lib/useSelection'
import { rowKey, type WorkRow } from '@/servicedesk/technician/workListRow'
import { plannedDate, plannedText } from '@/servicedesk/technician/workRowTexts'
import { fitsDay } from '@/shell/visits/dayFilter'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'

type DayProps = { selection: Selection; inDay: ReadonlySet<string> }
export type WorkRowsProps = DayProps & {
  rows: WorkRow[]
  /** Without a connection only pages open that the device has kept. */
  canOpen: (row: WorkRow) => boolean
  empty: ReactNode
}

/** On phones as large as a thumb, without taking more room. */
const TOUCHED = 'max-phone:-m-3 max-phone:grid max-phone:size-11 max-phone:place-items-center'

/** Chooses a row for the day, or says that it is among the day's work already. */
export function SelectionMark({ row, selection, inDay }: DayProps & { row: WorkRow }) {
  const key = rowKey(row)
  if (inDay.has(key)) {
    return (
      <span title="Ya está en Mi Jornada" className={clsx(TOUCHED, 'text-success-ink')}>
        <Check className="size-4 max-phone:size-5" aria-label="Ya está en Mi Jornada" />
      </span>
    )
  }
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box has a name of its own
    <label className={TOUCHED}>
      <Checkbox
        aria-label={`Seleccionar ${row.incidente ?? ''}`}
        className="max-phone:size-5"
        checked={selection.has(key)}
        onCheckedChange={() => selection.toggle(key)}
      />
    </label>
  )
}

export function PlannedDate({ row, className }: { row: WorkRow; className?: string }) {
  const planned = plannedText(row)
  const Icon = planned ? CalendarDays : TriangleAlert
  const isPast = fitsDay(plannedDate(row), 'vencidos')
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-2 whitespace-nowrap max-phone:whitespace-normal',
        !planned ? 'text-warning-ink' : isPast ? 'text-error-ink' : 'text-success-ink',
        className,
      )}
    >
      <Icon className="size-4 shrink-0" aria-hidden />
      {planned ?? 'Sin coordinar'}
    </span>
  )
}

const KINDS = { ticket: 'Ticket', tarea: 'Tarea', incidente: null }

/** Incidents are the usual case and go without a word. */
export function KindBadge({ row }: { row: WorkRow }) {
  const kind = KINDS[row._tipo]
  return kind && <Badge icon={false}>{kind}</Badge>
}
