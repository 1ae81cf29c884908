/*
 * Creates a field task for an incident from a form in a dialog. The outer component only counts
 * openings and uses the count as the `key` of the inner one, which holds the fields, sends them
 * and closes. Since each opening has an inner form of its own, a request of an earlier one can
 * still end after the next has begun, and `create` checks for that before closing.
 */
import { MapPin } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { peopleOptions } from '@/lib/people'
import { useIsHere } from '@/lib/useIsHere'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { taskKinds } from '@/servicedesk/model/fieldTask'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type EscalarTerrenoModalProps = {
  isOpen: boolean
  onClose: () => void
  incidente: Pick<IncidentRecord, 'id' | 'incidente'>
  tecnicos?: StaffChoice[]
}

/** Makes a field task out of an incident. Every opening begins with an empty form. */
export function EscalarTerrenoModal(props: EscalarTerrenoModalProps) {
  const { isOpen } = props
  const [opening, setOpening] = useState(0)
  // The value of `isOpen` at the last change, to notice the next one. Mounted already open, the
  // count stays 0, as the first form is empty anyway.
  const [wasOpen, setWasOpen] = useState(isOpen)
  // State is set during rendering, not in an effect: React then renders this component again
  // before its children, so the old form is never shown on reopening. Updating `wasOpen` makes the
  // condition false and ends the repetition. Only opening counts up; on closing, the form keeps
  // its `key` and stays mounted.
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen)
    if (isOpen) setOpening(opening + 1)
  }
  return <EscalationForm key={opening} {...props} />
}

/**
 * Gives the form its starting values and `control` its permitted names. All are strings, as the
 * inputs need; `create` turns the empty ones into null.
 */
const EMPTY = {
  subtipo: 'visita_tecnica',
  tecnico_id: '',
  fecha_programada: '',
  hora_inicio: '',
  hora_fin: '',
  descripcion: '',
}

function EscalationForm({ isOpen, onClose, incidente, tecnicos = [] }: EscalarTerrenoModalProps) {
  const form = useWriteForm(EMPTY, { isShown: isOpen })
  const { fields, errors } = form
  const isHere = useIsHere()
  // Ties an input to the field of that name, to be spread into it. The event is typed by the
  // little that is read from it, so the same handler fits inputs, selects and text areas.
  const control = (name: keyof typeof EMPTY) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => form.change({ [name]: event.target.value }),
  })

  // Cancelling comes through here as well as success, so either way the fields are emptied.
  // `onClose` acts on the modal as a whole, not on a single opening, which is why a form that has
  // been replaced must not call it.
  const close = () => {
    form.reset()
    onClose()
  }
  const create = async () => {
    // Without an id the task couldn't be tied to its incident, so nothing is sent and the form
    // stays as it was filled in.
    if (!incidente.id) {
      alert('Error: No se pudo obtener el ID del incidente. Por favor recarga la página.')
      return
    }
    // Optional fields left empty go out as null, not as empty text. With only a technician chosen,
    // the date, both hours and the description are null, and the kind is "visita_tecnica" unless
    // it was changed.
    const outcome = await form.send('POST', route('qpl.terreno.tickets.store'), {
      data: {
        qpl_incidente_id: incidente.id,
        tecnico_id: fields.tecnico_id || null,
        subtipo: fields.subtipo || EMPTY.subtipo,
        descripcion: fields.descripcion || null,
        fecha_programada: fields.fecha_programada || null,
        hora_inicio: fields.hora_inicio || null,
        hora_fin: fields.hora_fin || null,
      },
      queuedAs: { title: `Tarea de terreno del incidente ${incidente.incidente}` },
    })
    // Left while it was sent, and opened again for the next one: that one stays.
    if (isDone(outcome) && isHere.current) close()
  }

  return (
    <FormDialog
      open={isOpen}
      onClose={close}
      title={
        <span className="flex items-center gap-2">
          <MapPin className="size-4.5 text-amber-600 dark:text-amber-400" aria-hidden />
          Crear Tarea de Terreno
        </span>
      }
      description={
        <>
          Se creará una tarea de terreno vinculada al incidente <strong>{incidente.incidente}</strong>. Los
          datos del comercio se heredan automáticamente.
        </>
      }
      submitText="Crear Tarea"
      busyText="Creando..."
      look={{ className: 'text-white [--button-fill:#b45309]' }}
      busy={form.busy}
      onSubmit={create}
    >
      <Field label="Tipo de tarea" error={errors.subtipo}>
        <NativeSelect options={taskKinds.options} {...control('subtipo')} />
      </Field>
      <Field label={<Optional>Asignar técnico</Optional>} error={errors.tecnico_id}>
        <NativeSelect
          placeholder="Sin asignar"
          options={peopleOptions(tecnicos)}
          {...control('tecnico_id')}
        />
      </Field>
      <Field label={<Optional>Fecha programada</Optional>} error={errors.fecha_programada}>
        <Input type="date" {...control('fecha_programada')} />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Hora inicio" error={errors.hora_inicio}>
          <Input type="time" {...control('hora_inicio')} />
        </Field>
        <Field label="Hora fin" error={errors.hora_fin}>
          <Input type="time" {...control('hora_fin')} />
        </Field>
      </div>
      <Field label={<Optional>Descripción o instrucciones</Optional>} error={errors.descripcion}>
        <Textarea
          rows={3}
          placeholder="Ej: Revisar equipo POS, retirar terminal dañado..."
          {...control('descripcion')}
        />
      </Field>
    </FormDialog>
  )
}

/**
 * Marks a label as optional, within the label itself, so the hint is part of the field's name.
 */
const Optional = ({ children }: { children: ReactNode }) => (
  <>
    {children} <span className="font-normal text-muted-foreground">(opcional)</span>
  </>
)
