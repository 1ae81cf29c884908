/*
 * A small form that adds a bonus to one technician's month. Submitting runs add, which checks the
 * two fields, posts them through billingCall and, once that is done, hands the new bonus to
 * onAdded and closes. A refusal is passed on through onOutdated, and the parent decides what
 * follows.
 */
import { billingCall } from '@/hr/billing/billingCall'
import type { BillingPeriod, TechnicianBonusRecord } from '@/hr/model/billing'
import { enteredAmount } from '@/lib/amounts'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { toast } from '@/ui/toast'

type BonusFormProps = {
  tecnico: number
  periodo: BillingPeriod
  onAdded: (bonus: TechnicianBonusRecord) => void
  onClose: () => void
  /** A colleague has paid the month meanwhile. */
  onOutdated: () => void
}

export function BonusForm(props: BonusFormProps) {
  const { tecnico, onAdded, onClose, onOutdated } = props
  const { mes, anio } = props.periodo
  // Technician 7 in May 2026 gives the key "bono 7 2026-5", so each technician and month has its
  // own.
  const form = useWriteForm({ monto: '', motivo: '' }, { of: `bono ${tecnico} ${anio}-${mes}` })
  const { busy, run } = useBusy<void>()
  // Cancelling and succeeding both end here: the fields are cleared before the parent is told to
  // close.
  const close = () => {
    form.reset()
    onClose()
  }
  const add = async () => {
    // An amount that can't be read counts as 0, and fractions are cut off: 25000.9 becomes 25000,
    // while 0.5 becomes 0 and is turned away below.
    const monto = Math.trunc(enteredAmount(form.fields.monto) ?? 0)
    const motivo = form.fields.motivo.trim()
    if (monto <= 0 || !motivo) {
      toast.error('Completa el monto y motivo del bono')
      return
    }
    const outcome = await billingCall<{ bono: TechnicianBonusRecord }>(
      'POST',
      route('rrhh.facturacion-tecnicos.bonos.store', tecnico),
      { mes, anio, monto, motivo },
      'Error al crear el bono',
      form.filling,
    )
    // A refusal also reaches the return on the next line. Since close isn't called, the fields
    // keep what was typed, as they do after other failures.
    if (outcome.kind === 'refused') onOutdated()
    if (outcome.kind !== 'done') return
    onAdded(outcome.data.bono)
    close()
  }
  return (
    <form
      noValidate
      className="grid items-end gap-3 rounded-md border border-border border-dashed p-3 phone:grid-cols-[9rem_minmax(0,1fr)_auto_auto]"
      onSubmit={event => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        void run(add)
      }}
    >
      <Field label="Monto">
        <AmountInput
          placeholder="25.000"
          value={form.fields.monto}
          onValueChange={monto => form.change({ monto })}
        />
      </Field>
      <Field label="Motivo">
        <Input value={form.fields.motivo} onChange={event => form.change({ motivo: event.target.value })} />
      </Field>
      <Button variant="outline" onClick={close}>
        Cancelar
      </Button>
      <SubmitButton busy={busy}>Agregar</SubmitButton>
    </form>
  )
}
