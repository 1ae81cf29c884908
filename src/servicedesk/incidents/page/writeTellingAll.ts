import type { RequestPayload } from '@inertiajs/core'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { judgedWrite, type WriteOptions, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { firstComplaint, tellOutcome, type Words } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

/** Like `write`, for checks that find several things wrong at once: each complaint becomes a toast of its own. */
export async function writeTellingAll(
  method: WriteMethod,
  url: string,
  data: RequestPayload = {},
  { success, ...options }: Pick<Words, 'success'> & WriteOptions = {},
): Promise<WriteOutcome> {
  const outcome = await tellOutcome(
    { success },
    () => judgedWrite(method, url, data, { ...options, silent: true }),
    () => true,
  )
  if (outcome.kind === 'refused' && !outcome.isTold) {
    for (const field of Object.keys(outcome.errors)) appToast.error(firstComplaint(outcome.errors, field)!)
  }
  return outcome
}
