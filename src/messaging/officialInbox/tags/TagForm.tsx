/*
 * Shows a dialog that creates a tag or edits the given one: the presence of `tag` decides the
 * starting values, the HTTP method, the address and the wording. The colour is checked here before
 * anything is sent. A recorded write calls `onSaved` and then `onClose`; after another outcome the
 * dialog stays open.
 */
import { useState } from 'react'
import { COLOR, USUAL_COLOR } from '@/messaging/inbox/tagLook'
import type { ConversationTag } from '@/messaging/model/officialInbox'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'

type TagFormProps = {
  /** The one to change; none for a new one. */
  tag?: ConversationTag
  apiBaseUrl: string
  showDescripcion: boolean
  onSaved: () => void
  onClose: () => void
}

const SWATCHES = ['#3B82F6', '#059669', '#D97706', '#DC2626', '#7C3AED', '#DB2777', '#0891B2', '#475569']

export function TagForm({ tag, apiBaseUrl, showDescripcion, onSaved, onClose }: TagFormProps) {
  // Missing values start as empty strings or the usual colour, never undefined, so the inputs are
  // controlled from the first render.
  const form = useWriteForm(
    () => ({
      nombre: tag?.nombre ?? '',
      color: tag?.color ?? USUAL_COLOR,
      descripcion: tag?.descripcion ?? '',
    }),
    { of: tag?.id, isEdit: tag !== undefined, changedAt: tag?.updated_at },
  )
  const { fields, errors, change, sendJson, busy, reset } = form
  // The colour message made here, apart from the form's own errors; the colour field shows it in
  // preference to `errors.color`.
  const [complaint, setComplaint] = useState<string>()
  // For leaving without saving: the form is reset before the parent is told. After a recorded
  // write `submit` calls `onClose` itself.
  const close = () => {
    reset()
    onClose()
  }

  const submit = async () => {
    // Returns before any request, so the fields stay as typed and the user can correct the colour.
    if (!COLOR.test(fields.color)) {
      setComplaint('Escribe # y seis dígitos, como #3B82F6.')
      return
    }
    const success = tag ? 'Tag actualizado correctamente' : 'Tag creado correctamente'
    // Tag 7 goes as PUT to the base address followed by /7, a new one as POST to the base address
    // itself.
    const { kind } = tag
      ? await sendJson('PUT', `${apiBaseUrl}/${tag.id}`, { success })
      : await sendJson('POST', apiBaseUrl, { success })
    if (kind !== 'recorded') return
    onSaved()
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={close}
      title={tag ? 'Editar Tag' : 'Crear Nuevo Tag'}
      submitText={tag ? 'Actualizar' : 'Crear'}
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Nombre del Tag" required error={errors.nombre}>
        <Input
          required
          maxLength={50}
          value={fields.nombre}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <ColorField
        label="Color"
        value={fields.color}
        usual={USUAL_COLOR}
        swatches={SWATCHES}
        error={complaint ?? errors.color}
        onChange={color => {
          // The check runs only on submit, so an old complaint has to be cleared here or it would
          // stay beside a corrected colour.
          change({ color })
          setComplaint(undefined)
        }}
      />
      {showDescripcion && (
        <Field label="Descripción (opcional)" error={errors.descripcion}>
          <Textarea
            rows={3}
            maxLength={255}
            value={fields.descripcion}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
