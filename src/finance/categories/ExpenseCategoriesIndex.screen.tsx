/*
 * Lists the expense categories as cards and lets users with the right permission edit or delete
 * them. useDeletion supplies both the list to draw and the remove function, so the cards are drawn
 * from its list and not from the categorias prop. A click on delete goes through tryRemoving
 * first, which calls remove only for a category without expenses. CategoryCard knows nothing of
 * permissions: it shows its actions when it is given an onRemove.
 */
import { Head } from '@inertiajs/react'
import { Pencil, Plus, Tags, Trash2 } from 'lucide-react'
import { CategoryIcon } from '@/finance/categories/CategoryIcon'
import { type CategoriaGasto, fieldLabel } from '@/finance/model/categories'
import { counted } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { appToast } from '@/ui/toast'

/**
 * Shared by useDeletion and by the dialog in tryRemoving, so both paths put the same question.
 */
const QUESTION = '¿Eliminar categoría?'
/**
 * Like QUESTION, used on both paths; the name is included so the user can see which category is
 * meant.
 */
const warningOf = ({ nombre }: CategoriaGasto) =>
  `¿Estás seguro de eliminar la categoría "${nombre}"? Esta acción no se puede deshacer.`

export default function ExpenseCategoriesIndex({ categorias = [] }: { categorias?: CategoriaGasto[] }) {
  // The hook takes an object with the rows under data, hence the wrapping of the plain array.
  const { list, remove } = useDeletion(
    { data: categorias },
    {
      address: id => route('finanzas.categorias.destroy', id),
      question: () => QUESTION,
      description: warningOf,
      // Names the category in the title, since a queued deletion is read apart from its card.
      queuedAs: ({ nombre }: CategoriaGasto) => ({ title: `Eliminar la categoría ${nombre}` }),
    },
  )
  const create = route('finanzas.categorias.create')
  // Governs the header's create action and, through onRemove, the buttons on the cards.
  const mayWrite = can(useUser(), 'gestionar gastos')
  // Splits on the number of expenses. With 0 the category goes to remove. With 3, say, the user
  // gets the same question, and a confirmation leads to an error toast that gives the count;
  // remove is not called on that path.
  const tryRemoving = async (category: CategoriaGasto) => {
    // A missing count is taken as 0, so such a category goes straight to remove.
    const { nombre, gastos_count = 0 } = category
    if (gastos_count === 0) return remove(category)
    const isSure = await ask({
      title: QUESTION,
      description: warningOf(category),
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    // Declining the question ends quietly, with no toast.
    if (isSure)
      appToast.error(
        `No se puede eliminar "${nombre}" porque tiene ${counted(gastos_count, 'gasto asociado', 'gastos asociados')}.`,
      )
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Categorías de Gastos"
          subtitle="Administra las categorías y sus campos personalizados"
          icon={<Tags />}
          actions={mayWrite ? [{ label: 'Nueva Categoría', icon: <Plus />, href: create }] : []}
        />
      }
    >
      <Head title="Categorías de Gastos" />
      {list.data.length === 0 ? (
        <div className="card flex flex-col items-center gap-3 py-12 text-center">
          <Tags className="size-10 text-muted-foreground" aria-hidden />
          <p className="font-semibold">No hay categorías</p>
          <p className="text-muted-foreground">Comienza creando una nueva categoría de gastos.</p>
          <ButtonLink href={create}>
            <Plus /> Nueva Categoría
          </ButtonLink>
        </div>
      ) : (
        <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3">
          {list.data.map(category => (
            <CategoryCard
              key={category.id}
              category={category}
              onRemove={mayWrite ? () => void tryRemoving(category) : undefined}
            />
          ))}
        </ul>
      )}
    </AppLayout>
  )
}

/**
 * onRemove doubles as the permission flag: without it the whole action row is gone, the edit link
 * included. A system category with onRemove still offers editing but has no delete button.
 */
function CategoryCard({ category, onRemove }: { category: CategoriaGasto; onRemove?: () => void }) {
  const { id, nombre, codigo, descripcion, es_sistema, activa, gastos_count = 0 } = category
  // The list may be absent on a category; an empty array then hides the custom-field section.
  // Badges are keyed by nombre, so names must differ within a category.
  const fields = category.campos_adicionales ?? []
  return (
    <li className="card flex flex-col gap-3 p-4">
      <div className="flex items-center gap-3">
        <CategoryIcon category={category} />
        <div className="min-w-0 flex-1">
          <p className="wrap-anywhere line-clamp-2 font-semibold">{nombre}</p>
          <p className="font-mono text-muted-foreground text-xs">{codigo}</p>
        </div>
        {es_sistema && <Badge tone="info">Sistema</Badge>}
        <Badge tone={activa ? 'success' : 'neutral'}>{activa ? 'Activa' : 'Inactiva'}</Badge>
      </div>
      {descripcion && <p className="line-clamp-2 text-muted-foreground">{descripcion}</p>}
      <p className="text-sm">{counted(gastos_count, 'gasto')}</p>
      {fields.length > 0 && (
        <div className="flex flex-wrap items-center gap-1.5 text-xs">
          <span className="text-muted-foreground">Campos personalizados:</span>
          {fields.map(field => (
            <Badge key={field.nombre}>{fieldLabel(field)}</Badge>
          ))}
        </div>
      )}
      {onRemove && (
        <div className="mt-auto flex gap-2 border-border border-t pt-3">
          <ButtonLink variant="ghost" size="small" href={route('finanzas.categorias.edit', id)}>
            <Pencil /> Editar
          </ButtonLink>
          {!es_sistema && (
            <Button variant="ghost" size="small" className="text-error-ink" onClick={onRemove}>
              <Trash2 /> Eliminar
            </Button>
          )}
        </div>
      )}
    </li>
  )
}
