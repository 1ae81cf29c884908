/*
 * Sets up the financial dashboard: it hands `DashboardFrame` the titles, the export path, the
 * filters and five tabs. Four tabs name a `Body` component that shows figures, and the fifth draws
 * the settings form itself. The parameters live in state here, so what the form saves comes back
 * to it as its new `config`.
 */
import { ChartColumn, CircleDollarSign, Receipt, Settings, TrendingUp, Users } from 'lucide-react'
import { useState } from 'react'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { DashboardFrame } from '@/servicedesk/dashboards/DashboardFrame'
import { FinancieroConfigTab } from '@/servicedesk/dashboards/financial/FinancieroConfigTab'
import { FinancieroFacturacionTab } from '@/servicedesk/dashboards/financial/FinancieroFacturacionTab'
import { FinancieroGastosTab } from '@/servicedesk/dashboards/financial/FinancieroGastosTab'
import { FinancieroResumenTab } from '@/servicedesk/dashboards/financial/FinancieroResumenTab'
import { FinancieroTecnicosTab } from '@/servicedesk/dashboards/financial/FinancieroTecnicosTab'
import type { Filtros } from '@/servicedesk/dashboards/useMetrics'
import type { FinancialParameters } from '@/servicedesk/model/prices'

/**
 * `config` may be partial, because the settings form fills the gaps from `USUAL_PARAMETERS`.
 */
type DashboardFinancieroProps = { filtros?: Filtros; config?: Partial<FinancialParameters> }

/** What successful visits earn, what they cost, and what is left. */
export default function DashboardFinanciero({ filtros, config: sent }: DashboardFinancieroProps) {
  useNeverWaits()
  // `sent` only seeds the state on the first render; a later change of that prop does not reach
  // it. Keeping the state above the tab lets a form that is mounted again start from the last
  // saved values.
  const [config, setConfig] = useState(sent)
  return (
    <DashboardFrame
      family="qpl.dashboard-financiero"
      exportPath="/qpl/dashboard-financiero/exportar"
      title="Dashboard Financiero"
      subtitle="Facturación, gastos y márgenes en tiempo real"
      icon={<CircleDollarSign />}
      filtros={filtros}
      skeleton={{ blocks: 4 }}
      tabs={[
        { key: 'resumen', label: 'Resumen', icon: <ChartColumn />, Body: FinancieroResumenTab },
        { key: 'gastos', label: 'Gastos', icon: <Receipt />, Body: FinancieroGastosTab },
        { key: 'facturacion', label: 'Facturación', icon: <TrendingUp />, Body: FinancieroFacturacionTab },
        { key: 'tecnicos', label: 'Técnicos', icon: <Users />, Body: FinancieroTecnicosTab },
        {
          key: 'configuracion',
          label: 'Config',
          icon: <Settings />,
          // Takes `settings` where the others have `Body`, because the form needs the parameters
          // and a callback rather than a set of figures.
          settings: renew => (
            <FinancieroConfigTab
              config={config}
              onSaved={stored => {
                // `stored` is the complete set that the server answered with, so it replaces the
                // old one instead of being merged into it.
                setConfig(stored)
                renew()
              }}
            />
          ),
        },
      ]}
    />
  )
}
