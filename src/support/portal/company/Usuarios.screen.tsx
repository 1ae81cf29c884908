/*
 * Shows the portal users of a company and the actions on them. Rows, roles and filters arrive as
 * page props, and searching goes through useServerList at this page's own route. Creating and
 * editing happen in dialogs that send their own requests, while resetting a password, switching a
 * user on or off and deleting go straight from the row through one shared useBusy. Local state
 * decides which dialog is up: a flag for creating, the chosen user for editing and the server's
 * answer for a new password.
 */
import { Head } from '@inertiajs/react'
import { Ban, CheckCircle, Pencil, Trash2, Users } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { LinkedData } from '@/lib/page'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf, write } from '@/shell/forms/write'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PortalKeyIcon, PortalPlusIcon } from '@/shell/portal/icons'
import { ListSearch } from '@/shell/portal/ListSearch'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { TintedStatusBadge } from '@/shell/portal/TintedStatusBadge'
import { NewPasswordDialog, type PasswordReset } from '@/support/portal/company/NewPasswordDialog'
import {
  PortalUserCreateDialog,
  PortalUserEditDialog,
  type SupportPortalUser,
} from '@/support/portal/company/userDialogs'
import { ListFoot } from '@/support/portal/ListFoot'
import { switchOver } from '@/support/switchOver'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Settling } from '@/ui/Settling'
import { Tooltip } from '@/ui/Tooltip'

type UsuariosProps = {
  usuarios: LinkedData<SupportPortalUser>
  roles: { id: number; nombre: string }[]
  /**
   * Feeds useServerList and also picks the text of the empty list: with a search it suggests
   * changing the filters, without one it suggests creating the first user.
   */
  filters: Filters
}

/**
 * Both objects are spread straight into TintedStatusBadge, so their keys have to stay the names of
 * its props.
 */
const ACTIVE = { label: 'Activo', color: '#22c55e' }
const INACTIVE = { label: 'Inactivo', color: '#ef4444' }

