import clsx from 'clsx'

/** So few break into lines instead of giving way. */
const FEW = 6

/**
 * Of crowded names every second, fourth or eighth stays. Only the browser knows how much room there is, so the style
 * decides: where they don't fit, what is left of the width is less than nothing, and a box of that width is none.
 */
function whereFits(at: number, count: number, longest: number) {
  // The largest power of two in a place says how long its name stays; the first one always does.
  const together = at === 0 ? 0 : count / (at & -at)
  return { maxWidth: `calc((100cqw - ${Math.round(together * (longest + 2))}ch) * 99)` }
}

const lengthOf = (names: string[]) => Math.max(...names.map(name => name.length))

/** Below the drawing, each name in the middle of its part. */
export function CategoryNames({ names, every }: { names: string[]; every?: number }) {
  const longest = lengthOf(names)
  const areBroken = every === 1 || (!every && names.length <= FEW)
  return (
    <div className="@container flex pt-2 leading-tight" aria-hidden>
      {names.map((name, at) => (
        <span key={at} className={clsx('min-w-0 flex-1', !areBroken && 'flex justify-center')}>
          {areBroken ? (
            <span className="wrap-anywhere line-clamp-2 text-center @max-md:text-[0.625rem]">{name}</span>
          ) : (
            (!every || at % every === 0) && (
              <span
                className="shrink-0 overflow-hidden whitespace-nowrap"
                style={every ? undefined : whereFits(at, names.length, longest)}
              >
                {name}
              </span>
            )
          )}
        </span>
      ))}
    </div>
  )
}

/** What the lines of the grid are worth. Rounded figures that repeat themselves say nothing new. */
export function LineFigures({ figures, side }: { figures: string[]; side: 'left' | 'right' | 'below' }) {
  const own = figures.map((figure, at) => (figure === figures[at - 1] ? '' : figure))
  if (side === 'below') {
    const longest = lengthOf(own)
    return (
      <div className="@container flex justify-between pt-2 leading-tight" aria-hidden>
        {own.map((figure, at) => (
          <span
            key={at}
            className={clsx('flex w-0', at === own.length - 1 ? 'justify-end' : 'justify-center')}
          >
            <span
              className="shrink-0 overflow-hidden whitespace-nowrap"
              style={whereFits(at, own.length, longest)}
            >
              {figure}
            </span>
          </span>
        ))}
      </div>
    )
  }
  return (
    <div
      className={clsx(
        'flex flex-col-reverse justify-between tabular-nums',
        side === 'left' ? 'pr-2' : 'pl-2',
      )}
      aria-hidden
    >
      {own.map((figure, at) => (
        <span
          key={at}
          className={clsx('flex h-0 items-center whitespace-nowrap', side === 'left' && 'justify-end')}
        >
          {figure}
        </span>
      ))}
    </div>
  )
}
