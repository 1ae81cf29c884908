/*
 * Records the payment of one expense by sending the invoice's number and its document. The caller
 * asks `mayMarkPaid` first and mounts the dialog only on true. `submit` then checks both fields,
 * sends them and closes the dialog only once the write is done.
 */
import { EXPENSE_FILES } from '@/finance/expenses/expenseFields'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type ModalMarcarPagadoProps = {
  gasto: { id: number; nombre_item?: string | null }
  onClose: () => void
}

/** Said before the dialog opens: a payment doesn't wait for the connection. */
export function mayMarkPaid(): boolean {
  // `onLine` being true means only that the browser has a network, so the request can still fail
  // later.
  if (!navigator.onLine) appToast.error('No puedes marcar pagos sin conexión')
  return navigator.onLine
}

/** An expense is paid against the supplier's invoice. */
export function ModalMarcarPagado({ gasto, onClose }: ModalMarcarPagadoProps) {
  const { fields, errors, change, send, busy } = useWriteForm(
    { numero_factura_pago: '', factura: null as File | null },
    { of: gasto.id },
  )
  const submit = async () => {
    // A number made of spaces counts as missing. The checks stop at the first gap, so one message
    // shows at a time.
    if (!fields.numero_factura_pago.trim()) {
      appToast.error('Debes ingresar el número de factura')
      return
    }
    if (!fields.factura) {
      appToast.error('Debes adjuntar el documento de la factura')
      return
    }
    // `neverWaits` keeps this write out of the offline queue, in line with `mayMarkPaid`.
    const options = { preserveScroll: true, neverWaits: true }
    // Any other outcome leaves the dialog open, with its fields and their errors in view.
    if (isDone(await send('POST', route('finanzas.gastos.marcar-pagado', gasto.id), options))) onClose()
  }
  // The file field works with lists while the form holds one file: removing it hands over an empty
  // list, which is stored as null.
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Marcar como pagado"
      description={gasto.nombre_item}
      submitText="Marcar como pagado"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Número de factura" required error={errors.numero_factura_pago}>
        <Input
          value={fields.numero_factura_pago}
          onChange={event => change({ numero_factura_pago: event.target.value })}
        />
      </Field>
      <FilesField
        label="Documento de la factura"
        required
        {...EXPENSE_FILES}
        most={1}
        files={fields.factura ? [fields.factura] : []}
        onChange={([factura]) => change({ factura: factura ?? null })}
        error={errors.factura}
      />
    </FormDialog>
  )
}
