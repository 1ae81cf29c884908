import type { Page } from '@inertiajs/core'
import { currentUser, identityOf } from '@/offline/queue/currentUser'

/** What the page router keeps in an entry of the browser's history: the whole page, and how far it was scrolled. */
type State = { key?: number; page?: unknown } | null
/** What the browser has of it. Thousands of rows are written four times as fast as one text. */
type Entry = State & { text?: string }

/**
 * The router writes each page with all its rows into the browser's history before it draws it, and again for every
 * place that is scrolled to. With long lists that takes longer than the drawing. Here an entry gets a mere key at
 * first. Its page stays in memory and follows when the browser has nothing else to do, so that the way back works
 * after a reload too. What was left before, or is too long, is found in memory; after a reload the router asks the
 * server.
 *
 * Called once, before anybody else hears of `popstate`.
 */
export function lightenHistory(): void {
  const push = history.pushState.bind(history)
  const replace = history.replaceState.bind(history)
  let shown = unlessOthers(read(history.state))
  /** The browser's entry holds less than what is shown. */
  let isAhead = false
  /** What was left like that. */
  const left = new Map<number, State>()

  const leave = () => {
    if (!isAhead || !shown?.key) return
    left.set(shown.key, shown)
    if (left.size > MOST_LEFT) left.delete([...left.keys()][0]!)
  }
  let due: ReturnType<typeof setTimeout>
  const show = (state: State, ahead: boolean) => {
    shown = state
    isAhead = ahead
    clearTimeout(due)
    if (ahead) due = setTimeout(() => whenIdle(write), PAINTED)
  }
  const write = () => {
    if (!isAhead) return
    const { key } = shown!
    try {
      const text = JSON.stringify(shown)
      const isLong = text.length > LONGEST
      // Without its page, the place on it stays known.
      replace(isLong ? { ...shown, page: undefined } : { key, text }, '')
      isAhead = isLong
    } catch {
      // Nothing that could be written: it stays in memory.
    }
  }

  Object.defineProperties(history, {
    state: { configurable: true, get: () => shown },
    pushState: {
      configurable: true,
      value(state: State, title: string, url?: string | URL | null) {
        const key = hasPage(state) ? newKey() : undefined
        push(key ? { key } : state, title, url)
        leave()
        show(key ? { ...state, key } : state, key !== undefined)
      },
    },
    replaceState: {
      configurable: true,
      value(state: State, title: string, url?: string | URL | null) {
        const key = hasPage(state) ? (shown?.key ?? newKey()) : undefined
        // Another place on the same page can wait.
        if (!key || url || state?.page !== shown?.page) replace(key ? { key } : state, title, url)
        show(key ? { ...state, key } : state, key !== undefined)
      },
    },
  })
  window.addEventListener('popstate', event => {
    leave()
    const stored: Entry = event.state
    const kept = left.get(stored?.key ?? 0)
    if (kept?.key) left.delete(kept.key)
    show(unlessOthers(kept ?? read(stored)), kept !== undefined)
    Object.defineProperty(event, 'state', { value: shown })
  })
  window.addEventListener('beforeunload', write)
  document.addEventListener('visibilitychange', write)
}

const read = (entry: Entry): State => (entry?.text ? JSON.parse(entry.text) : entry)

/** Confidential pages come encrypted, and are nowhere else. */
const hasPage = (state: State) => typeof state?.page === 'object' && !(state.page instanceof ArrayBuffer)

/** After a sign-out or in another company, the server decides what stands at an address. */
function unlessOthers(state: State): State {
  if (!hasPage(state)) return state
  const [owner, present] = [identityOf(state!.page as Page), currentUser()]
  const isOwn = owner.user === null || (owner.user === present.user && owner.tenant === present.tenant)
  return isOwn ? state : { key: state!.key }
}

let lastKey = 0
/** The window's history still has those of its earlier loads. */
function newKey(): number {
  lastKey = Math.max(lastKey + 1, Date.now())
  return lastKey
}

/** The browser needs longer for more characters than anybody should wait who is working on the page. */
const LONGEST = 500_000
const MOST_LEFT = 10

/** By then a new page is painted, in ms. */
const PAINTED = 300

/** Some browsers don't tell. */
const whenIdle = (work: () => void) =>
  typeof requestIdleCallback === 'function' ? requestIdleCallback(work) : work()
