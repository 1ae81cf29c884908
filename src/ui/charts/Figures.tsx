import { type ReactNode, useState } from 'react'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

export type FiguresProps = {
  /** What the figures are about; names the chart. */
  label: string
  /** Why there is nothing to see, in place of a chart without figures. */
  empty: string
  /** "$12.500", "3 h": how a figure is written. */
  format?: (value: number) => string
}

const inDigits = new Intl.NumberFormat('es-CL')
export const plain = (value: number) => inDigits.format(value)

type Table = { heads: string[]; rows: { label: string; figures: string[] }[] }
type FiguresBehindProps = { label: string; table: () => Table; children: ReactNode }

/** A drawing with its figures behind a button: to read, to copy, and for those who don't see it. */
export function Figures({ label, table, children }: FiguresBehindProps) {
  const [open, setOpen] = useState(false)
  return (
    <figure aria-label={label} className="min-w-0">
      {open ? <FigureRows {...table()} /> : children}
      <Button
        variant="ghost"
        size="small"
        aria-pressed={open}
        onClick={() => setOpen(!open)}
        className="mt-1 -ml-2"
      >
        {open ? 'Ver gráfico' : 'Ver cifras'}
      </Button>
    </figure>
  )
}

const FigureRows = ({ heads, rows }: Table) => (
  <div {...scrollsByKeyboard} className="max-h-72 overflow-auto">
    <table className="w-full tabular-nums">
      <thead>
        <tr className="border-border border-b text-muted-foreground">
          {heads.map((head, index) => (
            <th key={index} className={`py-1.5 font-medium ${index === 0 ? 'text-left' : 'pl-4 text-right'}`}>
              {head}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row, index) => (
          <tr key={index} className="border-border border-b last:border-0">
            <th className="py-1.5 text-left font-normal">{row.label}</th>
            {row.figures.map((figure, index) => (
              <td key={index} className="pl-4 text-right">
                {figure}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  </div>
)

export const NoFigures = ({ why }: { why: string }) => <EmptyState title="Sin datos" description={why} />
