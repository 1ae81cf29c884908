/*
 * Renders visit times as a list that works in two modes. With onChoose each entry is a radio
 * button whose state the parent holds in `chosen`; without it, each is plain text with its number
 * in front. Choices are reported by slot number, not by position in the array.
 */
import { longSlotDay, type ProviderSlot, slotHours } from '@/servicedesk/model/providerTicket'

type SlotListProps = {
  slots: { number: number; slot: ProviderSlot }[]
  /** Without it the times are only to be read. */
  onChoose?: (number: number) => void
  /**
   * While undefined it equals no slot number, so no radio is selected.
   */
  chosen?: number
}

const LINE = 'flex items-center gap-3 rounded-md border border-border px-3 py-2.5'

/** Times for a visit, by the numbers under which both sides know them. */
export function SlotList({ slots, onChoose, chosen }: SlotListProps) {
  if (slots.length === 0) return <p className="text-muted-foreground">Sin horarios propuestos</p>
  return (
    <ul className="flex flex-col gap-2">
      {slots.map(({ number, slot }) => {
        // Built once for each slot, because both modes show the same day and hours.
        const words = (
          <span className="min-w-0">
            <span className="wrap-anywhere block font-medium">{longSlotDay(slot.fecha)}</span>
            <span className="text-muted-foreground tabular-nums">{slotHours(slot)}</span>
          </span>
        )
        // The number is also the React key, so it must not occur twice in one list.
        return (
          <li key={number}>
            {onChoose ? (
              <label
                className={`${LINE} cursor-pointer has-checked:border-primary has-checked:bg-primary-soft`}
              >
                <input
                  type="radio"
                  name="horario"
                  className="size-4 shrink-0 accent-primary"
                  checked={chosen === number}
                  onChange={() => onChoose(number)}
                />
                {words}
              </label>
            ) : (
              <div className={LINE}>
                <span className="flex size-6 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground text-xs">
                  {number}
                </span>
                {words}
              </div>
            )}
          </li>
        )
      })}
    </ul>
  )
}
