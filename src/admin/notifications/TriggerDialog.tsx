/*
 * Creates or edits a trigger: which records are watched, which change counts, and who is notified
 * through which channels. The choices depend on each other: the model decides the offered fields
 * and people, the field decides the offered values, and the recipient kind decides what
 * `destinatario_config` means. Changing an upper choice therefore clears the ones below it in the
 * same `change` call, so no leftover value is saved unseen. Stored values that the catalogue
 * doesn't know are still shown and kept. Saving goes through `submit`, which calls `onSaved` only
 * for a recorded write.
 */
import {
  type NotificationTemplate,
  type NotificationTrigger,
  TRIGGER_RECIPIENT_KINDS,
  TriggerModelCatalogue,
  triggerEvents,
} from '@/admin/model/notifications'
import { useLookup } from '@/lib/useLookup'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { kindLabel } from '@/shell/notifications/historyVocabulary'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

/**
 * `roles` and `permissions` are plain names that serve as both value and label in the recipient
 * picker. Without `trigger` the dialog creates a new one.
 */
type TriggerDialogProps = {
  trigger?: NotificationTrigger
  roles: string[]
  permissions: string[]
  onClose: () => void
  onSaved: () => void
}

/**
 * Makes options out of words that are their own label: 'admin' becomes `{ value: 'admin', label:
 * 'admin' }`.
 */
const texts = (values: readonly string[]) => values.map(value => ({ value, label: value }))
/**
 * Spread into a change whenever the model or the watched field changes, because the before and
 * after values belong to one field's list and would mean nothing for another.
 */
const NO_VALUES = { valor_anterior: '', valor_nuevo: '' }

/**
 * A new model clears the field and both values, but clears the recipient only when it's a
 * `campo_usuario`, since that names a field of the old model; a chosen role or permission doesn't
 * depend on the model and survives. Changing the recipient kind always clears
 * `destinatario_config`, because a role name can't stand as a permission or a field.
 */
