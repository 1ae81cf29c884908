import { Search, X } from 'lucide-react'
import type { CSSProperties, ReactNode } from 'react'
import type { ServerList } from '@/shell/lists/useServerList'
import { Button } from '@/ui/Button'

/** The row of filters above a list, with the way back to the whole list at its end. */
export function ListFilters({ list, children }: { list: ServerList; children: ReactNode }) {
  return (
    // Below the search two choices share a row of a phone, each by its length; one that is left over gets its own.
    <search className="flex flex-wrap items-center gap-2 max-phone:grid max-phone:grid-cols-[minmax(0,auto)_minmax(0,auto)] max-phone:[&>:last-child:nth-child(even)]:col-span-full max-phone:[&>:nth-child(even):has(+fieldset)]:col-span-full">
      {children}
      {list.isFiltered && (
        <Button
          variant="ghost"
          title="Limpiar filtros"
          aria-label="Limpiar filtros"
          className="text-primary-ink phone:ml-auto"
          onClick={list.clear}
        >
          Limpiar
        </Button>
      )}
    </search>
  )
}

type FilterProps = { list: ServerList; name: string }

export function SearchFilter({
  list,
  name = 'search',
  placeholder = 'Buscar...',
}: Partial<FilterProps> & { list: ServerList; placeholder?: string }) {
  const text = list.value(name)
  return (
    <div
      className="relative phone:max-w-(--hint) phone:flex-1 phone:basis-48 max-phone:col-span-full max-phone:basis-full"
      // A hint that is cut says half of what can be found.
      style={{ '--hint': `max(20rem, ${placeholder.length / 2 + 6}em)` } as CSSProperties}
    >
      <Search
        className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
        aria-hidden
      />
      <input
        type="text"
        inputMode="search"
        aria-label={placeholder}
        placeholder={placeholder}
        value={text}
        onChange={event => list.type(name, event.target.value)}
        className="control px-8"
      />
      {text && (
        <button
          type="button"
          aria-label="Borrar búsqueda"
          onClick={() => list.choose({ [name]: '' })}
          className="absolute top-1/2 right-1.5 -translate-y-1/2 rounded-sm p-1 text-muted-foreground hover:text-foreground"
        >
          <X className="size-3.5" />
        </button>
      )}
    </div>
  )
}

type SelectFilterProps = FilterProps & {
  /** Stands for the whole list: "Todos los estados". */
  all: string
  options: { value: string | number; label: string }[]
  /** What a choice does, where it does more than set this filter. */
  onChoose?: (value: string) => void
}

export function SelectFilter({
  list,
  name,
  all,
  options,
  onChoose = value => list.choose({ [name]: value }),
}: SelectFilterProps) {
  const value = list.value(name)
  return (
    <select
      aria-label={all}
      value={value}
      onChange={event => onChoose(event.target.value)}
      className="control w-auto max-w-64 data-active:border-transparent data-active:bg-primary-soft data-active:font-medium data-active:text-primary-ink max-phone:w-full max-phone:max-w-none"
      data-active={value ? '' : undefined}
    >
      <option value="">{all}</option>
      {options.map(option => (
        <option key={option.value} value={option.value}>
          {option.label}
        </option>
      ))}
    </select>
  )
}
