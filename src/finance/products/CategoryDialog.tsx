/*
 * Asks for the name, description and colour of a new inventory category and posts them to the
 * server. On success the stored category goes to the parent through onCreated; every other outcome
 * leaves the dialog open with its fields as typed and tells the user what happened.
 */
import type { CategoriaInventario } from '@/finance/model/products'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { FormDialog } from '@/shell/forms/FormDialog'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { firstComplaint } from '@/shell/forms/write'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * The dialog has no open flag of its own: the parent shows it by mounting it and must unmount it
 * in onClose.
 */
type CategoryDialogProps = { onClose: () => void; onCreated: (category: CategoriaInventario) => void }

const REFUSED = 'Error al crear categoría'
const UNANSWERED = 'Error de conexión al crear categoría'

/** A category that was missing, made without leaving the product. */
export function CategoryDialog({ onClose, onCreated }: CategoryDialogProps) {
  const { fields, filling, change, reset } = useWriteForm({ nombre: '', descripcion: '', color: '#3B82F6' })
  const { busy, run } = useBusy<void>()
  const submit = async () => {
    // A name of blanks alone counts as missing and stops here before any request; trim serves this
    // test only, and the body carries the name as typed.
    if (!fields.nombre.trim()) {
      appToast.error('El nombre de la categoría es obligatorio')
      return
    }
    const address = route('finanzas.productos.categorias.store')
    const outcome = await judgedCall<CategoriaInventario>('POST', address, { body: fields, filling })
    switch (outcome.kind) {
      case 'recorded':
        // The parent receives the category before it is told to close, so it can still use what it
        // remembered on opening.
        reset()
        onCreated(outcome.data)
        onClose()
        appToast.success('Categoría creada exitosamente')
        break
      case 'refused':
        // An `offline` key wins over any other complaint; otherwise the first complaint is shown,
        // and REFUSED covers a refusal that carries none.
        appToast.error('offline' in outcome.errors ? UNANSWERED : (firstComplaint(outcome.errors) ?? REFUSED))
        break
      case 'signedOut':
        tellEndedSession(false)
        break
      case 'unanswered':
        appToast.error(outcome.hasFailed ? REFUSED : UNANSWERED)
    }
  }
  const close = () => {
    reset()
    onClose()
  }
  return (
    <FormDialog
      open
      onClose={close}
      title="Nueva Categoría"
      submitText="Crear Categoría"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void run(submit)}
    >
      <Field label="Nombre" required>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Descripción">
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <ColorField label="Color" usual="#3B82F6" value={fields.color} onChange={color => change({ color })} />
    </FormDialog>
  )
}
