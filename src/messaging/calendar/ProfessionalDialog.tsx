/*
 * Shows the dialog that creates or edits a professional, including their own times, calendar
 * colour and linked user. fieldsOf turns the record into input values without nulls, change edits
 * them, and bodyOf prepares them for the request. The linked user is looked up in usuarios from
 * the chosen id, and decides whether the Google Calendar section appears and whether it offers the
 * sync switch. The dialog closes itself only after a finished write.
 */
import { Check, X } from 'lucide-react'
import { fullName } from '@/lib/people'
import { TimeSlotPicker } from '@/messaging/calendar/TimeSlotPicker'
import { PROFESSIONAL_COLORS, type Professional } from '@/messaging/model/appointments'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Badge } from '@/ui/Badge'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * A user that a professional can be tied to. A missing google_linked counts as not connected, and
 * then a hint takes the place of the sync switch.
 */
export type LinkableUser = {
  id: number
  nombre: string
  apellido?: string | null
  google_linked?: boolean
  google_email?: string | null
}

type ProfessionalDialogProps = {
  open: boolean
  onClose: () => void
  /**
   * Null means a new professional. It decides the title, the button text, the starting colour and
   * whether the write is a POST or a PUT.
   */
  profesional: Professional | null
  usuarios: LinkableUser[]
  /** The colour of a new one. */
  nextColor: string
}

/**
 * Text fields fall back to an empty string so that the inputs stay controlled. The next colour
 * goes to a new professional alone: an existing one without a colour opens with an empty field, so
 * saving another change doesn't quietly assign one. An id_usuario of '' stands for no linked user.
 */
const fieldsOf = (professional: Professional | null, nextColor: string) => ({
  nombre: professional?.nombre ?? '',
  apellido: professional?.apellido ?? '',
  especialidad: professional?.especialidad ?? '',
  color: professional?.color ?? (professional ? '' : nextColor),
  foto_url: professional?.foto_url ?? '',
  horarios_disponibles: professional?.horarios_disponibles ?? [],
  id_usuario: (professional?.id_usuario ?? '') as number | '',
  google_sync_enabled: professional?.google_sync_enabled ?? false,
})
/**
 * Derived from fieldsOf, so a field added there reaches bodyOf and its type without a second
 * declaration.
 */
type Fields = ReturnType<typeof fieldsOf>

/**
 * An empty choice is sent as null, which the cards show as all times; an empty array would be
 * shown there as zero own times. With '09:00' and '09:30' chosen the list goes out as it is. The
 * other fields pass through unchanged.
 */
const bodyOf = ({ horarios_disponibles: times, ...fields }: Fields) => ({
  ...fields,
  horarios_disponibles: times.length ? times : null,
})

export function ProfessionalDialog(props: ProfessionalDialogProps) {
  const { open, onClose, profesional, usuarios, nextColor } = props
  // The starting fields come from a function, so they are worked out from the professional and
  // next colour of the current render. The word 'nuevo' stands in for the id of a record that has
  // none yet.
  const form = useDialogForm(open, () => fieldsOf(profesional, nextColor), {
    of: profesional?.id ?? 'nuevo',
    isEdit: profesional !== null,
  })
  const { fields, errors, change, send, busy } = form
  // The comparison is strict, so the field must hold a number. That is why the select's onChange
  // converts its text: '7' becomes 7 and finds user 7, whereas the text would find nobody. The
  // empty string matches no numeric id, leaving user undefined and the Google section hidden.
  const user = usuarios.find(({ id }) => id === fields.id_usuario)
  const submit = async () => {
    // The conversion is handed over as a function, so the form keeps its plain list of times and
    // just the request carries the null.
    const options = { preserveScroll: true, data: bodyOf }
    const outcome = profesional
      ? await send('PUT', route('whatsapp.calendario.profesionales.update', profesional.id), options)
      : await send('POST', route('whatsapp.calendario.profesionales.store'), options)
    // Any outcome that isDone turns down leaves the dialog open with what was typed, and messages
    // in errors appear beside their fields.
    if (isDone(outcome)) onClose()
  }
  // The list of times has no error of its own here. Clearing the linked user puts '' back in the
  // field instead of Number(''), which would be 0 and look like an id.
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={profesional ? 'Editar Profesional' : 'Nuevo Profesional'}
      description="Atiende a los clientes que reservan una cita"
      submitText={profesional ? 'Guardar' : 'Crear Profesional'}
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
      className="phone:max-w-xl"
    >
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Nombre" required error={errors.nombre}>
          <Input required value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
        </Field>
        <Field label="Apellido" error={errors.apellido}>
          <Input value={fields.apellido} onChange={event => change({ apellido: event.target.value })} />
        </Field>
        <Field label="Especialidad" error={errors.especialidad}>
          <Input
            value={fields.especialidad}
            onChange={event => change({ especialidad: event.target.value })}
          />
        </Field>
        <Field label="Foto (dirección web)" error={errors.foto_url}>
          <Input
            inputMode="url"
            placeholder="https://..."
            value={fields.foto_url}
            onChange={event => change({ foto_url: event.target.value })}
          />
        </Field>
      </div>
      <ColorField
        label="Color en el calendario"
        value={fields.color}
        usual="#6B7280"
        swatches={PROFESSIONAL_COLORS}
        error={errors.color}
        onChange={color => change({ color })}
      />
      <TimeSlotPicker
        horariosSeleccionados={fields.horarios_disponibles}
        onChange={horarios_disponibles => change({ horarios_disponibles })}
      />
      <p className="-mt-2 text-muted-foreground text-xs">
        Sin horarios propios se ofrecen todos los del día.
      </p>
      <Field label="Usuario vinculado" error={errors.id_usuario}>
        <NativeSelect
          value={fields.id_usuario}
          placeholder="Ninguno"
          options={usuarios.map(one => ({ value: one.id, label: fullName(one) }))}
          onChange={event => change({ id_usuario: event.target.value ? Number(event.target.value) : '' })}
        />
      </Field>
      {user && (
        <section className="flex flex-col gap-3 rounded-md border border-border p-3">
          <header className="flex items-center justify-between gap-2">
            <h3 className="font-semibold">Google Calendar</h3>
            {user.google_linked ? (
              <Badge tone="success" icon={<Check />}>
                Conectado
              </Badge>
            ) : (
              <Badge icon={<X />}>No conectado</Badge>
            )}
          </header>
          {user.google_linked ? (
            <>
              <p className="wrap-anywhere text-muted-foreground">Cuenta: {user.google_email}</p>
              <SwitchField
                label="Sincronizar citas con Google Calendar"
                checked={fields.google_sync_enabled}
                onCheckedChange={google_sync_enabled => change({ google_sync_enabled })}
              />
            </>
          ) : (
            <p className="text-muted-foreground">
              El usuario debe vincular su cuenta de Google desde su perfil para habilitar la sincronización de
              calendario.
            </p>
          )}
        </section>
      )}
    </FormDialog>
  )
}
