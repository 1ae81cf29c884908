import { router, usePage } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { identityOf } from '@/offline/queue/currentUser'

/** By person, company and path: the next one at this computer begins with the whole list. */
const left = new Map<string, string>()

function useKeyOf(): (path: string) => string {
  const { user, tenant } = identityOf(usePage())
  return path => `${user}@${tenant} ${path}`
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

const looks = new Map<string, string>()

/** For a list that is also a board: whoever opens a record from there comes back to it. Otherwise it begins anew. */
export function useKeptLook(first: string) {
  const key = useKeyOf()(location.pathname)
  const [look, setLook] = useState(() => looks.get(key) ?? first)
  useEffect(() => {
    const { pathname } = location
    return router.on('start', ({ detail: { visit } }) => {
      if (visit.url.pathname === pathname) return
      if (visit.url.pathname.startsWith(`${pathname}/`)) looks.set(key, look)
      else looks.delete(key)
    })
  }, [key, look])
  return [look, setLook] as const
}
