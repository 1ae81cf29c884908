import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'

/** The way to a row's own page, where there is one and its reader may see it. */
export function useRecordPage(
  name: string,
  permission?: string,
): ((record: { id: number }) => string) | undefined {
  const user = useUser()
  if ((permission && !can(user, permission)) || !routeIfKnown(name, ['0'])) return undefined
  return ({ id }) => route(name, id)
}
