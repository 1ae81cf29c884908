/*
 * Lists cost centres as cards, with a search form above and a pager below. The page of centres
 * comes in through the props and passes through useDeletion, whose list is what gets drawn and
 * whose remove is what a card calls. One permission check governs the create buttons and, through
 * the presence of a callback, the edit and delete icons on the cards. The type that describes a
 * centre here also serves the detail page.
 */
import { Head, Link } from '@inertiajs/react'
import { Building, Eye, Landmark, Plus } from 'lucide-react'
import type { CentroCosto } from '@/finance/model/costCentres'
import { formatMontoDocumento } from '@/finance/model/money'
import { SearchForm } from '@/finance/SearchForm'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { LinkPager } from '@/shell/lists/LinkPager'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/** A centre with whom and what it belongs to. */
export type CostCentre = CentroCosto & {
  /**
   * Null and undefined both mean a centre without a parent, and the card then leaves the line out.
   */
  parent?: { id: number; codigo: string; nombre: string } | null
  responsable?: { nombre: string; apellido?: string | null } | null
  /**
   * An absent count is treated like 0 by CentreCard, which then shows no count.
   */
  gastos_count?: number
}

type CostCentresIndexProps = { centrosCostos: LinkedData<CostCentre>; filters: { search?: string | null } }

export default function CostCentresIndex({ centrosCostos, filters }: CostCentresIndexProps) {
  // Checked once for the whole page. The cards learn of it only by getting onRemove or not, so
  // they need no knowledge of permissions.
  const mayWrite = can(useUser(), 'gestionar gastos')
  // Draw from list and not from centrosCostos.data, so that whatever useDeletion changes in it
  // reaches both the cards and the empty state. The pager still gets the data as it came.
  const { list, remove } = useDeletion(centrosCostos, {
    address: id => route('finanzas.centros-costos.destroy', id),
    question: () => '¿Eliminar centro de costo?',
    description: () => 'Esta acción no se puede deshacer. El centro de costo será eliminado permanentemente.',
    // Carries the centre's name, since this text stands for one particular deletion, while the
    // question above is worded the same for each centre.
    queuedAs: ({ nombre }: CostCentre) => ({ title: `Eliminar el centro de costo ${nombre}` }),
  })
  // The choice between cards and empty state looks only at the length of list, so a search without
  // hits shows the same empty state as having no centres at all.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Centros de Costos"
          subtitle="Áreas internas para clasificar gastos"
          icon={<Building />}
          actions={
            mayWrite
              ? [
                  {
                    label: 'Nuevo Centro de Costo',
                    icon: <Plus />,
                    href: route('finanzas.centros-costos.create'),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Centros de Costos" />
      <SearchForm
        address={route('finanzas.centros-costos.index')}
        search={filters.search}
        placeholder="Buscar por código o nombre..."
      />
      {list.data.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={Building}
            title="No hay centros de costo"
            description="Comienza creando tu primer centro de costo."
            action={
              mayWrite && (
                <ButtonLink href={route('finanzas.centros-costos.create')}>Crear Centro de Costo</ButtonLink>
              )
            }
          />
        </div>
      ) : (
        <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3">
          {list.data.map(centre => (
            <CentreCard
              key={centre.id}
              centre={centre}
              onRemove={mayWrite ? () => remove(centre) : undefined}
            />
          ))}
        </ul>
      )}
      <LinkPager data={centrosCostos} />
    </AppLayout>
  )
}

/**
 * Without onRemove the card loses the edit icon along with the delete icon, since both come from
 * one component. The links to the detail page remain for everybody.
 */
function CentreCard({ centre, onRemove }: { centre: CostCentre; onRemove?: () => void }) {
  const {
    id,
    nombre,
    codigo,
    activo,
    parent,
    responsable,
    presupuesto_mensual,
    moneda,
    banco,
    gastos_count,
  } = centre
  // Comparing Number(...) with 0 hides missing and zero values alike: undefined becomes NaN, null
  // becomes 0 and a text such as '0.00' becomes 0. Writing the bare value before && would print a
  // 0 on the card, because React renders the number zero. The ?? 0 after gastos_count only
  // satisfies the type, as no undefined count gets past the comparison.
  return (
    <li className="card flex flex-col gap-1.5 p-4">
      <div className="flex items-start justify-between gap-2">
        <Link href={route('finanzas.centros-costos.show', id)} className="min-w-0 hover:underline">
          <span className="block truncate font-semibold">{nombre}</span>
          <span className="font-mono text-muted-foreground text-xs">{codigo}</span>
        </Link>
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
      </div>
      {parent && <p className="text-muted-foreground">↳ {parent.nombre}</p>}
      {responsable && <p>Responsable: {fullName(responsable)}</p>}
      {Number(presupuesto_mensual) > 0 && (
        <p>Presupuesto: {formatMontoDocumento(presupuesto_mensual, moneda)}</p>
      )}
      {banco && (
        <p className="flex items-center gap-2 text-muted-foreground">
          <Landmark className="size-4" aria-hidden /> {banco}
        </p>
      )}
      <div className="mt-auto flex items-center justify-end gap-1">
        {Number(gastos_count) > 0 && (
          <span className="mr-auto text-muted-foreground text-xs">
            {counted(gastos_count ?? 0, 'gasto asociado', 'gastos asociados')}
          </span>
        )}
        <ButtonLink
          variant="ghost"
          size="icon"
          href={route('finanzas.centros-costos.show', id)}
          aria-label={`Ver ${nombre}`}
        >
          <Eye />
        </ButtonLink>
        {onRemove && (
          <EditAndDeleteIcons
            of={nombre}
            edit={route('finanzas.centros-costos.edit', id)}
            onDelete={onRemove}
          />
        )}
      </div>
    </li>
  )
}
