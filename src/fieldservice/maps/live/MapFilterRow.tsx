/*
 * Draws one filter of the map as a checkbox row with a sign, a name and a count. The caller holds
 * the state: `checked` comes in, and a click only reports the wanted value through onChange.
 */
import clsx from 'clsx'
import { MARKER_COLORS, markerColour } from '@/fieldservice/maps/colours'

type MapFilterRowProps = {
  checked: boolean
  onChange: (checked: boolean) => void
  /** One of the markers' colours. */
  color?: string
  label: string
  count: number
  /** In the place of a dot. */
  emoji?: string
  dimmed?: boolean
}

export function MapFilterRow(props: MapFilterRowProps) {
  const { checked, onChange, color, label, count, emoji, dimmed = false } = props
  // Own keys only, so a name such as "constructor" isn't taken for a colour. An unknown name gives
  // the count a grey pill, while the dot still asks markerColour for its colour.
  const known = color && Object.hasOwn(MARKER_COLORS, color) ? markerColour(color) : undefined
  const pill =
    count > 0 ? { backgroundColor: known?.light ?? '#f3f4f6', color: known?.text ?? '#374151' } : NONE
  return (
    <label
      className={clsx(
        'flex min-h-9 shrink-0 cursor-pointer items-center gap-2 rounded-sm px-2',
        checked && 'bg-primary-soft',
        dimmed && 'text-muted-foreground',
      )}
    >
      <input
        type="checkbox"
        className="checkbox"
        checked={checked}
        onChange={event => onChange(event.target.checked)}
      />
      {emoji ? (
        <span aria-hidden>{emoji}</span>
      ) : (
        <span
          aria-hidden
          className="size-2.5 shrink-0 rounded-full"
          style={{ backgroundColor: markerColour(color).bg }}
        />
      )}
      <span className="max-w-40 truncate">{label}</span>
      <span className="ml-auto rounded-full px-1.5 font-semibold text-xs tabular-nums leading-5" style={pill}>
        {count}
      </span>
    </label>
  )
}

/**
 * For a count of 0, whatever the row's colour.
 */
const NONE = { backgroundColor: '#f3f4f6', color: '#4b5563' }
