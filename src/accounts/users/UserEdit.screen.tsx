import { useForm } from '@inertiajs/react'
import { UserRound } from 'lucide-react'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import { fullName, type UserState } from '@/accounts/model/users'
import { PasswordResetCard } from '@/accounts/users/PasswordResetCard'
import { type EditedUser, fieldsOf, type UserChoices, UserFields } from '@/accounts/users/UserFields'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Card } from '@/ui/Card'
import { SwitchField } from '@/ui/Switch'

export default function UserEdit({ user, ...choices }: UserChoices & { user: EditedUser }) {
  const { isOnline } = useOnlineStatus()
  const form = useForm(fieldsOf(user))
  const { data, errors } = form
  const setState = (estado_usuario: UserState) => form.setData('estado_usuario', estado_usuario)
  return (
    <AsideFormPage
      title="Editar Usuario"
      subtitle={fullName(user)}
      icon={<UserRound />}
      listHref={route('users.index')}
      isOnline={isOnline}
      unsaved={form.isDirty}
      busy={form.processing}
      submitText="Guardar Cambios"
      onSubmit={() => form.put(route('users.update', user.id))}
      aside={
        <>
          <Card title="Acceso">
            <SwitchField
              label="Cuenta activa"
              description="Sin ella la persona no puede entrar. Sus registros quedan como están."
              checked={data.estado_usuario === 'Activo'}
              onCheckedChange={active => setState(active ? 'Activo' : 'Inactivo')}
              error={errors.estado_usuario}
            />
          </Card>
          <PasswordResetCard user={user} disabled={!isOnline} />
        </>
      }
    >
      <UserFields
        {...choices}
        fields={data}
        errors={errors}
        onChange={changes => form.setData(data => ({ ...data, ...changes }))}
      />
    </AsideFormPage>
  )
}
