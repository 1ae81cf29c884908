/*
 * Asks before a dynamic field is deleted, then sends the request. The parent owns the open state:
 * a field opens the dialog, and null closes it through onClose.
 */
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import { useTenantId } from '@/lib/useTenantId'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

/** It stays until the field is gone, and says with what. */
export function DeleteFieldDialog(props: { field: DynamicFieldRecord | null; onClose: () => void }) {
  const { field, onClose } = props
  const empresa = useTenantId()
  const { busy, run } = useBusy<void>()
  // The field comes in as an argument, so the request keeps the one that was confirmed even if the
  // prop changes meanwhile.
  const remove = async ({ id, etiqueta }: DynamicFieldRecord) => {
    const address = route('fieldservice.campos-dinamicos.destroy', { empresa, camposDinamico: id })
    const queuedAs = { title: `Eliminar el campo ${etiqueta}` }
    // An outcome that isDone does not accept leaves the dialog open for another try. `run` wraps
    // the whole wait, and its busy flag blocks a second press of the delete button; cancelling
    // stays possible.
    if (isDone(await write('DELETE', address, {}, { preserveScroll: true, queuedAs }))) onClose()
  }
  return (
    <Dialog
      open={field !== null}
      onOpenChange={open => !open && onClose()}
      title="¿Eliminar campo dinámico?"
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button variant="destructive" disabled={busy} onClick={() => field && run(() => remove(field))}>
            Eliminar
          </Button>
        </>
      }
    >
      <p className="text-muted-foreground">
        ¿Estás seguro de que deseas eliminar el campo{' '}
        <strong className="text-foreground">{field?.etiqueta}</strong>? Esta acción no se puede deshacer y se
        eliminarán todos los valores asociados.
      </p>
    </Dialog>
  )
}
