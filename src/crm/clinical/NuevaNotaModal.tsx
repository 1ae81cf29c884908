/*
 * Creates or edits one clinical note in a single dialog, and the presence of `nota` decides which.
 * It sets the starting values, the words in the title and on the button, and the request that
 * `submit` makes. What is typed goes through `change` into the fields that `useWriteForm` holds,
 * and `send` from that same hook makes the write.
 */
import { ClipboardList, Save } from 'lucide-react'
import { useId } from 'react'
import type { Patient } from '@/crm/clinical/patient'
import type { NotaClinica } from '@/crm/model/clinical'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type NuevaNotaModalProps = {
  open: boolean
  onClose: () => void
  contacto: Patient
  /** None for a new one. */
  nota?: NotaClinica
  tiposNota: Record<string, string>
}

export function NuevaNotaModal({ open, onClose, contacto, nota, tiposNota }: NuevaNotaModalProps) {
  // Without a note the form starts empty, as a `nota_clinica` with both ticks off. The fallbacks
  // use `??`, so a stored empty text or a stored false is kept as it is, and only null or
  // undefined takes the default.
  const form = useWriteForm(
    {
      titulo: nota?.titulo ?? '',
      contenido: nota?.contenido ?? '',
      tipo: nota?.tipo ?? 'nota_clinica',
      importante: nota?.importante ?? false,
      visible_paciente: nota?.visible_paciente ?? false,
    },
    { of: nota?.id, isEdit: nota !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    // An edit is addressed by the note's own id and a new note by the patient's, so `contacto`
    // plays no part in an update.
    const outcome = nota
      ? await send('PUT', route('crm.historia-clinica.notas.update', nota.id))
      : await send('POST', route('crm.historia-clinica.notas.store', contacto.id))
    // Any other outcome leaves the dialog open, with the field errors shown beside their inputs.
    if (outcome.kind === 'recorded') onClose()
  }
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={
        <span className="inline-flex items-center gap-2">
          <ClipboardList className="size-5" aria-hidden />
          {nota ? 'Editar Nota' : 'Nueva Nota Clínica'}
        </span>
      }
      description={nota ? 'Modifica la nota clínica' : 'Registra observaciones, recordatorios o alertas'}
      submitText={
        <>
          <Save /> {nota ? 'Actualizar' : 'Guardar Nota'}
        </>
      }
      busy={busy}
      onSubmit={submit}
    >
      <Field label="Título" required error={errors.titulo}>
        <Input
          required
          placeholder="Título de la nota"
          value={fields.titulo}
          onChange={event => change({ titulo: event.target.value })}
        />
      </Field>
      <Field label="Tipo de Nota" error={errors.tipo}>
        <NativeSelect
          options={Object.entries(tiposNota).map(([value, label]) => ({ value, label }))}
          value={fields.tipo}
          onChange={event => change({ tipo: event.target.value })}
        />
      </Field>
      <Field label="Contenido" required error={errors.contenido}>
        <Textarea
          required
          rows={5}
          placeholder="Escribe aquí el contenido de la nota..."
          value={fields.contenido}
          onChange={event => change({ contenido: event.target.value })}
        />
      </Field>
      <Tick
        label="Marcar como importante (se destacará visualmente)"
        checked={fields.importante}
        onCheckedChange={importante => change({ importante })}
      />
      <Tick
        label="Visible para el paciente (si tiene acceso al portal)"
        checked={fields.visible_paciente}
        onCheckedChange={visible_paciente => change({ visible_paciente })}
      />
    </FormDialog>
  )
}

type TickProps = { label: string; checked: boolean; onCheckedChange: (checked: boolean) => void }

/**
 * Ties the words to their box through a generated id, so a click on the text toggles the box and
 * the two ticks of the dialog never share an id. Everything except `label` is passed on to
 * `Checkbox`.
 */
function Tick({ label, ...box }: TickProps) {
  const id = useId()
  return (
    <label htmlFor={id} className="flex items-center gap-2.5">
      <Checkbox id={id} {...box} />
      {label}
    </label>
  )
}
