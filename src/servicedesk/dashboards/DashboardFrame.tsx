import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import { today } from '@/lib/format'
import { useWidthClass } from '@/lib/useMediaQuery'
import { DashboardSkeleton, type SkeletonProps } from '@/servicedesk/dashboards/DashboardSkeleton'
import { PeriodFilter } from '@/servicedesk/dashboards/PeriodFilter'
import { type AskedPeriod, type Filtros, useMetrics } from '@/servicedesk/dashboards/useMetrics'
import { AppLayout } from '@/shell/AppLayout'
import { useAddressFor, useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { TabList } from '@/ui/Tabs'

type DashboardTab = {
  key: string
  label: string
  icon: ReactNode
  /** What the server's figures look like. */
  Body?: (props: { data: never }) => ReactNode
  /** A tab without figures of its own. `renew`: those of the others no longer hold. */
  settings?: (renew: () => void) => ReactNode
}

type DashboardFrameProps = {
  /** The beginning of its routes' names: "qpl.dashboard-terreno". */
  family: string
  exportPath: string
  title: string
  /** Until the period is known. */
  subtitle: string
  icon: ReactNode
  filtros?: Filtros
  tabs: DashboardTab[]
  /** What stands for the figures that are on their way. */
  skeleton: SkeletonProps
  /** Without figures nothing stands there at all, unless they are on their way. */
  isEmptyWithout?: boolean
}

/** As the server reads it from the page's address; the present month needs no name. */
const namedPeriod = ({ filtro, fecha, fecha_inicio, fecha_fin }: AskedPeriod) => ({
  tipo: filtro === 'mes' ? '' : filtro,
  fecha: filtro === 'rango' || fecha === today().slice(0, 7) ? '' : fecha,
  fecha_inicio: filtro === 'rango' ? fecha_inicio : '',
  fecha_fin: filtro === 'rango' ? fecha_fin : '',
})

/** A page of figures: which days, which tab, and what the server knows of them. */
export function DashboardFrame(props: DashboardFrameProps) {
  const { family, exportPath, title, subtitle, icon, filtros = {}, tabs, skeleton } = props
  const silent = tabs.filter(({ Body }) => !Body).map(({ key }) => key)
  const [first, nameTab] = useTabInAddress(tabs.map(({ key }) => ({ value: key })))
  const metrics = useMetrics(family, filtros, silent, first)
  useAddressFor(namedPeriod(metrics.inForce))
  const { tab, data, loading, error } = metrics
  // The header says of which days the figures are where it has room.
  const isWide = useWidthClass() === 'wide'
  const { Body, settings } = tabs.find(({ key }) => key === tab)!
  const hasData = data !== undefined && data !== null
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={metrics.description || subtitle}
          icon={icon}
          badge={
            metrics.isBusy && (
              <LoaderCircle role="status" aria-label="Cargando" className="size-4 animate-spin" />
            )
          }
          actions={<PeriodFilter metrics={metrics} exportPath={exportPath} />}
        />
      }
    >
      <Head title={title} />
      {error && <Alert tone="error">{error}</Alert>}
      <TabList
        value={tab}
        onChange={tab => {
          nameTab(tab)
          metrics.open(tab)
        }}
        items={tabs.map(({ key, label, icon }) => ({ value: key, label, icon }))}
        stretch
        className={clsx(
          'border-border border-b max-lg:[&_svg]:hidden max-phone:[&_[role=tab]]:px-1 phone:[&_[role=tab]]:flex-none',
          // Half of them would be out of a phone's sight.
          tabs.length > 5 && 'max-phone:[&>[role=tablist]]:grid max-phone:[&>[role=tablist]]:grid-cols-3',
        )}
      />
      <div role="tabpanel" aria-busy={loading} className="flex min-w-0 flex-col gap-4">
        {Body && !isWide && metrics.description && (
          <p className="text-muted-foreground">{metrics.description}</p>
        )}
        {settings?.(metrics.renew)}
        {Body && !loading && hasData && <Body data={data as never} />}
        {Body && (loading || (!hasData && !props.isEmptyWithout)) && (
          <DashboardSkeleton {...skeleton} isMoving={loading} />
        )}
      </div>
    </AppLayout>
  )
}
