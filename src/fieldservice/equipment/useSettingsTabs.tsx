import { router } from '@inertiajs/react'
import { Settings, Warehouse } from 'lucide-react'
import { useTenantId } from '@/lib/useTenantId'
import type { PageHeaderTabs } from '@/shell/PageHeader'

const ITEMS = [
  { value: 'ubicaciones', label: 'Ubicaciones', icon: <Warehouse /> },
  { value: 'campos-custom', label: 'Campos Custom', icon: <Settings /> },
]

/** The two halves of the inventory's settings, each a page of its own. */
export function useSettingsTabs(value: 'ubicaciones' | 'campos-custom'): PageHeaderTabs {
  const empresa = useTenantId()
  return {
    value,
    items: ITEMS,
    onChange: next => next !== value && router.visit(route(`fieldservice.inventario.${next}.index`, empresa)),
  }
}
