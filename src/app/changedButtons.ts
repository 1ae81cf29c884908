const CONTROL = 'button, a[href], summary, [role="button"], [role="menuitem"]'
/** An answer may take a while, and so does the next press of whoever waits for it. In ms. */
const WATCHED = 3000
/** Between two looks: no second tap is quicker. In ms. */
const LOOKS = 50
/** Nobody decides in less about a button that has just appeared. */
const SETTLES = 400

/**
 * Called once. Where a press changes its button, or puts another in its place, the second half of a double tap does
 * nothing there: it would take the next step as well.
 */
export function settleChangedButtons(): void {
  const shield = document.createElement('div')
  shield.style.cssText = 'position:fixed;width:2rem;height:2rem;translate:-50% -50%;z-index:2147483647'
  for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'])
    window.addEventListener(type, event => swallow(event, shield), { capture: true })

  let watch = 0
  let standing: ReturnType<typeof setTimeout>
  const watchPlace = (x: number, y: number, pressed: HTMLElement) => {
    const own = ++watch
    const end = performance.now() + WATCHED
    let words = wordsOf(pressed)
    const look = () => {
      if (own !== watch || performance.now() > end) return
      setTimeout(look, LOOKS)
      const now = controlOf(document.elementsFromPoint(x, y).find(element => element !== shield))
      if (!now || wordsOf(now) === words) return
      words = wordsOf(now)
      shield.style.left = `${x}px`
      shield.style.top = `${y}px`
      document.body.append(shield)
      clearTimeout(standing)
      standing = setTimeout(() => shield.remove(), SETTLES)
    }
    setTimeout(look, LOOKS)
  }
  const hear = ({ target, detail, clientX, clientY }: MouseEvent) => {
    const pressed = controlOf(target)
    // Keys press the button that has the focus, wherever it stands.
    if (pressed && detail > 0) watchPlace(clientX, clientY, pressed)
  }
  window.addEventListener('click', hear, { capture: true })
}

function swallow(event: Event, shield: HTMLElement): void {
  if (event.target !== shield) return
  event.preventDefault()
  event.stopImmediatePropagation()
}

const controlOf = (target: EventTarget | null | undefined) =>
  target instanceof Element ? target.closest<HTMLElement>(CONTROL) : null

/** What it does, and in a list to whom. */
function wordsOf(control: HTMLElement): string {
  const row = control.closest('tr, li')
  return `${control.getAttribute('aria-label') ?? control.textContent} ${row?.textContent.slice(0, 20) ?? ''}`
}
