/*
 * Sets up the shared DashboardFrame for call figures, with its route family, export path, texts,
 * skeleton and tabs. The frame finds the open tab by its key and renders that tab's Body with the
 * data from useMetrics once loading is over. Since each tab here has a Body, none counts as
 * silent. The filters pass through unchanged, and the frame takes an empty object when they are
 * absent.
 */
import { ChartColumn, Headset, Link2, PhoneCall, Target } from 'lucide-react'
import { LlamadasAgentesTab } from '@/servicedesk/dashboards/calls/LlamadasAgentesTab'
import { LlamadasContactabilidadTab } from '@/servicedesk/dashboards/calls/LlamadasContactabilidadTab'
import { LlamadasIncidentesTab } from '@/servicedesk/dashboards/calls/LlamadasIncidentesTab'
import { LlamadasResumenTab } from '@/servicedesk/dashboards/calls/LlamadasResumenTab'
import { DashboardFrame } from '@/servicedesk/dashboards/DashboardFrame'
import type { Filtros } from '@/servicedesk/dashboards/useMetrics'

/** What the desk's telephone work achieved. */
const DashboardLlamadas = ({ filtros }: { filtros?: Filtros }) => (
  <DashboardFrame
    family="qpl.dashboard-llamadas"
    exportPath="/qpl/dashboard-llamadas/exportar"
    title="Dashboard Llamadas"
    subtitle="Métricas del Call Center (Omnis/xCALLY)"
    icon={<PhoneCall />}
    filtros={filtros}
    skeleton={{ blocks: 4, charts: 'low' }}
    tabs={[
      { key: 'resumen', label: 'Resumen', icon: <ChartColumn />, Body: LlamadasResumenTab },
      {
        key: 'contactabilidad',
        label: 'Contactabilidad',
        icon: <Target />,
        Body: LlamadasContactabilidadTab,
      },
      { key: 'agentes', label: 'Agentes', icon: <Headset />, Body: LlamadasAgentesTab },
      { key: 'incidentes', label: 'Incidentes', icon: <Link2 />, Body: LlamadasIncidentesTab },
    ]}
  />
)
export default DashboardLlamadas
