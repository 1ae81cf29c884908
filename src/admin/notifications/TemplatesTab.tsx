/*
 * Lists the notification templates and lets an administrator create, edit or delete them. The rows
 * come from a lookup of their own, while `categorias` arrives from the page, so a change has to
 * refresh two sources. One piece of state, `edited`, decides whether the modal is shown and for
 * which template. Saving and deleting both end in `refresh`.
 */
import { router } from '@inertiajs/react'
import { Bell, Plus } from 'lucide-react'
import { useState } from 'react'
import {
  type NotificationCategory,
  type NotificationTemplate,
  WORDED_KINDS,
} from '@/admin/model/notifications'
import { Dot } from '@/admin/notifications/EstadisticasTab'
import { NotificationTemplatesModal } from '@/admin/notifications/NotificationTemplatesModal'
import { useLookup } from '@/lib/useLookup'
import { writeJson } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { kindLabel } from '@/shell/notifications/historyVocabulary'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Looked } from '@/ui/Looked'

export function TemplatesTab({ categorias }: { categorias: NotificationCategory[] }) {
  // `Looked` takes this lookup and hands its rows to the render function, which deals with an
  // empty array itself.
  const templates = useLookup<NotificationTemplate[]>(route('admin.notificaciones.templates.index'))
  // Three states in one value: null shows no modal, 'new' opens an empty one, and a template opens
  // it for editing. The value also gives the modal its `key`, so going from one template to
  // another mounts a fresh form rather than keeping the previous one's state.
  const [edited, setEdited] = useState<NotificationTemplate | 'new' | null>(null)
  // Reloads the template list, which is not a page prop and so would be untouched by the Inertia
  // reload alone.
  const refresh = () => {
    templates.reload()
    // A partial reload: just these three props are asked for again, and the page component stays
    // mounted with its state.
    router.reload({ only: ['categorias', 'stats', 'templatesRecientes'] })
  }
  // Takes only the id for the address and the kind for the question. Cancelling the question ends
  // it before any request is made.
  const remove = async ({ id, tipo }: NotificationTemplate) => {
    if (!window.confirm(`¿Estás seguro de que quieres eliminar el template "${kindLabel(tipo)}"?`)) return
    const words = { success: 'Template eliminado', failed: 'Error al eliminar el template' }
    await writeJson('DELETE', route('admin.notificaciones.templates.delete', id), undefined, words)
    // Runs whatever outcome the write resolves with, so the list also catches up with the server
    // after a refused deletion.
    refresh()
  }
  return (
    <section className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <p className="max-w-prose text-muted-foreground text-sm">
          Los de tipo {new Intl.ListFormat('es').format(WORDED_KINDS.map(kindLabel))} dan sus palabras a los
          avisos del sistema. Los demás valen para los triggers que los eligen.
        </p>
        <Button onClick={() => setEdited('new')}>
          <Plus /> Nuevo Template
        </Button>
      </div>
      <Looked of={templates}>
        {rows =>
          rows.length === 0 ? (
            <EmptyState icon={Bell} title="No hay templates configurados" />
          ) : (
            <ul className="card divide-y divide-border">
              {rows.map(template => (
                <li key={template.id} className="flex items-center gap-3 px-4 py-3">
                  <Dot color={template.categoria?.color} />
                  <div className="min-w-0 flex-1">
                    <p className="text-muted-foreground text-sm">{kindLabel(template.tipo)}</p>
                    <p className="font-medium">{template.titulo_template}</p>
                    <p className="line-clamp-2 text-muted-foreground">{template.mensaje_template}</p>
                  </div>
                  <EditAndDeleteIcons
                    of={kindLabel(template.tipo)}
                    edit={() => setEdited(template)}
                    onDelete={() => void remove(template)}
                  />
                </li>
              ))}
            </ul>
          )
        }
      </Looked>
      {edited && (
        <NotificationTemplatesModal
          key={edited === 'new' ? 'new' : edited.id}
          template={edited === 'new' ? undefined : edited}
          categorias={categorias}
          onClose={() => setEdited(null)}
          onSuccess={() => {
            // Clearing `edited` unmounts the modal at once, without waiting for the refreshed
            // rows.
            setEdited(null)
            refresh()
          }}
        />
      )}
    </section>
  )
}
