/*
 * Holds the two dialogs that create and edit a portal user, and the fields they share. Each dialog
 * owns a useWriteForm and spreads it into UserFields, which reads fields and errors from it and
 * reports changes back. Submitting sends the form to the server, and the dialog closes only once
 * isDone accepts the outcome. The e-mail belongs to creation alone, and the shared fields notice
 * this from the data rather than from a mode flag.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect } from '@/ui/Field'

export type SupportPortalUser = {
  id: number
  nombre: string
  email: string
  telefono?: string | null
  cargo?: string | null
  activo: boolean
  soporte_rol_portal_id?: number | null
  rol_portal?: { id: number; nombre: string } | null
}
type Role = { id: number; nombre: string }

/**
 * Empty strings instead of null, because these values feed controlled inputs. The role id is a
 * string here as well, as that is what a select yields.
 */
const EMPTY = { nombre: '', telefono: '', cargo: '', soporte_rol_portal_id: '' }
/**
 * An absent email means that the form does not deal with it; an empty one means that it still has
 * to be filled in.
 */
type Fields = typeof EMPTY & { email?: string }

type UserFieldsProps = {
  fields: Fields
  errors: Partial<Record<keyof Fields, string>>
  /**
   * Takes just the fields that changed, for example { cargo: 'Gerente' }, not the whole set.
   */
  change: (changes: Partial<Fields>) => void
  roles: Role[]
}

function UserFields({ fields, errors, change, roles }: UserFieldsProps) {
  // One name serves as the key for the value, the error and the change, so an input cannot show
  // another field's error.
  const field = (name: keyof Fields, label: string, type?: 'email') => (
    <Field label={label} error={errors[name]}>
      <Input
        type={type}
        value={fields[name] ?? ''}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  // The test is against undefined on purpose: the create form starts with '' and must still show
  // the input, which a plain truth test would hide. Role ids become strings so that they match the
  // value held in the form.
  return (
    <div className="flex flex-col gap-4">
      {field('nombre', 'Nombre *')}
      {fields.email !== undefined && field('email', 'Email *', 'email')}
      <div className="grid grid-cols-2 gap-4">
        {field('telefono', 'Teléfono')}
        {field('cargo', 'Cargo')}
      </div>
      <Field label="Rol" error={errors.soporte_rol_portal_id}>
        <NativeSelect
          placeholder="Seleccionar rol..."
          value={fields.soporte_rol_portal_id}
          options={roles.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
          onChange={event => change({ soporte_rol_portal_id: event.target.value })}
        />
      </Field>
    </div>
  )
}

/** Keeps what was typed for the next opening, until the user exists. */
export function PortalUserCreateDialog(props: { open: boolean; roles: Role[]; onClose: () => void }) {
  const { open, roles, onClose } = props
  // Required makes the e-mail part of this form, and its starting '' is what brings the input up
  // in UserFields.
  const form = useWriteForm<Required<Fields>>({ ...EMPTY, email: '' }, { isShown: open })
  const submit = async () => {
    const outcome = await form.send('POST', route('soporte.cliente.admin.usuarios.store'), {
      queuedAs: { title: `Crear a ${form.fields.nombre}` },
    })
    // Anything short of done leaves the dialog open with the typed values in place, so the user
    // can correct them and send again.
    if (!isDone(outcome)) return
    // This dialog stays mounted while closed, so without the reset the next opening would still
    // show the user just created.
    form.reset()
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Crear Nuevo Usuario"
      submitText="Crear Usuario"
      busyText="Creando..."
      busy={form.busy}
      onSubmit={() => void submit()}
    >
      <UserFields {...form} roles={roles} />
    </FormDialog>
  )
}

/**
 * Has no open prop: it is shown for as long as the parent mounts it, and onClose has to unmount
 * it.
 */
export function PortalUserEditDialog(props: { user: SupportPortalUser; roles: Role[]; onClose: () => void }) {
  const { user, roles, onClose } = props
  // Missing values become '' for the inputs, and a role id such as 7 becomes '7'. The e-mail is
  // left out, so it is neither shown nor among the fields of this form.
  const form = useWriteForm<Fields>(
    {
      nombre: user.nombre,
      telefono: user.telefono ?? '',
      cargo: user.cargo ?? '',
      soporte_rol_portal_id: user.soporte_rol_portal_id ? String(user.soporte_rol_portal_id) : '',
    },
    { of: user.id, isEdit: true },
  )
  const submit = async () => {
    // The title uses the name from before the edit, the one the list still shows, and not the one
    // being typed.
    const outcome = await form.send('PUT', route('soporte.cliente.admin.usuarios.update', user.id), {
      queuedAs: { title: `Datos de ${user.nombre}` },
    })
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Editar Usuario"
      submitText="Guardar Cambios"
      busyText="Guardando..."
      busy={form.busy}
      onSubmit={() => void submit()}
    >
      <UserFields {...form} roles={roles} />
    </FormDialog>
  )
}
