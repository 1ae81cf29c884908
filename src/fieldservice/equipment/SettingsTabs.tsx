import { router } from '@inertiajs/react'
import { Settings, Warehouse } from 'lucide-react'
import { useTenantId } from '@/lib/useTenantId'
import { TabList } from '@/ui/Tabs'

const ITEMS = [
  { value: 'ubicaciones', label: 'Ubicaciones', icon: <Warehouse /> },
  { value: 'campos-custom', label: 'Campos Custom', icon: <Settings /> },
]

/** The two halves of the inventory's settings, each a page of its own. */
export function SettingsTabs({ value }: { value: 'ubicaciones' | 'campos-custom' }) {
  const empresa = useTenantId()
  return (
    <TabList
      value={value}
      items={ITEMS}
      onChange={next => router.visit(route(`fieldservice.inventario.${next}.index`, empresa))}
    />
  )
}
