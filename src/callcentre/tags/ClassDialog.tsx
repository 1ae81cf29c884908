import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { type CentralTag, isTagColor, USUAL_TAG_COLOR } from '@/callcentre/model/catalogues'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'

type ClassDialogProps = {
  kind: 'tag' | 'disposition'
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
      url={url}
      failed="Error al guardar"
      check={({ color }) =>
        isTagColor(color) ? {} : { color: 'Escribe # y seis cifras o letras de la A a la F.' }
      }
      onClose={onClose}
      onSaved={onSaved}
    >
      {({ fields, errors, change }) => (
        <>
          <Field label="Nombre" required error={errors.name}>
            <Input
              required
              maxLength={120}
              value={fields.name}
              onChange={event => change({ name: event.target.value })}
            />
          </Field>
          {isTag && (
            <ColorField
              label="Color"
              value={fields.color}
              usual={USUAL_TAG_COLOR}
              onChange={color => change({ color })}
              error={errors.color}
            />
          )}
          <Field label="Descripción (opcional)" error={errors.description}>
            <Textarea
              maxLength={500}
              value={fields.description}
              onChange={event => change({ description: event.target.value })}
            />
          </Field>
        </>
      )}
    </CentralEntryDialog>
  )
}
