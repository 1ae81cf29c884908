/** For a holder whom a move doesn't concern: the one before it hears it then. */
export const PASS = Symbol('pass')

type Holder = (event: PopStateEvent) => unknown

/** The last one to come hears it first. */
let holders: Holder[] = []

/** Called once, before the page router begins: what it hears first, it can't be kept from. */
export function watchHistory(): void {
  window.addEventListener('popstate', event => void holders.findLast(hold => hold(event) !== PASS))
}

/** Hears of every move through the browser's history before the router does. Returns the way to end that. */
export function holdHistory(next: Holder): () => void {
  holders = [...holders, next]
  return () => {
    holders = holders.filter(holder => holder !== next)
  }
}
