/*
 * Shows the warehouses as a grid of cards, with a text search and filters by type and state above
 * them. The rows come in as page props and are drawn in the order given; nothing is sorted or
 * narrowed here. One list object from useServerList feeds the three filter controls and also
 * decides which text an empty page shows. The same rows go to the offline hook and to the deletion
 * hook, whose remove each card calls with its own row. The type options serve twice: as choices of
 * the filter and as the names on the badges.
 */
import { Head } from '@inertiajs/react'
import { MapPin, Plus, Warehouse } from 'lucide-react'
import type { Almacen, TipoAlmacen } from '@/finance/model/stock'
import { localRows } from '@/finance/stock/localRows'
import { CARD_GRID, RecordCard } from '@/finance/stock/RecordCard'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { useInvAlmacenesOffline } from '@/offline/hooks/collections'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge, type Tone } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * What a row may carry on top of the plain warehouse. Both extras are optional, so the card has to
 * manage without the count and without the person.
 */
type Row = Almacen & {
  stocks_count?: number
  responsable?: { nombre?: string | null; apellido?: string | null } | null
}
type AlmacenesIndexProps = { almacenes?: Row[]; tiposAlmacen?: TipoAlmacen[]; filters?: Filters }

/**
 * The types known without asking the server, keyed by slug. They give a badge its tone, and their
 * labels step in where the server names no such type. A slug that isn't here gets an undefined
 * tone, hence the `?.` where the badge reads it.
 */
const USUAL: Record<string, { label: string; tone: Tone }> = {
  principal: { label: 'Principal', tone: 'primary' },
  secundario: { label: 'Secundario', tone: 'neutral' },
  transito: { label: 'Tránsito', tone: 'info' },
  devolucion: { label: 'Devolución', tone: 'error' },
}
/**
 * Values of the `estado` filter. They are words of their own, not the boolean `activo` that a row
 * carries.
 */
const STATES = [
  { value: 'activos', label: 'Activos' },
  { value: 'inactivos', label: 'Inactivos' },
]

export default function AlmacenesIndex(props: AlmacenesIndexProps) {
  // The defaults stand in for undefined only, so a null prop would pass through them.
  const { almacenes = [], tiposAlmacen = [], filters = {} } = props
  // The names under `only` are props of this page: the rows and the filters, but not tiposAlmacen,
  // which no filter changes.
  const list = useServerList(route('inventario.almacenes.index'), filters, { only: ['almacenes', 'filters'] })
  // Called for its effect alone; the cards below are drawn from the props and not from this hook.
  useInvAlmacenesOffline(localRows.warehouses(almacenes))
  // The hook takes an object with the rows under `data`, as a paginated list has them, so the
  // plain array is wrapped.
  const { remove } = useDeletion(
    { data: almacenes },
    {
      address: id => route('inventario.almacenes.destroy', id),
      question: () => '¿Eliminar almacén?',
      description: ({ nombre }: Row) =>
        `¿Estás seguro de eliminar "${nombre}"? Esta acción no se puede deshacer y se perderá todo el historial de stock asociado.`,
      // Carries the name because this title has to make sense away from the card.
      queuedAs: ({ nombre }: Row) => ({ title: `Eliminar el almacén ${nombre}` }),
    },
  )
  // Types from the server replace the usual four altogether, they aren't merged. With none sent,
  // the filter offers principal, secundario, transito and devolucion; with a single `frio` sent,
  // it offers that one alone. A badge looks here first, then in USUAL, and at last shows the bare
  // slug.
  const kinds = tiposAlmacen.length
    ? tiposAlmacen.map(({ slug, nombre }) => ({ value: slug, label: nombre }))
    : Object.entries(USUAL).map(([value, { label }]) => ({ value, label }))
  const create = route('inventario.almacenes.create')
  const mayWrite = useMayWriteStock()
  return (
    <AppLayout
      header={
        <PageHeader
          title="Almacenes"
          subtitle="Gestiona tus almacenes y ubicaciones de inventario"
          icon={<Warehouse />}
          actions={mayWrite ? [{ label: 'Nuevo Almacén', icon: <Plus />, href: create }] : []}
        />
      }
    >
      <Head title="Almacenes" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre, código o dirección..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={kinds} />
        <SelectFilter list={list} name="estado" all="Todos" options={STATES} />
      </ListFilters>
      {almacenes.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={Warehouse}
            title="No hay almacenes"
            description={
              list.isFiltered
                ? 'Ninguno coincide con lo que buscas.'
                : 'Crea tu primer almacén para comenzar a gestionar inventario.'
            }
            action={mayWrite && <ButtonLink href={create}>Nuevo Almacén</ButtonLink>}
          />
        </div>
      ) : (
        <ul className={CARD_GRID}>
          {almacenes.map(warehouse => {
            const { id, nombre, codigo, tipo, activo, direccion, stocks_count = 0 } = warehouse
            // `||` and not `??`, so that an empty written name also gives way to the linked
            // person. If both come out empty, the card leaves the line away.
            const keeper = warehouse.responsable_nombre || fullName(warehouse.responsable)
            return (
              <RecordCard
                key={id}
                icon={
                  <span className="flex size-11 shrink-0 items-center justify-center rounded-md bg-info-soft text-info-ink">
                    <Warehouse className="size-5" aria-hidden />
                  </span>
                }
                name={nombre}
                code={codigo}
                badges={
                  <>
                    <Badge tone={USUAL[tipo]?.tone}>
                      {kinds.find(({ value }) => value === tipo)?.label ?? USUAL[tipo]?.label ?? tipo}
                    </Badge>
                    <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
                  </>
                }
                editHref={route('inventario.almacenes.edit', id)}
                address={route('inventario.almacenes.destroy', id)}
                onRemove={() => remove(warehouse)}
              >
                {direccion && (
                  <p className="flex items-start gap-1.5">
                    <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden /> {direccion}
                  </p>
                )}
                <p>{counted(stocks_count, 'producto')}</p>
                {keeper && <p>Responsable: {keeper}</p>}
              </RecordCard>
            )
          })}
        </ul>
      )}
    </AppLayout>
  )
}
