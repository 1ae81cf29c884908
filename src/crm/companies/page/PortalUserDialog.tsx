/*
 * Creates a portal user for a company or edits an existing one, in a dialog. The form starts from
 * the edited user or from blanks, and choosing one of the company's contacts fills in the personal
 * fields around what was typed. Submitting needs a connection and goes to the store or the update
 * route. When the answer carries a generated password, a locked dialog showing it replaces the
 * form; otherwise a recorded save closes the dialog.
 */
import { useState } from 'react'
import type { PortalRoleChoice } from '@/crm/companies/CrmCompanyShow.screen'
import { copyAndSay } from '@/crm/companies/copyAndSay'
import { flashOf } from '@/crm/companies/flashOf'
import type { CompanyPortalUser } from '@/crm/model/companyPage'
import type { CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import { routeIfKnown } from '@/lib/routes'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { LockedDialog } from '@/ui/LockedDialog'
import { SecretInput } from '@/ui/SecretInput'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

/**
 * The two ids are strings because select options hold strings, and an empty one means that nothing
 * is chosen.
 */
type CompanyPortalUserForm = {
  nombre: string
  apellido: string
  email: string
  telefono: string
  cargo: string
  password: string
  id_contacto_crm: string
  soporte_rol_portal_id: string
  /** Only of those who have an account already. */
  activo: boolean
}

/**
 * Null and missing values become empty strings, so the inputs stay controlled. The password starts
 * empty for existing users too, and a new user starts as active.
 */
const formOf = (user?: CompanyPortalUser): CompanyPortalUserForm => ({
  nombre: user?.nombre ?? '',
  apellido: user?.apellido ?? '',
  email: user?.email ?? '',
  telefono: user?.telefono ?? '',
  cargo: user?.cargo ?? '',
  password: '',
  id_contacto_crm: String(user?.id_contacto_crm ?? ''),
  soporte_rol_portal_id: String(user?.soporte_rol_portal_id ?? ''),
  activo: user?.activo ?? true,
})

type PortalUserDialogProps = {
  companyId: number
  /** Without one the dialog makes a new user. */
  edited?: CompanyPortalUser
  roles: PortalRoleChoice[]
  contacts: CrmContact[]
  onClose: () => void
}

export function PortalUserDialog({ companyId, edited, roles, contacts, onClose }: PortalUserDialogProps) {
  const form = useWriteForm(() => formOf(edited), { of: edited?.id, isEdit: edited !== undefined })
  const [isAutomatic, setAutomatic] = useState(true)
  // Set only after a save that returned a generated password. The password is kept in this state
  // alone, so it is gone once the dialog unmounts.
  const [made, setMade] = useState<{ email: string; password: string }>()
  const { fields, errors, change } = form

  // Any outcome other than a recorded one leaves the dialog open with its fields, so the person
  // can correct them or try again.
  const submit = async () => {
    // A password that arrived later would be seen by nobody.
    if (!navigator.onLine)
      return appToast.error('Sin conexión', 'Los usuarios se guardan con conexión. Lo escrito queda aquí.')
    // The password and activo are taken out because each belongs to one case only. An edit sends
    // activo and no password; a new user with an automatic password sends neither; a new user with
    // a typed one sends the password without activo. Text typed before switching back to automatic
    // is therefore not sent.
    const { password, activo, ...person } = fields
    const data = edited ? { ...person, activo } : isAutomatic ? person : { ...person, password }
    // The name is put together from parts, so searching the code for the full route name will not
    // find this use. Only the update route gets the user's id.
    const name = `soporte.api.empresa.usuarios.${edited ? 'update' : 'store'}`
    const url = route(name, { empresaId: companyId, ...(edited && { id: edited.id }) })
    const outcome = await form.send(edited ? 'PUT' : 'POST', url, {
      data,
      preserveScroll: true,
      neverWaits: true,
    })
    if (outcome.kind !== 'recorded') return
    // The value is checked to be a string before it is shown. With a typed password or an edit
    // that brings none back, the dialog simply closes.
    const { password_generada } = flashOf(outcome)
    if (typeof password_generada === 'string') setMade({ email: fields.email, password: password_generada })
    else onClose()
  }

  /** What the contact's record says already needn't be typed. What came from another contact goes with it. */
  const chooseContact = (id_contacto_crm: string) => {
    // Contact ids are compared as strings, as the select delivers them. An empty string matches no
    // contact.
    const contactOf = (wanted: string) => contacts.find(({ id }) => String(id) === wanted)
    // Read before the change below, while the fields still name the contact chosen earlier.
    const before = contactOf(fields.id_contacto_crm)
    const contact = contactOf(id_contacto_crm)
    // Going back to no contact only clears the link; what the earlier contact filled in stays.
    if (!contact) return change({ id_contacto_crm })
    // A value counts as typed when it isn't empty and differs from the earlier contact's. If that
    // contact's cargo was "Ventas" and the field still says so, the new contact's cargo replaces
    // it, or an empty string if there is none; had it been changed to "Gerente", it would stay.
    // Without an earlier contact, any value that isn't empty stays.
    const filled = (name: 'nombre' | 'apellido' | 'email' | 'telefono' | 'cargo') => {
      const isTyped = fields[name] !== '' && fields[name] !== before?.[name]
      return isTyped ? fields[name] : (contact[name] ?? '')
    }
    change({
      id_contacto_crm,
      nombre: filled('nombre'),
      apellido: filled('apellido'),
      email: filled('email'),
      telefono: filled('telefono'),
      cargo: filled('cargo'),
    })
  }

  const portal = routeIfKnown('soporte.cliente.login')
  // This return has to come after all the hooks above, which React needs to run in the same order
  // on every render.
  if (made)
    return (
      <LockedDialog open title="Usuario creado" footer={<Button onClick={onClose}>Cerrar</Button>}>
        <p className="mb-4 text-muted-foreground">
          Entrega esta contraseña a {made.email}. No se volverá a mostrar.
          {portal && <span className="mt-2 block break-all">Entra con ella en {portal}</span>}
        </p>
        <div className="flex items-center justify-between gap-3 rounded-md bg-muted p-4">
          <span className="select-all break-all font-mono text-lg">{made.password}</span>
          <Button variant="outline" onClick={() => copyAndSay(made.password, 'Contraseña copiada')}>
            Copiar
          </Button>
        </div>
      </LockedDialog>
    )
  // A plain function that returns elements, not a component: a component defined in here would be
  // a new type on each render, and React would remount the input and lose the focus while typing.
  // activo is excluded because it is a boolean and has a switch of its own.
  const text = (
    name: Exclude<keyof CompanyPortalUserForm, 'activo'>,
    label: string,
    type?: 'email' | 'tel',
    isRequired = false,
  ) => (
    <Field label={label} required={isRequired} error={errors[name]}>
      <Input
        type={type}
        required={isRequired}
        value={fields[name]}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={edited ? 'Editar usuario del portal' : 'Nuevo usuario del portal'}
      submitText={edited ? 'Guardar Cambios' : 'Crear Usuario'}
      busy={form.busy}
      onSubmit={submit}
    >
      {contacts.length > 0 && (
        <Field label="Contacto de la empresa" error={errors.id_contacto_crm}>
          <NativeSelect
            placeholder="Ninguno"
            options={contacts.map(contact => ({ value: String(contact.id), label: fullName(contact) }))}
            value={fields.id_contacto_crm}
            onChange={event => chooseContact(event.target.value)}
          />
        </Field>
      )}
      <div className="grid gap-4 phone:grid-cols-2">
        {text('nombre', 'Nombre', undefined, true)}
        {text('apellido', 'Apellido')}
      </div>
      {text('email', 'Correo', 'email', true)}
      <div className="grid gap-4 phone:grid-cols-2">
        {text('telefono', 'Teléfono', 'tel')}
        {text('cargo', 'Cargo')}
      </div>
      <Field label="Rol" error={errors.soporte_rol_portal_id}>
        <NativeSelect
          placeholder="El usual"
          options={roles.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
          value={fields.soporte_rol_portal_id}
          onChange={event => change({ soporte_rol_portal_id: event.target.value })}
        />
      </Field>
      {edited && (
        <SwitchField
          label="Puede entrar al portal"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      )}
      {!edited && (
        <SwitchField
          label="Crear la contraseña automáticamente"
          checked={isAutomatic}
          onCheckedChange={setAutomatic}
        />
      )}
      {!edited && !isAutomatic && (
        <Field label="Contraseña" required hint="Al menos 8 caracteres." error={errors.password}>
          <SecretInput
            required
            minLength={8}
            value={fields.password}
            onValueChange={password => change({ password })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
