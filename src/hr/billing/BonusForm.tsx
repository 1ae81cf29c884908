import { useState } from 'react'
import { billingCall } from '@/hr/billing/billingCall'
import type { BillingPeriod, TechnicianBonusRecord } from '@/hr/model/billing'
import { readNumber } from '@/lib/amounts'
import { useBusy } from '@/shell/forms/useBusy'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { toast } from '@/ui/toast'

type BonusFormProps = {
  tecnico: number
  periodo: BillingPeriod
  onAdded: (bonus: TechnicianBonusRecord) => void
  onClose: () => void
}

export function BonusForm({ tecnico, periodo: { mes, anio }, onAdded, onClose }: BonusFormProps) {
  const [amount, setAmount] = useState('')
  const [reason, setReason] = useState('')
  const { busy, run } = useBusy<void>()
  const add = async () => {
    const monto = Math.trunc(readNumber(amount) ?? 0)
    const motivo = reason.trim()
    if (monto <= 0 || !motivo) {
      toast.error('Completa el monto y motivo del bono')
      return
    }
    const outcome = await billingCall<{ bono: TechnicianBonusRecord }>(
      'POST',
      route('rrhh.facturacion-tecnicos.bonos.store', tecnico),
      { mes, anio, monto, motivo },
      'Error al crear el bono',
    )
    if (outcome.kind !== 'done') return
    onAdded(outcome.data.bono)
    onClose()
  }
  return (
    <form
      noValidate
      className="grid items-end gap-3 rounded-md border border-border border-dashed p-3 phone:grid-cols-[9rem_minmax(0,1fr)_auto_auto]"
      onSubmit={event => {
        event.preventDefault()
        void run(add)
      }}
    >
      <Field label="Monto">
        <Input
          inputMode="decimal"
          placeholder="25.000"
          value={amount}
          onChange={event => setAmount(event.target.value)}
        />
      </Field>
      <Field label="Motivo">
        <Input value={reason} onChange={event => setReason(event.target.value)} />
      </Field>
      <Button variant="outline" onClick={onClose}>
        Cancelar
      </Button>
      <SubmitButton busy={busy}>Agregar</SubmitButton>
    </form>
  )
}
