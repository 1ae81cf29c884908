import { router } from '@inertiajs/react'
import { useEffect } from 'react'

const [arrival] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
/**
 * Whether the page on screen comes out of the browser's history, as it was left. After a reload in between the browser
 * loads the whole document for that.
 */
let isReturning = arrival?.type === 'back_forward'
window.addEventListener('popstate', () => {
  isReturning = true
})
router.on('start', () => {
  isReturning = false
})

/** What the parts of a page want anew, in one question. */
let wanted: Set<string> | 'all' | undefined

function ask(props: readonly string[] | undefined): void {
  // The router draws the page within its own listener, which may run before the one above.
  if (!wanted) setTimeout(renew)
  if (!props) wanted = 'all'
  else if (wanted !== 'all') wanted = new Set([...(wanted ?? []), ...props])
}

function renew(): void {
  const only = wanted
  wanted = undefined
  if (isReturning && navigator.onLine) router.reload(only === 'all' ? {} : { only: [...(only ?? [])] })
}

/**
 * For pages to which people come back by the phone's own button: what they closed meanwhile must not look open. Lists
 * have it from `useServerList`.
 */
export function useFreshProps(...props: string[]): void {
  useFreshPage(props)
}

/** The same for these props, or for all of them. */
export function useFreshPage(only: readonly string[] | undefined): void {
  const names = only?.join()
  useEffect(() => {
    if (names !== '') ask(names?.split(','))
  }, [names])
}
