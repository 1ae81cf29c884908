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

/** For pages to which people come back by the phone's own button: what they closed meanwhile must not look open. */
export function useFreshProps(...props: string[]): void {
  const only = props.join()
  useEffect(() => {
    // The router draws the page within its own listener, which may run before the one above.
    const timer = setTimeout(() => {
      if (only && isReturning && navigator.onLine) router.reload({ only: only.split(',') })
    })
    return () => clearTimeout(timer)
  }, [only])
}
