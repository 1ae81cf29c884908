/*
 * Moves the chosen terminals into a new state with a single request. `kind` both opens the dialog
 * and picks its mode: `change` lets the user select a state, `return` fixes it to `devuelta`, and
 * null keeps it closed. After a finished write the form is emptied, the parent gets the outcome,
 * and the dialog closes.
 */
import { counted } from '@/lib/format'
import { inventoryStates } from '@/servicedesk/model/inventory'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type StateDialogProps = {
  /** A return always asks for its dispatch guide. */
  kind: 'change' | 'return' | null
  ids: number[]
  onClose: () => void
  onChanged: (outcome: WriteOutcome) => void
}

/** Brings the chosen terminals into another state. */
export function StateDialog({ kind, ids, onClose, onChanged }: StateDialogProps) {
  const isReturn = kind === 'return'
  // The `of` key joins the mode and the ids, so a return of 4 and 7 gives "return,4,7". Another
  // mode or another selection gives another key, and so does the same selection in another order.
  const form = useDialogForm(
    kind !== null,
    () => ({ nuevo_estado: isReturn ? 'devuelta' : '', observaciones: '', numero_guia_despacho: '' }),
    // One dispatch guide never stands under the terminals of another.
    { of: [kind, ...ids].join() },
  )
  const { fields, errors, change } = form
  // Taken from the mode first, so a return is `devuelta` whatever the field holds.
  const nuevo_estado = isReturn ? 'devuelta' : fields.nuevo_estado
  // Choosing `devuelta` by hand in `change` mode requires the guide number too.
  const needsGuide = nuevo_estado === 'devuelta'
  const submit = async () => {
    if (!nuevo_estado) return form.complain('Selecciona un estado')
    // `nuevo_estado` follows the spread so that the derived state wins over the one in the fields.
    const outcome = await form.send('POST', route('qpl.inventario.cambio-estado-masivo'), {
      data: { serie_ids: ids, ...fields, nuevo_estado },
      only: ['series', 'stats'],
      preserveScroll: true,
      failed: 'Error al cambiar estado',
      queuedAs: { title: `Pasar ${counted(ids.length, 'serie')} a ${inventoryStates.label(nuevo_estado)}` },
    })
    if (!isDone(outcome)) return
    form.reset()
    onChanged(outcome)
    onClose()
  }
  // A return has no state select, so an error about the state appears under the guide number,
  // unless the guide has an error of its own.
  return (
    <FormDialog
      open={kind !== null}
      onClose={onClose}
      title={isReturn ? 'Devolver a Pavrel' : 'Cambiar estado'}
      description={`${counted(ids.length, 'serie elegida', 'series elegidas')}.`}
      submitText={isReturn ? 'Devolver' : 'Cambiar estado'}
      busy={form.busy}
      onSubmit={submit}
    >
      {!isReturn && (
        <Field label="Nuevo estado" required error={errors.nuevo_estado}>
          <NativeSelect
            value={fields.nuevo_estado}
            placeholder="Seleccionar estado"
            options={inventoryStates.options}
            onChange={event => change({ nuevo_estado: event.target.value })}
          />
        </Field>
      )}
      <Field
        label="Número de guía de despacho"
        required={needsGuide}
        error={errors.numero_guia_despacho ?? (isReturn ? errors.nuevo_estado : undefined)}
      >
        <Input
          required={needsGuide}
          value={fields.numero_guia_despacho}
          onChange={event => change({ numero_guia_despacho: event.target.value })}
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
