import { useState } from 'react'
import { COLOR, USUAL_COLOR } from '@/messaging/inbox/tagLook'
import type { ConversationTag } from '@/messaging/model/officialInbox'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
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
  const [fields, setFields] = useState({
    nombre: tag?.nombre ?? '',
    color: tag?.color ?? USUAL_COLOR,
    descripcion: tag?.descripcion ?? '',
  })
  const [complaint, setComplaint] = useState<string>()
  const [isChanged, setIsChanged] = useState(false)
  const { busy, run } = useBusy<void>()
  useUnsavedInput(isChanged)
  const change = (changes: Partial<typeof fields>) => {
    setFields(now => ({ ...now, ...changes }))
    setIsChanged(true)
  }

  const submit = () => {
    if (!COLOR.test(fields.color)) {
      setComplaint('Escribe # y seis dígitos, como #3B82F6.')
      return
    }
    void run(async () => {
      const success = tag ? 'Tag actualizado correctamente' : 'Tag creado correctamente'
      const { kind } = tag
        ? await writeJson('PUT', `${apiBaseUrl}/${tag.id}`, fields, { success })
        : await writeJson('POST', apiBaseUrl, fields, { success })
      if (kind !== 'recorded') return
      onSaved()
      onClose()
    })
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title={tag ? 'Editar Tag' : 'Crear Nuevo Tag'}
      submitText={tag ? 'Actualizar' : 'Crear'}
      busy={busy}
      onSubmit={submit}
    >
      <Field label="Nombre del Tag" required>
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
        error={complaint}
        onChange={color => {
          change({ color })
          setComplaint(undefined)
        }}
      />
      {showDescripcion && (
        <Field label="Descripción (opcional)">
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
