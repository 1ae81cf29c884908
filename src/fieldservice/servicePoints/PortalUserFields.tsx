/*
 * Provides the starting values for a portal user's form and the groups of inputs that edit them.
 * The components are controlled: they read `fields` and report the changed keys through
 * `onChange`, so the form's owner holds the state and arranges the groups. Ids are kept as strings
 * for the select boxes and turned from numbers on the way in.
 */
import type { FieldPortalRole, FieldPortalUserRecord } from '@/fieldservice/model/sites'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * An existing user's own site wins over `punto`, which is only a preset: without a user, 7 gives
 * '7', and with neither the value is ''. A new user starts active, with chat and mails on.
 * `enviar_credenciales` starts false even for an existing user.
 */
export const portalUserFields = (user?: FieldPortalUserRecord, punto?: number | null) => ({
  nombre: user?.nombre ?? '',
  apellido: user?.apellido ?? '',
  cargo: user?.cargo ?? '',
  email: user?.email ?? '',
  telefono: user?.telefono ?? '',
  punto_servicio_id: String(user?.punto_servicio_id ?? punto ?? ''),
  rol_id: String(user?.rol_id ?? ''),
  chat_habilitado: user?.chat_habilitado ?? true,
  notificaciones_email: user?.notificaciones_email ?? true,
  activo: user?.activo ?? true,
  enviar_credenciales: false,
})
/**
 * Derived from the function above, so a field added there is at once known to the components
 * below.
 */
export type PortalUserFieldsOf = ReturnType<typeof portalUserFields>

type Part = {
  fields: PortalUserFieldsOf
  errors: Partial<Record<string, string>>
  onChange: (changes: Partial<PortalUserFieldsOf>) => void
}

/** Who it is; both the page and the dialog of a site ask it. */
export function PersonFields({ fields, errors, onChange }: Part) {
  // One labelled input whose name picks the value, the error and the key of the change. `more` is
  // spread last and so wins over the props before it.
  const text = (
    name: 'nombre' | 'apellido' | 'cargo' | 'email' | 'telefono',
    label: string,
    more: object = {},
  ) => (
    <Field
      label={label}
      error={errors[name]}
      required={name === 'nombre' || name === 'email'}
      className={name === 'cargo' ? 'col-span-full' : undefined}
    >
      <Input value={fields[name]} onChange={event => onChange({ [name]: event.target.value })} {...more} />
    </Field>
  )
  // The star on the label and the input's own `required` are set separately: a field that becomes
  // mandatory needs both.
  return (
    <div className="grid gap-4 phone:grid-cols-2">
      {text('nombre', 'Nombre', { required: true })}
      {text('apellido', 'Apellido')}
      {text('cargo', 'Cargo', { placeholder: 'Ej: Gerente, Supervisor, etc.' })}
      {text('email', 'Email', { type: 'email', required: true })}
      {text('telefono', 'Teléfono', { type: 'tel' })}
    </div>
  )
}

/**
 * The list shows ids as strings to match `rol_id`. A colour is passed on only if the browser can
 * parse it as CSS; otherwise the role appears without one.
 */
export const RoleField = ({
  fields,
  errors,
  onChange,
  roles,
}: Part & { roles: readonly FieldPortalRole[] }) => (
  <Field label="Rol" required error={errors.rol_id}>
    <SearchableSelect
      value={fields.rol_id}
      placeholder="Seleccionar rol"
      options={roles.map(({ id, nombre, color, es_gerente }) => ({
        value: String(id),
        label: nombre,
        ...(es_gerente && { note: '(Gerente)' }),
        ...(color && CSS.supports('color', color) && { color }),
      }))}
      onValueChange={rol_id => onChange({ rol_id })}
    />
  </Field>
)

/**
 * The choice about mails is shown only with `withMails`; without it `notificaciones_email` keeps
 * the value it had in the form.
 */
export const AccessFields = ({ fields, onChange, withMails }: Part & { withMails?: boolean }) => (
  <>
    <CheckboxField
      label="Chat habilitado"
      checked={fields.chat_habilitado}
      onCheckedChange={chat_habilitado => onChange({ chat_habilitado })}
    />
    {withMails && (
      <CheckboxField
        label="Notificaciones por email"
        checked={fields.notificaciones_email}
        onCheckedChange={notificaciones_email => onChange({ notificaciones_email })}
      />
    )}
    <CheckboxField
      label="Usuario activo"
      checked={fields.activo}
      onCheckedChange={activo => onChange({ activo })}
    />
  </>
)
