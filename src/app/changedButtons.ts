const CONTROL = 'button, a[href], summary, [role="button"], [role="menuitem"]'
/** An answer may take a while, and so does the next press of whoever waits for it. In ms. */
const WATCHED = 3000
/** Between two looks: no second tap is quicker. In ms. */
const LOOKS = 50
/** Nobody decides in less about a button that has just appeared. */
const SETTLES = 400
/** Whoever has left the button with the mouse comes back on purpose. In px. */
const AWAY = 24

/**
 * Called once. Where a press changes its button, or puts another in its place, the second half of a double tap does
 * nothing there: it would take the next step as well. Whoever presses the same button quickly, such as "+", or does
 * something else in between, is never held up.
 */
export function settleChangedButtons(): void {
  const shield = document.createElement('div')
  // An open dialog makes everything beside it deaf.
  shield.style.cssText =
    'position:fixed;width:2rem;height:2rem;translate:-50% -50%;z-index:2147483647;pointer-events:auto'
  for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'])
    window.addEventListener(type, event => swallow(event, shield), { capture: true })

  let watch = 0
  let place = { x: 0, y: 0 }
  let standing: ReturnType<typeof setTimeout>
  const lift = () => {
    clearTimeout(standing)
    shield.remove()
  }
  const goOn = () => {
    watch++
    lift()
  }
  const watchPlace = (x: number, y: number, pressed: HTMLElement) => {
    const others = new Set(document.getElementsByTagName('button'))
    const own = ++watch
    place = { x, y }
    const end = performance.now() + WATCHED
    const first = whatItDoes(pressed)
    let last = first
    const look = () => {
      if (own !== watch || performance.now() > end) return
      setTimeout(look, LOOKS)
      // All that lies below is only asked for where it is needed: on a page that is being drawn it takes long.
      const now = controlOf(
        shield.isConnected
          ? document.elementsFromPoint(x, y).find(element => element !== shield)
          : document.elementFromPoint(x, y),
      )
      if (!now) return
      const present = whatItDoes(now)
      // Its line is gone, and the next one has moved up with the same button.
      const isNext = !pressed.isConnected && now !== last.control && others.has(now as HTMLButtonElement)
      if (isSame(present, last) && !isNext) return
      last = present
      lift()
      // It was busy for a moment, and does again what it did.
      if (isSame(present, first) && !isNext) return
      shield.style.left = `${x}px`
      shield.style.top = `${y}px`
      document.body.append(shield)
      standing = setTimeout(lift, SETTLES)
    }
    setTimeout(look, LOOKS)
  }
  const hear = ({ target, detail, clientX, clientY }: MouseEvent) => {
    const pressed = controlOf(target)
    // Keys press the button that has the focus, wherever it stands.
    if (pressed && detail > 0) watchPlace(clientX, clientY, pressed)
  }
  window.addEventListener('click', hear, { capture: true })
  window.addEventListener('keydown', goOn, { capture: true })
  // A phone's keyboard tells no keys.
  window.addEventListener('input', goOn, { capture: true })
  window.addEventListener(
    'pointermove',
    ({ clientX, clientY }) => {
      if (Math.hypot(clientX - place.x, clientY - place.y) > AWAY) goOn()
    },
    { capture: true, passive: true },
  )
}

function swallow(event: Event, shield: HTMLElement): void {
  if (event.target !== shield) return
  event.preventDefault()
  event.stopImmediatePropagation()
}

const controlOf = (target: EventTarget | null | undefined) =>
  target instanceof Element ? target.closest<HTMLElement>(CONTROL) : null

type Doing = { control: HTMLElement; words: string; row: Element | null; of: string }

/** What it does, and in a list to whom. */
function whatItDoes(control: HTMLElement): Doing {
  const row = control.closest('tr, li')
  const words = control.getAttribute('aria-label') ?? control.textContent
  return { control, words, row, of: row?.textContent.slice(0, 20) ?? '' }
}

const isSame = (one: Doing, other: Doing) =>
  (one.words === other.words || isCounting(one, other)) && (one.row === other.row || one.of === other.of)

/** "Agregar (2)" adds another one, as "Agregar (1)" did; a pager's "3" leads elsewhere than its "4". */
function isCounting(one: Doing, other: Doing): boolean {
  const text = ({ words }: Doing) => words.replace(/\d+/g, '').trim()
  return one.control === other.control && text(one) !== '' && text(one) === text(other)
}
