import { router } from '@inertiajs/react'
import { useEffect } from 'react'

const LEFTOVER = 'cached_permissions'

/** Some servers lead here with a user's whole rights in the address, which nobody should share or bookmark. */
export function useCleanAddress(): void {
  useEffect(() => {
    const address = new URL(location.href)
    if (!address.searchParams.has(LEFTOVER)) return
    for (const name of [...address.searchParams.keys()]) {
      if (name.startsWith(LEFTOVER)) address.searchParams.delete(name)
    }
    // The history entry holds the page object: only the router may change its address.
    const url = address.pathname + address.search + address.hash
    router.replace({ url, preserveState: true, preserveScroll: true })
  }, [])
}
