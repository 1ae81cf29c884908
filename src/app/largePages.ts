type State = { page?: { props?: object } } | null

/** Rows of a list that comes as a whole. */
const MANY = 1000

/**
 * Called once, before the router begins. The browser copies each page into its history before it is shown, which takes
 * longer than all else where it has thousands of rows: such a page goes there once it stands. Whoever has left it before
 * that gets it from the server on the way back, as with one that is too large for the history.
 */
export function keepLargePagesLater(): void {
  const push = history.pushState
  history.pushState = (state: State, unused, url) => {
    if (!isLarge(state)) return push.call(history, state, unused, url)
    const { page, ...rest } = state!
    push.call(history, rest, unused, url)
    const { href } = location
    whenShown(() => {
      const present = history.state as State
      if (!present || present.page || location.href !== href) return
      try {
        history.replaceState({ ...present, page }, '')
      } catch {
        // More than the browser keeps.
      }
    })
  }
}

/** iPhones don't tell when they have time. */
const whenShown = (work: () => void) =>
  'requestIdleCallback' in window ? requestIdleCallback(work, { timeout: 1000 }) : setTimeout(work, 300)

const isLarge = (state: State) =>
  Object.values(state?.page?.props ?? {}).some(value => Array.isArray(value) && value.length > MANY)
