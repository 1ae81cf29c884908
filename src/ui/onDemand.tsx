import {
  type ComponentType,
  createElement,
  type FunctionComponent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { flushSync } from 'react-dom'
import { toast } from '@/ui/toast'

type OnDemand<Props> = FunctionComponent<Props> & {
  /** Fetches the part ahead of its first use. */
  fetch: () => Promise<unknown>
}

/**
 * A part that loads when it is first drawn, so that the screen doesn't wait for it:
 * `onDemand(() => import('./Calendar').then(file => file.Calendar))`. Until then the stand-in is there, and a press
 * on it isn't lost: the part starts with `defaultOpen`.
 */
export function onDemand<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  standIn?: (props: Props) => ReactNode,
): OnDemand<Props> {
  let loading: Promise<void> | undefined
  let loaded: ComponentType<Props> | undefined
  const fetch = () => {
    loading ??= persistently(load).then(part => {
      loaded = part
    })
    return loading
  }
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each part, when its file loads
  function Part(props: Props) {
    // What is there already is drawn at once. Suspense would hold back what comes a moment later.
    const [part, setPart] = useState(() => {
      // It travels while the screen around it is drawn.
      void fetch()
      return loaded
    })
    const [pressed, setPressed] = useState(false)
    const place = useRef<HTMLSpanElement>(null)
    const giveUp = useEffectEvent(() => {
      setPressed(false)
      const { onClose } = props as { onClose?: () => void }
      if (!onClose) return
      toast.error('No se pudo abrir', { description: 'Inténtalo de nuevo cuando vuelva la conexión.' })
      onClose()
    })
    useEffect(() => {
      if (part) return
      let isWaiting = true
      const show = () =>
        void fetch()
          .then(pressEnded)
          .then(() => isWaiting && keepingFocus(place.current, () => setPart(() => loaded)))
      // The screen around it comes first.
      const frame = requestAnimationFrame(() => setTimeout(show))
      return () => {
        isWaiting = false
        cancelAnimationFrame(frame)
      }
    }, [part])
    const { open, isOpen = open } = props as { open?: boolean; isOpen?: boolean }
    // Nobody misses a part that is closed, however long it travels.
    const isAwaited = !part && isOpen !== false
    useEffect(() => {
      if (!isAwaited) return
      const late = setTimeout(giveUp, LATE_MS)
      return () => clearTimeout(late)
    }, [isAwaited])
    if (part) return createElement(part, pressed ? { defaultOpen: true, ...props } : props)
    return (
      standIn && (
        <span
          ref={place}
          className="contents"
          onPointerDownCapture={notePress}
          onClickCapture={() => setPressed(true)}
        >
          {standIn(props)}
        </span>
      )
    )
  }
  return Object.assign(Part, { fetch })
}

/** Whoever has come to the stand-in by keyboard goes on from the part that takes its place. */
function keepingFocus(standIn: HTMLElement | null, change: () => void): void {
  const around = standIn?.contains(document.activeElement) ? standIn.parentElement : null
  if (!standIn || !around) {
    change()
    return
  }
  const place = [...around.children].indexOf(standIn)
  flushSync(change)
  const part = around.children[place]
  if (document.activeElement !== document.body || !(part instanceof HTMLElement)) return
  const control = part.matches(FOCUSABLE) ? part : part.querySelector<HTMLElement>(FOCUSABLE)
  control?.focus({ preventScroll: true })
}

const FOCUSABLE = 'button, input, textarea, select, a[href], [tabindex]'

/** A press that has begun on the stand-in ends there: in between it would be taken away from under the finger. */
let press: Promise<void> | undefined
const pressEnded = (): Promise<void> | undefined => press

function notePress(): void {
  press = new Promise(resolve => {
    const end = () => {
      window.removeEventListener('pointerup', end)
      window.removeEventListener('pointercancel', end)
      // The click comes right after it.
      setTimeout(() => {
        press = undefined
        resolve()
      })
    }
    window.addEventListener('pointerup', end)
    window.addEventListener('pointercancel', end)
  })
}

/** A dialog that opens so long after its press surprises whoever does something else by then. */
const LATE_MS = 8000

const RETRY_MS = 10_000

let tellLost = () => {}

/** Calls back when a part fails to load once more: another try may never succeed on this page. */
export function whenLost(listener: () => void): void {
  tellLost = listener
}

/**
 * A part that a lost connection kept back comes with the next one. A failure would take the whole screen down, and
 * with it what someone has entered there.
 */
export async function persistently<Result>(load: () => Promise<Result>, isRepeated = false): Promise<Result> {
  try {
    return await load()
  } catch {
    if (isRepeated) tellLost()
    await new Promise<void>(resolve => {
      setTimeout(resolve, RETRY_MS)
      window.addEventListener('online', () => resolve(), { once: true })
    })
    return persistently(load, true)
  }
}
