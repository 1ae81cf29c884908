import { useEffect } from 'react'

/** A finger that rests on the page moves it a little. */
const TREMBLING = 6

const FIELD = 'input:not([type=checkbox], [type=radio]), textarea, [contenteditable]'

/**
 * What floats over a phone's page leaves the view to whoever reads on or types there. It comes back on the way up, and at
 * the end of the page, where there is room for it. Whoever reads or types in what floats itself, such as a small chat,
 * keeps it.
 */
export function useStepAside(dock: HTMLElement | null): void {
  useEffect(() => {
    if (!dock) return
    const places = new WeakMap<Element, number>()
    let isReadingOn = false
    const place = () => {
      const { activeElement } = document
      const isTyping = activeElement?.matches(FIELD) ?? false
      const isWithin = dock.contains(activeElement) && (isTyping || dock.querySelector('.floating') !== null)
      dock.toggleAttribute('data-aside', (isTyping || isReadingOn) && !isWithin)
    }
    const follow = ({ target }: Event) => {
      if (target instanceof Node && dock.contains(target)) return
      const page = document.scrollingElement!
      const scrolled = target instanceof Element ? target : page
      const before = places.get(scrolled) ?? 0
      const now = scrolled.scrollTop
      if (Math.abs(now - before) < TREMBLING) return
      places.set(scrolled, now)
      const isAtEnd = scrolled === page && now + page.clientHeight >= page.scrollHeight - TREMBLING
      isReadingOn = now > before && !isAtEnd
      place()
    }
    // The one field has lost the focus before the next one has it.
    const settle = () => setTimeout(place)

    const options = { capture: true, passive: true }
    document.addEventListener('scroll', follow, options)
    document.addEventListener('focusin', place)
    document.addEventListener('focusout', settle)
    return () => {
      document.removeEventListener('scroll', follow, options)
      document.removeEventListener('focusin', place)
      document.removeEventListener('focusout', settle)
    }
  }, [dock])
}
