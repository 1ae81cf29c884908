/*
 * Ties a toast to the course of an Inertia write. The toast opens as soon as the options are
 * built, so announced belongs right in the call that sends, and the callbacks of the visit then
 * settle it.
 */
import type { VisitOptions } from '@inertiajs/core'
import { startAttempt } from '@/accounts/guest/attempt'
import { isQueued } from '@/offline/queue/queuedPage'

type Texts = { loading: string; success: string; error: string }
type Outcome = { onSaved?: () => void; onFailed?: () => void }

/** Options of a write that tells in a toast how it goes: `form.post(url, announced({ … }))`. */
export function announced(texts: Texts, { onSaved, onFailed }: Outcome = {}): VisitOptions {
  const attempt = startAttempt(texts.loading)
  return {
    onSuccess: page => {
      // A queued write has not been saved yet, so the toast closes without the success text and
      // onSaved does not run.
      if (isQueued(page)) return attempt.close()
      attempt.succeed(texts.success)
      onSaved?.()
    },
    onError: () => {
      attempt.fail(texts.error)
      onFailed?.()
    },
    onHttpException: () => {
      attempt.unanswered.onHttpException()
      onFailed?.()
    },
    onNetworkError: () => {
      onFailed?.()
      return attempt.unanswered.onNetworkError()
    },
    onCancel: attempt.close,
  }
}
