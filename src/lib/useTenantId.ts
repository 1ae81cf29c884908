import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'

/** The signed-in user's company, for addresses that name it. */
export const useTenantId = (): number => tenantId(useUser()) ?? 0
