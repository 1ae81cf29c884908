import { useSyncExternalStore } from 'react'

const asked = new Map<string, MediaQueryList>()

/** The browser takes a while to answer a new question, and every render asks. */
function media(query: string): MediaQueryList {
  const known = asked.get(query) ?? matchMedia(query)
  asked.set(query, known)
  return known
}

/** Follows a media query; right from the first render on. */
export function useMediaQuery(query: string): boolean {
  const subscribe = (changed: () => void) => {
    media(query).addEventListener('change', changed)
    return () => media(query).removeEventListener('change', changed)
  }
  return useSyncExternalStore(subscribe, () => media(query).matches)
}

export type WidthClass = 'narrow' | 'medium' | 'wide'

/** Phone, tablet or desk, by the width of the window. */
export function useWidthClass(): WidthClass {
  const wide = useMediaQuery('(width >= 64rem)')
  const narrow = useMediaQuery('(width < 48rem)')
  if (wide) return 'wide'
  return narrow ? 'narrow' : 'medium'
}
