/*
 * Creates or edits one milestone in a dialog; whether a milestone is passed in decides the
 * address, the method and the wording. Its values are turned into form fields, edited through
 * change, and turned back into a request body by milestoneBody, which compares them with the
 * fields the dialog began with. The dialog closes itself through onClose once the write is done.
 */
import { type AssignableUser, offered } from '@/projects/model/assignable'
import { type Milestone, milestoneStates } from '@/projects/model/tasks'
import { milestoneBody, milestoneFields } from '@/projects/page/milestones/milestoneBody'
import { useWithWaiting } from '@/projects/page/withWaiting'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

/**
 * The first colour is also the one milestoneFields gives a milestone without any, so a new form
 * starts on one of the swatches.
 */
const PALETTE = ['#3B82F6', '#EF4444', '#10B981', '#F59E0B', '#8B5CF6', '#EC4899', '#06B6D4', '#6B7280']

type MilestoneDialogProps = {
  project: number
  milestone?: Milestone
  people: AssignableUser[]
  onClose: () => void
}

export function MilestoneDialog({ project, milestone, people, onClose }: MilestoneDialogProps) {
  const address = milestone
    ? route('proyectos.update-hito', [project, milestone.id])
    : route('proyectos.store-hito', project)
  // Serves twice: as the form's first values and as what milestoneBody compares with on saving. A
  // new milestone starts from an empty object, which milestoneFields fills with its defaults, such
  // as the state 'pendiente'.
  const before = milestoneFields(useWithWaiting<Partial<Milestone>>(milestone ?? {}, address))
  const form = useWriteForm(before, {
    of: `hito ${project}/${milestone?.id ?? 'nuevo'}`,
    isEdit: milestone !== undefined,
  })
  const { fields, errors, change, busy } = form
  const save = async () => {
    const outcome = await form.send(milestone ? 'PUT' : 'POST', address, {
      // Needs before to tell "never had one" from "taken away": a deadline of '2026-03-05' that
      // was emptied goes out as null, while one that was empty all along is left out. People work
      // likewise, with an empty list.
      data: fields => milestoneBody(fields, before),
      preserveScroll: true,
      queuedAs: { title: `Hito ${fields.titulo}`, href: route('proyectos.show', project) },
    })
    // Any other outcome leaves the dialog open, where the fields can show their errors.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={milestone ? 'Editar hito' : 'Nuevo hito'}
      submitText={milestone ? 'Guardar cambios' : 'Crear hito'}
      busy={busy}
      disabled={!fields.titulo.trim()}
      onSubmit={() => void save()}
    >
      <Field label="Título" required error={errors.titulo}>
        <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
        <Field label="Estado" required error={errors.estado}>
          <NativeSelect
            value={fields.estado}
            options={milestoneStates.options}
            onChange={event => change({ estado: event.target.value })}
          />
        </Field>
        <Field label="Fecha límite" error={errors.fecha_limite}>
          <Input
            type="date"
            value={fields.fecha_limite}
            onChange={event => change({ fecha_limite: event.target.value })}
          />
        </Field>
      </div>
      <Field label="Responsables" error={errors.responsables_ids}>
        <MultiSelectSearch
          placeholder="Elegir personas"
          options={offered(people, fields.responsables_ids).map(({ id, nombre }) => ({
            value: String(id),
            label: nombre,
          }))}
          value={fields.responsables_ids.map(String)}
          onValueChange={ids => change({ responsables_ids: ids.map(Number) })}
        />
      </Field>
      <ColorField
        label="Color"
        value={fields.color}
        error={errors.color}
        swatches={PALETTE}
        onChange={color => change({ color })}
      />
    </FormDialog>
  )
}
