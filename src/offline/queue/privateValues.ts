import { router } from '@inertiajs/react'
import { forgetPrivate, storeInTheNameOf } from '@/lib/storage'
import { isConfidential } from '@/offline/queue/confidential'
import { currentUser } from '@/offline/queue/currentUser'
import { isSignOut } from '@/offline/queue/signOut'
import { nameOf } from '@/offline/queue/writer'

/** Values in the browser's storage belong to whoever is signed in, and private ones go with the sign-out. */
export function keepValuesPrivate(): void {
  const present = () => nameOf(currentUser())
  storeInTheNameOf(() => ({ name: present(), isConfidential: isConfidential() }))
  let leaving: string | null = null
  router.on('start', ({ detail: { visit } }) => {
    if (isSignOut(visit)) leaving = present()
  })
  router.on('finish', ({ detail: { visit } }) => {
    if (!isSignOut(visit) || !visit.completed) return
    if (leaving !== null) forgetPrivate(leaving)
    // Pages in the browser's history that were encrypted can't be read any more.
    router.clearHistory()
  })
}
