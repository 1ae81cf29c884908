/*
 * Creates a credit or debit note for an invoice. `useWriteForm` holds the fields as typed, and the
 * subtotal is turned into a number on each render, from which tax and total are worked out for
 * display. `submit` checks the reason and the amount before it sends anything. Tax and total
 * aren't among the data sent.
 */
import { Head } from '@inertiajs/react'
import { FileMinus } from 'lucide-react'
import { useState } from 'react'
import type { Invoice } from '@/finance/model/invoices'
import { formatMonto, roundMoney } from '@/finance/model/money'
import { enteredAmount, product, sum } from '@/lib/amounts'
import { today } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AmountInput } from '@/ui/AmountInput'
import { Facts } from '@/ui/Facts'
import { Field, Input, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type InvoiceNoteCreateProps = {
  /**
   * Just the parts of the invoice that the form needs; its currency decides how amounts are
   * rounded and written.
   */
  facturacion: Pick<
    Invoice,
    'id' | 'numero_factura' | 'moneda' | 'subtotal' | 'total' | 'impuesto_porcentaje'
  >
  tipo: 'credito' | 'debito'
  /** What credit notes can still take off, before tax. */
  disponible: number
  /** The taxes of all that. */
  impuesto_disponible?: number
}

const LABELS = { credito: 'Nota de Crédito', debito: 'Nota de Débito' }

export default function InvoiceNoteCreate(props: InvoiceNoteCreateProps) {
  const { facturacion, tipo, disponible, impuesto_disponible } = props
  const label = LABELS[tipo]
  // Once this note is recorded less is left: a second try, after a lost answer, is still for the same.
  const [proposed] = useState(tipo === 'credito' ? String(disponible) : '')
  // The subtotal stays a string while it is edited. A credit note starts with all that is
  // available, a debit note with an empty field.
  const { fields, errors, change, send, busy, waiting, draft } = useWriteForm(
    () => ({ tipo, motivo: '', fecha_emision: today(), subtotal: proposed }),
    // Both kinds have one address: what is charged besides isn't what was to be taken off.
    { of: tipo === 'debito' ? tipo : undefined },
  )
  // An entry that yields no amount counts as 0, so the totals can still be drawn and `submit`
  // refuses it.
  const subtotal = enteredAmount(fields.subtotal) ?? 0
  // True when a credit note takes off exactly what is left. A debit note has no such rest, even if
  // the amounts happen to be equal.
  const isRest = tipo === 'credito' && subtotal === disponible
  // The rest takes the tax that is left, so rounding in earlier notes leaves nothing over: with
  // 1000 available and 189 of tax left, a subtotal of 1000 shows 189, not the 190 that 19 % gives.
  // A subtotal of 500 shows 95. Because of `??`, a remaining tax of 0 and a rate of 0 are kept;
  // only a missing rate becomes 19.
  const tax =
    (isRest ? impuesto_disponible : undefined) ??
    roundMoney(product(subtotal, facturacion.impuesto_porcentaje ?? 19, 0.01), facturacion.moneda)
  const money = (amount: number) => formatMonto(amount, facturacion.moneda)
  const backHref = route('finanzas.facturaciones.show', facturacion.id)
  // The first failed check ends the attempt with its message. A reason made of spaces counts as
  // missing.
  const submit = () => {
    if (!fields.motivo.trim()) return appToast.error('El motivo es requerido')
    if (subtotal <= 0) return appToast.error('El subtotal debe ser mayor a 0')
    // `subtotal` comes after the spread so that the number replaces the typed string.
    void send('POST', route('finanzas.facturaciones.notas.store', facturacion.id), {
      data: { ...fields, subtotal },
      success: `${label} creada exitosamente`,
      failed: 'Error al crear la nota',
    })
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Nueva ${label}`}
          subtitle={`Factura ${facturacion.numero_factura}`}
          icon={<FileMinus />}
          actions={[backAction(backHref)]}
        />
      }
    >
      <Head title={`Nueva ${label}`} />
      <FormCard
        draft={draft}
        waiting={waiting}
        title={label}
        onSubmit={submit}
        footer={
          <SubmitBar cancelHref={backHref} submitText={`Crear ${label}`} busyText="Creando..." busy={busy} />
        }
      >
        <Field label="Motivo" required error={errors.motivo}>
          <Textarea value={fields.motivo} onChange={event => change({ motivo: event.target.value })} />
        </Field>
        <div className="grid gap-4 phone:grid-cols-2">
          <Field
            label="Subtotal"
            required
            error={errors.subtotal}
            hint={tipo === 'credito' ? `Disponible: ${money(disponible)}` : undefined}
          >
            <AmountInput value={fields.subtotal} onValueChange={amount => change({ subtotal: amount })} />
          </Field>
          <Field label="Fecha" required error={errors.fecha_emision}>
            <Input
              type="date"
              value={fields.fecha_emision}
              onChange={event => change({ fecha_emision: event.target.value })}
            />
          </Field>
        </div>
        <Facts
          facts={[
            ['Impuesto', money(tax)],
            ['Total', <b key="total">{money(sum([subtotal, tax]))}</b>],
          ]}
        />
      </FormCard>
    </AppLayout>
  )
}
