/*
 * Asks for a kind of mark, a time and a reason, and posts them to the day they belong to. The
 * caller owns whether the dialog is open; the form helper owns the fields, errors and busy state.
 */
import { type AttendanceMarkKind, formatMarkTime, MARK_KINDS, MARKS } from '@/hr/model/attendance'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type NoteMarkDialogProps = {
  /**
   * marcas is read just to find a mark that the new one would replace.
   */
  day: { id: number; colaborador: string; marcas: { tipo: AttendanceMarkKind; momento: string }[] }
  open: boolean
  onClose: () => void
}

/**
 * Its keys are the names of the fields and of their errors. The empty tipo matches no mark, so no
 * hint shows at first.
 */
const EMPTY = { tipo: '', hora: '', motivo: '' }

/** Human resources write down what somebody forgot to mark, or marked at the wrong time. */
export function NoteMarkDialog({ day, open, onClose }: NoteMarkDialogProps) {
  // The form is tied to the day's id and told when it is visible.
  const form = useWriteForm(EMPTY, { of: day.id, isShown: open })
  const { fields, errors, change, send, busy } = form
  // Undefined when the day lacks the chosen kind. When found, the hint warns that the new time
  // takes the place of the recorded one.
  const present = day.marcas.find(({ tipo }) => tipo === fields.tipo)
  const save = async () => {
    // The title and link describe this write if it is queued, so it can be recognised away from
    // the dialog.
    const outcome = await send('POST', route('rrhh.asistencia.anotar', day.id), {
      queuedAs: { title: `Marca de ${day.colaborador}`, href: route('rrhh.asistencia.show', day.id) },
    })
    // Any other outcome keeps the dialog open with what was typed, so it can be corrected and sent
    // again.
    if (!isDone(outcome)) return
    // Emptied before closing, so the next opening doesn't start with the mark just saved.
    form.reset()
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      form={form}
      title="Anotar una marca"
      description={`${day.colaborador} leerá el motivo en su historial.`}
      submitText="Anotar"
      busyText="Anotando..."
      busy={busy}
      onSubmit={() => void save()}
    >
      <Field
        label="Marca"
        required
        error={errors.tipo}
        hint={present && `Marcó a las ${formatMarkTime(present.momento)}: tu hora toma su lugar.`}
      >
        <NativeSelect
          required
          value={fields.tipo}
          placeholder="Elegir"
          options={MARK_KINDS.map(value => ({ value, label: MARKS[value].label }))}
          onChange={event => change({ tipo: event.target.value })}
        />
      </Field>
      <Field label="Hora" required error={errors.hora} className="max-w-40">
        <Input
          type="time"
          required
          value={fields.hora}
          onChange={event => change({ hora: event.target.value })}
        />
      </Field>
      <Field label="Motivo" required error={errors.motivo}>
        <Textarea
          required
          rows={2}
          value={fields.motivo}
          onChange={event => change({ motivo: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
