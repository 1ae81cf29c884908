import { Tabs as Base } from '@base-ui/react/tabs'
import clsx from 'clsx'
import type { ReactNode } from 'react'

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
  return (
    <Base.Root value={value} onValueChange={onChange} className={className}>
      <Base.List className="relative flex gap-5">
        {items.map(item => (
          <Base.Tab
            key={item.value}
            value={item.value}
            className={clsx(
              'flex h-10 min-w-0 items-center justify-center gap-1.5 whitespace-nowrap text-muted-foreground outline-offset-[-2px] hover:text-foreground data-active:font-medium data-active:text-foreground [&>svg]:size-4 [&>svg]:shrink-0',
              stretch && 'flex-1',
            )}
          >
            {item.icon}
            <span className="truncate">{item.label}</span>
          </Base.Tab>
        ))}
        <Base.Indicator className="absolute bottom-0 left-(--active-tab-left) h-0.5 w-(--active-tab-width) bg-primary transition-all duration-150" />
      </Base.List>
    </Base.Root>
  )
}
