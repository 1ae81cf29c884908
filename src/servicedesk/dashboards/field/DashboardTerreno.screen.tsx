/*
 * Describes the field dashboard as configuration and leaves the work to `DashboardFrame`: the
 * metric family, the export path, the headings and six tabs. A tab gives its `Body` as a component
 * and not as an element, so the frame can render it itself and supply the props. The tab bodies
 * take their figures through a `data` prop, so the shape the frame passes must fit the tab it
 * belongs to. The filters go through unchanged and may be undefined.
 */
import { Barcode, ChartColumn, ClipboardList, Flame, PackageSearch, Truck, Users } from 'lucide-react'
import { DashboardFrame } from '@/servicedesk/dashboards/DashboardFrame'
import { TerrenoCasosTab } from '@/servicedesk/dashboards/field/TerrenoCasosTab'
import { TerrenoInventarioTab } from '@/servicedesk/dashboards/field/TerrenoInventarioTab'
import { TerrenoMapaCalorTab } from '@/servicedesk/dashboards/field/TerrenoMapaCalorTab'
import { TerrenoResumenTab } from '@/servicedesk/dashboards/field/TerrenoResumenTab'
import { TerrenoSeriesTab } from '@/servicedesk/dashboards/field/TerrenoSeriesTab'
import { TerrenoTecnicosTab } from '@/servicedesk/dashboards/field/TerrenoTecnicosTab'
import type { Filtros } from '@/servicedesk/dashboards/useMetrics'

/** How the visits to merchants went, and where their terminals are. */
const DashboardTerreno = ({ filtros }: { filtros?: Filtros }) => (
  <DashboardFrame
    family="qpl.dashboard-terreno"
    exportPath="/qpl/dashboard-terreno/exportar"
    title="Dashboard Terreno"
    subtitle="Métricas de Operación en Terreno"
    icon={<Truck />}
    filtros={filtros}
    skeleton={{ blocks: 5 }}
    tabs={[
      { key: 'resumen', label: 'Resumen', icon: <ChartColumn />, Body: TerrenoResumenTab },
      { key: 'casos', label: 'Casos', icon: <ClipboardList />, Body: TerrenoCasosTab },
      { key: 'series', label: 'Series', icon: <Barcode />, Body: TerrenoSeriesTab },
      { key: 'inventario', label: 'Inventario', icon: <PackageSearch />, Body: TerrenoInventarioTab },
      { key: 'tecnicos', label: 'Técnicos', icon: <Users />, Body: TerrenoTecnicosTab },
      { key: 'mapa_calor', label: 'Mapa Calor', icon: <Flame />, Body: TerrenoMapaCalorTab },
    ]}
  />
)
export default DashboardTerreno
