import { router } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { pageOfForm } from '@/offline/queue/place'
import { whenSentBeside } from '@/offline/queue/sentBeside'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { firstComplaint } from '@/shell/forms/write'
import { gatheredReload } from '@/shell/realtime/gatheredReload'
import { tellUnseen } from '@/shell/useFlashMessages'
import { toast } from '@/ui/toast'

/**
 * What waited on the device may go out while its person is at something else. They stay there and read how it went, on a
 * page that is brought up to date.
 */
export function tellOfWritesSentBeside(): void {
  const reload = gatheredReload()
  whenSentBeside(({ request, outcome }) => {
    if (outcome.kind === 'signedOut') return tellEndedSession(true)
    const form = pageOfForm(request)
    if (outcome.kind === 'refused')
      // A form that takes it back says so in the same place.
      toast.error(`No se aceptó: ${request.queuedAs?.title ?? 'lo que enviaste'}`, {
        id: request.id,
        description: firstComplaint(outcome.errors),
        duration: form ? 10_000 : 5000,
        action: form ? { label: 'Corregir', onClick: () => router.visit(form) } : undefined,
      })
    else if (outcome.kind === 'recorded') {
      const { flash = {} } = (outcome.page?.props ?? {}) as SharedPageProps
      // Some servers have nothing to say where the page itself shows it.
      if (request.queuedAs && !Object.values(flash).some(Boolean))
        toast.success(`Se envió: ${request.queuedAs.title}`, { duration: 3000 })
      else tellUnseen(flash)
    }
    reload.ask()
  })
}
