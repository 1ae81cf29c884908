/*
 * Renders the controls that choose a dashboard's period, apply it, export it and clear the cache.
 * It keeps no state of its own: inputs send their edits through change and show what comes back as
 * period, and "Aplicar" calls renew. The export link is built from that same period at each
 * render, so it carries what the controls hold at that moment.
 */
import clsx from 'clsx'
import { Download, RefreshCw } from 'lucide-react'
import type { AskedPeriod, PeriodKind, useMetrics } from '@/servicedesk/dashboards/useMetrics'
import { Button, buttonClass } from '@/ui/Button'

const KINDS: { value: PeriodKind; label: string }[] = [
  { value: 'mes', label: 'Mes' },
  { value: 'semana', label: 'Semana' },
  { value: 'rango', label: 'Rango' },
]

/** Both kinds share one value, and a month is no week. */
const OF_OTHERS: Record<string, RegExp> = { week: /^\d{4}-\d\d$/, month: /^\d{4}-W\d\d$/ }

/** The values go in as they are: the server says what is wrong with them. */
function exportAddress(path: string, { filtro, fecha, fecha_inicio, fecha_fin }: AskedPeriod): string {
  // The two limits go along only for a range, while fecha is sent for every kind. A month gives
  // "?filtro=mes&fecha=2025-03".
  const range = filtro === 'rango' ? `&fecha_inicio=${fecha_inicio}&fecha_fin=${fecha_fin}` : ''
  return `${path}?filtro=${filtro}&fecha=${fecha}${range}`
}

type PeriodFilterProps = { metrics: ReturnType<typeof useMetrics>; exportPath: string }

/** Which days a dashboard speaks of, and what can be done with them. */
export function PeriodFilter({ metrics, exportPath }: PeriodFilterProps) {
  const { period, change, renew, clearCache } = metrics
  const { filtro } = period
  // Builds one controlled input for the named field of the period. After a switch from month to
  // week, fecha may still be "2025-03"; OF_OTHERS.week matches that, so the week input shows empty
  // instead of a value it can't hold. The blanking touches only what is displayed, not the period
  // itself. Inputs of type date have no entry there and show their value as it is.
  const dated = (
    name: 'fecha' | 'fecha_inicio' | 'fecha_fin',
    type: string,
    label: string,
    pattern?: string,
  ) => (
    <input
      type={type}
      aria-label={label}
      // Where the browser has no field for months or weeks, an example says how they are written.
      placeholder={pattern}
      value={OF_OTHERS[type]?.test(period[name]) ? '' : period[name]}
      onChange={event => change({ [name]: event.target.value })}
      className="control w-auto min-w-0"
    />
  )
  // A range brings two date inputs, so its row may wrap at every width; the other kinds wrap only
  // below the lg breakpoint.
  return (
    <div className={clsx('flex items-center gap-2', filtro === 'rango' ? 'flex-wrap' : 'max-lg:flex-wrap')}>
      <select
        aria-label="Tipo de período"
        value={filtro}
        onChange={event => change({ filtro: event.target.value as PeriodKind })}
        className="control w-auto"
      >
        {KINDS.map(({ value, label }) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      </select>
      {filtro === 'mes' && dated('fecha', 'month', 'Mes', '2025-03')}
      {filtro === 'semana' && dated('fecha', 'week', 'Semana', '2025-W10')}
      {filtro === 'rango' && (
        <>
          {dated('fecha_inicio', 'date', 'Desde')}
          <span className="text-muted-foreground">a</span>
          {dated('fecha_fin', 'date', 'Hasta')}
        </>
      )}
      <Button onClick={renew}>Aplicar</Button>
      <a
        href={exportAddress(exportPath, period)}
        target="_blank"
        rel="noopener noreferrer"
        title="Exportar Excel"
        aria-label="Exportar Excel"
        className={buttonClass({ variant: 'outline', size: 'icon' })}
      >
        <Download />
      </a>
      <Button
        variant="ghost"
        size="icon"
        title="Limpiar caché"
        aria-label="Limpiar caché"
        onClick={() => void clearCache()}
      >
        <RefreshCw />
      </Button>
    </div>
  )
}
