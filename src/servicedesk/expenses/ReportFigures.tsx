/*
 * Shows two totals next to each other, what waits for approval and what waits for payment, each as
 * an amount in pesos with the number of reports below it. Nothing is computed here: both figures
 * come ready from the caller.
 */
import { counted, formatPesos } from '@/lib/format'

type Figure = { cantidad: number; monto: number }
export type ReportSummary = { pendientes: Figure; por_pagar: Figure }

/** What waits for a decision, and for money. */
export function ReportFigures({ pendientes, por_pagar }: ReportSummary) {
  // The order here is the order on screen, and the name is also the React key, so the names must
  // differ.
  const figures: [string, Figure][] = [
    ['Por aprobar', pendientes],
    ['Por pagar', por_pagar],
  ]
  return (
    <dl className="grid grid-cols-2 gap-3 phone:flex">
      {figures.map(([name, { cantidad, monto }]) => (
        <div key={name} className="card px-4 py-3 phone:min-w-52">
          <dt className="text-muted-foreground">{name}</dt>
          <dd className="font-semibold text-lg tabular-nums">{formatPesos(monto)}</dd>
          <dd className="text-muted-foreground text-xs">{counted(cantidad, 'rendición', 'rendiciones')}</dd>
        </div>
      ))}
    </dl>
  )
}
