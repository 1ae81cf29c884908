import { router } from '@inertiajs/react'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'

/** Opens a row's own page, where there is one and its reader may see it. */
export function useRecordPage(
  name: string,
  permission?: string,
): ((record: { id: number }) => void) | undefined {
  const user = useUser()
  if ((permission && !can(user, permission)) || !routeIfKnown(name, ['0'])) return undefined
  return ({ id }) => router.visit(route(name, id))
}
