import { router, usePage } from '@inertiajs/react'
import { useEffect } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { tenantId } from '@/lib/user'

/** By person, company and path: the next one at this computer begins with the whole list. */
const left = new Map<string, string>()

function useKeyOf(): (path: string) => string {
  const user = usePage<SharedPageProps>().props.auth?.user
  return path => `${user?.id}@${tenantId(user)} ${path}`
}

/** For a list: whoever leaves it finds its filters and its page again on the way back. `useServerList` does it too. */
export function useKeptPlace(): void {
  const key = useKeyOf()(location.pathname)
  useEffect(() => router.on('start', () => void left.set(key, location.href)), [key])
}

/** For ways back: where one leads to a list, it finds it as it was left. */
export function useWayBack(): (href: string) => string {
  const keyOf = useKeyOf()
  return href => {
    const { pathname, search } = new URL(href, location.href)
    return (!search && left.get(keyOf(pathname))) || href
  }
}
