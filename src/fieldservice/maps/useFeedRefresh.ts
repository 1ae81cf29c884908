import { router } from '@inertiajs/react'
import { useEffect } from 'react'

const EVERY_MS = 60_000

/** Asks for these props once a minute while somebody can see the page, and at once when he comes back to it. */
export function useFeedRefresh(...props: string[]) {
  const names = props.join()
  useEffect(() => {
    let last = Date.now()
    const refresh = () => {
      if (document.visibilityState !== 'visible' || !navigator.onLine || Date.now() - last < EVERY_MS) return
      last = Date.now()
      router.reload({ only: names.split(',') })
    }
    const timer = setInterval(refresh, EVERY_MS / 12)
    document.addEventListener('visibilitychange', refresh)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', refresh)
    }
  }, [names])
}
