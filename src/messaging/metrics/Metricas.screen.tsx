import { Head } from '@inertiajs/react'
import { ChartNoAxesColumn, CheckCheck, Clock, Tags } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { DeliveryTab } from '@/messaging/metrics/DeliveryTab'
import { frtTrend } from '@/messaging/metrics/figures'
import { GeneralTab } from '@/messaging/metrics/GeneralTab'
import { MetricsPlaceholder } from '@/messaging/metrics/MetricsPlaceholder'
import { PeriodControls, thisMonth } from '@/messaging/metrics/PeriodControls'
import { TagsTab } from '@/messaging/metrics/TagsTab'
import { TimesTab } from '@/messaging/metrics/TimesTab'
import type { ChannelMetrics } from '@/messaging/model/channelMetrics'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'

/** A phone has room for the icons only. */
const tab = (value: string, label: string, icon: ReactNode) => ({
  value,
  icon,
  label: <span className="max-phone:sr-only">{label}</span>,
})
const TABS = [
  tab('general', 'General', <ChartNoAxesColumn />),
  tab('tiempos', 'Tiempos y Agentes', <Clock />),
  tab('entregas', 'Entregas', <CheckCheck />),
  tab('tags-operacion', 'Tags y Operación', <Tags />),
]

type MetricasProps = { resumenInicial?: ChannelMetrics | null; tieneQpl?: boolean }

export default function Metricas({ resumenInicial = null, tieneQpl = false }: MetricasProps) {
  const [metrics, setMetrics] = useState(resumenInicial)
  const [chosen, setChosen] = useState('general')
  const [period, setPeriod] = useState(thisMonth)
  const { busy: cargando, run } = useBusy()

  const load = () =>
    run(async () => {
      const body = { fecha_inicio: period.desde, fecha_fin: period.hasta }
      const outcome = await writeJson<{ metricas?: ChannelMetrics }>(
        'POST',
        route('whatsapp.chat-oficial.metricas.obtener'),
        body,
        { failed: 'No se pudieron cargar las métricas' },
      )
      if (outcome.kind === 'recorded' && outcome.data.metricas) setMetrics(outcome.data.metricas)
    })

  return (
    <AppLayout
      header={
        <PageHeader
          title="Métricas WhatsApp"
          subtitle="Dashboard de rendimiento y estadísticas del canal WhatsApp"
          icon={<ChartNoAxesColumn />}
          tabs={{ value: chosen, onChange: setChosen, items: TABS }}
        />
      }
    >
      <Head title="Métricas WhatsApp" />
      <PeriodControls period={period} onChange={setPeriod} cargando={cargando} onApply={() => void load()} />
      {metrics ? (
        <div aria-busy={cargando} className="flex flex-col gap-4">
          {chosen === 'general' && <GeneralTab metrics={metrics} />}
          {chosen === 'tiempos' && <TimesTab metrics={metrics} frtTrendData={frtTrend(metrics)} />}
          {chosen === 'entregas' && <DeliveryTab metrics={metrics} />}
          {chosen === 'tags-operacion' && <TagsTab metrics={metrics} tieneQpl={tieneQpl} />}
        </div>
      ) : (
        <MetricsPlaceholder cargando={cargando} />
      )}
      {metrics?.periodo && (
        <p className="text-center text-muted-foreground text-xs">
          Periodo: {metrics.periodo.inicio} al {metrics.periodo.fin}
        </p>
      )}
    </AppLayout>
  )
}
