import { router } from '@inertiajs/react'
import { softphoneService } from '@/callcentre/softphone/softphoneService'
import { signedOut } from '@/lib/http'
import { currentUser, type Identity, identityOf } from '@/offline/queue/currentUser'

let owner: Identity | undefined
let windows: BroadcastChannel | undefined

/**
 * From now on the telephone belongs to whoever is signed in. It goes with that session, however it ends, and in
 * whichever window.
 */
export function endWithSession(): void {
  if (!windows) {
    windows = new BroadcastChannel('velora-softphone')
    windows.onmessage = ({ data }: MessageEvent<Identity['user']>) => {
      if (data === owner?.user) void softphoneService.signOff()
    }
    signedOut.subscribe(() => softphoneService.signOffAfterCall())
    router.on('navigate', ({ detail }) => check(identityOf(detail.page)))
    router.on('success', ({ detail }) => check(identityOf(detail.page)))
  }
  owner = currentUser()
}

function check({ user, tenant }: Identity): void {
  if (owner?.user === user && owner.tenant === tenant) return
  const former = owner?.user
  owner = { user, tenant }
  void softphoneService.signOff()
  if (former) windows?.postMessage(former)
}
