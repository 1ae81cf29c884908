/*
 * Shows one form dialog that creates a planned shift or, when `shift` is given, edits that one.
 * The write form built from the shift holds the values and errors; the fields show them and report
 * edits through `change`. Submitting picks method and route by whether there is a shift, and
 * closes the dialog only when the write is done.
 */
import { type PlannedShiftRecord, SHIFT_COLOUR, shiftForm } from '@/hr/model/shifts'
import { WeekdaysField } from '@/hr/schedules/WeekdaysField'
import { fullName } from '@/lib/people'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

export type Colleague = { id: number; nombre: string; apellido: string }
type ShiftDialogProps = {
  open: boolean
  onClose: () => void
  /** Nothing for a new one. */
  shift?: PlannedShiftRecord
  colaboradores: readonly Colleague[]
}

const SWATCHES = [SHIFT_COLOUR, '#16A34A', '#D97706', '#DC2626', '#7C3AED', '#0891B2']

export function ShiftDialog({ open, onClose, shift, colaboradores }: ShiftDialogProps) {
  // The key in `of` is the shift's id, for example 7, or 'nuevo' as long as there is none. Each
  // pair under `together` is the start and end of one span.
  const form = useWriteForm(() => shiftForm(shift), {
    of: shift?.id ?? 'nuevo',
    isShown: open,
    together: [
      ['hora_inicio', 'hora_fin'],
      ['fecha_inicio', 'fecha_fin'],
    ],
    isEdit: shift !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  // Whoever has left since is still named, and can be taken out.
  const former = (shift?.usuarios ?? []).filter(({ id }) => !colaboradores.some(one => one.id === id))
  const submit = async () => {
    const outcome = shift
      ? await send('PUT', route('rrhh.turnos.update', shift.id))
      : await send('POST', route('rrhh.turnos.store'))
    // Any other outcome leaves the dialog open and skips the reset.
    if (!isDone(outcome)) return
    // Creations share the key 'nuevo', so the form is reset for the next one; an edit goes by its
    // own id.
    if (!shift) form.reset()
    onClose()
  }
  // Called as a plain function, not used as a component: a component defined in here would be a
  // new type on each render, and React would remount the input and drop its focus after a
  // keystroke.
  const input = (
    name: 'nombre' | 'hora_inicio' | 'hora_fin' | 'fecha_inicio' | 'fecha_fin',
    label: string,
    type = 'text',
  ) => (
    <Field label={label} required error={errors[name]}>
      <Input type={type} value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  // The picker works with strings and the form with numbers, so id 7 goes in as '7' and comes back
  // as 7. Former colleagues join the options without duplicates, since `former` leaves out the ids
  // in `colaboradores`.
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={shift ? 'Editar turno' : 'Nuevo turno'}
      submitText={shift ? 'Guardar cambios' : 'Crear turno'}
      busy={busy}
      checksItself
      className="phone:max-w-2xl"
      onSubmit={() => void submit()}
    >
      {input('nombre', 'Nombre')}
      <div className="grid grid-cols-2 gap-4">
        {input('hora_inicio', 'Desde las', 'time')}
        {input('hora_fin', 'Hasta las', 'time')}
        {input('fecha_inicio', 'Primer día', 'date')}
        {input('fecha_fin', 'Último día', 'date')}
      </div>
      <WeekdaysField
        label="Días"
        value={fields.dias}
        error={errors.dias}
        onChange={dias => change({ dias })}
      />
      <Field label="Colaboradores" error={errors.usuarios}>
        <MultiSelectSearch
          inline
          placeholder="Elegir colaboradores"
          searchPlaceholder="Buscar por nombre..."
          options={[...colaboradores, ...former].map(person => ({
            value: String(person.id),
            label: fullName(person),
          }))}
          value={fields.usuarios.map(String)}
          onValueChange={ids => change({ usuarios: ids.map(Number) })}
        />
      </Field>
      <ColorField
        label="Color"
        value={fields.color}
        swatches={SWATCHES}
        error={errors.color}
        onChange={color => change({ color })}
      />
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
