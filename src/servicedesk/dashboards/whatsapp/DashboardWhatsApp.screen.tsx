/*
 * Configures the shared `DashboardFrame` for WhatsApp with its names, its export path and five
 * tabs, and keeps no state of its own. Each `Body` is handed over as a component, not as a
 * finished element, which leaves it to the frame to render it with data. Keys and family are more
 * than labels: `useMetrics` starts on the tab "resumen" by default and builds route names from a
 * family, so this one would give "qpl.dashboard-whatsapp.metricas".
 */
import { ChartColumn, Headset, MessagesSquare, Target, Ticket, Zap } from 'lucide-react'
import { DashboardFrame } from '@/servicedesk/dashboards/DashboardFrame'
import type { Filtros } from '@/servicedesk/dashboards/useMetrics'
import { WhatsAppAgentesTab } from '@/servicedesk/dashboards/whatsapp/WhatsAppAgentesTab'
import { WhatsAppContactabilidadTab } from '@/servicedesk/dashboards/whatsapp/WhatsAppContactabilidadTab'
import { WhatsAppFlujosTab } from '@/servicedesk/dashboards/whatsapp/WhatsAppFlujosTab'
import { WhatsAppIncidentesTab } from '@/servicedesk/dashboards/whatsapp/WhatsAppIncidentesTab'
import { WhatsAppResumenTab } from '@/servicedesk/dashboards/whatsapp/WhatsAppResumenTab'

/** Whom the desk reached by WhatsApp, and who answered. */
const DashboardWhatsApp = ({ filtros }: { filtros?: Filtros }) => (
  <DashboardFrame
    family="qpl.dashboard-whatsapp"
    exportPath="/qpl/dashboard-whatsapp/exportar"
    title="Dashboard WhatsApp"
    subtitle="Métricas y análisis de mensajería"
    icon={<MessagesSquare />}
    filtros={filtros}
    skeleton={{ blocks: 4, charts: 'uneven' }}
    isEmptyWithout
    tabs={[
      { key: 'resumen', label: 'Resumen', icon: <ChartColumn />, Body: WhatsAppResumenTab },
      {
        key: 'contactabilidad',
        label: 'Contactabilidad',
        icon: <Target />,
        Body: WhatsAppContactabilidadTab,
      },
      { key: 'flujos', label: 'Flujos', icon: <Zap />, Body: WhatsAppFlujosTab },
      { key: 'incidentes', label: 'Incidentes', icon: <Ticket />, Body: WhatsAppIncidentesTab },
      { key: 'agentes', label: 'Agentes', icon: <Headset />, Body: WhatsAppAgentesTab },
    ]}
  />
)
export default DashboardWhatsApp
