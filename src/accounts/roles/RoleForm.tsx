/*
 * Edits the name, the second-step requirement and the permissions of a role, whether new or
 * existing. useWriteForm holds the fields, the errors and the draft; the inputs and the
 * permissions editor report their changes to it, and submitting sends them with the method and
 * address that the page passed in. Permissions that the role holds but the modules don't offer
 * stay in the fields and are only announced as a number. Submitting is disabled while offline.
 */
import { Head } from '@inertiajs/react'
import { ShieldCheck } from 'lucide-react'
import { isProtectedRole, type PermissionModule } from '@/accounts/model/roles'
import { RolePermissionsEditor } from '@/accounts/roles/RolePermissionsEditor'
import { counted } from '@/lib/format'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ButtonLink, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * The permissions are names, not ids, and may include some that the offered modules don't contain.
 */
export type EditedRole = { id: number; name: string; require_2fa: boolean; permissions: string[] }

type RoleFormProps = {
  title: string
  submitText: string
  /**
   * Left out for a new role; its presence alone puts the form in edit mode.
   */
  role?: EditedRole
  modules: PermissionModule[]
  method: 'POST' | 'PUT'
  action: string
}

/** The page of a new role, and of one that changes. */
export function RoleForm({ title, submitText, role, modules, method, action }: RoleFormProps) {
  // Judged by the name the role came with, not by what is typed, so the field can't lock itself in
  // the middle of a word. Disabling the input only stops typing: the name stays in the fields.
  const keepsName = role !== undefined && isProtectedRole(role.name)
  const { isOnline } = useOnlineStatus()
  const form = useWriteForm(
    {
      name: role?.name ?? '',
      require_2fa: role?.require_2fa ?? false,
      permissions: role?.permissions ?? [],
    },
    { isEdit: role !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  const list = route('roles.index')
  // Flattens module, category and permission into one set of names, the ones that this user can
  // tick.
  const offered = new Set(
    modules.flatMap(({ categorias }) =>
      categorias.flatMap(({ permisos }) => permisos.map(({ name }) => name)),
    ),
  )
  // A role with a, b and c, where the modules offer a and b, gives 1. No checkbox exists for c, so
  // without the notice the user wouldn't know that it is there. Counted from the fields, so it
  // also fits a restored draft.
  const foreign = fields.permissions.filter(name => !offered.has(name)).length
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={role?.name}
          icon={<ShieldCheck />}
          badge={<ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <form
        noValidate
        className="flex flex-col gap-4"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page.
          event.preventDefault()
          void send(method, action)
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        <Card className="grid items-start gap-4 phone:grid-cols-2">
          <Field
            label="Nombre del rol"
            required
            error={errors.name}
            hint={keepsName && 'El sistema conoce este rol por su nombre.'}
          >
            <Input
              value={fields.name}
              disabled={keepsName}
              onChange={event => change({ name: event.target.value })}
              placeholder="Ej: Supervisor de Bodega"
            />
          </Field>
          <SwitchField
            label="Exigir segundo paso"
            description="Quien tenga este rol confirma cada inicio de sesión con un código."
            checked={fields.require_2fa}
            onCheckedChange={require_2fa => change({ require_2fa })}
            error={errors.require_2fa}
          />
        </Card>
        {foreign > 0 && (
          <Alert tone="info">
            {counted(foreign, 'permiso de este rol no es tuyo', 'permisos de este rol no son tuyos')}: se
            conservan, y los cambia quien los tiene.
          </Alert>
        )}
        {errors.permissions && <Alert tone="error">{errors.permissions}</Alert>}
        <RolePermissionsEditor
          modules={modules}
          permissions={fields.permissions}
          onChange={permissions => change({ permissions })}
        />
        <div className="foot-bar phone:justify-end">
          <ButtonLink href={list} variant="outline" className="max-phone:hidden">
            Cancelar
          </ButtonLink>
          <SubmitButton busy={busy} disabled={!isOnline} className="max-phone:w-full">
            {submitText}
          </SubmitButton>
        </div>
      </form>
    </AppLayout>
  )
}
