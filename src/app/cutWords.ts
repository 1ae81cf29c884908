const CUT = '.truncate, .badge, [class*="line-clamp"]'

/** Words that have no room are told whole to the pointer that rests on them. */
export function tellCutWords(): void {
  let told: HTMLElement | null = null
  window.addEventListener('pointerover', ({ target }) => {
    if (!(target instanceof Element) || told?.contains(target)) return
    // What it says may change, and the next one to stand there isn't always cut.
    told?.removeAttribute('title')
    told = null
    const words = target.closest<HTMLElement>(CUT)
    if (!words || words.closest('[title]') || words.querySelector('[title]') || !isCut(words)) return
    words.title = words.textContent
    told = words
  })
}

/** Letters that reach a little below their line aren't cut. */
const isCut = ({ scrollWidth, clientWidth, scrollHeight, clientHeight }: HTMLElement) =>
  scrollWidth > clientWidth || scrollHeight > clientHeight + 4
