import { usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { tenantId } from '@/lib/user'

/** The company that every address of field service names. */
export function useEmpresa(): number {
  const { auth } = usePage<SharedPageProps>().props
  return tenantId(auth?.user) ?? 0
}
