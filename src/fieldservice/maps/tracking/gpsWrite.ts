import type { RequestPayload } from '@inertiajs/core'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { judgedWrite, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { complaintOf } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

type Texts = {
  loading: string
  /** Without it the server speaks for itself. */
  success?: string
  /** Above the reasons. */
  failed: string
  /** Stands there when the server gives no reason. */
  reason: string
}

/** A write whose loading toast turns into its outcome, with all of the server's reasons. */
export async function gpsWrite(
  method: WriteMethod,
  url: string,
  data: RequestPayload,
  { loading, success, failed, reason }: Texts,
  headers?: Record<string, string>,
): Promise<WriteOutcome | undefined> {
  const toast = appToast.loading(loading)
  try {
    const outcome = await judgedWrite(method, url, data, {
      preserveScroll: true,
      headers,
      queuedAs: { title: loading },
    })
    switch (outcome.kind) {
      case 'recorded':
        if (success) appToast.update(toast, 'success', success)
        else appToast.dismiss(toast)
        break
      case 'queued':
        // Nothing has changed yet, and the queue says so.
        appToast.dismiss(toast)
        break
      case 'signedOut':
        appToast.dismiss(toast)
        if (!outcome.isTold) tellEndedSession(outcome.isKept)
        break
      case 'refused':
        if (outcome.isTold) appToast.dismiss(toast)
        else appToast.update(toast, 'error', failed, Object.values(outcome.errors).join(', ') || reason)
        break
      case 'unanswered':
        if (outcome.isTold) appToast.dismiss(toast)
        else appToast.update(toast, 'error', failed, complaintOf(outcome))
    }
    return outcome
  } catch {
    appToast.update(toast, 'error', 'Error inesperado')
    return undefined
  }
}
