/*
 * Asks for a new activity and stores it for the record named by owner. The fields live in
 * useWriteForm, under the same names the request uses, and each input changes just its own. After
 * a recorded save the activity from the server's answer goes to onCreated, then the dialog closes
 * and the form is emptied. On any other outcome the dialog stays open with what was typed.
 */
import { Link2 } from 'lucide-react'
import { activityKinds, canBeCompleted, type TimelineActivity } from '@/crm/model/activities'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

const EMOJIS: Record<string, string> = {
  nota: '📝',
  llamada: '📞',
  email: '📧',
  reunion: '📅',
  tarea: '✅',
  whatsapp: '💬',
}
/**
 * Options of a native select hold plain text, so the kinds are marked with emojis and not with
 * icon components. Built once, when the module loads. A kind added to activityKinds needs an entry
 * in EMOJIS as well, or its label would begin with "undefined".
 */
const KINDS = activityKinds.options.map(({ value, label }) => ({ value, label: `${EMOJIS[value]} ${label}` }))
/**
 * The keys go into the request as they stand, and errors are looked up by the same names, so
 * renaming one means changing it in all three places.
 */
const EMPTY = { tipo: 'nota', titulo: '', descripcion: '', link_externo: '', fecha_programada: '' }

type NewActivityDialogProps = {
  open: boolean
  onClose: () => void
  /**
   * The type is the owner's class on the server, not the short kind the cards use.
   */
  owner: { type: string; id: number }
  onCreated: (activity: TimelineActivity) => void
}

export function NewActivityDialog({ open, onClose, owner, onCreated }: NewActivityDialogProps) {
  const { fields, errors, change, sendJson, reset, busy } = useWriteForm(EMPTY, {
    of: owner.id,
    isShown: open,
  })

  const save = async () => {
    const outcome = await sendJson<{ actividad: TimelineActivity }>('POST', route('crm.actividades.store'), {
      body: { actividad_type: owner.type, actividad_id: owner.id, ...fields },
    })
    if (outcome.kind !== 'recorded') return
    // Passes on the server's own record, which brings the id that the list needs as a key and the
    // later update and delete need in their addresses.
    onCreated(outcome.data.actividad)
    onClose()
    reset()
  }

  // The save button stays disabled while the description is empty or only blanks, since "   "
  // trims to nothing. The date field depends on the fields as they stand, so choosing another kind
  // can make it appear or go at once.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Nueva Actividad"
      description="Registra una nueva actividad para este registro."
      submitText="Guardar Actividad"
      busy={busy}
      disabled={!fields.descripcion.trim()}
      onSubmit={save}
    >
      <Field label="Tipo de Actividad" error={errors.tipo}>
        <NativeSelect
          options={KINDS}
          value={fields.tipo}
          onChange={event => change({ tipo: event.target.value })}
        />
      </Field>
      <Field label="Título (opcional)" error={errors.titulo}>
        <Input
          placeholder="Título breve de la actividad"
          value={fields.titulo}
          onChange={event => change({ titulo: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={4}
          required
          placeholder="Describe la actividad..."
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <Field
        label={
          <span className="inline-flex items-center gap-1.5">
            <Link2 className="size-4" aria-hidden /> Link Externo (opcional)
          </span>
        }
        error={errors.link_externo}
      >
        <Input
          type="url"
          placeholder="https://drive.ejemplo.com/documento"
          value={fields.link_externo}
          onChange={event => change({ link_externo: event.target.value })}
        />
      </Field>
      {canBeCompleted(fields) && (
        <Field label="Fecha Programada" error={errors.fecha_programada}>
          <Input
            type="datetime-local"
            value={fields.fecha_programada}
            onChange={event => change({ fecha_programada: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
