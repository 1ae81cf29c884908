import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ActionBar } from '@/shell/visits/ActionBar'

const SETTLES_MS = 1000

/** Whoever goes by keyboard was at a step; its button may be gone since. */
let wasFocused = false

/**
 * The next step of a visit. It appears under the thumb that has just made the last one, so its buttons take presses
 * only after a moment. Give each step a `key` of its own.
 */
export function StepBar({ children }: { children: ReactNode }) {
  const [isSettled, setIsSettled] = useState(false)
  const buttons = useRef<HTMLFieldSetElement>(null)

  useEffect(() => {
    const timer = setTimeout(() => setIsSettled(true), SETTLES_MS)
    return () => clearTimeout(timer)
  }, [])

  useEffect(() => {
    if (!isSettled || !wasFocused) return
    wasFocused = false
    if (document.activeElement !== document.body) return
    buttons.current?.querySelector<HTMLElement>('button:enabled')?.focus({ preventScroll: true })
  }, [isSettled])

  return (
    <ActionBar>
      <fieldset
        ref={buttons}
        disabled={!isSettled}
        // It may be deaf for a moment, but it's the next step from the start.
        className="contents [&_.button:not([disabled])]:opacity-100"
        onFocus={() => {
          wasFocused = true
        }}
      >
        {children}
      </fieldset>
    </ActionBar>
  )
}
