/*
 * Shows WhatsApp figures for a chosen period: four totals with their trends, and below them one of
 * three tabs. The range and the tab come from the address hooks; the range becomes the query of a
 * lookup, and the one reply feeds the totals and all three tabs, so changing tabs asks the server
 * for nothing new. The usage and channel panels above the range selector are drawn from the page's
 * own props instead, and so do not follow the chosen period.
 */
import { Head } from '@inertiajs/react'
import { ChartPie, CheckCheck, DollarSign, MessagesSquare, RefreshCw, Send } from 'lucide-react'
import { formatDay, formatMoney, formatNumber, today } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { AnalyticsKpiCard } from '@/messaging/analytics/AnalyticsKpiCard'
import { AnalyticsRangeSelector } from '@/messaging/analytics/AnalyticsRangeSelector'
import { EstadisticasWhatsApp } from '@/messaging/analytics/EstadisticasWhatsApp'
import { QualityRatingBadge } from '@/messaging/analytics/QualityRatingBadge'
import { SocialInboxStatus, type SocialInboxStatusProps } from '@/messaging/analytics/SocialInboxStatus'
import {
  type DailyUse,
  type Granularity,
  granularities,
  pricingCategories,
  pricingTypes,
  type WhatsAppAnalytics,
} from '@/messaging/model/analytics'
import { AppLayout } from '@/shell/AppLayout'
import { useInAddress, useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import type { Colored } from '@/ui/charts/colors'
import { Looked } from '@/ui/Looked'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * The page body compares these values literally to pick a tab's content. A value changed here
 * alone would leave its tab with the totals and nothing below them.
 */
const TABS = [
  { value: 'mensajes', label: 'Mensajes' },
  { value: 'conversaciones', label: 'Conversaciones' },
  { value: 'calidad', label: 'Calidad' },
]
/**
 * One format for costs in the totals card, on the chart and in the ring notes, so the same amount
 * reads alike in all three.
 */
const dollars = (amount: number) => formatMoney(amount, 'USD', { decimals: 2 })

/** Stands where a chart waits for its data. */
const ChartSkeleton = ({ height = 300 }: { height?: number }) => (
  <div className="w-full animate-pulse rounded-md bg-muted" style={{ height }} />
)

/**
 * Both props may be missing. Channels then fall back to an empty object, which can still be
 * spread, while the usage figures are handed on as they are, null included.
 */
type WhatsAppAnalyticsPageProps = { estadisticas?: DailyUse | null; canales?: SocialInboxStatusProps }

export default function WhatsAppAnalyticsPage({ estadisticas, canales = {} }: WhatsAppAnalyticsPageProps) {
  const [tab, setTab] = useTabInAddress(TABS)
  // The range used until the user chooses another: 29 days back plus today, 30 days in all. Typing
  // the values as plain strings lets the selector's handlers pass whatever was picked, which is
  // why the granularity needs a cast further down.
  const usual: Record<'desde' | 'hasta' | 'granularidad', string> = {
    desde: today(-29),
    hasta: today(),
    granularidad: 'DAY',
  }
  const [range, choose] = useInAddress(usual)
  // Decides where the channel status goes: compact and above the usage panel on a phone, beside it
  // otherwise. The two conditions exclude each other, so it is mounted once at a time.
  const isPhone = useMediaQuery('(width < 48rem)')
  // Dates are compared as text, which gives the right order as long as the year comes first:
  // '2024-01-31' is before '2024-02-01'. Equal dates pass, so a single day is a valid period. The
  // empty checks are needed because an empty start would sort before any date and pass the
  // comparison.
  const isWhole = range.desde !== '' && range.hasta !== '' && range.desde <= range.hasta
  // The keys of the range become the parameter names, desde, hasta and granularidad, so renaming
  // one changes what the server is asked.
  const query = new URLSearchParams(range)
  // A broken period gives null in place of an address, so no request is built from it. Since the
  // last reply may outlive the range it answered, the caption over the totals takes its dates and
  // granularity from the reply and not from the selector.
  const figures = useLookup<WhatsAppAnalytics>(
    isWhole ? `${route('whatsapp.analiticas.datos')}?${query}` : null,
    { keepsLast: true, wait: 250 },
  )
  // The warning about a broken period stands beside the figures and does not replace them.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Analíticas de WhatsApp"
          subtitle="Lo que WhatsApp Business cuenta y cobra"
          icon={<ChartPie />}
          tabs={{ value: tab, onChange: setTab, items: TABS }}
          actions={[
            {
              label: 'Actualizar',
              icon: <RefreshCw />,
              variant: 'outline',
              disabled: figures.loading,
              onClick: figures.reload,
            },
          ]}
        />
      }
    >
      <Head title="Analíticas de WhatsApp" />
      {isPhone && <SocialInboxStatus {...canales} compact />}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <EstadisticasWhatsApp estadisticas={estadisticas} />
        {!isPhone && <SocialInboxStatus {...canales} />}
      </div>
      <AnalyticsRangeSelector
        startDate={range.desde}
        endDate={range.hasta}
        onStartChange={desde => choose({ desde })}
        onEndChange={hasta => choose({ hasta })}
        granularity={range.granularidad as Granularity}
        onGranularityChange={granularidad => choose({ granularidad })}
      />
      {!isWhole && <Alert tone="warning">Elige un periodo que comience antes de terminar.</Alert>}
      <Looked of={figures} placeholder={<ChartSkeleton />}>
        {data => (
          <div className="flex flex-col gap-4">
            <p className="text-muted-foreground">
              Del {formatDay(data.periodo.desde)} al {formatDay(data.periodo.hasta)} ·{' '}
              {granularities.find(({ value }) => value === data.periodo.granularidad)?.label}
            </p>
            <Totals data={data} />
            {tab === 'mensajes' && <Messages {...data} />}
            {tab === 'conversaciones' && <Conversations {...data} />}
            {tab === 'calidad' && <Quality {...data} />}
          </div>
        )}
      </Looked>
    </AppLayout>
  )
}

