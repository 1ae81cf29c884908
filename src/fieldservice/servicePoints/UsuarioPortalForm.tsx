/*
 * Shows the full page for creating or editing a portal user; the presence of `usuario` decides the
 * title, the method, the address and the parts shown. The field groups and the site picker all
 * write to one form state through `change`, and `submit` sends it. Unlike the dialog on a site's
 * page, this form lets the user choose the site and whether the credentials are mailed.
 */
import { Head } from '@inertiajs/react'
import { UserRound } from 'lucide-react'
import type { FieldPortalRole, FieldPortalUserRecord } from '@/fieldservice/model/sites'
import {
  AccessFields,
  PersonFields,
  portalUserFields,
  RoleField,
} from '@/fieldservice/servicePoints/PortalUserFields'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type UsuarioPortalFormProps = {
  usuario?: FieldPortalUserRecord
  puntosServicio: { id: number; nombre: string; codigo_referencia?: string | null }[]
  roles: FieldPortalRole[]
  /**
   * Handed to `portalUserFields` next to the user, to fill the first values of the form.
   */
  puntoPreseleccionado?: number | null
}

export function UsuarioPortalForm(props: UsuarioPortalFormProps) {
  const { usuario, puntosServicio, roles, puntoPreseleccionado } = props
  const empresa = useTenantId()
  const { isOnline } = useOnlineStatus()
  // `of` ties the form to a record by its id and is undefined for a new user.
  const form = useWriteForm(() => portalUserFields(usuario, puntoPreseleccionado), {
    of: usuario?.id,
    isEdit: usuario !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  // Spread into each field group, so that they show the same values and errors and report changes
  // to the same place.
  const part = { fields, errors, onChange: change }
  const list = route('fieldservice.usuarios-portal.index', empresa)
  const title = usuario ? 'Editar Usuario Portal' : 'Nuevo Usuario Portal'
  // Creating passes `neverWaits`, because the new password has to be seen by somebody when the
  // answer comes. An edit has no such limit, which is why being offline disables the submit button
  // for new users but not for existing ones.
  const submit = () =>
    usuario
      ? send('PUT', route('fieldservice.usuarios-portal.update', { empresa, usuarioPortal: usuario.id }))
      : send('POST', route('fieldservice.usuarios-portal.store', empresa), { neverWaits: true })
  // The picker works with strings: site 7 becomes "7", and the empty string stands for no site. A
  // site with a reference code is labelled like "Centro (C-01)", one without it just "Centro". The
  // checkbox for mailing the credentials appears for new users only, since its hint speaks of the
  // password made on creation.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={usuario ? usuario.email : 'Crea un nuevo usuario para el portal de clientes'}
          icon={<UserRound />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        browserChecks
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={usuario ? 'Guardar Cambios' : 'Crear Usuario'}
            busyText={usuario ? 'Guardando...' : 'Creando...'}
            busy={busy}
            disabled={!usuario && !isOnline}
          />
        }
      >
        {!usuario && !isOnline && (
          <Alert tone="warning">
            Sin conexión no se crean usuarios: nadie vería su contraseña. Lo escrito se queda aquí.
          </Alert>
        )}
        <Card title="Información Personal">
          <PersonFields {...part} />
        </Card>
        <Card title="Asignación" className="grid gap-4 phone:grid-cols-2">
          <Field label="Punto de Servicio" error={errors.punto_servicio_id}>
            <SearchableSelect
              value={fields.punto_servicio_id}
              placeholder="Seleccionar punto"
              onValueChange={punto_servicio_id => change({ punto_servicio_id })}
              options={[
                { value: '', label: 'Sin asignar' },
                ...puntosServicio.map(({ id, nombre, codigo_referencia }) => ({
                  value: String(id),
                  label: codigo_referencia ? `${nombre} (${codigo_referencia})` : nombre,
                })),
              ]}
            />
          </Field>
          <RoleField {...part} roles={roles} />
        </Card>
        <Card title="Configuración" className="flex flex-col gap-3">
          <AccessFields {...part} withMails />
          {!usuario && (
            <div className="border-border border-t pt-3">
              <CheckboxField
                label="Enviar credenciales por email al usuario"
                checked={fields.enviar_credenciales}
                onCheckedChange={enviar_credenciales => change({ enviar_credenciales })}
              />
              <p className="mt-1 text-muted-foreground text-xs">
                Si no se envían, la contraseña temporal se mostrará en pantalla después de crear el usuario.
              </p>
            </div>
          )}
        </Card>
      </FormCard>
    </AppLayout>
  )
}
