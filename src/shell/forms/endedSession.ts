import { router } from '@inertiajs/react'
import { currentUser, identityOf } from '@/offline/queue/currentUser'
import { toast } from '@/ui/toast'

/** Stays until somebody has signed in, and leads there. */
export function tellEndedSession(isKept: boolean): void {
  const isAtEntrance = currentUser().user === null
  const id = toast.warning('Tu sesión terminó', {
    id: 'ended-session',
    description: isKept
      ? 'Lo que enviaste quedó guardado y saldrá cuando vuelvas a entrar.'
      : 'El último cambio no se guardó. Vuelve a entrar para repetirlo.',
    duration: Number.POSITIVE_INFINITY,
    // The server leads from the present page to its entrance, and back afterwards.
    action: isAtEntrance ? undefined : { label: 'Entrar', onClick: () => router.visit(location.href) },
  })
  const stop = router.on('success', ({ detail: { page } }) => {
    if (identityOf(page).user === null) return
    toast.dismiss(id)
    stop()
  })
}
