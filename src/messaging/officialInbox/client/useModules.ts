import { usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'

type ModuleConfig = { crm_enabled?: boolean; qpl_enabled?: boolean }

/** Whether the company works with the CRM and with the service desk. */
export function useModules(): { tieneCRM: boolean; tieneQPL: boolean } {
  const { moduleConfig } = usePage<SharedPageProps & { moduleConfig?: ModuleConfig }>().props
  return { tieneCRM: moduleConfig?.crm_enabled ?? false, tieneQPL: moduleConfig?.qpl_enabled ?? false }
}
