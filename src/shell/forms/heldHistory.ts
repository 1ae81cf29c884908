type Holder = (event: PopStateEvent) => void

let holder: Holder | undefined

/** Called once, before the page router begins: what it hears first, it can't be kept from. */
export function watchHistory(): void {
  window.addEventListener('popstate', event => holder?.(event))
}

/** Hears of every move through the browser's history before the router does. Returns the way to end that. */
export function holdHistory(next: Holder): () => void {
  holder = next
  return () => {
    if (holder === next) holder = undefined
  }
}
