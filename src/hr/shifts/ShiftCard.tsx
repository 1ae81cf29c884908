/*
 * Draws a planned shift as a card and offers its pieces, such as the hours, the colour, the state
 * and the icon buttons, for use elsewhere. Nothing here keeps state or writes to the server: a
 * press hands the whole shift to one of the callbacks in ShiftActions. What the card shows
 * therefore changes when its owner passes a changed shift.
 */
import { Clock, Copy, Pencil, Trash2, Users } from 'lucide-react'
import { formatClockText } from '@/hr/model/overtime'
import { dayNames } from '@/hr/model/schedules'
import { assignedCount, type PlannedShiftRecord, SHIFT_COLOUR, shiftValidity } from '@/hr/model/shifts'
import { counted, formatDay, today } from '@/lib/format'
import { fullName } from '@/lib/people'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

/** What can be done with a shift, on its card and in its row. */
export type ShiftActions = {
  edit: (shift: PlannedShiftRecord) => void
  duplicate: (shift: PlannedShiftRecord) => void
  remove: (shift: PlannedShiftRecord) => void
  showPeople: (shift: PlannedShiftRecord) => void
  /**
   * Gets the shift as it is now, before the switch, so the callback has to work out the opposite
   * of `activo` itself.
   */
  toggle: (shift: PlannedShiftRecord) => void
}
type ShiftProps = { shift: PlannedShiftRecord; actions: ShiftActions }

export const hoursOf = ({ hora_inicio, hora_fin }: PlannedShiftRecord) =>
  `${formatClockText(hora_inicio)} - ${formatClockText(hora_fin)}`

/**
 * `||` lets an empty colour fall back to SHIFT_COLOUR too, not just a missing one. The colour is
 * data, so it goes into the style, while the size comes from the caller's class. It is hidden from
 * screen readers, which could make nothing of it.
 */
export const Swatch = ({ color, className }: { color?: string | null; className: string }) => (
  <span
    className={`shrink-0 rounded-sm ${className}`}
    style={{ background: color || SHIFT_COLOUR }}
    aria-hidden
  />
)

/** Whether it is in force; a press switches it on or off. */
export function ShiftState({ shift, actions }: ShiftProps) {
  // Being switched on and being in force are two things, as the dates count too. The badge follows
  // `isInForce`, while the press and its wording follow `activo`, so a shift outside its dates may
  // look idle and still offer "Desactivar".
  const { label, isInForce } = shiftValidity(shift, today())
  // An aria-label replaces the text inside the button, so the state is repeated in it ahead of the
  // action and the name.
  return (
    <button
      type="button"
      title={shift.activo ? 'Desactivar' : 'Activar'}
      aria-label={`${label}: ${shift.activo ? 'desactivar' : 'activar'} ${shift.nombre}`}
      onClick={() => actions.toggle(shift)}
      className="rounded-full max-phone:py-1.5"
    >
      {isInForce ? (
        <Badge tone="success">{label}</Badge>
      ) : (
        <Badge look="border border-border text-muted-foreground">{label}</Badge>
      )}
    </button>
  )
}

/**
 * Renders a list item, so it belongs inside a list. Missing dates and a missing creator show a
 * dash to keep the layout steady, whereas the line with the clock and the description are left out
 * when there is nothing to say. The count picks its own wording: 1 takes "colaborador asignado", 3
 * takes "colaboradores asignados".
 */
export function ShiftCard({ shift, actions }: ShiftProps) {
  const { nombre, descripcion, color, hora_inicio, dias, fecha_inicio, fecha_fin, creado_por } = shift
  return (
    <li className="card flex flex-col gap-3 p-4">
      <div className="flex items-start gap-3">
        <Swatch color={color} className="mt-0.5 size-9" />
        <div className="min-w-0 flex-1">
          <h3 className="wrap-anywhere font-semibold">{nombre}</h3>
          <p className="text-muted-foreground">{hoursOf(shift)}</p>
        </div>
        <ShiftState shift={shift} actions={actions} />
      </div>
      <dl className="grid grid-cols-2 gap-2">
        {(
          [
            ['Desde', fecha_inicio],
            ['Hasta', fecha_fin],
          ] as const
        ).map(([label, day]) => (
          <div key={label} className="rounded-md bg-muted px-3 py-2">
            <dt className="text-muted-foreground text-xs">{label}</dt>
            <dd>{formatDay(day, '-')}</dd>
          </div>
        ))}
      </dl>
      {hora_inicio && (
        <p className="flex gap-1.5">
          <Clock className="mt-0.5 size-4 shrink-0" aria-hidden /> {hoursOf(shift)} · {dayNames(dias)}
        </p>
      )}
      <button
        type="button"
        onClick={() => actions.showPeople(shift)}
        className="flex items-center gap-1.5 self-start py-1 text-primary-ink underline-offset-2 hover:underline"
      >
        <Users className="size-4" aria-hidden />{' '}
        {counted(assignedCount(shift), 'colaborador asignado', 'colaboradores asignados')}
      </button>
      {descripcion && <p className="line-clamp-2 text-muted-foreground">{descripcion}</p>}
      <div className="flex items-center justify-between gap-2 border-border border-t pt-2">
        <p className="min-w-0 truncate text-muted-foreground text-sm">Por: {fullName(creado_por) || '-'}</p>
        <span className="flex shrink-0">
          <Button variant="ghost" onClick={() => actions.edit(shift)}>
            <Pencil /> Editar
          </Button>
          <IconActions shift={shift} actions={actions} />
        </span>
      </div>
    </li>
  )
}

/**
 * Returns the two buttons without a wrapper, so the place that uses them decides how they are laid
 * out. Their labels carry the name of the shift, because in a list of many a bare "Eliminar" would
 * not tell which one is meant. No question is asked here before deleting; that is left to the
 * `remove` callback.
 */
export function IconActions({ shift, actions }: ShiftProps) {
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        title="Duplicar"
        aria-label={`Duplicar ${shift.nombre}`}
        onClick={() => actions.duplicate(shift)}
      >
        <Copy />
      </Button>
      <Button
        variant="ghost"
        size="icon"
        className="text-error-ink"
        title="Eliminar"
        aria-label={`Eliminar ${shift.nombre}`}
        onClick={() => actions.remove(shift)}
      >
        <Trash2 />
      </Button>
    </>
  )
}
