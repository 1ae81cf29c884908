/*
 * Draws the inputs for the first account of a new company and supplies their empty starting
 * values. The component keeps no state: an input shows its value from `fields` and reports an edit
 * through `onChange`, for the owner of the form to merge. `CompanyCreate` spreads the starting
 * values into its own form, so these fields travel in the same request as the company's.
 */
import { documentTypeOf } from '@/accounts/model/documents'
import { PasswordField } from '@/accounts/password/PasswordField'
import { type Channel, ChannelChoice } from '@/accounts/users/ChannelChoice'
import type { Country } from '@/shell/places/geography'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'

/**
 * These keys lie in one flat object beside the company's, and the `admin_` prefix keeps the two
 * sets apart. The cast matters for the type: a bare 'email' would be inferred as string, which is
 * wider than `Channel`.
 */
export const NO_ADMIN = {
  admin_nombre: '',
  admin_apellido: '',
  admin_numero_documento: '',
  admin_email: '',
  admin_telefono_corporativo: '',
  admin_enviar_credenciales_via: 'email' as Channel,
  admin_password: '',
  admin_password_confirmation: '',
}

/**
 * Taken from the starting values, so a key added there reaches `fields`, `errors` and `onChange`
 * without a second list to maintain.
 */
type AdminFormFields = typeof NO_ADMIN

type AdminFieldsProps = {
  countries: Country[]
  /** The company's country says which document its people carry. */
  country: string
  fields: AdminFormFields
  errors: Partial<Record<keyof AdminFormFields, string>>
  /**
   * Receives just the key that was edited, such as `{ admin_nombre: 'Ana' }`. The receiver has to
   * merge it, since replacing the fields with it would lose the others.
   */
  onChange: (changes: Partial<AdminFormFields>) => void
}

/** The first account of a new company. */
export function AdminFields({ countries, country, fields, errors, onChange }: AdminFieldsProps) {
  // Worked out on each render, so label and placeholder follow the country picked in the company's
  // half of the form. Inside this component the name hides the browser's global `document`.
  const document = documentTypeOf(countries, country)
  return (
    <Card title="Quién la administra" className="flex flex-col gap-4">
      <Field label="Nombre" required error={errors.admin_nombre}>
        <Input
          value={fields.admin_nombre}
          onChange={event => onChange({ admin_nombre: event.target.value })}
        />
      </Field>
      <Field label="Apellido" required error={errors.admin_apellido}>
        <Input
          value={fields.admin_apellido}
          onChange={event => onChange({ admin_apellido: event.target.value })}
        />
      </Field>
      <Field label={document.label} error={errors.admin_numero_documento}>
        <Input
          value={fields.admin_numero_documento}
          placeholder={document.placeholder}
          onChange={event => onChange({ admin_numero_documento: event.target.value })}
        />
      </Field>
      <Field label="Correo" required hint="Con este correo inicia sesión" error={errors.admin_email}>
        <Input
          type="email"
          autoComplete="off"
          value={fields.admin_email}
          onChange={event => onChange({ admin_email: event.target.value })}
        />
      </Field>
      <Field label="Teléfono corporativo" error={errors.admin_telefono_corporativo}>
        <Input
          type="tel"
          value={fields.admin_telefono_corporativo}
          onChange={event => onChange({ admin_telefono_corporativo: event.target.value })}
        />
      </Field>
      <ChannelChoice
        label="Enviar credenciales por"
        value={fields.admin_enviar_credenciales_via}
        onChange={channel => onChange({ admin_enviar_credenciales_via: channel })}
      />
      <PasswordField
        label="Contraseña"
        placeholder="Vacía: se crea una temporal"
        autoComplete="new-password"
        value={fields.admin_password}
        onChange={admin_password => onChange({ admin_password })}
        error={errors.admin_password}
      />
      <PasswordField
        label="Repite la contraseña"
        autoComplete="new-password"
        value={fields.admin_password_confirmation}
        onChange={admin_password_confirmation => onChange({ admin_password_confirmation })}
        error={errors.admin_password_confirmation}
      />
    </Card>
  )
}