export function TriggerDialog({ trigger, roles, permissions, onClose, onSaved }: TriggerDialogProps) {
  // The two operators differ on purpose of the value: `||` gives `evento` and `tipo_destinatario`
  // their default for an empty string too, as their selects offer no blank choice, while `??`
  // keeps a stored false in the switches. A trigger saved with `notificar_app` false thus opens
  // with it off, and a new one opens with it on.
  const form = useWriteForm(
    () => ({
      nombre: trigger?.nombre ?? '',
      descripcion: trigger?.descripcion ?? '',
      modelo: trigger?.modelo ?? '',
      evento: trigger?.evento || 'updated',
      campo_condicion: trigger?.campo_condicion ?? '',
      valor_anterior: trigger?.valor_anterior ?? '',
      valor_nuevo: trigger?.valor_nuevo ?? '',
      template_id: String(trigger?.template_id ?? ''),
      tipo_destinatario: trigger?.tipo_destinatario || 'creador',
      destinatario_config: trigger?.destinatario_config ?? '',
      activo: trigger?.activo ?? true,
      notificar_app: trigger?.notificar_app ?? true,
      notificar_email: trigger?.notificar_email ?? false,
      notificar_whatsapp: trigger?.notificar_whatsapp ?? false,
    }),
    { of: trigger?.id ?? 'new', isEdit: trigger !== undefined, changedAt: trigger?.updated_at },
  )
  const { fields, errors, change, sendJson, busy } = form
  // Starts as an empty array until the lookup has data, so the template select can render at once
  // with just its placeholder.
  const { data: templates = [] } = useLookup<NotificationTemplate[]>(
    route('admin.notificaciones.templates.index'),
  )
  // `Object.hasOwn` keeps inherited names out: a plain index with 'constructor' would find a
  // function on the prototype and treat it as a catalogue entry. An empty or unknown model gives
  // undefined, and the row with the field and its values is then not rendered.
  const model = Object.hasOwn(TriggerModelCatalogue, fields.modelo)
    ? TriggerModelCatalogue[fields.modelo]
    : undefined
  // The stored recipient is compared with the model's people below. If 'x' is held and the model
  // has no such key, `{ value: 'x', label: 'x' }` is added, so the select has an option to match
  // its value. An empty string adds nothing.
  const { destinatario_config: held } = fields
  // A fresh array on each render, so adding the held value to it below doesn't touch the shared
  // catalogue.
  const people = Object.entries(model?.people ?? {}).map(([value, label]) => ({ value, label }))
  // What another version of the server knows stays as it is.
  if (held && !model?.people[held]) people.push({ value: held, label: held })
  // Undefined while no field is chosen or when the model doesn't list it; both value selects are
  // then left out, since there would be nothing to offer in them.
  const watched = model?.fields[fields.campo_condicion]
  // Looked up for its description, which becomes the hint under the recipient select. A kind
  // missing from the list gives no hint.
  const kind = TRIGGER_RECIPIENT_KINDS.find(({ value }) => value === fields.tipo_destinatario)

  const submit = async () => {
    // Name and model are checked here before anything is sent. Other problems come back from the
    // server and show beside their fields through `errors`.
    if (!fields.nombre || !fields.modelo) return appToast.error('Nombre y modelo son requeridos')
    // The select holds the id as text: '7' is sent as 7, and '' as null, meaning no template.
    // Without the test, `Number('')` would send 0.
    const body = { ...fields, template_id: fields.template_id ? Number(fields.template_id) : null }
    const failed = 'Error al guardar el trigger'
    const outcome = trigger
      ? await sendJson('PUT', route('admin.notificaciones.triggers.update', trigger.id), {
          body,
          success: 'Trigger actualizado',
          failed,
        })
      : await sendJson('POST', route('admin.notificaciones.triggers.store'), {
          body,
          success: 'Trigger creado',
          failed,
        })
    // Any other outcome leaves the dialog open with what was typed.
    if (outcome.kind === 'recorded') onSaved()
  }
  // A function returning JSX, not a component. A component declared in here would be a new type on
  // every render, and React would remount its select each time. `name` picks the error, the
  // current value and, as a computed key, the field to change, so both selects share one
  // definition.
  const valueField = (name: 'valor_anterior' | 'valor_nuevo', label: string) => (
    <Field label={label} error={errors[name]}>
      <NativeSelect
        value={fields[name]}
        placeholder="Cualquiera"
        options={texts(watched?.values ?? [])}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={trigger ? 'Editar Trigger' : 'Nuevo Trigger'}
      submitText={trigger ? 'Actualizar' : 'Crear'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      className="phone:max-w-2xl"
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Qué se observa" required error={errors.modelo}>
          <NativeSelect
            value={fields.modelo}
            placeholder="Selecciona"
            options={[
              ...Object.entries(TriggerModelCatalogue).map(([value, { nombre, emoji }]) => ({
                value,
                label: `${emoji} ${nombre}`,
              })),
              // Known to another version of the server.
              ...(fields.modelo && !model ? [{ value: fields.modelo, label: `📌 ${fields.modelo}` }] : []),
            ]}
            onChange={event =>
              change({
                modelo: event.target.value,
                campo_condicion: '',
                ...NO_VALUES,
                ...(fields.tipo_destinatario === 'campo_usuario' && { destinatario_config: '' }),
              })
            }
          />
        </Field>
        <Field label="Cuándo" error={errors.evento}>
          <NativeSelect
            value={fields.evento}
            options={triggerEvents.options}
            onChange={event => change({ evento: event.target.value })}
          />
        </Field>
      </div>
      {model && (
        <div className="grid gap-4 phone:grid-cols-3">
          <Field label="Campo" error={errors.campo_condicion}>
            <NativeSelect
              value={fields.campo_condicion}
              placeholder="Cualquiera"
              options={Object.entries(model.fields).map(([value, { label }]) => ({ value, label }))}
              onChange={event => change({ campo_condicion: event.target.value, ...NO_VALUES })}
            />
          </Field>
          {watched && valueField('valor_anterior', 'Antes')}
          {watched && valueField('valor_nuevo', 'Ahora')}
        </div>
      )}
      <Field
        label="Template"
        error={errors.template_id}
        hint="Sin template, la notificación lleva el nombre y la descripción del trigger."
      >
        <NativeSelect
          value={fields.template_id}
          placeholder="Ninguno"
          options={templates.map(({ id, tipo }) => ({ value: id, label: kindLabel(tipo) }))}
          onChange={event => change({ template_id: event.target.value })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Notificar a" error={errors.tipo_destinatario} hint={kind?.description}>
          <NativeSelect
            value={fields.tipo_destinatario}
            options={TRIGGER_RECIPIENT_KINDS.map(({ value, label }) => ({ value, label }))}
            onChange={event => change({ tipo_destinatario: event.target.value, destinatario_config: '' })}
          />
        </Field>
        {(fields.tipo_destinatario === 'rol' || fields.tipo_destinatario === 'permiso') && (
          <Field
            label={fields.tipo_destinatario === 'rol' ? 'Rol' : 'Permiso'}
            error={errors.destinatario_config}
          >
            <SearchableSelect
              value={fields.destinatario_config}
              options={texts(fields.tipo_destinatario === 'rol' ? roles : permissions)}
              onValueChange={destinatario_config => change({ destinatario_config })}
            />
          </Field>
        )}
        {fields.tipo_destinatario === 'campo_usuario' && (
          <Field
            label="Campo del registro"
            error={errors.destinatario_config}
            hint={
              model && people.length === 0
                ? 'Estos registros no tienen a nadie: elige otro destinatario.'
                : undefined
            }
          >
            <NativeSelect
              value={fields.destinatario_config}
              placeholder="Selecciona"
              options={people}
              onChange={event => change({ destinatario_config: event.target.value })}
            />
          </Field>
        )}
      </div>
      <SwitchField
        label="📱 App"
        checked={fields.notificar_app}
        onCheckedChange={notificar_app => change({ notificar_app })}
      />
      <SwitchField
        label="📧 Email"
        checked={fields.notificar_email}
        onCheckedChange={notificar_email => change({ notificar_email })}
      />
      <SwitchField
        label="💬 WhatsApp"
        checked={fields.notificar_whatsapp}
        onCheckedChange={notificar_whatsapp => change({ notificar_whatsapp })}
      />
      <SwitchField
        label="Trigger activo"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </FormDialog>
  )
}
