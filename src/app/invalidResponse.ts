import { refreshCsrfToken } from '@/lib/csrf'
import { appToast } from '@/ui/toast'

type InvalidResponseEvent = {
  detail: { response: { status: number; headers: Record<string, string> } }
  preventDefault(): void
}

let refreshing = false

/** An answer that is no page object: an expired token or a refusal ends as a toast, anything else in the router's overlay. */
export function handleInvalidResponse(event: InvalidResponseEvent): void {
  const { status, headers } = event.detail.response
  // A forbidden address answers with a page of its own.
  if (headers['x-inertia']) return
  if (status === 403) {
    event.preventDefault()
    appToast.error('No tienes permiso para realizar esta acción.')
  }
  if (status === 419) {
    event.preventDefault()
    void renewToken()
  }
}

async function renewToken(): Promise<void> {
  if (refreshing) return
  refreshing = true
  try {
    await refreshCsrfToken()
    appToast.warning('Token de seguridad actualizado. Intenta de nuevo.')
  } catch {
    appToast.error('Error de sesión. Por favor, intenta de nuevo.')
  } finally {
    refreshing = false
  }
}
