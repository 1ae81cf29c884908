/*
 * Asks for a short task and posts it together with the key of the record it belongs to. The fields
 * are shared with TaskBasics, which gets the same values, errors and change function as the inputs
 * written here. Only a recorded outcome hands the new task to onCreated, closes the dialog and
 * empties the form; otherwise the typed values stay.
 */
import { CalendarDays } from 'lucide-react'
import { TaskBasics } from '@/crm/activities/TaskBasics'
import { QUICK_KINDS } from '@/crm/activities/taskLooks'
import type { CrmTask } from '@/crm/model/tasks'
import { today } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, Textarea } from '@/ui/Field'

/**
 * A function and not a constant, because today() would otherwise be fixed when the module loads,
 * and a page left open overnight would go on proposing yesterday.
 */
const empty = () => ({
  titulo: '',
  descripcion: '',
  tipo_tarea: 'seguimiento',
  prioridad: 'media',
  fecha_inicio: today(),
  fecha_fin: '',
  hora_inicio: '',
  hora_fin: '',
})

type QuickTaskDialogProps = {
  open: boolean
  onClose: () => void
  /** The record the task is about: `{ crm_deal_id: 3 }`. */
  about: Record<string, number>
  onCreated: (task: CrmTask) => void
}

export function QuickTaskDialog({ open, onClose, about, onCreated }: QuickTaskDialogProps) {
  // The form's record is given as text, since about may be a new object on each render while equal
  // text compares as equal. For { crm_deal_id: 3 } it is "3".
  const { fields, errors, change, sendJson, reset, busy } = useWriteForm(empty, {
    of: Object.values(about).join(),
    isShown: open,
  })

  const save = async () => {
    // The record's key is spread last, so it would win over a form field of the same name.
    const outcome = await sendJson<{ tarea: CrmTask }>('POST', '/crm/tareas/quick', {
      body: { ...fields, ...about },
      success: 'Tarea creada exitosamente',
      failed: 'Error al crear tarea',
    })
    // Everything below needs the task in the answer, which is read only for a recorded outcome.
    if (outcome.kind !== 'recorded') return
    onCreated(outcome.data.tarea)
    onClose()
    reset()
  }

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <CalendarDays className="size-4" aria-hidden /> Nueva Tarea
        </span>
      }
      submitText="Crear Tarea"
      busyText="Creando..."
      busy={busy}
      onSubmit={save}
    >
      <div className="grid grid-cols-2 gap-4">
        <TaskBasics
          fields={fields}
          errors={errors}
          onChange={change}
          kinds={QUICK_KINDS}
          example="Ej: Llamar para seguimiento"
        />
        <Field label="Fecha" required error={errors.fecha_inicio}>
          <Input
            type="date"
            required
            value={fields.fecha_inicio}
            onChange={event => change({ fecha_inicio: event.target.value })}
          />
        </Field>
        <Field label="Hora" error={errors.hora_inicio}>
          <Input
            type="time"
            value={fields.hora_inicio}
            onChange={event => change({ hora_inicio: event.target.value })}
          />
        </Field>
        <Field label="Descripción" error={errors.descripcion} className="col-span-2">
          <Textarea
            placeholder="Detalles adicionales..."
            value={fields.descripcion}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
      </div>
    </FormDialog>
  )
}
