import { type InvoiceChoices, InvoiceForm } from '@/finance/invoices/InvoiceForm'
import { invoiceFields, sentInvoice } from '@/finance/invoices/invoiceFields'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function InvoiceCreate({
  crm_deal_id,
  ...choices
}: InvoiceChoices & { crm_deal_id?: number | null }) {
  const form = useWriteForm(() => ({ ...invoiceFields(), crm_deal_id: String(crm_deal_id ?? '') }))
  return (
    <InvoiceForm
      title="Nueva Factura"
      subtitle="Cargos a un cliente"
      form={form}
      choices={choices}
      isNew
      submitText="Guardar Factura"
      backHref={route('finanzas.facturaciones.index')}
      onSubmit={async () => {
        const outcome = await form.send('POST', route('finanzas.facturaciones.store'), {
          data: sentInvoice(form.fields),
          queuedAs: { title: `Factura ${form.fields.numero_factura || form.fields.contacto}` },
        })
        tellInvalidForm(outcome)
      }}
    />
  )
}
