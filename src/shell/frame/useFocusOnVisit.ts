import { usePage } from '@inertiajs/react'
import { type RefObject, useEffect, useRef } from 'react'

/**
 * The frame stands still while screens change, and so would the focus. After a visit the keyboard goes on in the new
 * screen instead, unless something there or floating above it has the focus already.
 */
export function useFocusOnVisit(): RefObject<HTMLDivElement | null> {
  const { component } = usePage()
  const screen = useRef<HTMLDivElement>(null)
  const shown = useRef(component)

  useEffect(() => {
    if (shown.current === component) return
    shown.current = component
    const { activeElement, body } = document
    if (activeElement === body || activeElement?.closest('nav'))
      screen.current?.focus({ preventScroll: true })
  }, [component])
  return screen
}
