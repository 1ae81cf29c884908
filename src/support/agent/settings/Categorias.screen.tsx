/*
 * Lists the support categories and lets the user create, edit, switch on or off and delete them.
 * Creating and editing go through CategoryDialog, which the edited state opens and closes;
 * switching and deleting go through change, which lets one request run at a time. The list is a
 * prop that isn't altered here, so a change becomes visible when the page receives new props.
 */
import { Head } from '@inertiajs/react'
import { EllipsisVertical, Pencil, Plus, Power, Tag, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { CategoryDialog } from '@/support/agent/settings/CategoryDialog'
import { CATEGORY_ICONS, type SupportCategory } from '@/support/model/categories'
import { switchOver } from '@/support/switchOver'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'

/** The dialog stands for a category, for a new one, or isn't open. */
type Edited = SupportCategory | 'new' | null

export default function Categorias({ categorias }: { categorias: SupportCategory[] }) {
  const [edited, setEdited] = useState<Edited>(null)
  // The category whose switching or deleting is under way, or null when neither is. Writes from
  // the dialog aren't tracked here.
  const [busyId, setBusyId] = useState<number | null>(null)
  // Shared by the header and the empty list, so both buttons open the same blank dialog.
  const create = { label: 'Nueva Categoría', icon: <Plus />, onClick: () => setEdited('new') }

  // Runs one request and marks its category as busy meanwhile. While any category is busy, further
  // requests are dropped, also those for other rows, although only the busy row's menu button is
  // disabled. The request comes as a function, so that nothing has been sent yet when the check
  // turns it away.
  const change = async (category: SupportCategory, send: () => Promise<unknown>) => {
    if (busyId !== null) return
    setBusyId(category.id)
    // Waiting here keeps the row's menu button disabled for as long as the request runs.
    await send()
    setBusyId(null)
  }
  // Asks for the opposite of the state on display: for an active category the value sent is false.
  // The wanted state is worked out when the request starts, from the category as it was rendered.
  const toggle = (category: SupportCategory) =>
    void change(category, () =>
      switchOver(route('soporte.admin.categorias.toggle', category.id), !category.activo),
    )
  // The menu offers this only when tickets_count is exactly 0. A category whose count is missing
  // is displayed with 0 tickets but gets no delete entry, because undefined doesn't pass that
  // strict comparison.
  const remove = (category: SupportCategory) => {
    // The browser's dialog halts the code until it is answered, and a refusal ends here before
    // anything is marked as busy.
    if (!confirm('¿Estás seguro de eliminar esta categoría?')) return
    void change(category, () =>
      write(
        'DELETE',
        route('soporte.admin.categorias.destroy', category.id),
        {},
        {
          preserveScroll: true,
          queuedAs: { title: `Eliminar ${category.nombre}` },
        },
      ),
    )
  }

  // The tile behind an icon gets the category's colour with 20 appended as the alpha part: #3B82F6
  // becomes #3B82F620, which is 32 of 255 or about 13 percent opaque. This works only for colours
  // written with six hex digits. The dialog's key differs between categories and for a new one, so
  // React builds it anew for each and no typed values carry over from one to another.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Categorías de Soporte"
          subtitle="Organiza los tickets por tipo de problema o área."
          icon={<Tag />}
          actions={[create]}
        />
      }
    >
      <Head title="Categorías - Soporte Técnico" />
      <section className="card">
        {categorias.length === 0 ? (
          <EmptyState
            icon={Tag}
            title="No hay categorías creadas"
            description="Crea la primera categoría para organizar tus tickets."
            action={<Button onClick={create.onClick}>Nueva Categoría</Button>}
          />
        ) : (
          <ul className="divide-y divide-border">
            {categorias.map(category => (
              <li key={category.id} className="flex items-center gap-3 px-4 py-3">
                <span
                  aria-hidden
                  className="flex size-10 shrink-0 items-center justify-center rounded-md text-lg"
                  style={{ backgroundColor: `${category.color}20` }}
                >
                  {CATEGORY_ICONS[category.icono]}
                </span>
                <div className="min-w-0 flex-1">
                  <p className="flex flex-wrap items-center gap-2">
                    <span className="font-medium">{category.nombre}</span>
                    <Badge tone={category.activo ? 'success' : 'neutral'}>
                      {category.activo ? 'Activo' : 'Inactivo'}
                    </Badge>
                    <span className="text-muted-foreground text-xs">
                      ({counted(category.tickets_count ?? 0, 'ticket')})
                    </span>
                  </p>
                  {category.descripcion && (
                    <p className="text-muted-foreground phone:truncate">{category.descripcion}</p>
                  )}
                </div>
                <Menu
                  trigger={
                    <Button
                      variant="ghost"
                      size="icon"
                      aria-label={`Acciones de ${category.nombre}`}
                      disabled={busyId === category.id}
                    >
                      <EllipsisVertical />
                    </Button>
                  }
                >
                  <MenuItem icon={<Pencil />} onClick={() => setEdited(category)}>
                    Editar
                  </MenuItem>
                  <MenuItem icon={<Power />} onClick={() => toggle(category)}>
                    {category.activo ? 'Desactivar' : 'Activar'}
                  </MenuItem>
                  {category.tickets_count === 0 && (
                    <>
                      <MenuSeparator />
                      <MenuItem icon={<Trash2 />} destructive onClick={() => remove(category)}>
                        Eliminar
                      </MenuItem>
                    </>
                  )}
                </Menu>
              </li>
            ))}
          </ul>
        )}
      </section>
      {edited && (
        <CategoryDialog
          key={edited === 'new' ? 'new' : edited.id}
          category={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}
