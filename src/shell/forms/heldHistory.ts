type Holder = (event: PopStateEvent) => void

/** The last one to come hears it. */
let holders: Holder[] = []

/** Called once, before the page router begins: what it hears first, it can't be kept from. */
export function watchHistory(): void {
  window.addEventListener('popstate', event => holders.at(-1)?.(event))
}

/** Hears of every move through the browser's history before the router does. Returns the way to end that. */
export function holdHistory(next: Holder): () => void {
  holders = [...holders, next]
  return () => {
    holders = holders.filter(holder => holder !== next)
  }
}
