/*
 * Shows a group of states as buttons under a coloured legend and reports the one pressed. The
 * caller owns the choice. If it passes `value`, the matching tile gets aria-pressed true and the
 * others false, which also drives their styling; without `value` the attribute is left out and the
 * tiles are plain buttons.
 */
import clsx from 'clsx'

/**
 * In each pair the legend's text class comes first and the dot's background second. The class
 * names are written out whole because Tailwind finds them by scanning the source, not by running
 * it.
 */
const COLORS = {
  info: ['text-info-ink', 'bg-info'],
  success: ['text-success-ink', 'bg-success'],
  warning: ['text-warning-ink', 'bg-warning'],
  error: ['text-error-ink', 'bg-error'],
} as const

type StateOptionsProps = {
  label: string
  color: keyof typeof COLORS
  estados: readonly { value: string; icon: string; label: string }[]
  /** The one that is chosen, where the choice stays in sight. */
  value?: string
  /**
   * Called on every press, even of the tile that is already chosen.
   */
  onSelect: (value: string) => void
  /** Of each tile. */
  className?: string
}

/** States of one kind as tiles. A press picks one. */
export function StateOptions({ label, color, estados, value, onSelect, className }: StateOptionsProps) {
  const [ink, dot] = COLORS[color]
  return (
    <fieldset className="min-w-0">
      <legend className={clsx('mb-2 flex items-center gap-2 font-semibold text-sm', ink)}>
        <span className={clsx('size-2 rounded-full', dot)} aria-hidden />
        {label}
      </legend>
      <div className="grid phone:grid-cols-3 gap-2">
        {estados.map(estado => (
          <button
            key={estado.value}
            type="button"
            aria-pressed={value === undefined ? undefined : value === estado.value}
            title={estado.label}
            onClick={() => onSelect(estado.value)}
            className={clsx(
              'flex min-w-0 items-center gap-2 rounded-md border border-border px-3 py-2 text-left hover:bg-muted/50 aria-pressed:border-primary aria-pressed:bg-primary-soft max-phone:min-h-11',
              className,
            )}
          >
            <span aria-hidden>{estado.icon}</span>
            <span className="truncate">{estado.label}</span>
          </button>
        ))}
      </div>
    </fieldset>
  )
}
