/*
 * Lists proformas through the shared documents index, giving it the document kind, the name of the
 * page prop that holds them and a subtitle. An absent list is handed on as it is.
 */
import { DocumentsIndex } from '@/finance/budgets/DocumentsIndex'
import { type CommercialDocument, PROFORMA } from '@/finance/budgets/documentKinds'
import type { Filters } from '@/shell/lists/useServerList'

type QuoteLikeDocumentIndexProps = { proformas?: CommercialDocument[]; filters: Filters }

export default function QuoteLikeDocumentIndex({ proformas, filters }: QuoteLikeDocumentIndexProps) {
  return (
    <DocumentsIndex
      kind={PROFORMA}
      prop="proformas"
      documents={proformas}
      filters={filters}
      subtitle="Lo que el cliente revisa antes de la factura"
    />
  )
}
