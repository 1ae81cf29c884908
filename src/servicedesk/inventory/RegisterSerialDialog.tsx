/*
 * A form dialog that posts one serial number together with a ticket and optional remarks. The
 * entries live in the dialog's form hook. Submitting normalises the serial, insists on it and on a
 * ticket, and then sends. Only an outcome that `isDone` accepts empties the form and closes the
 * dialog.
 */
import { CodeInput } from '@/shell/codes/CodeInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Textarea } from '@/ui/Field'
import { RecordPicker } from '@/ui/pickers/RecordPicker'

const START = { serie: '', id_incidente: '', observaciones: '' }

/** A terminal that is expected at a merchant, for one of the open tickets. */
export function RegisterSerialDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const form = useDialogForm(open, () => START)
  const { fields, errors, change } = form
  const submit = async () => {
    // The field keeps what was typed and only the sent copy is changed: " kvr1 " goes out as
    // "KVR1", and blanks alone count as no serial.
    const serie = fields.serie.trim().toUpperCase()
    if (!serie || !fields.id_incidente) {
      return form.complain('Debes ingresar la serie y seleccionar un ticket')
    }
    // In `data`, `serie` stands after the spread so that the normalised value replaces the raw
    // one.
    const outcome = await form.send('POST', route('qpl.inventario.store'), {
      data: { ...fields, serie },
      only: ['series', 'stats'],
      preserveScroll: true,
      failed: 'Error al registrar la serie',
      queuedAs: { title: `Registrar la serie ${serie}` },
    })
    // Leaving here keeps the dialog open with its entries, so they can be corrected or sent again.
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Registrar serie"
      description="Queda pendiente hasta que un técnico la retire."
      submitText="Registrar"
      busy={form.busy}
      onSubmit={submit}
    >
      <Field label="Serie" required error={errors.serie}>
        <CodeInput value={fields.serie} onChange={serie => change({ serie })} />
      </Field>
      <Field label="Ticket" required error={errors.id_incidente}>
        <RecordPicker
          address={route('qpl.inventario.tickets')}
          none="Seleccionar ticket"
          value={fields.id_incidente}
          onChange={id_incidente => change({ id_incidente })}
        />
      </Field>
      <Field label="Observaciones" error={errors.observaciones}>
        <Textarea
          value={fields.observaciones}
          onChange={event => change({ observaciones: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
