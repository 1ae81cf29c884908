/*
 * Shows the invoice upload as a page of its own with the guide to its columns, using the same
 * panel as the dialog.
 */
import { ImportInvoicesPanel } from '@/finance/imports/ImportInvoicesDialog'
import { ImportPage } from '@/finance/imports/ImportPage'
import { ImportColumnsFacturaciones } from '@/finance/model/importColumns'

/**
 * Each key has to match a `category` in ImportColumnsFacturaciones for its section to have
 * columns.
 */
const GROUPS = [
  ['factura', 'Factura'],
  ['empresa', 'Empresa cliente'],
  ['item', 'Ítem'],
] as const

export default function InvoiceImport() {
  return (
    <ImportPage
      title="Importar Facturas"
      subtitle="Las filas con el mismo número son una factura; un número que ya existe se rechaza."
      backHref={route('finanzas.facturaciones.index')}
      columns={ImportColumnsFacturaciones}
      groups={GROUPS}
    >
      <ImportInvoicesPanel />
    </ImportPage>
  )
}
