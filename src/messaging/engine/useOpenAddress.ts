import { router, usePage } from '@inertiajs/react'
import { useEffect, useEffectEvent, useRef } from 'react'

/**
 * The address names what is open, so that a reload leads to it again: `open` holds the query's names, those without a value
 * go. `follow` hears of the links that lead here, also while the page stands open.
 */
export function useOpenAddress(
  open: Record<string, string | number | undefined>,
  follow: (query: URLSearchParams) => void,
): void {
  const { url } = usePage()
  /** What was written here comes back as a new address. */
  const written = useRef<string[]>([])
  const hear = useEffectEvent((address: string) => {
    const place = written.current.indexOf(address)
    if (place < 0) follow(new URL(address, location.origin).searchParams)
    else written.current.splice(0, place + 1)
  })
  useEffect(() => hear(url), [url])

  const before = useRef<string>(undefined)
  const state = JSON.stringify(open)
  const write = useEffectEvent(() => {
    const { pathname, search } = location
    const query = new URLSearchParams(search)
    for (const [name, value] of Object.entries(open)) {
      if (value === undefined) query.delete(name)
      else query.set(name, String(value))
    }
    const address = query.size > 0 ? `${pathname}?${query}` : pathname
    if (address === pathname + search) return
    written.current.push(address)
    router.replace({ url: address, preserveState: true, preserveScroll: true })
  })
  useEffect(() => {
    // A link that led here stands in the address until it was followed.
    const isNews = before.current !== undefined && before.current !== state
    before.current = state
    if (!isNews) return
    write()
    // On phones the way back from what was open changes the address a moment later.
    const again = setTimeout(write, 200)
    return () => clearTimeout(again)
  }, [state])
}
