/*
 * Shows the dialog that adds a WhatsApp number or edits one; whether `number` is given decides the
 * title, the fields shown, the required marks and the request. The typed values live in
 * `useWriteForm`, which starts from `startOf`, and the inputs read and change them through two
 * small prop builders. On submit the values pass through `numberBody`, and only a recorded answer
 * tells the parent to refresh and close.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { WhatsAppNumber } from '@/shell/templates/templates'
import { type NumberFields, numberBody, startOf } from '@/shell/whatsappNumbers/numberBody'
import { Field, Input } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'
import { SwitchField } from '@/ui/Switch'
import { toast } from '@/ui/toast'

type NumberFormProps = {
  /** The one to change; none for a new one. */
  number?: WhatsAppNumber
  onSaved: () => void
  onClose: () => void
}
/**
 * The default switch is left out because its value is a boolean or undefined, while the text
 * inputs need a string.
 */
type TextField = Exclude<keyof NumberFields, 'es_predeterminado'>

export function NumberForm({ number, onSaved, onClose }: NumberFormProps) {
  const form = useWriteForm(() => startOf(number), { of: number?.id, isEdit: number !== undefined })
  const { fields, errors, change, sendJson, busy, reset } = form
  const isNew = number === undefined
  // Runs when the dialog is dismissed. The reset goes first, while the form is still mounted:
  // `onClose` makes the manager take it off the screen.
  const close = () => {
    reset()
    onClose()
  }
  // Spread into an input, this ties it to one field: `control('alias')` reads `fields.alias` and
  // sends back only `{ alias: ... }`.
  const control = (name: TextField) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  // For an existing number `stored` is true while the value is still empty, because `startOf`
  // fills in no credential. Left empty, it is not sent and the old one stays.
  const secret = (name: 'access_token' | 'webhook_verify_token' | 'app_secret') => ({
    stored: !isNew,
    value: fields[name],
    onValueChange: (typed: string) => change({ [name]: typed }),
  })
  const submit = async () => {
    // An existing number is put to its own address, a new one is posted to the list. `as const`
    // keeps the method a literal instead of a plain string.
    const [method, url] = number
      ? (['PUT', route('whatsapp.chat-oficial.numeros.update', number.id)] as const)
      : (['POST', route('whatsapp.chat-oficial.numeros.store')] as const)
    const outcome = await sendJson<{ message?: string }>(method, url, { body: numberBody(fields, isNew) })
    // Any other outcome ends here: the dialog stays open with what was typed, and neither callback
    // runs.
    if (outcome.kind !== 'recorded') return
    toast.success(outcome.data.message ?? 'Número guardado')
    // The parent reloads its list first, then closes the form.
    onSaved()
    onClose()
  }

  return (
    <FormDialog
      form={form}
      open
      onClose={close}
      title={isNew ? 'Agregar número' : 'Editar número'}
      description={isNew ? 'Los datos están en la plataforma de WhatsApp Business.' : number.numero_telefono}
      submitText="Guardar"
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Nombre para mostrar" error={errors.alias} hint="Opcional">
        <Input maxLength={100} {...control('alias')} />
      </Field>
      {isNew && (
        <>
          <Field label="Número de teléfono" error={errors.numero_telefono} required>
            <Input type="tel" required placeholder="+56 2 2345 6789" {...control('numero_telefono')} />
          </Field>
          <Field label="ID del número (phone number ID)" error={errors.phone_number_id} required>
            <Input required inputMode="numeric" {...control('phone_number_id')} />
          </Field>
          <Field label="ID de la cuenta de WhatsApp Business" error={errors.business_account_id} required>
            <Input required inputMode="numeric" {...control('business_account_id')} />
          </Field>
        </>
      )}
      <Field label="Token de acceso" error={errors.access_token} required={isNew}>
        <SecretInput required={isNew} {...secret('access_token')} />
      </Field>
      <Field label="Token de verificación del webhook" error={errors.webhook_verify_token} required={isNew}>
        <SecretInput required={isNew} {...secret('webhook_verify_token')} />
      </Field>
      <Field label="Clave secreta de la aplicación" error={errors.app_secret}>
        <SecretInput {...secret('app_secret')} />
      </Field>
      <SwitchField
        label="Número predeterminado"
        description="Los mensajes nuevos salen desde aquí si nadie elige otro."
        checked={fields.es_predeterminado ?? false}
        onCheckedChange={es_predeterminado => change({ es_predeterminado })}
      />
    </FormDialog>
  )
}
