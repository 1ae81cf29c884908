/*
 * Asks for a new state and a reason, then posts both to reopen one incident. The field values live
 * in the form from useDialogForm: each edit goes in through form.change, and submit reads them
 * from there when it sends. The submit button stays disabled while the reason is empty or just
 * blanks. A done answer closes the dialog and puts the fields back to their start, and errors for
 * a field appear beside its input.
 */
import { RotateCcw } from 'lucide-react'
import { DialogTitle } from '@/servicedesk/incidents/assignment/DialogTitle'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { estadosIncidente } from '@/servicedesk/model/QPLEstados'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Alert } from '@/ui/Alert'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type ReabrirIncidenteModalProps = { isOpen: boolean; onClose: () => void; incidente: IncidentRecord }

/**
 * The `as const` keeps each id a literal type instead of a plain string when it looks up its label
 * in estadosIncidente. The order here is the order in the select.
 */
const STATES = (['abierto', 'en_proceso', 'coordinado', 'pendiente_llamada', 'buscando_datos'] as const).map(
  id => ({ value: id, label: estadosIncidente[id].label }),
)
/**
 * The state has to be one of STATES, as the select starts on it. The empty reason keeps submit
 * disabled until something is typed.
 */
const EMPTY = { motivo_reapertura: '', nuevo_estado: 'abierto' }

/** Takes a closed incident back into work. */
export function ReabrirIncidenteModal({ isOpen, onClose, incidente }: ReabrirIncidenteModalProps) {
  const form = useDialogForm(isOpen, () => EMPTY)
  const submit = async () => {
    const url = route('qpl.incidentes.reabrir-incidente', incidente.id)
    // Any answer that isn't done returns before the close and the reset, so neither the dialog nor
    // the typed reason is discarded here.
    if (!isDone(await form.send('POST', url, { preserveScroll: true }))) return
    onClose()
    // Drops the reason just sent and sets the state back to 'abierto'.
    form.reset(EMPTY)
  }
  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title={<DialogTitle icon={<RotateCcw />}>Reabrir Incidente</DialogTitle>}
      description={
        <>
          Vas a reabrir el incidente <strong>#{incidente.incidente}</strong>. Esta acción revertirá el estado
          de "cerrado" y permitirá continuar trabajando en él.
        </>
      }
      submitText={
        <>
          <RotateCcw aria-hidden />
          Reabrir Incidente
        </>
      }
      busyText="Reabriendo..."
      busy={form.busy}
      disabled={!form.fields.motivo_reapertura.trim()}
      onSubmit={submit}
    >
      <Field label="Nuevo Estado" required error={form.errors.nuevo_estado}>
        <NativeSelect
          required
          options={STATES}
          value={form.fields.nuevo_estado}
          onChange={event => form.change({ nuevo_estado: event.target.value })}
        />
      </Field>
      <Field label="Motivo de Reapertura" required error={form.errors.motivo_reapertura}>
        <Textarea
          rows={4}
          required
          placeholder="Explicar por qué se está reabriendo este incidente..."
          disabled={form.busy}
          value={form.fields.motivo_reapertura}
          onChange={event => form.change({ motivo_reapertura: event.target.value })}
        />
      </Field>
      <Alert tone="warning">
        <strong className="block">Advertencia</strong>
        Esta acción limpiará el resultado de cierre y motivo de baja del incidente. El incidente volverá a
        estar activo.
      </Alert>
    </FormDialog>
  )
}
