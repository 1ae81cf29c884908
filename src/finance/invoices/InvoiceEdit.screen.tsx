import { type InvoiceChoices, InvoiceForm } from '@/finance/invoices/InvoiceForm'
import { invoiceFields, sentInvoice } from '@/finance/invoices/invoiceFields'
import type { Invoice } from '@/finance/model/invoices'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import { useWriteForm } from '@/shell/forms/useWriteForm'

type InvoiceEditProps = InvoiceChoices & { facturacion: Invoice & Record<string, unknown> }

export default function InvoiceEdit({ facturacion, ...choices }: InvoiceEditProps) {
  const names = (choices.configuracionesFiscales ?? []).flatMap(({ campos_adicionales }) =>
    campos_adicionales.map(({ nombre }) => nombre),
  )
  const form = useWriteForm(() => invoiceFields(facturacion, names))
  return (
    <InvoiceForm
      title={`Editar Factura ${facturacion.numero_factura}`}
      form={form}
      choices={choices}
      isNew={false}
      submitText="Actualizar Factura"
      backHref={route('finanzas.facturaciones.show', facturacion.id)}
      onSubmit={async () => {
        const outcome = await form.send('PUT', route('finanzas.facturaciones.update', facturacion.id), {
          data: sentInvoice,
          preserveScroll: true,
          queuedAs: { title: `Cambiar la factura ${facturacion.numero_factura}` },
        })
        tellInvalidForm(outcome)
      }}
    />
  )
}
