/*
 * Lists the tag catalogue and lets the user create, edit, delete and reorder its entries. The list
 * comes from a lookup that runs on the dialog's own address, and after a recorded write it is
 * loaded again instead of being patched locally. Creating and editing happen in the tag form,
 * which is rendered inside this dialog; deleting and reordering are sent from here.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { TagDot } from '@/messaging/inbox/tagLook'
import type { ConversationTag } from '@/messaging/model/officialInbox'
import { TagForm } from '@/messaging/officialInbox/tags/TagForm'
import type { TagsCRUDProps } from '@/messaging/officialInbox/tags/TagsCRUD'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Loading } from '@/ui/Loading'
import { Looked } from '@/ui/Looked'
import { SortableList } from '@/ui/SortableList'

/**
 * The props that have defaults in the button component are required here, so those defaults are
 * written in one place. Only the change callback stays optional.
 */
type TagsDialogProps = Required<Pick<TagsCRUDProps, 'apiBaseUrl' | 'showDescripcion'>> &
  Pick<TagsCRUDProps, 'onTagsChanged'> & { open: boolean; onOpenChange: (open: boolean) => void }

export function TagsDialog(props: TagsDialogProps) {
  const { open, onOpenChange, apiBaseUrl, showDescripcion, onTagsChanged } = props
  // A closed dialog passes null in place of an address. Since the dialog stays mounted after its
  // first opening, this is what ties the lookup to being open.
  const catalogue = useLookup<{ tags?: ConversationTag[] }>(open ? apiBaseUrl : null)
  // Null means no form, 'new' an empty form, and a tag the form for changing that tag.
  const [edited, setEdited] = useState<ConversationTag | 'new' | null>(null)
  // Covers deletion: while one is on its way, sorting and the edit and delete icons are disabled.
  const { busy, run } = useBusy<unknown>()

  // Shared by the form and by deletion, and called only after a recorded write: this list is
  // loaded again and the parent can refresh whatever else shows tags.
  const changed = () => {
    catalogue.reload()
    onTagsChanged?.()
  }
  // Asks before anything is sent; a declined question ends here with no request and no busy state.
  const remove = (tag: ConversationTag) => {
    if (!window.confirm(`¿Estás seguro de eliminar el tag "${tag.nombre}"?`)) return
    void run(async () => {
      const words = { success: 'Tag eliminado correctamente', failed: 'No se pudo eliminar el tag' }
      const { kind } = await writeJson('DELETE', `${apiBaseUrl}/${tag.id}`, undefined, words)
      if (kind === 'recorded') changed()
    })
  }
  // Sends the ids of the whole list in their new order, not just the tag that moved: dragging 3 to
  // the front of 1, 2, 3 sends 3, 1, 2. The answer tells the sortable list whether the move was
  // recorded.
  const reorder = async (order: (string | number)[]) => {
    const words = { success: 'Tags reordenados correctamente', failed: 'No se pudo reordenar los tags' }
    const { kind } = await writeJson('POST', `${apiBaseUrl}/reorder`, { tag_ids: order }, words)
    // Runs after a failure too, so that the list goes back to the order the server has.
    catalogue.reload()
    return kind === 'recorded'
  }

  // Taken out so that the message can get an introduction below. Without an error the `&&` keeps
  // the value falsy, and no text is made up from an empty one.
  const { error } = catalogue
  return (
    <Dialog
      open={open}
      onOpenChange={onOpenChange}
      title="Gestión de Tags"
      className="phone:max-w-lg"
      footer={
        <Button onClick={() => setEdited('new')}>
          <Plus /> Nuevo Tag
        </Button>
      }
    >
      <Looked
        of={{ ...catalogue, error: error && `No se pudieron cargar los tags: ${error}` }}
        placeholder={
          <div role="status" className="flex flex-col items-center gap-2 py-6 text-muted-foreground">
            <Loading size="sm" /> Cargando tags...
          </div>
        }
      >
        {({ tags = [] }) =>
          tags.length === 0 ? (
            <p className="py-6 text-center text-muted-foreground">No hay tags creados aún.</p>
          ) : (
            <SortableList
              label="Tags"
              items={tags}
              nameOf={({ nombre }) => nombre}
              disabled={busy}
              onMove={(_tag, { order }) => reorder(order)}
            >
              {tag => (
                <div className="flex items-center gap-2.5">
                  <TagDot tag={tag} />
                  <div className="min-w-0 flex-1">
                    <p className="truncate font-medium">{tag.nombre}</p>
                    {tag.descripcion && (
                      <p className="truncate text-muted-foreground text-xs">{tag.descripcion}</p>
                    )}
                  </div>
                  <EditAndDeleteIcons
                    of={tag.nombre}
                    edit={() => setEdited(tag)}
                    onDelete={() => remove(tag)}
                    disabled={busy}
                  />
                </div>
              )}
            </SortableList>
          )
        }
      </Looked>
      {edited && (
        <TagForm
          tag={edited === 'new' ? undefined : edited}
          apiBaseUrl={apiBaseUrl}
          showDescripcion={showDescripcion}
          onSaved={changed}
          onClose={() => setEdited(null)}
        />
      )}
    </Dialog>
  )
}
