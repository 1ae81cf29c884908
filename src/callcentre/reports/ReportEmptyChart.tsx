import { ChartColumn } from 'lucide-react'

/** Stands in the place of a chart that has nothing to show. */
export const ReportEmptyChart = ({
  message = 'Sin datos para el período seleccionado',
}: {
  message?: string
}) => (
  <div className="flex flex-col items-center gap-2 py-12 text-center">
    <ChartColumn className="size-12 text-muted-foreground/40" strokeWidth={1.5} aria-hidden />
    <p className="text-muted-foreground">{message}</p>
  </div>
)
