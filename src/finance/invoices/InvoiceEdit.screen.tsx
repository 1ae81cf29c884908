/*
 * Corrects a stored invoice in the form that also creates them. invoiceFields turns the server's
 * record into fields, and sentInvoice turns the fields into what the update route gets.
 */
import { type InvoiceChoices, InvoiceForm } from '@/finance/invoices/InvoiceForm'
import { fiscalNamesOf, INVOICE_TOGETHER, invoiceFields, sentInvoice } from '@/finance/invoices/invoiceFields'
import type { Invoice } from '@/finance/model/invoices'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import { useWriteForm } from '@/shell/forms/useWriteForm'

/**
 * The open record type lets a country's own fields, whose names come from the settings, be read
 * from the invoice.
 */
type InvoiceEditProps = InvoiceChoices & { facturacion: Invoice & Record<string, unknown> }

export default function InvoiceEdit({ facturacion, ...choices }: InvoiceEditProps) {
  // Made once for each answer of the server, not for each key that is typed.
  const stored = invoiceFields(facturacion, fiscalNamesOf(choices.configuracionesFiscales))
  const form = useWriteForm(stored, { together: INVOICE_TOGETHER, isEdit: true })
  return (
    <InvoiceForm
      title={`Editar Factura ${facturacion.numero_factura}`}
      form={form}
      choices={choices}
      isNew={false}
      stored={facturacion}
      submitText="Actualizar Factura"
      backHref={route('finanzas.facturaciones.show', facturacion.id)}
      onSubmit={async () => {
        // sentInvoice is passed as a function here, whereas the page for new invoices calls it and
        // passes the result.
        const outcome = await form.send('PUT', route('finanzas.facturaciones.update', facturacion.id), {
          data: sentInvoice,
          queuedAs: {
            title: `Cambiar la factura ${facturacion.numero_factura}`,
            href: route('finanzas.facturaciones.edit', facturacion.id),
          },
        })
        tellInvalidForm(outcome, form.fields)
      }}
    />
  )
}
