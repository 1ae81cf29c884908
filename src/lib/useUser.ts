import { usePage } from '@inertiajs/react'
import type { AuthUser, SharedPageProps } from '@/lib/page'

/** Whoever of the staff is signed in. Guests' and customers' pages have nobody here. */
export const useUser = (): AuthUser | null => usePage<SharedPageProps>().props.auth?.user ?? null
