import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { MenuItemLink } from '@/shell/navigation/MenuItemLink'
import type { MenuItem } from '@/shell/navigation/menu'
import { CountBadge } from '@/ui/Badge'

type PagesCardProps = {
  name: string
  icon: ReactNode
  items: MenuItem[]
  /** The menu knows how many pages there are before it knows their names. */
  hasNames: boolean
  /** So many at most: then the last one leads to the rest. */
  lines: number
}

const LINE = '-mx-2 flex h-control min-w-0 items-center gap-2.5 rounded-sm px-2 hover:bg-muted'

/** Pages that belong together, the first of them in sight; the others unfold in their place. */
export function PagesCard({ name, icon, items, hasNames, lines }: PagesCardProps) {
  const [isOpen, setOpen] = useState(false)
  const isLong = items.length > lines
  const inSight = isLong && !isOpen ? items.slice(0, lines - 1) : items
  return (
    <section className="min-w-0 border-border px-4 pt-3 pb-2 max-phone:not-last:border-b">
      <h4 className="mb-1 flex items-center gap-2.5 font-semibold [&>svg]:size-4">
        {icon}
        <span className="truncate">{name}</span>
      </h4>
      {inSight.map(item => (
        <MenuItemLink key={item.href} item={item} className={LINE}>
          <item.icon className="size-4 text-muted-foreground" aria-hidden />
          {hasNames ? <span className="min-w-0 flex-1 truncate">{item.name}</span> : <ComingName />}
          <CountBadge count={item.badge} />
        </MenuItemLink>
      ))}
      {isLong && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className={clsx(LINE, 'w-[calc(100%+1rem)] font-normal text-muted-foreground')}
        >
          <ChevronDown className={clsx('size-4 transition-transform', isOpen && 'rotate-180')} aria-hidden />
          {isOpen ? 'Mostrar menos' : `${items.length - inSight.length} más`}
        </button>
      )}
    </section>
  )
}

const ComingName = () => (
  <span className="h-3 w-2/3 animate-pulse rounded-sm bg-muted">
    <span className="sr-only">Cargando</span>
  </span>
)
