import { router } from '@inertiajs/react'

/** Visits a page that may be out of reach; without a connection the present one simply stays. */
export function openIfPossible(url: string): void {
  router.visit(url, { onNetworkError: () => false })
}
