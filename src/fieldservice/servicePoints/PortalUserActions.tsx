/*
 * Offers two icon buttons for a portal user: one resets the password after a question, the other
 * switches access on or off. Both go through `post`, which runs the write under a shared busy
 * flag, so while one is on its way neither can be pressed. Being offline disables them too.
 */
import { Ban, CircleCheck, KeyRound } from 'lucide-react'
import type { FieldPortalUserRecord } from '@/fieldservice/model/sites'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Settling } from '@/ui/Settling'

/** A new password, and letting somebody in or out: both need the connection, and one press counts once. */
export function PortalUserActions({ user }: { user: FieldPortalUserRecord }) {
  const empresa = useTenantId()
  const { isOnline } = useOnlineStatus()
  const { busy, run } = useBusy()
  // The name completes the route: 'toggle-activo' becomes
  // fieldservice.usuarios-portal.toggle-activo. The body is empty unless given, and the scroll
  // position is kept, so the reader stays at the same row.
  const post = (name: string, body = {}) =>
    run(() =>
      write(
        'POST',
        route(`fieldservice.usuarios-portal.${name}`, { empresa, usuarioPortal: user.id }),
        body,
        { preserveScroll: true, neverWaits: true },
      ),
    )
  // The browser's own question blocks until it is answered; on a no, nothing is sent.
  const reset = async () => {
    const question = `¿Resetear contraseña de ${user.nombre}? Se generará una nueva contraseña temporal.`
    if (confirm(question)) await post('reset-password')
  }
  // Names what a press will do, not the present state. The request carries the wanted value as
  // well: an active user sends `activo: false`.
  const toggle = user.activo ? 'Desactivar' : 'Activar'
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        disabled={busy || !isOnline}
        title="Resetear contraseña"
        aria-label={`Resetear la contraseña de ${user.nombre}`}
        onClick={() => void reset()}
      >
        <KeyRound />
      </Button>
      <Settling key={String(user.activo)}>
        <Button
          variant="ghost"
          size="icon"
          disabled={busy || !isOnline}
          title={toggle}
          aria-label={`${toggle} a ${user.nombre}`}
          onClick={() => void post('toggle-activo', { activo: !user.activo })}
        >
          {user.activo ? <Ban className="text-error-ink" /> : <CircleCheck className="text-success-ink" />}
        </Button>
      </Settling>
    </>
  )
}
