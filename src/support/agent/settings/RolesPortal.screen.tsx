/*
 * Lists the portal roles as cards, each with its visible sections and its number of users, and
 * lets an agent create, edit or delete them. A single piece of state decides whether the role
 * dialog is shown and for which role. Deleting goes past that dialog: it asks for confirmation and
 * then writes directly. The cards are drawn from the roles prop alone, with no copy kept here.
 */
import { Head } from '@inertiajs/react'
import { EllipsisVertical, Pencil, Plus, ShieldCheck, Trash2, Users } from 'lucide-react'
import { useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { PageHeader } from '@/shell/PageHeader'
import { PortalRoleDialog } from '@/support/agent/settings/PortalRoleDialog'
import { PortalSectionIcon } from '@/support/agent/settings/PortalSectionIcon'
import type { SupportPortalRole } from '@/support/model/portal'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'

/**
 * The key is what a role stores in items_permitidos, and so what ties a section to a role; label
 * and icon are only for display.
 */
export type PortalSection = { key: string; label: string; icon: string }
type RolesPortalProps = { roles: SupportPortalRole[]; secciones: PortalSection[] }

/** What customers see in their portal, by role. Their own administrators may narrow it further. */
export default function RolesPortal({ roles, secciones }: RolesPortalProps) {
  // Used only for the size of the section icons: 14 on a mobile device, 12 elsewhere.
  const { isMobile } = useDeviceDetection()
  // Null means no dialog, 'new' an empty one, and a role the dialog for editing it. The dialog's
  // React key follows this value ('new' or the role's id), so switching to another role mounts a
  // fresh form in place of one that still holds the former role's fields.
  const [edited, setEdited] = useState<SupportPortalRole | 'new' | null>(null)
  // Checks nothing about the role itself. The menu decides, offering deletion only for a role that
  // is neither a system role nor the default and has no users. A missing usuarios_count is treated
  // like 0 there, as in the count below each card. Whoever calls this from another place must
  // repeat those conditions.
  const remove = async (role: SupportPortalRole) => {
    const sure = await ask({
      title: `¿Eliminar el rol ${role.nombre}?`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    // A declined question ends here, before any request is made.
    if (!sure) return
    await write(
      'DELETE',
      route('soporte.admin.roles-portal.destroy', role.id),
      {},
      {
        preserveScroll: true,
        queuedAs: { title: `Eliminar rol ${role.nombre}` },
      },
    )
  }
  // The badges run through secciones and keep those the role allows, so each card shows its
  // sections in the same order, whatever the order of the role's own list. The note about having
  // no access depends on that list being empty. The user count takes the singular for exactly 1,
  // so 0 reads "0 usuarios".
  return (
    <AppLayout
      header={
        <PageHeader
          title="Roles del Portal"
          subtitle="Qué secciones del portal ve cada cliente"
          icon={<ShieldCheck />}
          badge={roles.length}
          actions={[{ label: 'Nuevo Rol', icon: <Plus />, onClick: () => setEdited('new') }]}
        />
      }
    >
      <Head title="Roles del Portal - Soporte Técnico" />
      {roles.length === 0 ? (
        <EmptyList
          icon={ShieldCheck}
          none="No hay roles"
          purpose="Un rol dice qué secciones del portal ve un cliente."
        />
      ) : (
        <ul className="grid gap-4 phone:grid-cols-2 xl:grid-cols-3">
          {roles.map(role => (
            <li key={role.id} className="card flex flex-col gap-3 p-4">
              <div className="flex items-start gap-2">
                <div className="min-w-0 flex-1">
                  <h3 className="flex flex-wrap items-center gap-2 font-semibold">
                    {role.nombre}
                    {role.es_sistema && <Badge>Sistema</Badge>}
                    {role.es_default && <Badge tone="primary">Por defecto</Badge>}
                  </h3>
                  {role.descripcion && <p className="mt-0.5 text-muted-foreground">{role.descripcion}</p>}
                </div>
                <Menu
                  trigger={
                    <Button variant="ghost" size="icon" aria-label={`Acciones de ${role.nombre}`}>
                      <EllipsisVertical />
                    </Button>
                  }
                >
                  <MenuItem icon={<Pencil />} onClick={() => setEdited(role)}>
                    Editar
                  </MenuItem>
                  {!role.es_sistema && !role.es_default && !role.usuarios_count && (
                    <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(role)}>
                      Eliminar
                    </MenuItem>
                  )}
                </Menu>
              </div>
              <ul className="flex flex-wrap gap-1.5">
                {secciones
                  .filter(({ key }) => role.items_permitidos.includes(key))
                  .map(({ key, label, icon }) => (
                    <li key={key} title={label}>
                      <Badge icon={<PortalSectionIcon name={icon} size={isMobile ? 14 : 12} />}>
                        {label}
                      </Badge>
                    </li>
                  ))}
                {role.items_permitidos.length === 0 && (
                  <li className="text-muted-foreground italic">Sin acceso a secciones</li>
                )}
              </ul>
              <p className="mt-auto flex items-center gap-1.5 text-muted-foreground text-xs">
                <Users className="size-3.5" aria-hidden />
                {role.usuarios_count ?? 0} {role.usuarios_count === 1 ? 'usuario' : 'usuarios'}
              </p>
            </li>
          ))}
        </ul>
      )}
      {edited && (
        <PortalRoleDialog
          key={edited === 'new' ? 'new' : edited.id}
          role={edited === 'new' ? undefined : edited}
          sections={secciones}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}
