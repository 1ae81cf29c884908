import { Handshake } from 'lucide-react'
import { useRecordPage } from '@/crm/companies/page/useRecordPage'
import { type Deal, dealStages } from '@/crm/model/deals'
import { formatDay, formatMoney } from '@/lib/format'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

const COLUMNS: Column<Deal>[] = [
  {
    key: 'titulo',
    header: 'Oportunidad',
    width: '44%',
    cell: deal => <TwoLines first={deal.titulo} second={deal.descripcion} />,
  },
  {
    key: 'etapa',
    header: 'Etapa',
    phone: 'corner',
    cell: ({ etapa }) => <StatusBadge of={dealStages} value={etapa} />,
  },
  {
    key: 'valor_estimado',
    header: 'Valor',
    align: 'end',
    cell: ({ valor_estimado, moneda }) => formatMoney(valor_estimado, moneda, { decimals: 2 }),
  },
  {
    key: 'fecha_cierre_estimada',
    header: 'Cierre estimado',
    cell: ({ fecha_cierre_estimada }) => formatDay(fecha_cierre_estimada, ''),
  },
]

export function DealsTab({ deals }: { deals: Deal[] }) {
  const open = useRecordPage('crm.deals.show', 'ver crm negocios')
  return (
    <DataTable
      label="Oportunidades"
      rows={deals}
      rowKey={({ id }) => id}
      columns={COLUMNS}
      onOpen={open}
      empty={<EmptyState icon={Handshake} title="Esta empresa no tiene oportunidades" />}
    />
  )
}
