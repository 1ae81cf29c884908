/*
 * Shows the inventory categories as cards, with a search, links to create and edit, and removal.
 * The rows are the page's props; the search works through `list`, which is set up with the index
 * route and the props to fetch. The same rows go to the offline hook and to useDeletion, whose
 * `remove` is called by the cards.
 */
import { Head } from '@inertiajs/react'
import { FolderTree, Plus } from 'lucide-react'
import type { CategoriaInventario } from '@/finance/model/products'
import { localRows } from '@/finance/stock/localRows'
import { CARD_GRID, RecordCard } from '@/finance/stock/RecordCard'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { counted } from '@/lib/format'
import { useInvCategoriasOffline } from '@/offline/hooks/collections'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { safeColor } from '@/ui/ink'

/**
 * The extras may be absent: a missing count is read as 0, and a missing parent leaves its line out
 * of the card.
 */
type Row = CategoriaInventario & {
  parent?: { nombre: string } | null
  children_count?: number
  stocks_count?: number
}
type CategoriasInventarioIndexProps = { categorias?: Row[]; filters?: Filters }

export default function CategoriasInventarioIndex(props: CategoriasInventarioIndexProps) {
  // These defaults step in for undefined, not for null.
  const { categorias = [], filters = {} } = props
  // A further prop that depends on the search has to be named in `only` as well.
  const list = useServerList(route('inventario.categorias.index'), filters, {
    only: ['categorias', 'filters'],
  })
  useInvCategoriasOffline(localRows.categories(categorias))
  // useDeletion takes its records under `data`, so the plain array is wrapped.
  const { remove } = useDeletion(
    { data: categorias },
    {
      // The cards are given this same route as their `address`, so the two have to change
      // together.
      address: id => route('inventario.categorias.destroy', id),
      question: () => '¿Eliminar categoría?',
      // For "Cables" with 2 subcategories the warning about them follows the question; with 0, or
      // with no count at all, the text ends at the question mark.
      description: ({ nombre, children_count = 0 }: Row) =>
        `¿Estás seguro de eliminar "${nombre}"?${
          children_count > 0 ? ' Esta categoría tiene subcategorías que también se verán afectadas.' : ''
        }`,
      // A deletion that is queued carries the category's name in its title, so that several can be
      // told apart.
      queuedAs: ({ nombre }: Row) => ({ title: `Eliminar la categoría ${nombre}` }),
    },
  )
  const create = route('inventario.categorias.create')
  // Without this right both ways to create go: the header gets an empty list of actions, and the
  // empty state gets `false` for its action.
  const mayWrite = useMayWriteStock()
  return (
    <AppLayout
      header={
        <PageHeader
          title="Categorías"
          subtitle="Organiza tus productos de inventario en categorías"
          icon={<FolderTree />}
          actions={mayWrite ? [{ label: 'Nueva Categoría', icon: <Plus />, href: create }] : []}
        />
      }
    >
      <Head title="Categorías de Inventario" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar categoría..." />
      </ListFilters>
      {categorias.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={FolderTree}
            title="Sin categorías"
            description={
              list.isFiltered
                ? 'Ninguna coincide con lo que buscas.'
                : 'Crea categorías para organizar tu inventario.'
            }
            action={mayWrite && <ButtonLink href={create}>Nueva Categoría</ButtonLink>}
          />
        </div>
      ) : (
        <ul className={CARD_GRID}>
          {categorias.map(category => {
            // The whole `category` is still needed beside these, since `remove` takes the name and
            // the count for its question from it.
            const { id, nombre, codigo, activo: activa } = category
            // The icon's background is the colour with `20` put behind it, which CSS reads as
            // hexadecimal opacity: #3B82F6 becomes #3B82F620, about 13 % opaque. That works only
            // with a colour of six hexadecimal digits.
            const { color, descripcion, parent, children_count = 0, stocks_count = 0 } = category
            return (
              <RecordCard
                key={id}
                icon={
                  <span
                    className="flex size-11 shrink-0 items-center justify-center rounded-md"
                    style={{ color: safeColor(color), backgroundColor: `${safeColor(color)}20` }}
                  >
                    <FolderTree className="size-5" aria-hidden />
                  </span>
                }
                name={nombre}
                code={codigo}
                badges={<Badge tone={activa ? 'success' : 'neutral'}>{activa ? 'Activa' : 'Inactiva'}</Badge>}
                editHref={route('inventario.categorias.edit', id)}
                address={route('inventario.categorias.destroy', id)}
                onRemove={() => remove(category)}
              >
                {descripcion && <p className="line-clamp-2">{descripcion}</p>}
                {parent && <p>Padre: {parent.nombre}</p>}
                <p className="flex flex-wrap gap-x-3">
                  {children_count > 0 && <span>{counted(children_count, 'subcategoría')}</span>}
                  {stocks_count > 0 && <span>{counted(stocks_count, 'producto')}</span>}
                </p>
              </RecordCard>
            )
          })}
        </ul>
      )}
    </AppLayout>
  )
}
