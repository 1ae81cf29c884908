import clsx from 'clsx'
import { Globe, type LucideIcon, MapPin, Sparkles } from 'lucide-react'
import {
  type ApiDailyUsage,
  type ApiServiceUsage,
  type ApiUsageSummary,
  agruparUsoDiario,
  successRate,
  USAGE_PERIODS,
} from '@/admin/model/serverTools'
import { counted, formatMoney, formatNumber } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'

type Look = { icon: LucideIcon; border: string; tile: string; bar: string }
const OTHER: Look = {
  icon: Globe,
  border: 'border-border',
  tile: 'bg-muted text-muted-foreground',
  bar: 'bg-muted-foreground',
}
const LOOKS: Record<string, Look> = {
  google_maps: { icon: MapPin, border: 'border-info/50', tile: 'bg-info-soft text-info-ink', bar: 'bg-info' },
  google_gemini: {
    icon: Sparkles,
    border: 'border-[hsl(262_70%_60%/0.5)]',
    tile: 'bg-[hsl(262_80%_60%/0.12)] text-[hsl(262_60%_52%)] dark:text-[hsl(262_85%_78%)]',
    bar: 'bg-[hsl(262_70%_60%)]',
  },
}
const lookOf = (api: string) => LOOKS[api] ?? OTHER
const dollars = (amount: number | string) => formatMoney(amount, 'USD')
const HEIGHT = 128

export type ApiUsagePanelProps = {
  periodo?: string
  resumen?: ApiUsageSummary[]
  servicios?: ApiServiceUsage[]
  diario?: ApiDailyUsage[]
  loading: boolean
  onPeriod: (period: string) => void
}

/** What the paid outside services were used for, and what they cost. */
export function ApiUsagePanel(props: ApiUsagePanelProps) {
  const { periodo, resumen = [], servicios = [], diario = [], loading, onPeriod } = props
  return (
    <div className="flex flex-col gap-4" aria-busy={loading}>
      <fieldset className="flex flex-wrap gap-2">
        <legend className="sr-only">Período</legend>
        {USAGE_PERIODS.map(({ value, label }) => (
          <Button
            key={value}
            size="small"
            variant={periodo === value ? 'default' : 'outline'}
            aria-pressed={periodo === value}
            onClick={() => onPeriod(value)}
          >
            {label}
          </Button>
        ))}
      </fieldset>
      {resumen.length === 0 && <EmptyState title="No hay uso en este período" />}
      <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
        {resumen.map(api => (
          <ApiCard
            key={api.api_name}
            api={api}
            services={servicios.filter(({ api_name }) => api_name === api.api_name)}
          />
        ))}
      </div>
      {diario.length > 0 && <DailyChart key={periodo} rows={diario} />}
    </div>
  )
}

function ApiCard({ api, services }: { api: ApiUsageSummary; services: ApiServiceUsage[] }) {
  const { icon: Icon, border, tile } = lookOf(api.api_name)
  const rate = successRate(api)
  const tokens = Number(api.tokens_input_total) > 0 || Number(api.tokens_output_total) > 0
  const tiles: [string, string, string][] = [
    ['Exitosas', formatNumber(api.successful_requests), 'text-success-ink'],
    ['Fallidas', formatNumber(api.failed_requests), 'text-error-ink'],
    ['Avg Time', `${api.avg_response_time_ms}ms`, ''],
  ]
  return (
    <article aria-label={api.label} className={clsx('card flex flex-col gap-4 border p-4', border)}>
      <header className="flex items-start gap-3">
        <span className={clsx('flex size-10 items-center justify-center rounded-md', tile)}>
          <Icon className="size-5" aria-hidden />
        </span>
        <div className="min-w-0 flex-1">
          <h3 className="font-semibold">{api.label}</h3>
          <p className="text-muted-foreground">{counted(Number(api.total_requests), 'request')}</p>
        </div>
        <div className="flex flex-col items-end gap-1">
          <b className="text-xl tabular-nums">{dollars(api.total_cost)}</b>
          <Badge tone={rate >= 95 ? 'primary' : rate >= 80 ? 'neutral' : 'error'}>
            {rate ? rate.toFixed(1) : 0}% éxito
          </Badge>
        </div>
      </header>
      <dl className="grid grid-cols-3 gap-2">
        {tiles.map(([name, value, ink]) => (
          <Tile key={name} name={name} value={value} className={ink} />
        ))}
      </dl>
      {api.api_name === 'google_gemini' && tokens && (
        <dl className="grid grid-cols-2 gap-2">
          <Tile name="Tokens Input" value={formatNumber(api.tokens_input_total)} look={tile} />
          <Tile name="Tokens Output" value={formatNumber(api.tokens_output_total)} look={tile} />
        </dl>
      )}
      {services.length > 0 && (
        <div className="border-border border-t pt-3">
          <p className="mb-1 text-muted-foreground text-sm">Desglose por servicio:</p>
          <ul>
            {services.map(({ service, label, total_requests, total_cost }) => (
              <li key={service} className="flex gap-3 py-0.5">
                <span className="min-w-0 flex-1 truncate">{label}</span>
                <span className="text-muted-foreground tabular-nums">{formatNumber(total_requests)} req</span>
                <span className="w-20 text-right tabular-nums">{dollars(total_cost)}</span>
              </li>
            ))}
          </ul>
        </div>
      )}
    </article>
  )
}

type TileProps = { name: string; value: string; className?: string; look?: string }

const Tile = ({ name, value, className, look = 'bg-muted' }: TileProps) => (
  <div className={clsx('rounded-md p-2 text-center', look)}>
    <dt className="text-xs">{name}</dt>
    <dd className={clsx('font-semibold tabular-nums', className)}>{value}</dd>
  </div>
)

/** On a phone the last days come first. */
const toLatest = (chart: HTMLElement | null) => chart?.scrollTo({ left: chart.scrollWidth })

function DailyChart({ rows }: { rows: ApiDailyUsage[] }) {
  const days = agruparUsoDiario(rows)
  const scale = Math.max(1, ...days.map(({ total }) => total))
  return (
    <Card title="Requests por día">
      <div ref={toLatest} className="flex gap-1 overflow-x-auto pt-16 pb-8">
        {days.map(({ date, label, total, cost, byApi }) => (
          <div key={date} className="group relative flex min-w-6 flex-1 flex-col items-center">
            <div className="flex w-full flex-col justify-end gap-px" style={{ height: HEIGHT }}>
              {byApi.map(([api, requests]) => (
                <div
                  key={api}
                  className={clsx('w-full rounded-xs', lookOf(api).bar)}
                  style={{ height: Math.max(2, (requests / scale) * HEIGHT) }}
                />
              ))}
            </div>
            <span className="mt-2 rotate-45 text-[0.625rem] text-muted-foreground tabular-nums">{label}</span>
            <div className="pointer-events-none absolute -top-14 left-1/2 z-10 hidden -translate-x-1/2 whitespace-nowrap rounded-md bg-foreground px-2 py-1 text-background text-xs group-hover:block">
              <p>{date}</p>
              <p>{counted(total, 'request')}</p>
              <p>{dollars(cost)}</p>
            </div>
          </div>
        ))}
      </div>
    </Card>
  )
}