/**
 * Drawn outside the tab conditions, so the totals stay in view whichever tab is chosen. The cost
 * card alone passes isCost; without it the card would treat a trend in spending like the other
 * three.
 */
function Totals({ data: { totales, tendencias } }: { data: WhatsAppAnalytics }) {
  const before = 'frente al anterior'
  return (
    <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
      <AnalyticsKpiCard
        title="Mensajes enviados"
        value={formatNumber(totales.enviados)}
        icon={<Send />}
        color="info"
        trend={tendencias.enviados}
        description={before}
      />
      <AnalyticsKpiCard
        title="Entregados"
        value={formatNumber(totales.entregados)}
        icon={<CheckCheck />}
        color="success"
        trend={tendencias.entregados}
        description={before}
      />
      <AnalyticsKpiCard
        title="Conversaciones"
        value={formatNumber(totales.conversaciones)}
        icon={<MessagesSquare />}
        trend={tendencias.conversaciones}
        description={before}
      />
      <AnalyticsKpiCard
        title="Costo"
        value={dollars(totales.costo)}
        icon={<DollarSign />}
        color="warning"
        trend={tendencias.costo}
        isCost
        description={before}
      />
    </div>
  )
}

const EMPTY = 'No hay datos en este periodo.'

/** Of slices side by side, which two blues would make one. */
const SLICES: Colored[] = [
  { tone: 'info' },
  { tone: 'success' },
  { color: 'hsl(262 83% 58%)' },
  { tone: 'warning' },
  { tone: 'error' },
]

/**
 * Draws three series over the same points. Labels and values are matched by index alone, so
 * leaving a point out of one list would shift it against the others.
 */
function Messages({ puntos }: WhatsAppAnalytics) {
  const categories = puntos.map(({ etiqueta }) => etiqueta)
  const valuesOf = (name: 'enviados' | 'entregados' | 'recibidos') => puntos.map(point => point[name])
  return (
    <Card title="Mensajes">
      <SeriesChart
        kind="areas"
        label="Mensajes"
        empty={EMPTY}
        height={300}
        categories={categories}
        series={[
          { label: 'Enviados', tone: 'info', values: valuesOf('enviados') },
          { label: 'Entregados', tone: 'success', values: valuesOf('entregados') },
          { label: 'Recibidos', tone: 'warning', values: valuesOf('recibidos') },
        ]}
      />
    </Card>
  )
}

/**
 * Conversations are bars and cost is a line with its own right axis and format: on one shared
 * scale, 1200 conversations would press a cost of 15 dollars flat against the bottom. The rings
 * below go through the fixed lists of names, not the keys of the reply, so a category keeps its
 * place and colour from one period to the next.
 */
function Conversations({ puntos, por_categoria, por_tipo }: WhatsAppAnalytics) {
  return (
    <>
      <Card title="Conversaciones y costo">
        <SeriesChart
          kind="bars"
          label="Conversaciones y costo"
          empty={EMPTY}
          height={300}
          categories={puntos.map(({ etiqueta }) => etiqueta)}
          series={[
            { label: 'Conversaciones', tone: 'info', values: puntos.map(point => point.conversaciones) },
            {
              label: 'Costo',
              tone: 'warning',
              kind: 'lines',
              axis: 'right',
              format: dollars,
              values: puntos.map(({ costo }) => costo),
            },
          ]}
        />
      </Card>
      <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
        <Card title="Por categoría">
          <RingChart
            label="Conversaciones por categoría"
            empty={EMPTY}
            slices={pricingCategories.values.map((name, place) => {
              // The reply must have an entry for each listed category, even with zero
              // conversations, because a missing one cannot be destructured. The place picks the
              // colour: the first category gets the info tone, the third the violet. A sixth would
              // find no entry in SLICES, and spreading undefined adds nothing, so it would carry
              // no colour of its own.
              const { conversaciones, costo } = por_categoria[name]
              return {
                ...SLICES[place],
                label: pricingCategories.label(name),
                value: conversaciones,
                note: `${conversaciones} · ${dollars(costo)}`,
              }
            })}
          />
        </Card>
        <Card title="Por tipo de cobro">
          <RingChart
            label="Conversaciones por tipo de cobro"
            empty={EMPTY}
            slices={pricingTypes.values.map((name, place) => ({
              ...SLICES[place],
              label: pricingTypes.label(name),
              value: por_tipo[name],
            }))}
          />
        </Card>
      </div>
    </>
  )
}

/**
 * Lists the numbers that came with the same reply. The phone number is the key, so it has to be
 * unique among them.
 */
const Quality = ({ numeros }: WhatsAppAnalytics) => (
  <ul className="grid grid-cols-1 gap-3 phone:grid-cols-2">
    {numeros.map(({ nombre, numero_telefono, calidad }) => (
      <li key={numero_telefono} className="card flex flex-col gap-3 p-4">
        <div>
          <p className="font-medium">{nombre}</p>
          <p className="text-muted-foreground">{numero_telefono}</p>
        </div>
        <QualityRatingBadge rating={calidad} />
      </li>
    ))}
  </ul>
)
