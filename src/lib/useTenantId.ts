import { usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { tenantId } from '@/lib/user'

/** The signed-in user's company, for addresses that name it. */
export const useTenantId = (): number => tenantId(usePage<SharedPageProps>().props.auth?.user) ?? 0
