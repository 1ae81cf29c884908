/*
 * Shows the form for a new user and posts it to the server. The person's fields come from the
 * shared UserFields; added here is the choice of how to send the first password. That choice is a
 * single field, where null means that nothing is sent.
 */
import { UserPlus } from 'lucide-react'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import { type Channel, ChannelChoice } from '@/accounts/users/ChannelChoice'
import { fieldsOf, type UserChoices, UserFields } from '@/accounts/users/UserFields'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Card } from '@/ui/Card'
import { SwitchField } from '@/ui/Switch'

export default function UserCreate(choices: UserChoices) {
  const { isOnline } = useOnlineStatus()
  // Undefined when no countries were passed or none has this code; the form then starts without a
  // country.
  const chile = choices.paises?.find(({ abreviatura }) => abreviatura === 'CL')
  // The country must follow the spread, which would otherwise set it back to null. The cast on
  // enviar_via widens its type, so that it can also hold "whatsapp" and null.
  const form = useWriteForm({
    ...fieldsOf(),
    id_pais: chile?.id ?? null,
    enviar_via: 'email' as Channel | null,
  })
  const { fields, errors } = form
  // Switching the sending off stores null, which also disables the channel choice. Switching it on
  // again starts from "email", whatever was chosen before.
  return (
    <AsideFormPage
      title="Nuevo Usuario"
      subtitle="Una persona más con acceso al sistema"
      icon={<UserPlus />}
      listHref={route('users.index')}
      isOnline={isOnline}
      unsaved={form.changed}
      busy={form.busy}
      submitText="Crear Usuario"
      onSubmit={() => form.send('POST', route('users.store'))}
      aside={
        <Card title="Datos de acceso" className="flex flex-col gap-4">
          <SwitchField
            label="Enviar al crear"
            description="Una contraseña temporal, que deberá cambiar la primera vez que entre."
            checked={fields.enviar_via !== null}
            onCheckedChange={send => form.change({ enviar_via: send ? 'email' : null })}
          />
          <ChannelChoice
            label="Enviar por"
            value={fields.enviar_via}
            onChange={channel => form.change({ enviar_via: channel })}
            disabled={fields.enviar_via === null}
          />
        </Card>
      }
    >
      <UserFields {...choices} fields={fields} errors={errors} onChange={form.change} />
    </AsideFormPage>
  )
}
