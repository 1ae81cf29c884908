import clsx from 'clsx'
import { ChevronDown, type LucideIcon } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/ui/Button'
import { SearchBox } from '@/ui/SearchBox'

/** The bar above a column: the colour of what it gathers. */
export type ColumnColor = 'amber' | 'orange' | 'blue' | 'green' | 'red' | 'grey'

const BARS: Record<ColumnColor, string> = {
  amber: 'border-t-amber-500',
  orange: 'border-t-orange-500',
  blue: 'border-t-blue-500',
  green: 'border-t-emerald-500',
  red: 'border-t-red-500',
  grey: 'border-t-slate-400',
}

export type ColumnProps<Item> = {
  title: string
  icon: LucideIcon
  items: Item[]
  color: ColumnColor
  onCardClick: (item: Item) => void
  /** Whether a phone shows more of it than its header. */
  expanded: boolean
  onToggle: () => void
  isMobile: boolean
}

type SearchableColumnProps<Item extends { id: number }> = ColumnProps<Item> & {
  /** The texts of an item that a search looks through. */
  searched: (item: Item) => (string | null | undefined)[]
  placeholder: string
  emptyIcon: LucideIcon
  emptyText: string
  /** Stands at the end of the header; hears what passes the search, or that nothing is searched. */
  amount?: (found: Item[] | undefined) => ReactNode
  card: (item: Item) => ReactNode
}

const FIRST = 5
const MORE = 10

/** A column of a technician's board with a search of its own. Long ones grow on request: phones have little power. */
export function SearchableColumn<Item extends { id: number }>(props: SearchableColumnProps<Item>) {
  const { title, icon: Icon, items, color, expanded, onToggle, isMobile, searched, amount, card } = props
  const [search, setSearch] = useState('')
  const [limit, setLimit] = useState(FIRST)
  const texts = useSearchedTexts(items, searched)
  const wanted = search.trim() ? search.toLowerCase() : ''
  const found = wanted ? items.filter((_, index) => texts[index]!.includes(wanted)) : items
  const type = (text: string) => {
    setSearch(text)
    setLimit(FIRST)
  }

  const header = (
    <>
      <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <span className="truncate font-semibold">{title}</span>
      <span className="badge bg-muted text-muted-foreground tabular-nums">{found.length}</span>
      <span className="ml-auto whitespace-nowrap font-medium tabular-nums">
        {amount?.(wanted ? found : undefined)}
      </span>
    </>
  )
  const look = 'flex min-h-11 w-full items-center gap-2 px-3 text-left'
  const rest = found.length - limit
  const EmptyIcon = props.emptyIcon
  return (
    <section aria-label={title} className={clsx('card min-w-0 border-t-3', BARS[color])}>
      {isMobile ? (
        <button type="button" aria-expanded={expanded} onClick={onToggle} className={look}>
          {header}
          <ChevronDown
            className={clsx('size-4 shrink-0 text-muted-foreground', expanded && 'rotate-180')}
            aria-hidden
          />
        </button>
      ) : (
        <h3 className={look}>{header}</h3>
      )}
      {(expanded || !isMobile) && (
        <div className="flex flex-col gap-2 px-2.5 pb-2.5">
          <SearchBox
            value={search}
            onChange={type}
            placeholder={props.placeholder}
            label={`Buscar en ${title}`}
          />
          <div className="flex flex-col gap-2 overflow-y-auto overscroll-contain phone:h-80 max-phone:max-h-[280px]">
            {found.length === 0 && (
              <div className="flex flex-col items-center gap-2 py-8 text-muted-foreground">
                <EmptyIcon className="size-6 opacity-60" aria-hidden />
                {search ? 'Sin resultados' : props.emptyText}
              </div>
            )}
            {found.slice(0, limit).map(card)}
            {rest > 0 && (
              <Button variant="outline" className="shrink-0" onClick={() => setLimit(limit + MORE)}>
                Cargar más ({rest} restantes)
              </Button>
            )}
          </div>
        </div>
      )}
    </section>
  )
}

/** A hook of its own keeps them from one keystroke to the next; beside the search they would be made anew. */
function useSearchedTexts<Item>(items: Item[], searched: (item: Item) => (string | null | undefined)[]) {
  return items.map(item => searched(item).filter(Boolean).join('\n').toLowerCase())
}
