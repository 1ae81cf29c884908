/*
 * Draws one list of an import as a retry message, a placeholder, or a table with its count, export
 * button and pager. It keeps no state: the parent filters the rows and holds the `Place`, and the
 * buttons ask for another one through `onPlace`. The page is cut from `found`, whereas the notice
 * about a shortened list compares `list.rows` with `list.total`.
 */
import { Download, SearchX } from 'lucide-react'
import { counted, formatNumber } from '@/lib/format'
import { PagerBar } from '@/shell/lists/PagerBar'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/**
 * `page` counts from 1. A new size is sent together with page 1, because the old page number would
 * point at other rows or past the end.
 */
export type Place = { page: number; size: number }
/**
 * The smallest size is also the threshold for the pager: with 20 matches or fewer it is hidden, as
 * every size would show them all.
 */
const SIZES = [20, 50, 100]

type ImportedRowsProps<Row> = {
  label: string
  list: { rows: Row[]; total: number; isMissing: boolean; hasFailed: boolean; load: () => void }
  /** Those that pass the filters. */
  found: Row[]
  columns: Column<Row>[]
  place: Place
  onPlace: (place: Place) => void
  onExport: () => void
}

/** One of an import's lists: what passes the filters, a page at a time. */
export function ImportedRows<Row>(props: ImportedRowsProps<Row>) {
  const { label, list, found, columns, place, onPlace, onExport } = props
  const { page, size } = place
  // With 45 matches and a size of 20 there are 3 pages; page 3 starts at index 40, shows 5 rows,
  // and the pager reads 41 to 45. No matches give 0 pages, but then the pager is hidden.
  const pages = Math.ceil(found.length / size)
  const start = (page - 1) * size
  const shown = found.slice(start, start + size)
  // Checked before `isMissing`, so that a failed load offers a retry instead of a placeholder that
  // would never fill.
  if (list.hasFailed) {
    return (
      <EmptyState
        title="No pudimos cargar la lista"
        action={
          <Button variant="outline" onClick={list.load}>
            Reintentar
          </Button>
        }
      />
    )
  }
  if (list.isMissing) return <PlaceholderRows />
  // Where the server sent only the first part of a list, the notice matters: count, filters and
  // export cover the rows received, not the full total. Row keys are positions within `found`, so
  // they differ from page to page.
  return (
    <>
      {list.total > list.rows.length && (
        <Alert>
          Se muestran los primeros {formatNumber(list.rows.length)} de {formatNumber(list.total)} registros.
        </Alert>
      )}
      <div className="flex items-center justify-between gap-3">
        <p className="text-muted-foreground tabular-nums" aria-live="polite">
          {counted(found.length, 'registro')}
        </p>
        <Button variant="outline" disabled={!found.length} onClick={onExport}>
          <Download /> Exportar
        </Button>
      </div>
      <DataTable
        label={label}
        rows={shown}
        rowKey={row => start + shown.indexOf(row)}
        columns={columns}
        empty={
          <EmptyState
            icon={SearchX}
            title={list.rows.length ? 'Nada con estos filtros' : 'No hay registros'}
          />
        }
      />
      {found.length > SIZES[0]! && (
        <PagerBar
          from={start + 1}
          to={start + shown.length}
          total={found.length}
          aside={
            <label className="flex items-center gap-2">
              Mostrar:
              <select
                className="control w-auto"
                value={size}
                onChange={event => onPlace({ page: 1, size: Number(event.target.value) })}
              >
                {SIZES.map(option => (
                  <option key={option}>{option}</option>
                ))}
              </select>
            </label>
          }
        >
          <Button variant="ghost" disabled={page <= 1} onClick={() => onPlace({ page: page - 1, size })}>
            Anterior
          </Button>
          <span className="px-2 tabular-nums">
            {page} de {pages}
          </span>
          <Button variant="ghost" disabled={page >= pages} onClick={() => onPlace({ page: page + 1, size })}>
            Siguiente
          </Button>
        </PagerBar>
      )}
    </>
  )
}
