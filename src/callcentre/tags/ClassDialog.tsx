/*
 * Creates a tag or a disposition, or edits an existing tag, in one form. The props decide the
 * address, the title and whether a colour is asked for; CentralEntryDialog is given the starting
 * values, the check and the callbacks.
 */
import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { DescriptionField, NameField } from '@/callcentre/frame/EntryFields'
import { type CentralTag, isTagColor, USUAL_TAG_COLOR } from '@/callcentre/model/catalogues'
import { ColorField } from '@/ui/ColorField'

type ClassDialogProps = {
  kind: 'tag' | 'disposition'
  /**
   * Present only when editing; it then decides the address and the title before kind is looked at.
   */
  tag?: CentralTag
  onClose: () => void
  onSaved: () => void
}

/** A tag or a disposition. */
export function ClassDialog({ kind, tag, onClose, onSaved }: ClassDialogProps) {
  const isTag = kind === 'tag'
  const url = tag
    ? route('admin.central.api.tags.update', { tagId: tag.id })
    : isTag
      ? route('admin.central.api.tags.store')
      : route('admin.central.api.dispositions.store')
  // The colour starts with || so that an empty one also becomes the usual colour, whereas ?? keeps
  // an empty name or description. Dispositions carry a colour value too, though only tags show its
  // field.
  return (
    <CentralEntryDialog
      title={tag ? 'Editar Etiqueta' : isTag ? 'Crear Etiqueta' : 'Crear Disposición'}
      of={`${kind} ${tag?.id ?? 'nueva'}`}
      start={{
        name: tag?.name ?? '',
        color: tag?.color || USUAL_TAG_COLOR,
        description: tag?.description ?? '',
      }}
      isEdit={tag !== undefined}
      changedAt={tag?.updated_at}
      url={url}
      failed="Error al guardar"
      check={({ color }) =>
        isTagColor(color) ? {} : { color: 'Escribe # y seis cifras o letras de la A a la F.' }
      }
      onClose={onClose}
      onSaved={onSaved}
    >
      {form => (
        <>
          <NameField {...form} />
          {isTag && (
            <ColorField
              label="Color"
              value={form.fields.color}
              usual={USUAL_TAG_COLOR}
              onChange={color => form.change({ color })}
              error={form.errors.color}
            />
          )}
          <DescriptionField {...form} />
        </>
      )}
    </CentralEntryDialog>
  )
}
