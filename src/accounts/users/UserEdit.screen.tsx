/*
 * Shows the form for an existing user, with the access switch and the password reset beside it.
 * The switch is part of the form and is saved with it, while the password reset works by itself as
 * soon as it is confirmed. A warning appears when the pending changes could leave the person's
 * work unattended.
 */
import { UserRound } from 'lucide-react'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import type { UserState } from '@/accounts/model/users'
import { PasswordResetCard } from '@/accounts/users/PasswordResetCard'
import { type EditedUser, fieldsOf, type UserChoices, UserFields } from '@/accounts/users/UserFields'
import { fullName } from '@/lib/people'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { SwitchField } from '@/ui/Switch'

type UserEditProps = UserChoices & {
  user: EditedUser
  /** What waits for this person: "2 visitas en curso". */
  trabajo?: string[]
}

/**
 * What remains after user and trabajo are the lists to choose from, passed on to UserFields as
 * they are.
 */
export default function UserEdit({ user, trabajo = [], ...choices }: UserEditProps) {
  const { isOnline } = useOnlineStatus()
  // A city belongs to a region and a region to a country, so the three ids are handed over as one
  // group.
  const form = useWriteForm(fieldsOf(user), {
    together: [['id_pais', 'id_region', 'id_ciudad']],
    isEdit: true,
  })
  const { fields, errors } = form
  // Changes the form field alone; the server learns of it when the form is sent.
  const setState = (estado_usuario: UserState) => form.change({ estado_usuario })
  // Built anew from the user prop, so it shows the stored roles even after the form's own were
  // edited.
  const stored = fieldsOf(user)
  // True when the account isn't active or a stored role was taken away. Stored roles A and B with
  // only B still chosen give true; adding a role C to both gives false. The warning also needs at
  // least one entry in trabajo.
  const isLeaving =
    fields.estado_usuario !== 'Activo' || stored.roles.some(role => !fields.roles.includes(role))
  return (
    <AsideFormPage
      title="Editar Usuario"
      subtitle={fullName(user)}
      icon={<UserRound />}
      listHref={route('users.index')}
      isOnline={isOnline}
      unsaved={form.changed}
      draft={form.draft}
      busy={form.busy}
      submitText="Guardar Cambios"
      onSubmit={() => form.send('PUT', route('users.update', user.id))}
      aside={
        <>
          <Card title="Acceso">
            <SwitchField
              label="Cuenta activa"
              description="Sin ella la persona no puede entrar. Sus registros quedan como están."
              checked={fields.estado_usuario === 'Activo'}
              onCheckedChange={active => setState(active ? 'Activo' : 'Inactivo')}
              error={errors.estado_usuario}
            />
            {isLeaving && trabajo.length > 0 && (
              <Alert tone="warning" className="mt-3">
                {user.nombre} tiene a su nombre {trabajo.join(', ')}. Si deja de atenderlos, reasígnalos.
              </Alert>
            )}
          </Card>
          <PasswordResetCard user={user} disabled={!isOnline} />
        </>
      }
    >
      <UserFields {...choices} fields={fields} errors={errors} onChange={form.change} />
    </AsideFormPage>
  )
}
