/*
 * Lists budgets through the shared index. The name `presupuestos` is passed along beside the
 * documents themselves, because the index asks the server for its list by that name.
 */
import { DocumentsIndex } from '@/finance/budgets/DocumentsIndex'
import { BUDGET, type CommercialDocument } from '@/finance/budgets/documentKinds'
import type { Filters } from '@/shell/lists/useServerList'

type BudgetsIndexProps = { presupuestos?: CommercialDocument[]; filters: Filters }

export default function BudgetsIndex({ presupuestos, filters }: BudgetsIndexProps) {
  return (
    <DocumentsIndex
      kind={BUDGET}
      prop="presupuestos"
      documents={presupuestos}
      filters={filters}
      subtitle="Cotizaciones y presupuestos comerciales"
    />
  )
}
