/*
 * Asks why a payment is being reverted and posts that reason for the invoice. The invoice's
 * number, total and collection date are shown beside the field, to check against before
 * confirming. The form is emptied and the dialog closed only after the write is done.
 */
import { TriangleAlert } from 'lucide-react'
import type { Invoice } from '@/finance/model/invoices'
import { formatMonto } from '@/finance/model/money'
import { formatDay } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Facts } from '@/ui/Facts'
import { Field, Textarea } from '@/ui/Field'

type ModalRevertirPagoProps = {
  /**
   * The caller may keep this mounted and switch it with `show`, or mount it just while needed, as
   * the invoice list does.
   */
  show: boolean
  onClose: () => void
  facturacion: Pick<Invoice, 'id' | 'numero_factura' | 'total' | 'moneda' | 'fecha_cobro'>
}

/** Takes a recorded payment back, with the reason that the invoice's history keeps. */
export function ModalRevertirPago({ show, onClose, facturacion }: ModalRevertirPagoProps) {
  // Comes before the return for a hidden dialog: React needs the same hooks in the same order at
  // each render, whether `show` is set or not.
  const { fields, errors, change, send, reset, busy } = useWriteForm(
    { motivo: '' },
    { of: facturacion.id, isShown: show },
  )
  const { id, numero_factura, total, moneda, fecha_cobro } = facturacion
  if (!show) return null
  return (
    <FormDialog
      open
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <TriangleAlert className="size-5 text-warning-ink" aria-hidden /> Revertir Pago
        </span>
      }
      description="Esta acción marcará la factura como pendiente de pago nuevamente."
      submitText="Confirmar Reversión"
      busyText="Revirtiendo..."
      busy={busy}
      disabled={fields.motivo.trim() === ''}
      onSubmit={async () => {
        // No `data` is named here, as the form has no field besides `motivo`. Blanks alone leave
        // the button disabled.
        const outcome = await send('POST', route('finanzas.facturaciones.revertir-pago', id), {
          preserveScroll: true,
        })
        // Leaves early with the dialog open and the reason still in it, ready for another try.
        if (!isDone(outcome)) return
        // Matters where the dialog stays mounted: the next opening would otherwise find the old
        // reason.
        reset()
        onClose()
      }}
    >
      <Facts
        facts={[
          ['Factura:', numero_factura],
          ['Total:', formatMonto(total, moneda)],
          ['Fecha de Cobro:', fecha_cobro ? formatDay(fecha_cobro) : false],
        ]}
      />
      <Field label="Motivo de la Reversión" required error={errors.motivo}>
        <Textarea
          rows={4}
          required
          value={fields.motivo}
          onChange={event => change({ motivo: event.target.value })}
          placeholder="Explica por qué se está revirtiendo este pago..."
        />
      </Field>
      <Alert tone="warning">Esta acción quedará registrada en el historial de la factura.</Alert>
    </FormDialog>
  )
}
