import { router } from '@inertiajs/react'
import { forgetPrivate, storeInTheNameOf } from '@/lib/storage'
import { isConfidential } from '@/offline/queue/confidential'
import { currentUser, type Identity } from '@/offline/queue/currentUser'
import { isSignOut } from '@/offline/queue/signOut'
import { nameOf } from '@/offline/queue/writer'
import { forgetTyped } from '@/offline/typed/keptInput'

/** Values in the browser's storage belong to whoever is signed in, and private ones go with the sign-out. */
export function keepValuesPrivate(): void {
  const present = () => nameOf(currentUser())
  storeInTheNameOf(() => ({ name: present(), isConfidential: isConfidential() }))
  let leaving: Identity = { user: null, tenant: null }
  router.on('start', ({ detail: { visit } }) => {
    if (isSignOut(visit)) leaving = currentUser()
  })
  router.on('finish', ({ detail: { visit } }) => {
    if (!isSignOut(visit) || !visit.completed) return
    const name = nameOf(leaving)
    if (name !== null) forgetPrivate(name)
    if (leaving.user !== null) void forgetTyped(leaving.user)
    // Pages in the browser's history that were encrypted can't be read any more.
    router.clearHistory()
  })
}
