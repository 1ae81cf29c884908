/*
 * Adds a WhatsApp number or changes an existing one in a dialog. Whether a number is passed in
 * decides the title, the fields, the request and which secrets are required. Every edit goes
 * through change, which updates the fields, clears the complaints and marks the input as unsaved.
 * On submit numberBody turns the fields into the request; success tells the parent and closes, and
 * a refusal puts its complaints beside the fields.
 */
import { Eye, EyeOff } from 'lucide-react'
import { useState } from 'react'
import { type NumberFields, numberBody, startOf } from '@/messaging/officialInbox/numbers/numberBody'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { firstComplaint, writeJson } from '@/shell/forms/write'
import type { WhatsAppNumber } from '@/shell/templates/templates'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { toast } from '@/ui/toast'

type NumberFormProps = {
  /** The one to change; none for a new one. */
  number?: WhatsAppNumber
  /**
   * Called after the server has recorded the number and before onClose.
   */
  onSaved: () => void
  onClose: () => void
}
/**
 * The fields that hold text and can be tied to an input by control; es_predeterminado is a switch
 * and calls change directly.
 */
type TextField = Exclude<keyof NumberFields, 'es_predeterminado'>

/**
 * The fields are filled from number only when the form mounts. A different number passed to a
 * mounted form would change the address of the request but not the fields, so each number needs a
 * form of its own.
 */
export function NumberForm({ number, onSaved, onClose }: NumberFormProps) {
  const [fields, setFields] = useState(() => startOf(number))
  const [errors, setErrors] = useState<Record<string, string>>({})
  const [isChanged, setIsChanged] = useState(false)
  const { busy, run } = useBusy<void>()
  // Reports unsaved input from the first edit on. Setting a value back by hand doesn't undo that.
  useUnsavedInput(isChanged)
  const isNew = number === undefined

  // Takes away all complaints, not just the one of the edited field, since they belong to the
  // input as it was last sent.
  const change = (changes: Partial<NumberFields>) => {
    setFields(now => ({ ...now, ...changes }))
    setErrors({})
    setIsChanged(true)
  }
  // Makes the value and onChange for one input: control('alias') reads fields.alias and writes
  // back { alias: text }. Spreading it ties the input to the field of that name.
  const control = (name: TextField) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  const submit = () => {
    void run(async () => {
      // An existing number is updated under its id; a new one is posted to the collection. The as
      // const keeps the pair a tuple with a literal method instead of an array of strings.
      const [method, url] = number
        ? (['PUT', route('whatsapp.chat-oficial.numeros.update', number.id)] as const)
        : (['POST', route('whatsapp.chat-oficial.numeros.store')] as const)
      // isNew goes along because an empty secret means different things: missing for a new number,
      // unchanged for a stored one.
      const outcome = await writeJson<{ message?: string }>(method, url, numberBody(fields, isNew))
      if (outcome.kind === 'recorded') {
        toast.success(outcome.data.message ?? 'Número guardado')
        onSaved()
        return onClose()
      }
      // Only a refusal names fields. After any other failure the map is empty and the dialog stays
      // open with what was typed.
      const complaints = outcome.kind === 'refused' ? outcome.errors : {}
      // Keeps the first complaint for each field name, as a field has room for one. The names come
      // from the complaints themselves, which is why each has one to find.
      setErrors(
        Object.fromEntries(Object.keys(complaints).map(name => [name, firstComplaint(complaints, name)!])),
      )
    })
  }

  return (
    <FormDialog
      open
      onClose={onClose}
      title={isNew ? 'Agregar número' : 'Editar número'}
      description={isNew ? 'Los datos están en la plataforma de WhatsApp Business.' : number.numero_telefono}
      submitText="Guardar"
      busy={busy}
      onSubmit={submit}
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
      <SecretField
        label="Token de acceso"
        error={errors.access_token}
        isStored={!isNew}
        required={isNew}
        {...control('access_token')}
      />
      <SecretField
        label="Token de verificación del webhook"
        error={errors.webhook_verify_token}
        isStored={!isNew}
        required={isNew}
        {...control('webhook_verify_token')}
      />
      <SecretField
        label="Clave secreta de la aplicación"
        error={errors.app_secret}
        isStored={!isNew}
        {...control('app_secret')}
      />
      <SwitchField
        label="Número predeterminado"
        description="Los mensajes nuevos salen desde aquí si nadie elige otro."
        checked={fields.es_predeterminado ?? false}
        onCheckedChange={es_predeterminado => change({ es_predeterminado })}
      />
    </FormDialog>
  )
}

type SecretFieldProps = {
  /**
   * Also part of the spoken name of the button that shows or hides the text.
   */
  label: string
  error?: string
  /** The server has one already and never shows it: an empty field keeps it. */
  isStored: boolean
  required?: boolean
  value: string
  onChange: (event: { target: { value: string } }) => void
}

/**
 * A text field that hides what is typed until asked to show it. What remains in control, value and
 * onChange, goes to the input unchanged, so the text stays in the form's fields and only its
 * visibility is kept here.
 */
function SecretField({ label, error, isStored, required, ...control }: SecretFieldProps) {
  // Each secret has its own state, so showing one leaves the others hidden.
  const [isShown, setIsShown] = useState(false)
  const Icon = isShown ? EyeOff : Eye
  return (
    <Field
      label={label}
      error={error}
      required={required}
      hint={isStored ? 'Déjalo vacío para conservar el actual' : undefined}
    >
      <span className="relative">
        <Input
          type={isShown ? 'text' : 'password'}
          autoComplete="new-password"
          required={required}
          className="pr-11"
          {...control}
        />
        <Button
          variant="ghost"
          size="icon"
          className="absolute! top-0 right-0"
          aria-label={isShown ? `Ocultar ${label}` : `Mostrar ${label}`}
          aria-pressed={isShown}
          onClick={() => setIsShown(!isShown)}
        >
          <Icon />
        </Button>
      </span>
    </Field>
  )
}
