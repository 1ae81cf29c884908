import { usePage } from '@inertiajs/react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { type Lookup, useLookup } from '@/lib/useLookup'

/** What a JSON address knows of the page on screen: asked anew whenever that page is brought up to date. */
export function useWithPage<Data>(url: string): Lookup<Data> {
  const { props } = usePage()
  const lookup = useLookup<Data>(url)
  const shown = useRef(props)
  const follow = useEffectEvent(() => lookup.reload())
  useEffect(() => {
    if (shown.current !== props) follow()
    shown.current = props
  }, [props])
  return lookup
}
