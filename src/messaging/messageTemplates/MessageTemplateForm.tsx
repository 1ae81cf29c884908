/*
 * Creates or edits a reusable message of either kind in a dialog. `fieldsOf` turns the entry, or
 * its absence, into a full set of fields, which `useWriteForm` then holds together with the errors
 * and the busy flag. Each input shows its field and reports through `change`. Submitting sends the
 * fields to the update or the store route, and the dialog closes once the write is done.
 */
import { useId } from 'react'
import {
  MESSAGE_VARIABLE_GROUPS,
  type MessageTemplateEntry,
  type MessageTemplateKind,
  QUICK_REPLY_VARIABLES,
} from '@/messaging/model/messageTemplates'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { TextWithVariables } from '@/ui/TextWithVariables'

/**
 * The longest message the text field takes, in characters.
 */
const MOST = 4096

/**
 * Gives each field a value, as inputs in React must not switch between undefined and a string: a
 * missing or null text becomes ''. A new message starts active and not a favorite. No input
 * changes `tipo`, so the kind stays the one the form was opened with.
 */
const fieldsOf = (kind: MessageTemplateKind, entry?: MessageTemplateEntry) => ({
  tipo: kind,
  nombre: entry?.nombre ?? '',
  descripcion: entry?.descripcion ?? '',
  categoria: entry?.categoria ?? '',
  atajo: entry?.atajo ?? '',
  mensaje: entry?.mensaje ?? '',
  activo: entry?.activo ?? true,
  favorito: entry?.favorito ?? false,
})

/**
 * A kind added to `MessageTemplateKind` must get its titles here, or the record no longer
 * type-checks.
 */
const WORDS: Record<MessageTemplateKind, { create: string; edit: string }> = {
  template: { create: 'Nuevo template', edit: 'Editar template' },
  respuesta: { create: 'Nueva respuesta rápida', edit: 'Editar respuesta rápida' },
}

type MessageTemplateFormProps = {
  kind: MessageTemplateKind
  /** Left out for a new one. */
  entry?: MessageTemplateEntry
  /**
   * Suggestions for the category field. Another name can be typed as well, since a datalist does
   * not restrict its input.
   */
  categorias: string[]
  onClose: () => void
}

export function MessageTemplateForm({ kind, entry, categorias, onClose }: MessageTemplateFormProps) {
  // `of` tells the forms apart: an existing message goes by its id, a new one by its kind, so a
  // new template and a new quick reply are not taken for the same form.
  const form = useWriteForm(() => fieldsOf(kind, entry), {
    of: entry?.id ?? kind,
    isEdit: entry !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  // Ties the category input to its datalist. A generated id cannot clash with another element's on
  // the page.
  const categories = useId()
  const submit = async () => {
    // The presence of `entry` alone decides between the two, just as it does for the title and
    // `isEdit`.
    const outcome = entry
      ? await send('PUT', route('whatsapp.mensajes-plantilla.update', entry.id))
      : await send('POST', route('whatsapp.mensajes-plantilla.store'))
    // After any other outcome the dialog stays open with the fields as typed, and errors appear at
    // the fields they belong to.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={WORDS[kind][entry ? 'edit' : 'create']}
      submitText="Guardar"
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          maxLength={100}
          value={fields.nombre}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Input
          maxLength={255}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Categoría" error={errors.categoria}>
          <Input
            maxLength={50}
            list={categories}
            value={fields.categoria}
            onChange={event => change({ categoria: event.target.value })}
          />
        </Field>
        <Field label="Atajo" error={errors.atajo} hint="Sin espacios">
          <Input
            maxLength={30}
            placeholder="/saludo"
            className="font-mono"
            value={fields.atajo}
            onChange={event => change({ atajo: event.target.value })}
          />
        </Field>
      </div>
      <datalist id={categories}>
        {categorias.map(name => (
          <option key={name} value={name} />
        ))}
      </datalist>
      <TextWithVariables
        label="Mensaje"
        maxLength={MOST}
        groups={kind === 'template' ? MESSAGE_VARIABLE_GROUPS : [QUICK_REPLY_VARIABLES]}
        value={fields.mensaje}
        error={errors.mensaje}
        onChange={mensaje => change({ mensaje })}
      />
      <SwitchField
        label="Activo"
        checked={fields.activo}
        error={errors.activo}
        onCheckedChange={activo => change({ activo })}
      />
      {kind === 'respuesta' && (
        <SwitchField
          label="Favorita"
          checked={fields.favorito}
          error={errors.favorito}
          onCheckedChange={favorito => change({ favorito })}
        />
      )}
    </FormDialog>
  )
}
