/*
 * Lists the portal's roles with the sections each may see, and lets one role at a time be edited
 * in place. The page keeps only the id of the role being edited; the editor mounted for that role
 * holds the unsaved choice in its own form. Saving sends the chosen section keys and closes the
 * editor once the write is done. The list itself is drawn from the server's props.
 */
import { Head } from '@inertiajs/react'
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PortalShieldIcon } from '@/shell/portal/icons'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { TintedStatusBadge } from '@/shell/portal/TintedStatusBadge'
import type { SupportPortalRole } from '@/support/model/portal'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { SwitchField } from '@/ui/Switch'

/**
 * Keyed by section, and the order of the keys is the order of the switches and of the saved list.
 */
type Sections = Record<string, { label: string; descripcion?: string | null }>
/**
 * The list of sections may be missing or null here, which the page treats as no access.
 */
type PortalRole = Omit<SupportPortalRole, 'items_permitidos'> & { items_permitidos?: string[] | null }
type RolesProps = { roles: PortalRole[]; portalItems: Sections }

export default function Roles({ roles, portalItems }: RolesProps) {
  // One id for the whole page, so opening a second role closes the first editor. The editor's
  // onClose clears it only if it still names that role: when a save of role 3 finishes after role
  // 5 was opened, role 5 stays open.
  const [edited, setEdited] = useState<number | null>(null)
  return (
    <>
      <Head title="Roles - Administración" />
      <header>
        <h1 className="font-semibold text-xl">Roles</h1>
        <p className="text-muted-foreground">Configura qué secciones del portal puede ver cada rol.</p>
      </header>
      {roles.length === 0 && (
        <section className="card">
          <EmptyState
            icon={PortalShieldIcon}
            title="Sin roles"
            description="No hay roles configurados aún."
          />
        </section>
      )}
      {roles.map(role => {
        const allowed = role.items_permitidos ?? []
        // A key without an entry in portalItems is shown as the bare key, so access that has no
        // label can still be seen.
        return (
          <section key={role.id} className="card flex flex-col gap-3 p-4" aria-label={role.nombre}>
            <header className="flex flex-wrap items-start gap-3">
              <div className="min-w-0 flex-1 basis-56">
                <h2 className="flex flex-wrap items-center gap-2 font-semibold">
                  {role.nombre}
                  {role.es_sistema && <TintedStatusBadge label="Sistema" />}
                  {role.es_default && <Badge tone="primary">Por defecto</Badge>}
                </h2>
                {role.descripcion && <p className="text-muted-foreground">{role.descripcion}</p>}
                <p className="text-muted-foreground text-xs">
                  {counted(role.usuarios_count ?? 0, 'usuario asignado', 'usuarios asignados')}
                </p>
              </div>
              {edited !== role.id && (
                <Button variant="outline" size="small" onClick={() => setEdited(role.id)}>
                  <Pencil aria-hidden />
                  Editar permisos
                </Button>
              )}
            </header>
            {edited === role.id ? (
              <SectionsEditor
                role={role}
                allowed={allowed}
                sections={portalItems}
                onClose={() => setEdited(now => (now === role.id ? null : now))}
              />
            ) : allowed.length === 0 ? (
              <p className="text-muted-foreground italic">Sin acceso a secciones</p>
            ) : (
              <ul className="flex flex-wrap gap-1.5">
                {allowed.map(key => (
                  <li key={key}>
                    <TintedStatusBadge label={portalItems[key]?.label ?? key} />
                  </li>
                ))}
              </ul>
            )}
          </section>
        )
      })}
    </>
  )
}
Roles.layout = SoporteClienteLayout

type SectionsEditorProps = { role: PortalRole; allowed: string[]; sections: Sections; onClose: () => void }

/**
 * Mounted only while its role is being edited. It offers no switch for 'admin-usuarios' and
 * 'admin-roles', yet a role that already has them keeps them on saving, because they stay among
 * the form's items.
 */
function SectionsEditor({ role, allowed, sections, onClose }: SectionsEditorProps) {
  // The form starts from the role's present sections and is tied to the role's id, as each role
  // has its own editor.
  const form = useWriteForm({ items: allowed }, { of: role.id, isEdit: true })
  const save = async () => {
    // Goes through the known sections rather than the items, which fixes the order and drops
    // duplicates and unknown keys. With sections dashboard, tickets and chat, the items chat, old
    // and dashboard are sent as dashboard and chat.
    const data = ({ items }: { items: string[] }) => ({
      items_permitidos: Object.keys(sections).filter(key => items.includes(key)),
    })
    const outcome = await form.send('PUT', route('soporte.cliente.admin.roles.update', role.id), {
      data,
      queuedAs: { title: `Permisos del rol ${role.nombre}` },
    })
    // A write that isn't done leaves the editor open with the choice as it was made.
    if (isDone(outcome)) onClose()
  }
  // Each switch works from the form's current items: turning on appends the key at the end,
  // turning off removes every copy of it. The order that results doesn't matter, since saving
  // sorts it out.
  return (
    <>
      {form.draft && <DraftNotice {...form.draft} />}
      <div className="grid gap-3 sm:grid-cols-2">
        {Object.entries(sections).map(([key, { label, descripcion }]) =>
          key === 'admin-usuarios' || key === 'admin-roles' ? null : (
            <SwitchField
              key={key}
              label={label}
              description={descripcion}
              checked={form.fields.items.includes(key)}
              onCheckedChange={isOn =>
                form.change(({ items }) => ({
                  items: isOn ? [...items, key] : items.filter(one => one !== key),
                }))
              }
            />
          ),
        )}
      </div>
      <div className="flex justify-end gap-2">
        <Button
          variant="outline"
          disabled={form.busy}
          onClick={() => {
            // Reset comes first, while the editor is still mounted; onClose takes it off the page.
            form.reset()
            onClose()
          }}
        >
          Cancelar
        </Button>
        <Button disabled={form.busy} onClick={save}>
          Guardar
        </Button>
      </div>
    </>
  )
}
