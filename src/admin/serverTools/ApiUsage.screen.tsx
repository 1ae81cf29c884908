import { Head } from '@inertiajs/react'
import { ChartNoAxesColumn } from 'lucide-react'
import { ApiUsagePanel, type ApiUsagePanelProps } from '@/admin/serverTools/ApiUsagePanel'
import { AppLayout } from '@/shell/AppLayout'
import { useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'

type ApiUsageProps = Omit<ApiUsagePanelProps, 'onPeriod' | 'loading'>

export default function ApiUsage({ periodo = 'mes', ...figures }: ApiUsageProps) {
  const list = useServerList(route('admin.uso-apis.index'), { periodo })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Uso de APIs"
          subtitle="Consultas y costo de los servicios pagados"
          icon={<ChartNoAxesColumn />}
          backHref={route('admin.configuraciones.index')}
        />
      }
    >
      <Head title="Uso de APIs" />
      <ApiUsagePanel
        {...figures}
        periodo={list.value('periodo')}
        loading={list.loading}
        onPeriod={periodo => list.choose({ periodo })}
      />
    </AppLayout>
  )
}
