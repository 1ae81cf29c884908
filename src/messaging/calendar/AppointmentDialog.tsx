import { today } from '@/lib/format'
import { peopleOptions } from '@/lib/people'
import {
  type Appointment,
  clashOf,
  clashText,
  clientOf,
  hourChoices,
  type Professional,
  professionalName,
  shortTime,
  stateOf,
} from '@/messaging/model/appointments'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Alert } from '@/ui/Alert'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

export type Agent = { id: number; nombre: string; apellido?: string | null }

type AppointmentDialogProps = {
  open: boolean
  onClose: () => void
  /** To be edited; for a new one, perhaps its day and hours. */
  cita?: Partial<Appointment> | null
  agentes?: Agent[]
  profesionales?: Professional[]
  /** Those that are known: whoever books an hour twice learns it before. */
  citas?: Appointment[]
  modo?: 'crear' | 'editar'
  onSave?: () => void
}

const NOBODY = { value: '', label: 'Sin asignar' }
const idOf = (value: string) => (value ? Number(value) : '')
const asOptions = (times: string[]) => times.map(time => ({ value: time, label: time }))

function fieldsOf(cita: Partial<Appointment>, isEdit: boolean, professionals: readonly Professional[]) {
  const client = clientOf(cita as Appointment)
  const only = professionals.length === 1 ? professionals[0]!.id : ''
  return {
    cliente_nombre: client.nombre,
    cliente_telefono: client.telefono,
    cliente_email: client.email,
    fecha: cita.fecha || (isEdit ? '' : today()),
    hora_inicio: shortTime(cita.hora_inicio) || (isEdit ? '' : '09:00'),
    hora_fin: shortTime(cita.hora_fin) || (isEdit ? '' : '10:00'),
    estado: stateOf(cita),
    notas: cita.notas ?? '',
    id_agente_asignado: (cita.id_agente_asignado ?? '') as number | '',
    /** Nothing chosen yet is another thing than nobody. */
    id_profesional: (cita.id_profesional ?? (isEdit ? null : only)) as number | '' | null,
  }
}

export function AppointmentDialog(props: AppointmentDialogProps) {
  const { open, onClose, cita, agentes = [], profesionales = [], citas = [], modo = 'crear', onSave } = props
  const isEdit = modo === 'editar'
  const form = useDialogForm(
    open,
    () => fieldsOf(cita ?? {}, isEdit, profesionales),
    // What was begun for one hour never stands in another's.
    { of: isEdit ? cita?.id : `nueva ${cita?.fecha ?? ''} ${cita?.hora_inicio ?? ''}`, isEdit },
  )
  const { fields, errors, change, send, busy } = form
  const professional = profesionales.find(({ id }) => id === fields.id_profesional)
  const { starts, ends } = hourChoices(professional, fields.hora_inicio, fields.hora_fin)
  const former = cita?.id_profesional && !profesionales.some(({ id }) => id === cita.id_profesional)

  const clash = clashOf({ ...fields, id: isEdit ? cita?.id : undefined }, citas)

  const submit = async () => {
    const options = { preserveScroll: true }
    const outcome = isEdit
      ? await send('PUT', route('whatsapp.calendario.citas.update', cita!.id!), options)
      : await send('POST', route('whatsapp.calendario.citas.store'), options)
    if (!isDone(outcome)) return
    onSave?.()
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={isEdit ? 'Editar Cita' : 'Nueva Cita'}
      description={
        isEdit ? 'Modifica los datos de la cita' : 'Completa los datos para agendar una nueva cita'
      }
      submitText={isEdit ? 'Guardar' : 'Crear Cita'}
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
      className="phone:max-w-xl"
    >
      {profesionales.length > 0 && (
        <Field label="Profesional" error={errors.id_profesional}>
          <NativeSelect
            value={fields.id_profesional ?? 'nadie'}
            placeholder="Seleccionar profesional"
            onChange={({ target }) =>
              change({ id_profesional: target.value === 'nadie' ? null : idOf(target.value) })
            }
            options={[
              { ...NOBODY, value: 'nadie' },
              ...(former
                ? [{ value: cita.id_profesional!, label: cita.profesional_nombre || 'Ya no atiende' }]
                : []),
              ...profesionales.map(one => ({
                value: one.id,
                label: professionalName(one) + (one.especialidad ? ` (${one.especialidad})` : ''),
              })),
            ]}
          />
        </Field>
      )}
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Nombre del cliente" required error={errors.cliente_nombre}>
          <Input
            required
            value={fields.cliente_nombre}
            onChange={event => change({ cliente_nombre: event.target.value })}
          />
        </Field>
        <Field label="Teléfono" error={errors.cliente_telefono}>
          <Input
            type="tel"
            value={fields.cliente_telefono}
            onChange={event => change({ cliente_telefono: event.target.value })}
          />
        </Field>
      </div>
      <Field label="Email" error={errors.cliente_email}>
        <Input
          type="email"
          value={fields.cliente_email}
          onChange={event => change({ cliente_email: event.target.value })}
        />
      </Field>
      <Field label="Fecha" required error={errors.fecha}>
        <Input
          type="date"
          required
          value={fields.fecha}
          onChange={event => change({ fecha: event.target.value })}
        />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Hora inicio" required error={errors.hora_inicio}>
          <NativeSelect
            required
            value={fields.hora_inicio}
            placeholder="Seleccionar hora"
            options={asOptions(starts)}
            onChange={event => change({ hora_inicio: event.target.value })}
          />
        </Field>
        <Field label="Hora fin" required error={errors.hora_fin}>
          <NativeSelect
            required
            value={fields.hora_fin}
            placeholder="Seleccionar hora"
            options={asOptions(ends)}
            onChange={event => change({ hora_fin: event.target.value })}
          />
        </Field>
      </div>
      {clash && professional && (
        <Alert tone="warning">
          {professionalName(professional)} ya tiene una cita de {clashText(clash)}.
        </Alert>
      )}
      {agentes.length > 0 && (
        <Field label="Agente asignado" error={errors.id_agente_asignado}>
          <NativeSelect
            value={fields.id_agente_asignado}
            options={[NOBODY, ...peopleOptions(agentes)]}
            onChange={event => change({ id_agente_asignado: idOf(event.target.value) })}
          />
        </Field>
      )}
      <Field label="Notas" error={errors.notas}>
        <Textarea rows={3} value={fields.notas} onChange={event => change({ notas: event.target.value })} />
      </Field>
    </FormDialog>
  )
}
