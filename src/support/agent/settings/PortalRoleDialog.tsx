/*
 * Edits a portal role or creates a new one, depending on whether a role is handed in. The fields
 * start from that role or from blanks, the section checkboxes add and remove keys in one list, and
 * saving picks the matching route. The dialog asks its owner to close it only after a write that
 * counts as done.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PortalSectionIcon } from '@/support/agent/settings/PortalSectionIcon'
import type { PortalSection } from '@/support/agent/settings/RolesPortal.screen'
import type { SupportPortalRole } from '@/support/model/portal'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * Leaving out role is what makes this a dialog for a new one.
 */
type PortalRoleDialogProps = { role?: SupportPortalRole; sections: PortalSection[]; onClose: () => void }

export function PortalRoleDialog({ role, sections, onClose }: PortalRoleDialogProps) {
  // The role's own list of sections may be the starting value here, so changes must build new
  // arrays and never alter it in place.
  const form = useWriteForm(
    () => ({
      nombre: role?.nombre ?? '',
      descripcion: role?.descripcion ?? '',
      es_default: role?.es_default ?? false,
      items_permitidos: role?.items_permitidos ?? [],
    }),
    { of: role?.id, isEdit: role !== undefined },
  )
  const { fields, errors, change } = form
  const save = async () => {
    // An existing role is updated under its id; without a role there is no id yet, so the write
    // goes to the store route.
    const outcome = role
      ? await form.send('PUT', route('soporte.admin.roles-portal.update', role.id))
      : await form.send('POST', route('soporte.admin.roles-portal.store'))
    // After any other outcome the dialog stays open, so the user can correct the fields and try
    // again.
    if (isDone(outcome)) onClose()
  }
  // Works from the fields as they are when the change is made, not as they were at the last
  // render, so quick ticks in a row build on each other. With ['a'], turning on 'b' gives ['a',
  // 'b'], and turning off 'a' then leaves ['b'].
  const turn = (key: string, on: boolean) =>
    change(now => ({
      items_permitidos: on
        ? [...now.items_permitidos, key]
        : now.items_permitidos.filter(other => other !== key),
    }))
  // The default switch is locked for a role that was already the default when handed in; for other
  // roles it can be turned on and off again before saving.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={role ? `Editar ${role.nombre}` : 'Nuevo Rol'}
      submitText="Guardar"
      busy={form.busy}
      onSubmit={save}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <SwitchField
        label="Rol por defecto"
        description="Lo reciben los clientes que no tienen un rol propio."
        checked={fields.es_default}
        disabled={role?.es_default}
        onCheckedChange={es_default => change({ es_default })}
      />
      <fieldset>
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Secciones del portal</legend>
        <div className="grid gap-x-4 phone:grid-cols-2">
          {sections.map(({ key, label, icon }) => (
            <label key={key} className="flex min-h-8 items-center gap-2 max-phone:min-h-11">
              <input
                type="checkbox"
                className="checkbox"
                checked={fields.items_permitidos.includes(key)}
                onChange={event => turn(key, event.target.checked)}
              />
              <span className="text-muted-foreground">
                <PortalSectionIcon name={icon} />
              </span>
              {label}
            </label>
          ))}
        </div>
      </fieldset>
    </FormDialog>
  )
}
