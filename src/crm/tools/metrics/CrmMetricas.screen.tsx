/*
 * Shows the sales metrics for a date range: average cycle lengths, time and conversion per stage,
 * and a revenue forecast by month. The figures arrive ready in the props, and the page only
 * formats them and scales the bars. The range form keeps its own draft of the two dates and, when
 * submitted, requests the page again with them, after which new props redraw the figures. Missing
 * parts of the props become zeros or empty lists, and each empty list is replaced by a sentence.
 */
import { Head, router } from '@inertiajs/react'
import { CalendarDays, ChartNoAxesColumn, CircleX, Clock, Trophy } from 'lucide-react'
import { type FormEvent, type ReactNode, useState } from 'react'
import { formatCompactMoney } from '@/crm/tools/metrics/formatCompactMoney'
import { counted, formatNumber } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { FilledBar } from '@/ui/FilledBar'
import { MetricCard } from '@/ui/MetricCard'

/**
 * An average in days and the number of deals shown beneath it.
 */
type Cycle = { dias_promedio?: number; total?: number }
type StageTime = { nombre: string; dias_promedio: number; color?: string | null }
/**
 * `tasa_conversion` is already a percentage: 40 is printed as "40%" without any scaling.
 */
type StageRate = { nombre: string; color?: string | null; deals_en_etapa: number; tasa_conversion: number }
type ForecastMonth = { mes: string; valor_ponderado: number; deals: number }

type CrmMetricasProps = {
  /**
   * The range that the form starts with; an absent date leaves its input empty.
   */
  filtros?: { desde?: string; hasta?: string }
  metricas?: {
    ciclo_promedio?: { general?: number; ganados?: Cycle; perdidos?: Cycle }
    tiempo_por_etapa?: StageTime[]
    tasas_conversion?: StageRate[]
    forecast?: ForecastMonth[]
    forecast_moneda?: string
    /** Deals that close in these months too, in other currencies. */
    forecast_omitidos?: number
  }
}

/**
 * For stages without a colour. It is applied with `||`, so an empty string gets it as well as
 * null.
 */
const NO_COLOR = '#6366f1'

export default function CrmMetricas({ filtros = {}, metricas = {} }: CrmMetricasProps) {
  // Each part defaults on its own, so a response with some of the metrics still draws those. The
  // defaults step in for undefined, not for null.
  const { ciclo_promedio = {}, tiempo_por_etapa = [], tasas_conversion = [], forecast = [] } = metricas
  const { general, ganados, perdidos } = ciclo_promedio
  // This `counted` comes from lib/format and is given a singular noun, unlike its namesake in the
  // duplicates tool, which takes a plural key. The stage lists use the index as key because a
  // stage carries no id. The forecast uses `mes`, so a month must not occur twice in it.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Métricas y Forecast"
          subtitle="KPIs del ciclo de venta y proyecciones de ingresos"
          icon={<ChartNoAxesColumn />}
        />
      }
    >
      <Head title="Métricas - CRM" />
      <RangeBar from={filtros.desde ?? ''} until={filtros.hasta ?? ''} />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 max-phone:*:last:col-span-2">
        <MetricCard
          icon={<Clock />}
          tone="info"
          title="Ciclo promedio (general)"
          value={counted(general || 0, 'día')}
        />
        <MetricCard
          icon={<Trophy />}
          tone="success"
          title="Ciclo ganados"
          value={counted(ganados?.dias_promedio || 0, 'día')}
          description={ganados?.total === 1 ? '1 deal cerrado' : `${ganados?.total || 0} deals cerrados`}
        />
        <MetricCard
          icon={<CircleX />}
          tone="error"
          title="Ciclo perdidos"
          value={counted(perdidos?.dias_promedio || 0, 'día')}
          description={perdidos?.total === 1 ? '1 deal perdido' : `${perdidos?.total || 0} deals perdidos`}
        />
      </div>
      <Card title="Tiempo promedio por etapa (días)">
        {tiempo_por_etapa.length ? (
          <StageBars stages={tiempo_por_etapa} />
        ) : (
          <Nothing>Sin datos suficientes para calcular tiempos por etapa.</Nothing>
        )}
      </Card>
      <div className="grid items-start gap-4 *:min-w-0 lg:grid-cols-2">
        <Card title="Tasas de conversión por etapa">
          {tasas_conversion.length ? (
            <ul className="divide-y divide-border">
              {tasas_conversion.map((stage, index) => (
                <li key={index} className="flex items-center gap-2.5 py-2">
                  <span
                    className="size-2.5 shrink-0 rounded-full"
                    style={{ backgroundColor: stage.color || NO_COLOR }}
                    aria-hidden
                  />
                  <span className="mr-auto min-w-0 truncate">{stage.nombre}</span>
                  <span className="text-muted-foreground text-xs tabular-nums">
                    {counted(stage.deals_en_etapa, 'deal')}
                  </span>
                  <b className="w-14 text-right font-semibold tabular-nums">{stage.tasa_conversion}%</b>
                </li>
              ))}
            </ul>
          ) : (
            <Nothing>Sin datos de conversión.</Nothing>
          )}
        </Card>
        <Card title="Forecast - Proyección 6 meses">
          {forecast.length ? (
            <ul className="divide-y divide-border">
              {forecast.map(month => (
                <li key={month.mes} className="flex items-center gap-2.5 py-2">
                  <CalendarDays className="size-4 text-muted-foreground" aria-hidden />
                  <span className="mr-auto">{month.mes}</span>
                  <b className="font-semibold tabular-nums">{formatCompactMoney(month.valor_ponderado)}</b>
                  <span className="w-14 text-right text-muted-foreground text-xs tabular-nums">
                    {counted(month.deals, 'deal')}
                  </span>
                </li>
              ))}
            </ul>
          ) : (
            <Nothing>
              Sin datos de forecast. Se calcula con deals abiertos que tienen fecha de cierre estimada.
            </Nothing>
          )}
          <LeftOut count={metricas.forecast_omitidos ?? 0} currency={metricas.forecast_moneda} />
        </Card>
      </div>
    </AppLayout>
  )
}

