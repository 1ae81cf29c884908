/*
 * Shows the form that creates a task or edits an existing one, the presence of task deciding the
 * address, method and wording. Field values start from taskFields, pass through useWithWaiting and
 * are then held by useWriteForm, which also supplies the errors and the busy state. Saving checks
 * for a missing field first, then sends, and closes the dialog if the outcome counts as done.
 */
import { useRef } from 'react'
import type { ProjectTask } from '@/projects/model/tasks'
import { useWithWaiting } from '@/projects/page/withWaiting'
import { CommonTaskFields, type TaskChoices } from '@/projects/tasks/CommonTaskFields'
import { NeedsMilestone } from '@/projects/tasks/NeedsMilestone'
import { focusField, missingField, taskFields } from '@/projects/tasks/taskForm'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, Textarea } from '@/ui/Field'

type TaskDialogProps = TaskChoices & {
  project: number
  /** The one that is edited; a new one without it. */
  task?: ProjectTask
  onClose: () => void
  openMilestones: () => void
}

export function TaskDialog({ project, task, hitos, people, onClose, openMilestones }: TaskDialogProps) {
  // Marks the part of the page in which save looks for the field to focus.
  const place = useRef<HTMLDivElement>(null)
  const address = task
    ? route('proyectos.update-tarea', [project, task.id])
    : route('proyectos.store-tarea', project)
  const start = useWithWaiting(taskFields(task), address)
  // The name keeps forms apart: editing task 12 of project 3 gives "tarea 3/12", a new task there
  // "tarea 3/nueva".
  const form = useWriteForm(start, {
    of: `tarea ${project}/${task?.id ?? 'nueva'}`,
    isEdit: task !== undefined,
  })
  const { fields, errors, change, busy } = form
  const save = async () => {
    const missing = missingField(fields)
    // Nothing is sent while a field is missing; the focus moves to it instead. The lookup needs
    // the data-field mark around the field, as the title has below.
    if (missing) return focusField(place.current, missing)
    const queuedAs = { title: `Tarea ${fields.titulo}`, href: route('proyectos.show', project) }
    // Any outcome that isn't done leaves the dialog open with the fields as typed.
    if (isDone(await form.send(task ? 'PUT' : 'POST', address, { preserveScroll: true, queuedAs }))) onClose()
  }
  // Without milestones the fields give way to a notice that leads to them, and submitting is
  // disabled.
  const cannot = hitos.length === 0
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={task ? 'Editar tarea' : 'Nueva tarea'}
      submitText={task ? 'Guardar cambios' : 'Crear tarea'}
      busy={busy}
      disabled={cannot}
      checksItself
      onSubmit={() => void save()}
      className="phone:max-w-2xl"
    >
      {cannot ? (
        <NeedsMilestone onOpen={openMilestones} />
      ) : (
        <div ref={place} className="flex flex-col gap-4">
          <div data-field="titulo">
            <Field label="Título" required error={errors.titulo}>
              <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
            </Field>
          </div>
          <Field label="Descripción" error={errors.descripcion}>
            <Textarea
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
          <CommonTaskFields fields={fields} errors={errors} change={change} hitos={hitos} people={people} />
        </div>
      )}
    </FormDialog>
  )
}
