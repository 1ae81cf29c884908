/*
 * Creates or edits a portal user in a dialog, depending on whether `user` is given. The field
 * groups share one form state, and the dialog closes once the write counts as done.
 */
import type { FieldPortalRole, FieldPortalUserRecord } from '@/fieldservice/model/sites'
import {
  AccessFields,
  PersonFields,
  portalUserFields,
  RoleField,
} from '@/fieldservice/servicePoints/PortalUserFields'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'

type SiteUserDialogProps = {
  user?: FieldPortalUserRecord
  roles: readonly FieldPortalRole[]
  /**
   * Has to fit `user`: the caller picks the update or the store address, while the dialog picks
   * PUT or POST by itself.
   */
  address: string
  onClose: () => void
}

/** Somebody of the site whose page is open. A new one gets a password that is shown once: that doesn't wait. */
export function SiteUserDialog({ user, roles, address, onClose }: SiteUserDialogProps) {
  const form = useWriteForm(() => portalUserFields(user), {
    of: user?.id ?? 'nuevo',
    isEdit: user !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  const part = { fields, errors, onChange: change }
  const submit = async () => {
    const outcome = await (user ? send('PUT', address) : send('POST', address, { neverWaits: true }))
    // Any other outcome leaves the dialog open, with what was typed and the field errors still in
    // view.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={user ? 'Editar Usuario' : 'Nuevo Usuario del Portal'}
      submitText={user ? 'Guardar Cambios' : 'Crear Usuario'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <PersonFields {...part} />
      <RoleField {...part} roles={roles} />
      <AccessFields {...part} />
    </FormDialog>
  )
}
