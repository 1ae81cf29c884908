/*
 * Lets the user choose start times from a grid of buttons, with presets that add to the choice and
 * a button that clears it. The picker keeps no state: the chosen times come in as a prop, and each
 * press hands the complete new list to onChange, which the parent must store for the press to
 * show. Toggle is exported because the weekday buttons of the rule dialog use it too.
 */
import clsx from 'clsx'
import { counted } from '@/lib/format'
import { DEFAULT_TIME_SLOTS, withSlots } from '@/messaging/model/appointments'
import { Button } from '@/ui/Button'

/**
 * Name, start and end of each preset. A press passes the bounds to withSlots together with the
 * times already chosen.
 */
const PRESETS = [
  ['Mañana', '08:00', '12:00'],
  ['Tarde', '14:00', '18:00'],
  ['Día completo', '09:00', '18:00'],
] as const

type TimeSlotPickerProps = {
  /**
   * Read-only, as the list belongs to the parent; left undefined, it counts as nothing chosen.
   */
  horariosSeleccionados?: readonly string[]
  onChange: (times: string[]) => void
  label?: string
}

/** Start times of a day, one by one or half a day at once. */
export function TimeSlotPicker({
  horariosSeleccionados: chosen = [],
  onChange,
  label = 'Horarios disponibles',
}: TimeSlotPickerProps) {
  // Both filter and the spread make a new array, so sort leaves the parent's list alone. Text
  // order equals time order only while hours have two digits: adding '09:30' to '09:00' and
  // '10:00' puts it between them, but '9:30' would land last.
  const toggle = (time: string) =>
    onChange(chosen.includes(time) ? chosen.filter(other => other !== time) : [...chosen, time].sort())
  // A chosen time outside DEFAULT_TIME_SLOTS has no button here, yet it is counted below and kept
  // by toggle. Limpiar drops it with the rest.
  return (
    <fieldset className="flex min-w-0 flex-col gap-2">
      <legend className="float-left mb-2 font-medium text-muted-foreground text-sm">{label}</legend>
      <div className="flex flex-wrap gap-2">
        {PRESETS.map(([name, from, to]) => (
          <Button
            key={name}
            variant="outline"
            size="small"
            onClick={() => onChange(withSlots(chosen, from, to))}
          >
            {name}
          </Button>
        ))}
        <Button variant="ghost" size="small" className="text-error-ink" onClick={() => onChange([])}>
          Limpiar
        </Button>
      </div>
      <div className="grid grid-cols-5 gap-1.5 phone:grid-cols-6">
        {DEFAULT_TIME_SLOTS.map(time => (
          <Toggle key={time} pressed={chosen.includes(time)} onClick={() => toggle(time)}>
            {time}
          </Toggle>
        ))}
      </div>
      <p className="text-muted-foreground text-xs">
        {counted(chosen.length, 'horario seleccionado', 'horarios seleccionados')}
      </p>
    </fieldset>
  )
}

/**
 * Whoever draws the button owns the pressed state; a click merely reports.
 */
type ToggleProps = { pressed: boolean; onClick: () => void; children: string }

/** One of several that may be on together. */
export const Toggle = ({ pressed, onClick, children }: ToggleProps) => (
  <button
    type="button"
    aria-pressed={pressed}
    onClick={onClick}
    className={clsx(
      'min-h-control rounded-md border px-2 text-sm tabular-nums',
      pressed
        ? 'border-transparent bg-primary-fill font-medium text-primary-foreground'
        : 'border-input bg-card hover:bg-muted',
    )}
  >
    {children}
  </button>
)
