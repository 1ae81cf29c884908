/*
 * Edits a list stored under one key of a step's configuration and draws its entries. `useRows`
 * reads the rows to show from the panel's current config, while each change goes out as an
 * updater. Rows are addressed by position, not by id, so a position must belong to the list as it
 * stands when the change runs. The card and the button know nothing of the list: their caller
 * connects the callbacks.
 */
import type { ReactNode } from 'react'
import { usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { rowsOf } from '@/messaging/model/flowLinks'
import { Button } from '@/ui/Button'

/**
 * The casts check nothing: `Row` is the caller's word for what the entries look like.
 */
const rowsIn = <Row,>(value: unknown) => rowsOf(value) as unknown[] as Row[]

/** Edits a list of the configuration: each change stores a new list. */
export function useRows<Row>(name: string) {
  const { config, onChange } = usePanel()
  // Reads the list from `now` and not from the rendered `rows`, so two `add` calls in one event
  // append two rows.
  const keep = (next: (rows: Row[]) => Row[]) =>
    onChange(now => ({ ...now, [name]: next(rowsIn<Row>(now[name])) }))
  return {
    rows: rowsIn<Row>(config[name]),
    add: (row: Row) => keep(rows => [...rows, row]),
    replace: (at: number, row: Row) => keep(rows => rows.map((one, place) => (place === at ? row : one))),
    // Merges one level deep: keys missing from `changes` stay, but a nested object is replaced
    // whole.
    change: (at: number, changes: Partial<Row>) =>
      keep(rows => rows.map((one, place) => (place === at ? { ...one, ...changes } : one))),
    remove: (at: number) => keep(rows => rows.filter((_, place) => place !== at)),
    move: (at: number, by: 1 | -1) =>
      keep(rows => {
        // Swaps neighbours: in `abc`, moving 0 by 1 gives `bac`. At an end the neighbour is
        // undefined and the list comes back unchanged.
        const [row, other] = [rows[at], rows[at + by]]
        if (row === undefined || other === undefined) return rows
        return rows.map((one, place) => (place === at ? other : place === at + by ? row : one))
      }),
  }
}

type RowCardProps = {
  title: ReactNode
  removeText: string
  onRemove: () => void
  /** Where rows have an order: nothing at an end of the list. */
  onMove?: (by: 1 | -1) => void
  isFirst?: boolean
  isLast?: boolean
  className?: string
  children: ReactNode
}

/** One entry of a list, with its number and what can be done with it. */
export function RowCard(props: RowCardProps) {
  const { title, removeText, onRemove, onMove, isFirst, isLast, className, children } = props
  // Moving is disabled at the matching end of the list; the remove button passes no flag and stays
  // enabled.
  const button = (label: string, sign: string, act: () => void, disabled = false) => (
    <Button
      variant="ghost"
      size="icon"
      title={label}
      aria-label={label}
      disabled={disabled}
      onClick={act}
      className="-my-1"
    >
      {sign}
    </Button>
  )
  return (
    // Of long lists the browser lays out what is in sight.
    <li
      className={`flex flex-col gap-3 rounded-md border border-border p-3 [contain-intrinsic-size:auto_12rem] [content-visibility:auto] ${className ?? ''}`}
    >
      <div className="flex items-center">
        <span className="min-w-0 flex-1 font-medium text-sm">{title}</span>
        {onMove && button('Mover arriba', '▲', () => onMove(-1), isFirst)}
        {onMove && button('Mover abajo', '▼', () => onMove(1), isLast)}
        {button(removeText, '✕', onRemove)}
      </div>
      {children}
    </li>
  )
}

type AddButtonProps = { onClick: () => void; disabled?: boolean; children: ReactNode }

export const AddButton = ({ children, ...rest }: AddButtonProps) => (
  <Button variant="outline" size="small" className="self-start" {...rest}>
    {children}
  </Button>
)
