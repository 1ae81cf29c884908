/*
 * Asks for a new whiteboard's name, description, colour and, where offered, its project and
 * template, and creates it. The fields are kept as strings for the inputs and turned into numbers
 * or null just before they are sent. A create that counts as done empties the form and closes the
 * dialog; any other outcome leaves both as they are.
 */
import clsx from 'clsx'
import { useLookup } from '@/lib/useLookup'
import { WHITEBOARD_COLOURS } from '@/projects/model/whiteboards'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type NewWhiteboardDialogProps = {
  open: boolean
  onClose: () => void
  placeholder: string
  /** The project that it belongs to, or those to choose from. */
  project?: number
  /**
   * Without it there is no project field. A given `project` wins over a choice made here.
   */
  projects?: { id: number; codigo: string; nombre: string }[]
}

/**
 * Both the starting values and what the form goes back to after a create. The empty strings of the
 * two selects mean "no project" and "blank board".
 */
const EMPTY = { nombre: '', descripcion: '', color: '#3B82F6', proyecto_id: '', plantilla_id: '' }

export function NewWhiteboardDialog(props: NewWhiteboardDialogProps) {
  const { open, onClose, placeholder, project, projects } = props
  // `of` carries the project's number, so the form of project 7 goes by another name than the one
  // opened without a project.
  const form = useWriteForm(EMPTY, { of: `pizarrón ${project ?? ''}`, isShown: open })
  const { fields, errors, change, busy } = form
  // There is an address just while the dialog is open. Until templates arrive, or if the list is
  // empty, the field for them is left out and a blank board can be created all the same.
  const { data: templates } = useLookup<{ id: number; nombre: string }[]>(
    open ? route('proyectos.pizarron.plantillas') : null,
  )
  const create = async () => {
    // The submit button is disabled by the same test; this one also covers a submit that doesn't
    // come from the button. Trimming serves the test alone: " Ideas " goes out with its spaces.
    if (!fields.nombre.trim()) return
    // Taken out of the spread so that an empty choice isn't sent as "". Below, "4" adds
    // `plantilla_id: 4`, while "" spreads to nothing and the key is absent. The project differs:
    // its key is there each time, "12" as 12 and "" as null, since Number("") is 0.
    const { plantilla_id, ...values } = fields
    const outcome = await form.send('POST', route('proyectos.pizarron.store'), {
      data: {
        ...values,
        proyecto_id: project ?? (Number(fields.proyecto_id) || null),
        ...(plantilla_id && { plantilla_id: Number(plantilla_id) }),
      },
      preserveScroll: true,
      queuedAs: { title: `Pizarrón ${fields.nombre}` },
    })
    if (!isDone(outcome)) return
    // Closing merely changes `open`, so without the reset the next opening could show the board
    // just created.
    form.reset(EMPTY)
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Nuevo Pizarrón"
      submitText="Crear Pizarrón"
      busyText="Creando..."
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void create()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          data-first-focus
          value={fields.nombre}
          placeholder={placeholder}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          placeholder="Descripción breve (opcional)"
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      {projects && (
        <Field label="Proyecto (opcional)" error={errors.proyecto_id}>
          <NativeSelect
            value={fields.proyecto_id}
            placeholder="Sin proyecto"
            options={projects.map(({ id, codigo, nombre }) => ({
              value: String(id),
              label: `${codigo} - ${nombre}`,
            }))}
            onChange={event => change({ proyecto_id: event.target.value })}
          />
        </Field>
      )}
      {templates && templates.length > 0 && (
        <Field label="Comenzar desde" error={errors.plantilla_id}>
          <NativeSelect
            value={fields.plantilla_id}
            placeholder="Un pizarrón en blanco"
            options={templates.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
            onChange={event => change({ plantilla_id: event.target.value })}
          />
        </Field>
      )}
      <Field label="Color" error={errors.color}>
        <div className="flex flex-wrap gap-2">
          {WHITEBOARD_COLOURS.map(({ value, label }) => (
            <button
              key={value}
              type="button"
              title={label}
              aria-label={label}
              aria-pressed={fields.color === value}
              onClick={() => change({ color: value })}
              className={clsx(
                'size-8 rounded-full max-phone:size-10',
                fields.color === value && 'scale-110 ring-2 ring-primary ring-offset-2 ring-offset-card',
              )}
              style={{ background: value }}
            />
          ))}
        </div>
      </Field>
    </FormDialog>
  )
}
