import { appToast } from '@/ui/toast'

export const NEEDS_CONNECTION = ['Sin conexión', 'Esta operación solo se puede hacer con conexión'] as const

/**
 * For what never waits for a connection, such as passwords: `if (refusedOffline()) return` leaves the form as it is, and
 * the person is told. `tell` is for screens with words of their own.
 */
export function refusedOffline(tell: () => void = () => appToast.error(...NEEDS_CONNECTION)): boolean {
  if (navigator.onLine) return false
  tell()
  return true
}
