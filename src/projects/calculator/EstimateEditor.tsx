/*
 * Puts an estimate's summary and its three cost tables under tabs. It holds nothing but the chosen
 * tab: the estimate comes from the owner, edits go back through onEdit, and totals are derived
 * anew at each draw. Whatever is typed in a table therefore shows in the summary without any
 * syncing.
 */
import { Building2, ChartPie, Users, Wrench } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import {
  ImplementationCostTable,
  InfrastructureCostTable,
  StaffCostTable,
} from '@/projects/calculator/CostTable'
import { EstimateDashboard } from '@/projects/calculator/EstimateDashboard'
import type { OpenEstimate, SetEstimate } from '@/projects/calculator/openEstimate'
import { grandTotal, projectionOf, slicesOf, totalsOf } from '@/projects/model/estimates'
import { TabList } from '@/ui/Tabs'

type EstimateEditorProps = { estimate: OpenEstimate; onEdit: SetEstimate; onBack: () => void }

/**
 * Icons are dropped on narrow screens, where the four labels need the width.
 */
const icon = (of: ReactNode) => <span className="hidden phone:inline [&>svg]:size-4">{of}</span>

export function EstimateEditor({ estimate, onEdit, onBack }: EstimateEditorProps) {
  const [tab, setTab] = useState('dashboard')
  // Computed once and shared by the summary and the tables, so a group's total reads the same on
  // both tabs.
  const totals = totalsOf(estimate)
  // The raw value goes to the three calculations alike, so they have to agree on how a missing one
  // is read.
  const months = estimate.meses_proyeccion
  // The pair of props that all four views take, under the names they expect.
  const table = { estimacion: estimate, setEstimacion: onEdit }
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <TabList
        value={tab}
        onChange={setTab}
        className="overflow-x-auto border-border border-b [scrollbar-width:none] [&_[role=tab]]:shrink-0"
        items={[
          { value: 'dashboard', label: 'Dashboard', icon: icon(<ChartPie />) },
          { value: 'rrhh', label: 'RRHH', icon: icon(<Users />) },
          { value: 'infraestructura', label: 'Infraestructura', icon: icon(<Building2 />) },
          { value: 'implementacion', label: 'Implementación', icon: icon(<Wrench />) },
        ]}
      />
      {tab === 'dashboard' && (
        <EstimateDashboard
          {...table}
          totales={totals}
          granTotal={grandTotal(totals, months)}
          pieData={slicesOf(totals, months)}
          proyeccionMensual={projectionOf(estimate, months)}
          onBack={onBack}
        />
      )}
      {tab === 'rrhh' && <StaffCostTable {...table} total={totals.rrhh} />}
      {tab === 'infraestructura' && <InfrastructureCostTable {...table} total={totals.infra} />}
      {tab === 'implementacion' && <ImplementationCostTable {...table} total={totals.impl} />}
    </div>
  )
}
