/*
 * Asks for a reason and posts it to reopen an incident in the technical flow, with the present
 * technician kept. The reason is the one field: no state or technician is chosen here, and the
 * notice at the foot tells the user what will happen instead. The form from useDialogForm holds
 * the text, submit sends it, and a done answer closes the dialog and then empties the field.
 */
import { UserRoundCheck } from 'lucide-react'
import { DialogTitle } from '@/servicedesk/incidents/assignment/DialogTitle'
import { technicianName } from '@/servicedesk/incidents/page/people'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Alert } from '@/ui/Alert'
import { Field, Textarea } from '@/ui/Field'

type ReabrirTecnicoModalProps = { isOpen: boolean; onClose: () => void; incidente: IncidentRecord }

/**
 * An empty reason keeps the submit button disabled, since the check trims the text first: '   '
 * counts as empty too.
 */
const EMPTY = { motivo_reapertura: '' }

/** Sends the same technician once more. */
export function ReabrirTecnicoModal({ isOpen, onClose, incidente }: ReabrirTecnicoModalProps) {
  const form = useDialogForm(isOpen, () => EMPTY)
  const submit = async () => {
    const url = route('qpl.incidentes.reabrir-tecnico', incidente.id)
    // The order matters: the answer is judged first, and an answer that isn't done leaves the
    // dialog and its text alone, with any error shown at the field.
    if (!isDone(await form.send('POST', url, { preserveScroll: true }))) return
    onClose()
    form.reset(EMPTY)
  }
  // The notice takes the name from technicianName. Where that gives nothing, the word 'asignado'
  // fills the gap and the sentence reads "El técnico asignado permanecerá asignado".
  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title={<DialogTitle icon={<UserRoundCheck />}>Reabrir Incidente (Técnico QPL)</DialogTitle>}
      description={
        <>
          Vas a reabrir el incidente <strong>#{incidente.incidente}</strong> en el flujo técnico. Se creará
          una nueva visita y el técnico actual permanecerá asignado.
        </>
      }
      submitText={
        <>
          <UserRoundCheck aria-hidden />
          Reabrir (Técnico)
        </>
      }
      busyText="Reabriendo..."
      busy={form.busy}
      disabled={!form.fields.motivo_reapertura.trim()}
      onSubmit={submit}
    >
      <Field label="Motivo de Reapertura" required error={form.errors.motivo_reapertura}>
        <Textarea
          rows={4}
          required
          placeholder="Explicar por qué se está reabriendo este incidente (técnico)..."
          disabled={form.busy}
          value={form.fields.motivo_reapertura}
          onChange={event => form.change({ motivo_reapertura: event.target.value })}
        />
      </Field>
      <Alert tone="info">
        <strong>Información</strong>
        <ul className="mt-1 list-disc pl-4">
          <li>Se creará una nueva visita en el historial</li>
          <li>
            El técnico <strong>{technicianName(incidente) || 'asignado'}</strong> permanecerá asignado
          </li>
          <li>El estado_tecnico cambiará a "Asignado"</li>
          <li>Podrá continuar el flujo de trabajo técnico</li>
        </ul>
      </Alert>
    </FormDialog>
  )
}
