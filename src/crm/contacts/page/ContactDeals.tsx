/*
 * Lists the deals of a contact in a table, with a message in place of the rows when there are
 * none. The columns depend on nothing from the page, so they are made once for the module.
 */
import { Handshake } from 'lucide-react'
import { type Deal, dealStages } from '@/crm/model/deals'
import { RecordLink } from '@/crm/model/RecordLink'
import { formatDay, formatMoney } from '@/lib/format'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * None of these columns is marked sortable; the deals are handed on in the order they arrive.
 */
const COLUMNS: Column<Deal>[] = [
  {
    key: 'titulo',
    header: 'Negocio',
    cell: ({ id, titulo }) => (
      <RecordLink to="deal" id={id}>
        {titulo}
      </RecordLink>
    ),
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
    // A deal without a currency is shown in USD, and one without an amount as a dash.
    cell: ({ valor_estimado, moneda }) => formatMoney(valor_estimado, moneda || 'USD', { empty: '-' }),
  },
  {
    key: 'fecha_cierre_estimada',
    header: 'Cierre estimado',
    cell: ({ fecha_cierre_estimada }) => formatDay(fecha_cierre_estimada, '-'),
  },
]

export const ContactDeals = ({ deals }: { deals: Deal[] }) => (
  <DataTable
    label="Negocios"
    rows={deals}
    rowKey={deal => deal.id}
    columns={COLUMNS}
    empty={<EmptyState icon={Handshake} title="No hay negocios con este contacto" />}
  />
)
