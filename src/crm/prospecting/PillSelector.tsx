/*
 * Draws one toggle button per code in options and reports each press as a whole new selection,
 * which the caller must hold and pass back in.
 */
import clsx from 'clsx'

const COLORS = {
  blue: 'border-blue-600 bg-blue-600 text-white',
  purple: 'border-purple-600 bg-purple-600 text-white',
  green: 'border-emerald-700 bg-emerald-700 text-white',
  red: 'border-red-600 bg-red-600 text-white',
}

type PillSelectorProps = {
  /** Labels by their codes. */
  options: Record<string, string>
  /**
   * Newly chosen codes go to the end, whatever the order of options: with ['b'] chosen, pressing a
   * sends ['b', 'a'], and pressing b after that sends ['a'].
   */
  selected: string[]
  onChange: (selected: string[]) => void
  color?: keyof typeof COLORS | (string & {})
}

/** Several of a few fixed values. */
export function PillSelector({ options, selected, onChange, color = 'blue' }: PillSelectorProps) {
  // Unlike a plain lookup, hasOwn does not take inherited names such as toString for a colour; an
  // unknown name falls back to blue.
  const look = Object.hasOwn(COLORS, color) ? COLORS[color as keyof typeof COLORS] : COLORS.blue
  return (
    <div className="flex flex-wrap gap-1.5">
      {Object.entries(options).map(([code, label]) => {
        const isChosen = selected.includes(code)
        return (
          <button
            key={code}
            type="button"
            aria-pressed={isChosen}
            onClick={() =>
              onChange(isChosen ? selected.filter(other => other !== code) : [...selected, code])
            }
            className={clsx(
              'rounded-full border px-2.5 py-0.5 text-xs max-phone:py-1.5',
              isChosen ? look : 'border-input bg-card hover:bg-muted',
            )}
          >
            {label}
          </button>
        )
      })}
    </div>
  )
}
