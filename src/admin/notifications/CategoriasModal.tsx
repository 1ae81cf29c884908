/*
 * Shows the dialog that creates or edits a notification category, and sends it to the server. The
 * presence of a category decides the starting values, the titles, the route and the method. Edits
 * stay in the form's state until submission, when they are packed into multipart form data because
 * a sound file may go along. Once the write is recorded the parent is told through onSuccess, and
 * it is the parent that closes the dialog and reloads.
 */
import { Volume2 } from 'lucide-react'
import {
  CATEGORY_COLOR_PRESETS,
  CATEGORY_PRIORITIES,
  type NotificationCategory,
} from '@/admin/model/notifications'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { playSound } from '@/shell/notifications/sounds'
import { Button } from '@/ui/Button'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type CategoriasModalProps = {
  /**
   * Left out when creating; given, it is the record being edited.
   */
  categoria?: NotificationCategory
  /**
   * Names without path or extension: the listen button plays "bell" from /sounds/bell.mp3.
   */
  sounds: string[]
  onClose: () => void
  onSuccess: () => void
}

/** One category: how its notifications look and sound. */
export function CategoriasModal({ categoria, sounds, onClose, onSuccess }: CategoriasModalProps) {
  // Null or missing texts start as '', which keeps the inputs controlled and keeps the word "null"
  // out of the form data. The last two fields aren't part of the stored record: sonido holds a
  // newly picked file, and eliminar marks the current one for removal. The form is identified by
  // the category's id, or 'new'.
  const form = useWriteForm(
    () => ({
      nombre: categoria?.nombre ?? '',
      descripcion: categoria?.descripcion ?? '',
      color: categoria?.color ?? '#3B82F6',
      prioridad_defecto: categoria?.prioridad_defecto ?? 'media',
      sonido_predefinido: categoria?.sonido_predefinido ?? '',
      sonido: null as File | null,
      eliminar: false,
    }),
    { of: categoria?.id ?? 'new', isEdit: categoria !== undefined, changedAt: categoria?.updated_at },
  )
  const { fields, errors, change, sendJson, busy } = form
  const { sonido, eliminar } = fields

  const submit = async () => {
    // Takes out the fields that need their own handling. What remains in texts is nombre,
    // descripcion, color and prioridad_defecto, all strings that can be appended under their own
    // names. A field added to the form is sent too unless it is taken out here.
    const { sonido_predefinido, sonido, eliminar, ...texts } = fields
    const body = new FormData()
    for (const [name, value] of Object.entries(texts)) body.append(name, value)
    if (sonido) body.append('sonido', sonido)
    // Sent just when removal was chosen. The flag can't go through the loop above, since FormData
    // would turn false into the text "false".
    if (eliminar) body.append('eliminar_sonido', '1')
    if (sonido_predefinido) body.append('sonido_predefinido', sonido_predefinido)
    // Laravel reads _method and treats the POST as a PUT. The request itself stays a POST because
    // PHP fills in its form fields and uploaded files from multipart bodies for POST only.
    if (categoria) body.append('_method', 'PUT')
    const address = categoria
      ? route('admin.notificaciones.categorias.update', categoria.id)
      : route('admin.notificaciones.categorias.store')
    const outcome = await sendJson('POST', address, {
      body,
      success: categoria ? 'Categoría actualizada' : 'Categoría creada',
      failed: 'Error al guardar la categoría',
    })
    // With any other outcome the dialog stays open and keeps what was entered.
    if (outcome.kind === 'recorded') onSuccess()
  }
  // The remove button beside the current file merely flips eliminar, so it can be undone until the
  // form is submitted. If the file has no stored name, the last part of its path is shown:
  // "a/b/tono.mp3" reads "tono.mp3". Clearing the file field yields an empty list, which the
  // default turns back into null.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={categoria ? 'Editar Categoría' : 'Nueva Categoría'}
      submitText={categoria ? 'Actualizar' : 'Crear'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Nombre de la categoría" required error={errors.nombre}>
        <Input
          placeholder="Ej: WhatsApp, Tickets, Sistema..."
          value={fields.nombre}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción (opcional)" error={errors.descripcion}>
        <Textarea
          rows={3}
          placeholder="Descripción de la categoría..."
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <ColorField
        label="Color de la categoría"
        value={fields.color}
        error={errors.color}
        swatches={CATEGORY_COLOR_PRESETS}
        onChange={color => change({ color })}
      />
      <Field label="Prioridad por defecto" error={errors.prioridad_defecto}>
        <NativeSelect
          value={fields.prioridad_defecto}
          options={CATEGORY_PRIORITIES.map(({ value, label, description }) => ({
            value,
            label: `${label}: ${description}`,
          }))}
          onChange={event => change({ prioridad_defecto: event.target.value })}
        />
      </Field>
      <Field label="Sonido predefinido">
        <span className="flex gap-2">
          <NativeSelect
            value={fields.sonido_predefinido}
            placeholder="Ninguno"
            options={sounds.map(value => ({ value, label: value }))}
            onChange={event => change({ sonido_predefinido: event.target.value })}
          />
          <Button
            variant="outline"
            size="icon"
            aria-label="Escuchar el sonido"
            disabled={!fields.sonido_predefinido}
            onClick={() => playSound(`/sounds/${fields.sonido_predefinido}.mp3`)}
          >
            <Volume2 />
          </Button>
        </span>
      </Field>
      <FilesField
        label="Sonido personalizado (MP3)"
        accept=".mp3,audio/mp3"
        maxMB={2}
        most={1}
        files={sonido ? [sonido] : []}
        error={errors.sonido}
        hint="Archivo MP3 máximo 2MB. Será reproducido cuando lleguen notificaciones de esta categoría."
        onChange={([sonido = null]) => change({ sonido })}
      />
      {categoria?.sonido_archivo && (
        <p className="flex flex-wrap items-center gap-2 text-sm">
          <span className={eliminar ? 'line-through' : ''}>
            Archivo actual: {categoria.sonido_nombre ?? categoria.sonido_archivo.split('/').at(-1)}
          </span>
          <Button
            variant="ghost"
            size="small"
            className={eliminar ? 'text-error-ink' : ''}
            onClick={() => change({ eliminar: !eliminar })}
          >
            {eliminar ? 'Cancelar eliminación' : 'Eliminar archivo'}
          </Button>
        </p>
      )}
    </FormDialog>
  )
}
