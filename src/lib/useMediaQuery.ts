import { useSyncExternalStore } from 'react'

/** Follows a media query; right from the first render on. */
export function useMediaQuery(query: string): boolean {
  const subscribe = (changed: () => void) => {
    const media = matchMedia(query)
    media.addEventListener('change', changed)
    return () => media.removeEventListener('change', changed)
  }
  return useSyncExternalStore(subscribe, () => matchMedia(query).matches)
}

export type WidthClass = 'narrow' | 'medium' | 'wide'

/** Phone, tablet or desk, by the width of the window. */
export function useWidthClass(): WidthClass {
  const wide = useMediaQuery('(width >= 64rem)')
  const narrow = useMediaQuery('(width < 48rem)')
  if (wide) return 'wide'
  return narrow ? 'narrow' : 'medium'
}
