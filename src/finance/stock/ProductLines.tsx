import type { ReactNode } from 'react'
import { Card } from '@/ui/Card'

export type LineProduct = { codigo: string; nombre: string; unidad_medida: string }

type ProductLinesProps<Line> = {
  lines: readonly Line[]
  columns: readonly [title: string, cell: (line: Line) => ReactNode][]
  foot?: ReactNode
}

/** The lines of a stored movement or count. */
export function ProductLines<Line extends { producto: LineProduct }>(props: ProductLinesProps<Line>) {
  const { lines, columns, foot } = props
  return (
    <Card title="Productos">
      <div className="overflow-x-auto">
        <table className="w-full [&_td]:py-2 [&_td]:pr-3 [&_th]:pr-3 [&_th]:pb-2">
          <thead className="border-border border-b text-muted-foreground text-sm">
            <tr>
              <th className="text-left">Producto</th>
              {columns.map(([title]) => (
                <th key={title} className="text-right">
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <tbody className="divide-y divide-border">
            {lines.map((line, index) => (
              <tr key={index}>
                <td>
                  {line.producto.nombre}
                  <span className="block font-mono text-muted-foreground text-xs">
                    {line.producto.codigo}
                  </span>
                </td>
                {columns.map(([title, cell]) => (
                  <td key={title} className="whitespace-nowrap text-right tabular-nums">
                    {cell(line)}
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      {foot && <p className="border-border border-t pt-3 text-right font-semibold">{foot}</p>}
    </Card>
  )
}
