import { Star } from 'lucide-react'
import type { Currency } from '@/crm/model/deals'
import { SettingList } from '@/crm/settings/SettingList'
import type { LinkedData } from '@/lib/page'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Badge } from '@/ui/Badge'
import type { Column } from '@/ui/DataTable'

const COLUMNS: Column<Currency>[] = [
  {
    key: 'codigo',
    header: 'Código',
    width: '8rem',
    cell: ({ codigo, es_default }) => (
      <span className="flex items-center gap-1.5 font-mono">
        {codigo}
        {es_default && (
          <Star aria-label="Moneda por defecto" className="size-4 fill-current text-warning phone:hidden" />
        )}
      </span>
    ),
  },
  { key: 'nombre', header: 'Nombre', cell: ({ nombre }) => nombre },
  {
    key: 'simbolo',
    header: 'Símbolo',
    width: '7rem',
    cell: ({ simbolo }) => <span className="font-mono text-base">{simbolo}</span>,
  },
  {
    key: 'es_default',
    header: 'Por Defecto',
    width: '9rem',
    phone: 'none',
    cell: ({ es_default }) =>
      es_default ? (
        <Badge tone="primary" icon={<Star className="fill-current" />}>
          Default
        </Badge>
      ) : (
        <span className="text-muted-foreground">-</span>
      ),
  },
  {
    key: 'habilitado',
    header: 'Estado',
    width: '7rem',
    phone: 'corner',
    cell: ({ habilitado }) => (
      <Badge tone={habilitado ? 'success' : 'neutral'}>{habilitado ? 'Activa' : 'Inactiva'}</Badge>
    ),
  },
]

export default function CrmCurrenciesIndex({ monedas }: { monedas: LinkedData<Currency> }) {
  const { isOnline } = useOnlineStatus()
  return (
    <SettingList
      title="Monedas"
      subtitle="Gestiona las monedas disponibles para los negocios"
      routes="crm.monedas"
      isOnline={isOnline}
      rows={monedas}
      columns={COLUMNS}
      createText="Nueva Moneda"
      emptyText="No hay monedas registradas"
      question={({ nombre, codigo }) => ({
        title: '¿Eliminar moneda?',
        description: `¿Estás seguro de que deseas eliminar la moneda "${nombre}" (${codigo})? Esta acción no se puede deshacer.`,
      })}
    />
  )
}
