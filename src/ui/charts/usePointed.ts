import { type KeyboardEvent, type PointerEvent, useState } from 'react'

const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

/** Which part of a drawing is pointed at, tapped or reached by arrow keys. `say` is what it then says. */
export function usePointed(label: string, count: number, say: (at: number) => string) {
  const [last, point] = useState<number>()
  const at = last !== undefined && last < count ? last : undefined
  const holder = {
    role: 'slider',
    tabIndex: 0,
    'aria-label': label,
    'aria-valuemin': 1,
    'aria-valuemax': count,
    'aria-valuenow': (at ?? 0) + 1,
    'aria-valuetext': say(at ?? 0),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key === 'Escape') point(undefined)
      const step = STEPS[event.key]
      if (!step) return
      event.preventDefault()
      point(at === undefined ? 0 : Math.min(count - 1, Math.max(0, at + step)))
    },
    onBlur: () => point(undefined),
    // Fingers leave as soon as they have tapped.
    onPointerLeave: ({ pointerType }: PointerEvent) => pointerType === 'mouse' && point(undefined),
  } as const
  return { at, point, holder }
}
