import { useRef } from 'react'
import { useBackStep } from '@/lib/wayBack'

/** Stands in whatever floats over the page until it is closed: on a phone the way back closes it, as Escape does. */
export function ClosedByWayBack() {
  const place = useRef<HTMLSpanElement>(null)
  const dismiss = () =>
    place.current?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  useBackStep(true, dismiss, { onPhones: true })
  return <span ref={place} hidden />
}
