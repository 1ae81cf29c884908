import { router } from '@inertiajs/react'

/** The router's own way to visit, kept from before its writes learnt to wait for a connection. */
export const ownVisit = router.visit.bind(router)
