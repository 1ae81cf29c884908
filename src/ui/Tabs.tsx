import clsx from 'clsx'
import type { KeyboardEvent, ReactNode } from 'react'

export type TabItem = { value: string; label: ReactNode; icon?: ReactNode }

type TabListProps = {
  value: string
  onChange: (value: string) => void
  items: TabItem[]
  /** Tabs of equal width over the whole line. */
  stretch?: boolean
  className?: string
}

/** The row of tabs alone; what a pick does is the caller's choice (a panel, a visit). */
export function TabList({ value, onChange, items, stretch, className }: TabListProps) {
  const isKnown = items.some(item => item.value === value)
  return (
    <div className={className}>
      {/* Where they share the line, a phone has no room to spare between them; more than fit are reached by a stroke. */}
      <div
        ref={showOpen}
        role="tablist"
        className={clsx(
          'flex gap-5',
          stretch && 'max-phone:gap-0 max-phone:overflow-x-auto max-phone:[scrollbar-width:none]',
        )}
        onKeyDown={walk}
      >
        {items.map((item, place) => {
          const isActive = item.value === value
          return (
            <button
              key={item.value}
              type="button"
              role="tab"
              aria-selected={isActive}
              // One stop for the Tab key; the arrows lead on from there.
              tabIndex={isActive || (!isKnown && place === 0) ? 0 : -1}
              onClick={event => {
                // A phone may show only half of it.
                event.currentTarget.scrollIntoView?.({ block: 'nearest', inline: 'nearest' })
                if (!isActive) onChange(item.value)
              }}
              className={clsx(
                'relative flex h-10 min-w-0 items-center justify-center gap-1.5 whitespace-nowrap outline-offset-[-2px] [&>svg]:size-4 [&>svg]:shrink-0',
                isActive
                  ? 'font-medium text-foreground after:absolute after:inset-x-0 after:bottom-0 after:h-0.5 after:bg-primary'
                  : 'text-muted-foreground hover:text-foreground',
                stretch && 'flex-1 max-phone:min-w-fit max-phone:px-1.5',
              )}
            >
              {item.icon}
              <span className="truncate">{item.label}</span>
            </button>
          )
        })}
      </div>
    </div>
  )
}

/** A phone shows some of many tabs: the open one is among them, also where the address chose it. */
function showOpen(list: HTMLElement | null): void {
  const end = list?.querySelector('[aria-selected=true]')?.getBoundingClientRect().right
  if (!list || end === undefined) return
  for (const strip of [list, list.parentElement!])
    strip.scrollLeft += Math.max(0, end - strip.getBoundingClientRect().right)
}

function walk(event: KeyboardEvent<HTMLElement>): void {
  const tabs = [...event.currentTarget.querySelectorAll('button')]
  const place = tabs.indexOf(event.target as HTMLButtonElement)
  const next = { ArrowLeft: place - 1, ArrowRight: (place + 1) % tabs.length, Home: 0, End: -1 }[event.key]
  if (next === undefined) return
  event.preventDefault()
  tabs.at(next)?.focus()
}
