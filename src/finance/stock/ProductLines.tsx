/*
 * Draws product lines as a table whose first column, name over code, is fixed, while the caller
 * adds the others as pairs of title and cell. An optional closing line stands below the table.
 */
import type { ReactNode } from 'react'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

export type LineProduct = { codigo: string; nombre: string; unidad_medida: string }

/**
 * The title is also the column's key, so two columns of one table can't share a title.
 */
export type LineColumn<Line> = readonly [title: string, cell: (line: Line) => ReactNode]

type ProductLinesProps<Line> = {
  /**
   * A row's key is its position, found with `indexOf` by object identity. The same object listed
   * twice would get the first position both times, so each line has to be an object of its own.
   */
  lines: Line[]
  columns: readonly LineColumn<Line>[]
  foot?: ReactNode
}

/** The lines of a stored movement or count. */
export function ProductLines<Line extends { producto: LineProduct }>(props: ProductLinesProps<Line>) {
  const { lines, columns, foot } = props
  const all: Column<Line>[] = [
    {
      key: 'producto',
      header: 'Producto',
      phone: 'title',
      cell: ({ producto }) => <TwoLines first={producto.nombre} second={producto.codigo} />,
    },
    ...columns.map(
      ([header, cell]): Column<Line> => ({ key: header, header, align: 'end', width: '8rem', cell }),
    ),
  ]
  return (
    <section className="flex min-w-0 flex-col gap-3">
      <DataTable
        label="Productos"
        rows={lines}
        rowKey={line => lines.indexOf(line)}
        columns={all}
        empty={<p className="p-4 text-muted-foreground">Sin productos.</p>}
      />
      {foot && <p className="px-4 text-right font-semibold tabular-nums">{foot}</p>}
    </section>
  )
}
