/*
 * Runs the metrics page: it keeps the chosen period, loads the figures for it and hands them to
 * the tab that is open. Three things are kept apart: `period` is what the controls are editing,
 * `shown` is what was last applied, and `metrics` are the figures on screen. Editing changes
 * `period` alone; a load sends it and makes it the shown one once the answer is in. The tabs share
 * the same `metrics`, so switching between them asks the server for nothing.
 */
import { Head } from '@inertiajs/react'
import { ChartNoAxesColumn, CheckCheck, Clock, Tags } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { call } from '@/lib/http'
import { reasonOf } from '@/lib/useLookup'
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
import { useInAddress, useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { appToast } from '@/ui/toast'

/** A phone has room for the icons only. */
const tab = (value: string, label: string, icon: ReactNode) => ({
  value,
  icon,
  label: <span className="max-phone:sr-only">{label}</span>,
})
/**
 * The values are compared as plain strings in the render below. One that is renamed here but not
 * there would open an empty tab.
 */
const TABS = [
  tab('general', 'General', <ChartNoAxesColumn />),
  tab('tiempos', 'Tiempos y Agentes', <Clock />),
  tab('entregas', 'Entregas', <CheckCheck />),
  tab('tags-operacion', 'Tags y Operación', <Tags />),
]

type MetricasProps = { resumenInicial?: ChannelMetrics | null; tieneQpl?: boolean }

export default function Metricas({ resumenInicial = null, tieneQpl = false }: MetricasProps) {
  // Both the fallback for the address and the yardstick for `isOther`, so it must describe the
  // same month that `resumenInicial` was made for.
  const month = thisMonth()
  const [shown, show] = useInAddress(month)
  const [chosen, setChosen] = useTabInAddress(TABS)
  // Starts from the applied period, so that the date fields agree with the address when the page
  // opens.
  const [period, setPeriod] = useState(shown)
  // The page comes with those of the present month.
  const isOther = shown.desde !== month.desde || shown.hasta !== month.hasta
  // The figures that come with the page would be wrong for another period. If the address starts
  // in January and it is March, this begins as null and the placeholder stands in until the first
  // load is done.
  const [metrics, setMetrics] = useState(isOther ? null : resumenInicial)
  const { busy: cargando, run } = useBusy()

  const load = () =>
    run(async () => {
      const url = route('whatsapp.chat-oficial.metricas.obtener')
      const body = { fecha_inicio: period.desde, fecha_fin: period.hasta }
      try {
        const { metricas } = await call<{ metricas?: ChannelMetrics }>('POST', url, { body })
        if (metricas) setMetrics(metricas)
        // Placed after the awaited call, so a failed request skips it: the address and the figures
        // stay as they were, and the period being edited is kept for another try.
        show(period)
      } catch (error) {
        appToast.error('No se pudieron cargar las métricas', reasonOf(error))
      }
    })

  // As an effect event it sees the current `isOther` and `load` without being a dependency. The
  // effect below can then keep its empty list and run on mount, instead of sending a request
  // whenever the period changes.
  const begin = useEffectEvent(() => isOther && void load())
  useEffect(() => void begin(), [])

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
