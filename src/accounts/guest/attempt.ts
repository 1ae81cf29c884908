import { NEEDS_CONNECTION } from '@/shell/forms/refusedOffline'
import { appToast } from '@/ui/toast'

/** One toast for one attempt: it opens while the form is on its way and ends as the outcome. */
export function startAttempt(text: string) {
  const toast = appToast.loading(text)
  const close = () => void appToast.dismiss(toast)
  return {
    succeed: (outcome: string) => appToast.update(toast, 'success', outcome),
    fail: (reason: string) => appToast.update(toast, 'error', reason),
    close,
    /** Options of a visit, for an answer that is no page and for no answer at all. */
    unanswered: {
      // The application itself explains expired tokens, refusals and crashes.
      onHttpException: close,
      onNetworkError: () => {
        appToast.update(toast, 'error', ...NEEDS_CONNECTION)
        return false
      },
    },
  }
}

export type Attempt = ReturnType<typeof startAttempt>
