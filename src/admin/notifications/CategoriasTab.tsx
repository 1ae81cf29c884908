/*
 * Lists the notification categories as cards and lets an administrator hear, create, edit and
 * delete them. The list comes from the page's props, and local state holds just which category the
 * dialog is open for. After a save or a delete the page reloads part of its props, and the new
 * list arrives that way, so nothing is patched by hand.
 */
import { router } from '@inertiajs/react'
import { Plus, Tag, Volume2 } from 'lucide-react'
import { useState } from 'react'
import { CATEGORY_PRIORITIES, type NotificationCategory } from '@/admin/model/notifications'
import { CategoriasModal } from '@/admin/notifications/CategoriasModal'
import { Dot } from '@/admin/notifications/EstadisticasTab'
import { counted } from '@/lib/format'
import { writeJson } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { playSound } from '@/shell/notifications/sounds'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type CategoriasTabProps = { categorias: NotificationCategory[]; sonidosPredefinidos: string[] }

/**
 * An uploaded file wins over a predefined sound. "tonos/a.mp3" becomes /storage/tonos/a.mp3, while
 * "pop" alone becomes /sounds/pop.mp3. With neither, the result is falsy and the card says there
 * is no sound.
 */
const soundOf = ({ sonido_archivo, sonido_predefinido }: NotificationCategory) =>
  sonido_archivo ? `/storage/${sonido_archivo}` : sonido_predefinido && `/sounds/${sonido_predefinido}.mp3`

/**
 * An Inertia partial reload: the other props keep their present values. Totals and recent
 * templates are included because they depend on the categories too. The names must match the props
 * of the notifications page.
 */
const refresh = () => router.reload({ only: ['categorias', 'stats', 'templatesRecientes'] })

export function CategoriasTab({ categorias, sonidosPredefinidos }: CategoriasTabProps) {
  // Null means no dialog, 'new' an empty one, and a category that record's editor. The dialog's
  // key follows this value, so its form starts afresh for another record.
  const [edited, setEdited] = useState<NotificationCategory | 'new' | null>(null)
  const remove = async ({ id, nombre }: NotificationCategory) => {
    if (!window.confirm(`¿Estás seguro de que quieres eliminar la categoría "${nombre}"?`)) return
    const words = { success: 'Categoría eliminada', failed: 'Error al eliminar la categoría' }
    // Awaited so that the reload below asks for the list after the deletion has been answered, not
    // while it is under way.
    await writeJson('DELETE', route('admin.notificaciones.categorias.delete', id), undefined, words)
    refresh()
  }
  return (
    <section className="flex flex-col gap-3">
      <div className="flex justify-end">
        <Button onClick={() => setEdited('new')}>
          <Plus /> Nueva Categoría
        </Button>
      </div>
      {categorias.length === 0 && <EmptyState icon={Tag} title="No hay categorías configuradas" />}
      <ul className="grid grid-cols-1 gap-3 phone:grid-cols-2 xl:grid-cols-3">
        {categorias.map(category => {
          const sound = soundOf(category)
          // Finds nothing for a priority outside the list; the card then shows the stored word
          // itself.
          const priority = CATEGORY_PRIORITIES.find(({ value }) => value === category.prioridad_defecto)
          return (
            <li key={category.id} className="card flex flex-col gap-2 p-4">
              <p className="flex items-center gap-2 font-semibold">
                <Dot color={category.color} /> {category.nombre}
              </p>
              <p className="text-muted-foreground">{category.descripcion || 'Sin descripción'}</p>
              <p className="text-sm">
                Prioridad {priority?.label.toLowerCase() ?? category.prioridad_defecto} ·{' '}
                {counted(category.templates_count ?? 0, 'template')}
              </p>
              <div className="mt-auto flex items-center">
                {sound ? (
                  <Button variant="ghost" size="small" onClick={() => playSound(sound)}>
                    <Volume2 /> Escuchar
                  </Button>
                ) : (
                  <span className="text-muted-foreground text-sm">Sin sonido</span>
                )}
                <span className="ml-auto flex">
                  <EditAndDeleteIcons
                    of={category.nombre}
                    edit={() => setEdited(category)}
                    onDelete={() => void remove(category)}
                  />
                </span>
              </div>
            </li>
          )
        })}
      </ul>
      {edited && (
        <CategoriasModal
          key={edited === 'new' ? 'new' : edited.id}
          categoria={edited === 'new' ? undefined : edited}
          sounds={sonidosPredefinidos}
          onClose={() => setEdited(null)}
          onSuccess={() => {
            // Closes the dialog first, so it doesn't stay up while the reload is under way.
            setEdited(null)
            refresh()
          }}
        />
      )}
    </section>
  )
}
