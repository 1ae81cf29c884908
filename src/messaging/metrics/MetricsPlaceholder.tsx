/*
 * Fills the space of the metrics while there are none, with a pulsing skeleton during a load and
 * otherwise a hint to pick a period and apply it.
 */
import { ChartNoAxesColumn } from 'lucide-react'

/**
 * Two full rows in the grid of four columns, four rows in that of two.
 */
const CARDS = 8

/** Stands where the figures will be. */
export function MetricsPlaceholder({ cargando }: { cargando: boolean }) {
  if (cargando) {
    return (
      <div role="status" aria-label="Cargando" className="flex flex-col gap-4">
        <div className="grid grid-cols-4 gap-4 max-lg:grid-cols-2">
          {Array.from({ length: CARDS }, (_, card) => (
            <span key={card} className="card h-28 animate-pulse bg-muted" />
          ))}
        </div>
        <span className="card h-80 animate-pulse bg-muted" />
      </div>
    )
  }
  // Also what remains when a first load fails, since there are still no figures then.
  return (
    <div className="card flex flex-col items-center gap-1 px-6 py-14 text-center">
      <ChartNoAxesColumn className="mb-2 size-7 text-muted-foreground/70" strokeWidth={1.5} aria-hidden />
      <p className="font-medium">Sin datos de métricas</p>
      <p className="max-w-sm text-muted-foreground">
        Selecciona un periodo y haz clic en <strong>Aplicar</strong> para cargar las estadísticas de tu canal
        WhatsApp.
      </p>
    </div>
  )
}
