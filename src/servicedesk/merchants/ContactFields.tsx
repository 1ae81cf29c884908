/*
 * Supplies the starting values of a contact form and the inputs that edit most of them, for
 * several forms to share. The inputs keep no state: each shows a value from fields and reports an
 * edit through onChange as an object with just the changed key, which the owner of the form must
 * merge. Both groups of inputs take the same props, so one object can be spread into either.
 */
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { Field, Input } from '@/ui/Field'

/**
 * Null or missing values become '', which keeps the inputs controlled from the first render.
 * Without a contact the result is a blank form.
 */
export const contactFieldsOf = (contact?: MerchantContactRecord) => ({
  codigo_comercio: contact?.codigo_comercio ?? '',
  contacto: contact?.contacto ?? '',
  cargo: contact?.cargo ?? '',
  telefono: contact?.telefono ?? '',
  whatsapp: contact?.whatsapp ?? '',
  email: contact?.email ?? '',
  validacion: contact?.validacion ?? '',
})

/**
 * Leaves out codigo_comercio and validacion, which these inputs don't edit; a form that holds more
 * fields still fits.
 */
type Fields = Pick<
  ReturnType<typeof contactFieldsOf>,
  'contacto' | 'cargo' | 'telefono' | 'whatsapp' | 'email'
>
type ContactFieldsProps = {
  fields: Fields
  errors: Partial<Record<keyof Fields, string>>
  onChange: (changes: Partial<Fields>) => void
  /** The browser itself asks for a name and a phone before anything is sent. */
  browserChecks?: boolean
}

/** Who it is. */
export function ContactFields({ fields, errors, onChange, browserChecks = false }: ContactFieldsProps) {
  return (
    <>
      <Field label="Nombre" required error={errors.contacto}>
        <Input
          required={browserChecks}
          placeholder="Nombre completo"
          value={fields.contacto}
          onChange={event => onChange({ contacto: event.target.value })}
        />
      </Field>
      <Field label="Cargo" error={errors.cargo}>
        <Input
          placeholder="Ej: Gerente, Encargado..."
          value={fields.cargo}
          onChange={event => onChange({ cargo: event.target.value })}
        />
      </Field>
    </>
  )
}

const PHONE = '+56912345678'

/** How to reach the person. */
export function PhoneFields({ fields, errors, onChange, browserChecks = false }: ContactFieldsProps) {
  // The phone is marked as required only with browserChecks, whereas the name in ContactFields
  // carries the mark in either case.
  return (
    <>
      <Field
        label="Teléfono"
        required={browserChecks}
        hint="Debe ser único por comercio"
        error={errors.telefono}
      >
        <Input
          type="tel"
          required={browserChecks}
          placeholder={PHONE}
          value={fields.telefono}
          onChange={event => onChange({ telefono: event.target.value })}
        />
      </Field>
      <Field label="WhatsApp" error={errors.whatsapp}>
        <Input
          type="tel"
          placeholder={PHONE}
          value={fields.whatsapp}
          onChange={event => onChange({ whatsapp: event.target.value })}
        />
      </Field>
      <Field label="Email" error={errors.email}>
        <Input
          type="email"
          placeholder="contacto@comercio.cl"
          value={fields.email}
          onChange={event => onChange({ email: event.target.value })}
        />
      </Field>
    </>
  )
}
