import type { Page } from '@inertiajs/core'
import { currentUser, identityOf } from '@/offline/queue/currentUser'

/** What the page router keeps in an entry of the browser's history: the whole page, and how far it was scrolled. */
type State = { key?: number; page?: unknown } | null

/**
 * The router writes each page with all its rows into the browser's history before it draws it, and again for every
 * place that is scrolled to. With long lists that takes longer than the drawing. Here an entry gets a mere key at
 * first. Its page stays in memory and follows when the browser has nothing else to do, so that the way back works
 * after a reload too. An entry that was left before is found in memory; after a reload the router asks the server.
 *
 * Called once, before anybody else hears of `popstate`.
 */
export function lightenHistory(): void {
  const push = history.pushState.bind(history)
  const replace = history.replaceState.bind(history)
  let shown = unlessOthers(history.state)
  /** The browser's entry holds less than what is shown. */
  let isAhead = false
  /** What was left like that. */
  const left = new Map<number, State>()

  const leave = () => {
    if (isAhead && shown?.key) left.set(shown.key, shown)
  }
  const show = (state: State, ahead: boolean) => {
    shown = state
    isAhead = ahead
    if (ahead) whenIdle(write)
  }
  const write = () => {
    if (!isAhead) return
    try {
      replace(shown, '')
      isAhead = false
    } catch {
      // Too large for this browser, or more than mere data: it stays in memory.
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
    const stored: State = event.state
    const kept = left.get(stored?.key ?? 0)
    if (kept?.key) left.delete(kept.key)
    show(unlessOthers(kept ?? stored), kept !== undefined)
    Object.defineProperty(event, 'state', { value: shown })
  })
  window.addEventListener('pagehide', write)
}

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

/** Some browsers don't tell. */
const whenIdle = (work: () => void) =>
  typeof requestIdleCallback === 'function' ? requestIdleCallback(work) : setTimeout(work, 200)
