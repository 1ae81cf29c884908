import type { Page } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { csrfToken, refreshCsrfToken } from '@/lib/csrf'
import { currentPage, currentUser, identityOf } from '@/offline/queue/currentUser'
import { isSignOut } from '@/offline/queue/signOut'
import { forgetPerson } from '@/offline/worker/caches'
import { keptAt } from '@/offline/worker/copyOnScreen'
import { keepPage } from '@/offline/worker/keptPages'
import { toast } from '@/ui/toast'

/** From now on every staff page leaves a copy on the device. `openCopies` shows it when the server can't be reached. */
export function followVisitedPages(): void {
  noteShown(currentPage())
  router.on('success', ({ detail }) => noteShown(detail.page))
  router.on('finish', ({ detail: { visit } }) => {
    if (visit.completed && isSignOut(visit)) void inTurn(forgetPerson)
  })
  renewToken()
  window.addEventListener('online', renewToken)
}

/** The document of a copy comes without the token, which belongs to the session. */
function renewToken(): void {
  if (!csrfToken()) refreshCsrfToken().catch(() => undefined)
}

function noteShown(page: Page): void {
  if (keptAt(page) === undefined) void inTurn(() => keep(page))
  else if (navigator.onLine) void warnOfCopy(page)
}

/** The new page is painted first. */
const painted = () => new Promise(resolve => setTimeout(resolve, 100))

async function keep(page: Page): Promise<void> {
  await painted()
  const { user, tenant } = identityOf(page)
  // Portals have users of their own. And a page that comes late must not outlive its user's sign-out.
  if (!user?.startsWith('staff/') || user !== currentUser().user) return
  await keepPage(page, `${user}/${tenant}`)
}

let last: Promise<unknown> = Promise.resolve()

function inTurn(work: () => Promise<void>): Promise<void> {
  const done = last.then(work).catch(() => undefined)
  last = done
  return done
}

/** Without a connection everybody knows. Otherwise old data would pass for new. */
async function warnOfCopy(page: Page): Promise<void> {
  const { formatRelative } = await import('@/lib/relativeTime')
  toast.warning('El servidor no responde', {
    id: 'kept-page',
    description: `Ves la copia guardada ${formatRelative(keptAt(page))}.`,
    action: { label: 'Actualizar', onClick: () => router.reload() },
    duration: 10_000,
  })
}
