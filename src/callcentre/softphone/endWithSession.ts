import { router } from '@inertiajs/react'
import { softphoneService } from '@/callcentre/softphone/softphoneService'
import { currentUser, type Identity, identityOf } from '@/offline/queue/currentUser'

let owner: Identity | undefined

/** From now on the telephone belongs to whoever is signed in, and goes with that session, however it ends. */
export function endWithSession(): void {
  if (owner === undefined) {
    router.on('navigate', ({ detail }) => check(identityOf(detail.page)))
    router.on('success', ({ detail }) => check(identityOf(detail.page)))
  }
  owner = currentUser()
}

function check({ user, tenant }: Identity): void {
  if (owner?.user === user && owner.tenant === tenant) return
  owner = { user, tenant }
  void softphoneService.signOff()
}
