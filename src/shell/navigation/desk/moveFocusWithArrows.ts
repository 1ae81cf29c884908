import type { KeyboardEvent } from 'react'

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

/** Lets the arrow keys walk through the links, buttons and fields of a menu, beside the Tab key. */
export function moveFocusWithArrows(event: KeyboardEvent<HTMLElement>): void {
  const step = STEPS[event.key]
  if (!step) return
  const stops = [...event.currentTarget.querySelectorAll('a, input, button:not([tabindex="-1"])')]
  const next = stops[stops.indexOf(event.target as Element) + step]
  if (!(next instanceof HTMLElement)) return
  event.preventDefault()
  next.focus()
}
