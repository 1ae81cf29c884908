/*
 * Creates an invoice, and lets one that was refused after waiting in the queue be corrected in the
 * same form. `submit` sends the fields and clears the form if they were queued. `correct` goes the
 * other way: it reads the body of a queued request and turns it into fields again.
 */
import { router } from '@inertiajs/react'
import { type InvoiceChoices, InvoiceForm } from '@/finance/invoices/InvoiceForm'
import { fieldsFrom, fiscalNamesOf, invoiceFields, sentInvoice } from '@/finance/invoices/invoiceFields'
import { RefusedInvoices } from '@/finance/invoices/RefusedInvoices'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { readBody } from '@/offline/queue/requestQueue'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ask } from '@/ui/ask'

export default function InvoiceCreate({
  crm_deal_id,
  ...choices
}: InvoiceChoices & { crm_deal_id?: number | null }) {
  // A missing or null deal becomes an empty string, the form's way of saying none.
  const form = useWriteForm(() => ({ ...invoiceFields(), crm_deal_id: String(crm_deal_id ?? '') }))
  const list = route('finanzas.facturaciones.index')
  const submit = async () => {
    // The number may be left empty, and the title in the queue then names the contact instead.
    const outcome = await form.send('POST', route('finanzas.facturaciones.store'), {
      data: sentInvoice(form.fields),
      queuedAs: {
        title: `Factura ${form.fields.numero_factura || form.fields.contacto}`,
        href: route('finanzas.facturaciones.create'),
      },
    })
    tellInvalidForm(outcome, form.fields)
    if (outcome.kind !== 'queued') return
    // Another press would make a second one of it.
    form.reset()
    // Whoever left meanwhile is where they want to be.
    if (!navigator.onLine) router.visit(list)
  }
  const correct = async (request: QueuedRequest) => {
    // An unchanged form is given up without a question. After a "no", `body` is false and the form
    // stays as it is.
    const isFree =
      !form.changed ||
      (await ask({
        title: '¿Corregir la otra factura?',
        description: 'Lo que escribiste en esta página se pierde.',
        confirmText: 'Corregir la otra',
      }))
    const body = isFree && (await readBody(request.id))
    if (body) form.correct(request, fieldsFrom(body, fiscalNamesOf(choices.configuracionesFiscales)))
  }
  return (
    <InvoiceForm
      title="Nueva Facturación"
      subtitle="Cargos a un cliente"
      form={form}
      choices={choices}
      isNew
      notice={<RefusedInvoices corrected={form.corrected} onCorrect={request => void correct(request)} />}
      submitText="Guardar Factura"
      backHref={list}
      onSubmit={() => void submit()}
    />
  )
}