const Nothing = ({ children }: { children: ReactNode }) => (
  <p className="py-4 text-center text-muted-foreground">{children}</p>
)

/**
 * Tells the currency of the forecast and how many deals it leaves out. With nothing left out it
 * draws nothing, not even the currency. A count of 3 without a given currency reads "En CLP. 3
 * deals en otras monedas no están incluidos."
 */
function LeftOut({ count, currency = 'CLP' }: { count: number; currency?: string }) {
  if (count === 0) return null
  return (
    <p className="mt-2 text-muted-foreground text-xs">
      En {currency}.{' '}
      {count === 1
        ? 'Un deal en otra moneda no está incluido.'
        : `${count} deals en otras monedas no están incluidos.`}
    </p>
  )
}

/** What is typed counts once it is applied. */
function RangeBar({ from, until }: { from: string; until: string }) {
  // The props merely seed the two drafts: useState ignores later values, so new `from` and `until`
  // don't overwrite what is in the inputs.
  const [desde, setDesde] = useState(from)
  const [hasta, setHasta] = useState(until)
  const [busy, setBusy] = useState(false)
  const apply = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the whole page anew.
    event.preventDefault()
    // An Inertia visit that fetches new props for the page. `preserveState` keeps the components
    // mounted, and with them the drafts and `busy`; `preserveScroll` keeps the reader's place. A
    // cleared date is passed as an empty string.
    router.get(
      route('crm.herramientas.metricas.index'),
      { desde, hasta },
      {
        preserveState: true,
        preserveScroll: true,
        onStart: () => setBusy(true),
        // Inertia calls this at the end of a visit whether it succeeded or not, so a failed
        // request doesn't leave the button busy.
        onFinish: () => setBusy(false),
      },
    )
  }
  return (
    <form onSubmit={apply} className="flex flex-wrap items-end gap-3">
      <Field label="Desde" className="max-phone:flex-1">
        <Input type="date" value={desde} onChange={event => setDesde(event.target.value)} />
      </Field>
      <Field label="Hasta" className="max-phone:flex-1">
        <Input type="date" value={hasta} onChange={event => setHasta(event.target.value)} />
      </Field>
      <SubmitButton busy={busy} busyText="Aplicar" className="max-phone:w-full">
        Aplicar
      </SubmitButton>
    </form>
  )
}

/** In percent. */
const LEAST_WIDTH = 5

/**
 * Draws one bar per stage, scaled to the slowest stage. A stage at 0 days gets a short bar without
 * a figure, since `dias_promedio > 0 &&` then passes false.
 */
function StageBars({ stages }: { stages: StageTime[] }) {
  // The 1 keeps the divisor above zero: if all averages were 0, 0 / 0 would give NaN as the width.
  // It also means that averages below one day don't fill the row; a longest of 0.5 gets 50%.
  const longest = Math.max(1, ...stages.map(({ dias_promedio }) => dias_promedio))
  return (
    <ul className="flex flex-col gap-2.5">
      {stages.map(({ nombre, dias_promedio, color }, index) => {
        // With averages of 20, 10 and 0 the longest is 20 and the widths are 100, 50 and 5. The
        // minimum also lifts small shares: 0.4 of 20 would be 2%, and is drawn at 5%.
        const width = Math.max(LEAST_WIDTH, (dias_promedio / longest) * 100)
        return (
          <li key={index} className="flex items-center gap-3">
            <span className="w-28 shrink-0 truncate" title={nombre}>
              {nombre}
            </span>
            <span className="flex-1 rounded-sm bg-muted">
              <FilledBar
                width={width}
                color={color || NO_COLOR}
                figure={dias_promedio > 0 && `${formatNumber(dias_promedio)}d`}
              />
            </span>
          </li>
        )
      })}
    </ul>
  )
}
