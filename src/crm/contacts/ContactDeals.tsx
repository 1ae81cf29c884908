/*
 * Shows a contact's deals in a table with stage, value and expected closing day. The link to a
 * deal sits in its title, since the table itself is given no addresses for its rows.
 */
import { Link } from '@inertiajs/react'
import { Handshake } from 'lucide-react'
import { type Deal, dealStages } from '@/crm/model/deals'
import { formatDay, formatMoney } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

const COLUMNS: Column<Deal>[] = [
  {
    key: 'titulo',
    header: 'Negocio',
    cell: ({ id, titulo }) => {
      // Looked up for each row; where the route isn't known, the title stays as plain text of the
      // same weight.
      const page = routeIfKnown('crm.deals.show', [id])
      return page ? (
        <Link href={page} className="font-medium hover:text-primary-ink">
          {titulo}
        </Link>
      ) : (
        <span className="font-medium">{titulo}</span>
      )
    },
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
    // A missing or empty currency is taken as USD, so 5000 without one is formatted as dollars.
    // The dash is the text for an empty amount.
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
