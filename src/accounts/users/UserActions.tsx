/*
 * Builds the menu entries for one user according to the viewer's permissions and the user's state.
 * Viewing needs no permission here, while editing and deleting are checked separately.
 * Deactivating and deleting first look up the person's pending work, then ask, and write only
 * after a yes; activating writes at once.
 */
import { Link } from '@inertiajs/react'
import { Copy, Eye, KeyRound, LockOpen, Pencil, Power, PowerOff, Trash2 } from 'lucide-react'
import type { UserRow } from '@/accounts/users/UserIndex.screen'
import { copyText } from '@/lib/device/copyText'
import { call } from '@/lib/http'
import type { AuthUser } from '@/lib/page'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { MenuItem, MenuSeparator } from '@/ui/Menu'
import { appToast } from '@/ui/toast'

type UserActionsProps = { user: UserRow; viewer: AuthUser | null | undefined; onResetPassword: () => void }

/** What can be done with a user from the list. */
export function UserActions({ user, viewer, onResetPassword }: UserActionsProps) {
  // Without an address the entry for copying it is left out.
  const { id, email_corporativo: address } = user
  // In any state but "Activo" the menu offers to activate.
  const isActive = user.estado_usuario === 'Activo'
  // Viewers get no entries to deactivate or delete their own account, but they can still edit it
  // and reset its password.
  const isOwn = id === viewer?.id
  return (
    <>
      <MenuItem icon={<Eye />} render={<Link href={route('users.show', id)} />}>
        Ver ficha
      </MenuItem>
      {address && (
        <MenuItem icon={<Copy />} onClick={() => void copyAddress(address)}>
          Copiar correo
        </MenuItem>
      )}
      {can(viewer, 'editar usuarios') && (
        <>
          <MenuItem icon={<Pencil />} render={<Link href={route('users.edit', id)} />}>
            Editar
          </MenuItem>
          <MenuItem icon={<KeyRound />} onClick={onResetPassword}>
            Blanquear contraseña
          </MenuItem>
          {user.bloqueado && (
            <MenuItem icon={<LockOpen />} onClick={() => void write('POST', route('users.unlock', id))}>
              Desbloquear
            </MenuItem>
          )}
          {!isOwn && <MenuSeparator />}
          {!isOwn && (
            <MenuItem
              icon={isActive ? <PowerOff /> : <Power />}
              onClick={() => void (isActive ? deactivate(user) : setState(user, 'Activo'))}
            >
              {isActive ? 'Desactivar' : 'Activar'}
            </MenuItem>
          )}
        </>
      )}
      {can(viewer, 'eliminar usuarios') && !isOwn && user.estado_usuario !== 'Borrar' && (
        <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(user)}>
          Eliminar
        </MenuItem>
      )}
    </>
  )
}

/**
 * Shared by both directions; a question, where one is needed, has to be asked before this call.
 */
function setState(user: UserRow, estado_usuario: 'Activo' | 'Inactivo') {
  const title = `${estado_usuario === 'Activo' ? 'Activar' : 'Desactivar'} a ${fullName(user)}`
  // The title names the action and the person, so that the entry can be recognised where the write
  // is listed under queuedAs.
  void write('PATCH', route('users.estado', user.id), { estado_usuario }, { queuedAs: { title } })
}

/** What waits for this person, for the question; without an answer it is asked all the same. */
async function workOf({ id }: UserRow): Promise<string> {
  // Aborts the lookup after three seconds, so that a slow server doesn't hold back the question.
  const signal = AbortSignal.timeout(3000)
  // A failure of any kind, the abort included, becomes undefined instead of stopping the caller.
  const known = await call<{ trabajo: string[] }>('GET', route('users.trabajo', id), { signal }).catch(
    () => undefined,
  )
  // Covers both a failed lookup and an empty list.
  if (!known?.trabajo.length) return ''
  // Starts with a space because it is appended to a finished sentence. The entries "2 visitas" and
  // "1 proyecto" give " Tiene a su nombre 2 visitas, 1 proyecto: ...".
  return ` Tiene a su nombre ${known.trabajo.join(', ')}: reasígnalos para que alguien los siga.`
}

async function deactivate(user: UserRow) {
  // The description awaits workOf, so the question appears only once the lookup has ended.
  const sure = await ask({
    title: `¿Desactivar a ${fullName(user)}?`,
    description: `Dejará de poder entrar de inmediato. Puedes activar la cuenta otra vez cuando quieras.${await workOf(user)}`,
    confirmText: 'Desactivar',
  })
  if (sure) setState(user, 'Inactivo')
}

async function remove(user: UserRow) {
  const sure = await ask({
    title: `¿Eliminar a ${fullName(user)}?`,
    description: `Dejará de poder entrar y saldrá de la lista. Lo que hizo conserva su nombre.${await workOf(user)}`,
    confirmText: 'Eliminar',
    variant: 'destructive',
  })
  // Nothing has been changed up to this point, so a refusal needs no undoing.
  if (!sure) return
  void write(
    'DELETE',
    route('users.destroy', user.id),
    {},
    { queuedAs: { title: `Eliminar a ${fullName(user)}` } },
  )
}

/**
 * Handles success and failure alike with a toast, which is why the menu can call it without
 * waiting for the result.
 */
const copyAddress = (address: string) =>
  copyText(address).then(
    () => appToast.success('Correo copiado', address),
    () => appToast.error('No se pudo copiar', address),
  )
