/*
 * Lists a company's deals in a table, each row leading to the deal's own page when the user may
 * open it. The button for a new deal has two places: above the table when there are rows, inside
 * the empty state when there are none. The button and the row links hang on the same permission,
 * and each also needs its own route to be known.
 */
import { Handshake, Plus } from 'lucide-react'
import { useRecordPage } from '@/crm/companies/page/useRecordPage'
import { type Deal, dealStages } from '@/crm/model/deals'
import { formatDay, formatMoney } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

const COLUMNS: Column<Deal>[] = [
  {
    key: 'titulo',
    header: 'Negocio',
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
    className: 'whitespace-nowrap',
    cell: ({ valor_estimado, moneda }) => formatMoney(valor_estimado, moneda, { decimals: 2 }),
  },
  {
    key: 'fecha_cierre_estimada',
    header: 'Cierre estimado',
    className: 'whitespace-nowrap',
    cell: ({ fecha_cierre_estimada }) => formatDay(fecha_cierre_estimada, ''),
  },
]

export function DealsTab({ companyId, deals }: { companyId: number; deals: Deal[] }) {
  const user = useUser()
  // Without the permission this is false, and without a known route it is falsy as well. addButton
  // then turns falsy in turn, so neither of its two places renders it.
  const createHref =
    can(user, 'ver crm negocios') && routeIfKnown('crm.deals.create', { crm_empresa_id: companyId })
  const addButton = createHref && (
    <ButtonLink href={createHref}>
      <Plus /> Nuevo Negocio
    </ButtonLink>
  )
  // Undefined when the permission or the route is missing, and the table then gets no addresses
  // for its rows.
  const pageOf = useRecordPage('crm.deals.show', 'ver crm negocios')
  return (
    <>
      {deals.length > 0 && addButton && <div className="flex justify-end">{addButton}</div>}
      <DataTable
        label="Negocios"
        rows={deals}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        hrefOf={pageOf}
        empty={<EmptyState icon={Handshake} title="Esta empresa no tiene negocios" action={addButton} />}
      />
    </>
  )
}