export default function Usuarios({ usuarios, roles, filters }: UsuariosProps) {
  const list = useServerList(route('soporte.cliente.admin.usuarios.index'), filters, { wait: 300 })
  const [creating, setCreating] = useState(false)
  // Holds the whole row as it was when pressed, not just its id. The edit dialog is mounted while
  // this is set, so null both closes it and drops its form.
  const [edited, setEdited] = useState<SupportPortalUser | null>(null)
  // What NewPasswordDialog has to show, be it a new password or a complaint. Closing the dialog
  // puts null back, so the password does not stay in this state.
  const [reset, setReset] = useState<PasswordReset | null>(null)
  // One at a time: a second new password would make the first worthless before anybody read it.
  const { busy, run } = useBusy()

  // Asks first and leaves before run when the answer is no, so a cancelled reset never makes the
  // page busy.
  const resetPassword = (user: SupportPortalUser) => {
    if (!confirm('¿Resetear la contraseña de este usuario?')) return
    void run(async () => {
      // Uses judgedCall rather than write because the reply's body is needed here: it carries the
      // message and, where there is one, the password.
      const outcome = await judgedCall<{ message: string; password?: string }>(
        'POST',
        route('soporte.cliente.admin.usuarios.reset-password', user.id),
      )
      // Success and failure end in the same dialog. A recorded outcome spreads its data, giving
      // user, message and perhaps password; another kind gives user and message alone, with the
      // text taken from complaintOf. Without that second branch a failed reset would end in
      // silence.
      setReset({
        user: user.nombre,
        ...(outcome.kind === 'recorded' ? outcome.data : { message: complaintOf(outcome) }),
      })
    })
  }
  // Sends the opposite of the state in the row: a user with activo true is switched over with
  // false. There is no question first, since the same button turns the user back.
  const toggle = (user: SupportPortalUser) =>
    run(() => switchOver(route('soporte.cliente.admin.usuarios.toggle', user.id), !user.activo))
  const remove = (user: SupportPortalUser) => {
    if (!confirm('¿Estás seguro de eliminar este usuario? Esta acción no se puede deshacer.')) return
    // The body is empty because the route already names the user. The title carries the name too,
    // for example "Eliminar a Ana", so that a queued deletion can be told from another.
    void run(() =>
      write(
        'DELETE',
        route('soporte.cliente.admin.usuarios.destroy', user.id),
        {},
        { queuedAs: { title: `Eliminar a ${user.nombre}` } },
      ),
    )
  }

  // Settling is keyed by activo, so a change from "true" to "false" makes React mount it afresh,
  // and a redraw with the same state does not. The busy flag disables reset, toggle and delete on
  // all rows at once, but leaves editing open. The create dialog stays mounted and is merely told
  // whether it is open; the edit dialog is keyed by user id, so one user's form state cannot carry
  // over to another.
  return (
    <>
      <Head title="Usuarios - Administración" />
      <header className="flex flex-wrap items-center justify-between gap-3">
        <div>
          <h1 className="font-semibold text-xl">Usuarios</h1>
          <p className="text-muted-foreground">Gestiona los usuarios con acceso al portal de tu empresa.</p>
        </div>
        <Button onClick={() => setCreating(true)}>
          <PortalPlusIcon aria-hidden />
          Nuevo Usuario
        </Button>
      </header>
      <ListSearch list={list} placeholder="Buscar por nombre o email..." />
      <section className="card" aria-busy={list.loading}>
        {usuarios.data.length === 0 ? (
          <EmptyState
            icon={Users}
            title="No se encontraron usuarios"
            description={
              filters.search
                ? 'Intenta cambiar los filtros de búsqueda.'
                : 'Crea el primer usuario para tu empresa.'
            }
          />
        ) : (
          <ul className="divide-y divide-border">
            {usuarios.data.map(user => (
              <li key={user.id} className="flex items-center gap-3 px-4 py-3 max-phone:flex-wrap">
                <div className="min-w-0 flex-1 max-phone:basis-full">
                  <p className="flex flex-wrap items-center gap-2">
                    <span className="font-semibold">{user.nombre}</span>
                    {user.rol_portal && <TintedStatusBadge label={user.rol_portal.nombre} />}
                    <TintedStatusBadge {...(user.activo ? ACTIVE : INACTIVE)} />
                  </p>
                  <p className="wrap-anywhere text-muted-foreground">
                    {[user.email, user.cargo].filter(Boolean).join(' · ')}
                  </p>
                </div>
                <div className="flex gap-1 max-phone:ml-auto">
                  <RowButton of={user.nombre} label="Editar" onClick={() => setEdited(user)}>
                    <Pencil />
                  </RowButton>
                  <RowButton
                    of={user.nombre}
                    label="Resetear contraseña"
                    disabled={busy}
                    onClick={() => resetPassword(user)}
                  >
                    <PortalKeyIcon />
                  </RowButton>
                  <Settling key={String(user.activo)}>
                    <RowButton
                      of={user.nombre}
                      label={user.activo ? 'Desactivar' : 'Activar'}
                      disabled={busy}
                      onClick={() => toggle(user)}
                    >
                      {user.activo ? (
                        <Ban className="text-error-ink" />
                      ) : (
                        <CheckCircle className="text-success-ink" />
                      )}
                    </RowButton>
                  </Settling>
                  <RowButton of={user.nombre} label="Eliminar" disabled={busy} onClick={() => remove(user)}>
                    <Trash2 className="text-error-ink" />
                  </RowButton>
                </div>
              </li>
            ))}
          </ul>
        )}
        <ListFoot data={usuarios} />
      </section>
      <PortalUserCreateDialog open={creating} roles={roles} onClose={() => setCreating(false)} />
      {edited && (
        <PortalUserEditDialog key={edited.id} user={edited} roles={roles} onClose={() => setEdited(null)} />
      )}
      <NewPasswordDialog reset={reset} onClose={() => setReset(null)} />
    </>
  )
}
// Inertia reads this property from the page component and wraps the page in the layout, so the
// component itself renders just its content.
Usuarios.layout = SoporteClienteLayout

type RowButtonProps = {
  label: string
  /**
   * The name of the user the row belongs to. It goes into the accessible label but not into the
   * tooltip.
   */
  of: string
  disabled?: boolean
  onClick: () => void
  children: ReactNode
}

/**
 * The button shows just an icon, so its name comes from aria-label: "Editar" of "Ana" is announced
 * as "Editar Ana", which tells apart the same buttons in different rows. The click handler, the
 * disabled flag and the icon pass through in rest.
 */
const RowButton = ({ label, of, ...rest }: RowButtonProps) => (
  <Tooltip text={label}>
    <Button variant="ghost" size="icon" aria-label={`${label} ${of}`} {...rest} />
  </Tooltip>
)
