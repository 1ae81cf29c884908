import { router, usePage } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { currentUser, type Identity, identityOf } from '@/offline/queue/currentUser'
import { wayBackFromErrand } from '@/shell/forms/errand'

/** By person, company and path: the next one at this computer begins with the whole list. */
const left = new Map<string, string>()

const keyOf = ({ user, tenant }: Identity, path: string) => `${user}@${tenant} ${path}`

function useKeyOf(): (path: string) => string {
  const person = identityOf(usePage())
  return path => keyOf(person, path)
}

/** For a list: whoever leaves it finds its filters and its page again on the way back. `useServerList` does it too. */
export function useKeptPlace(): void {
  const key = useKeyOf()(location.pathname)
  useEffect(
    () =>
      router.on('start', () => {
        // The last one left is the last one here.
        left.delete(key)
        left.set(key, location.href)
      }),
    [key],
  )
}

/** Servers refuse a request whose headers outgrow some thousand characters. */
const LONGEST = 600

/**
 * Writes tell how their person left the last lists: whoever saves a form that stands on a page of its own is back in the
 * same list as with "Cancelar". Called once, at the start.
 */
export function tellWritesOfLists(): void {
  router.on('before', ({ detail: { visit } }) => {
    if (visit.method === 'get') return
    const own = keyOf(currentUser(), '')
    const lists = [...left].filter(([key]) => key.startsWith(own)).toReversed()
    const addresses = lists.map(([, href]) => new URL(href)).map(({ pathname, search }) => pathname + search)
    const told = addresses.filter(({ length }) => length <= LONGEST).slice(0, 3)
    if (told.length) visit.headers['X-Lists-As-Left'] = told.join(' ')
  })
}

/** For ways back: where one leads to a list, it finds it as it was left. */
export function useWayBack(): (href: string) => string {
  const keyOf = useKeyOf()
  const form = wayBackFromErrand(usePage().url)
  return href => {
    if (form) return form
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
