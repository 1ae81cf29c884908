/*
 * Asks for confirmation and then deletes one company on the server. The parent mounts it to open
 * it and unmounts it through onClose, since the dialog itself is permanently open. While the
 * request runs, busy disables both buttons and keeps the dialog from being dismissed.
 */
import type { CrmCompany } from '@/crm/model/companies'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

/** Companies are only deleted with a connection. */
export const tellUndeletable = () =>
  alert('No se puede eliminar en modo offline. Intenta cuando tengas conexión.')

type DeleteCompanyDialogProps = { company: CrmCompany; onClose: () => void }

export function DeleteCompanyDialog({ company, onClose }: DeleteCompanyDialogProps) {
  const { busy, run } = useBusy()
  const remove = async () => {
    // Checked on the click and not on opening, as the connection may drop while the question is on
    // screen.
    if (refusedOffline(tellUndeletable)) return
    // Closing waits for this, so "Eliminando..." stays visible until the request is over.
    await run(() => write('DELETE', route('crm.empresas.destroy', company.id), {}, { preserveScroll: true }))
    onClose()
  }
  return (
    <Dialog
      open
      onOpenChange={isOpen => isOpen || busy || onClose()}
      title={`¿Eliminar ${company.nombre_empresa}?`}
      description="Se eliminan también sus actividades. Esta acción no se puede deshacer."
      footer={
        <>
          <Button variant="outline" onClick={onClose} disabled={busy}>
            Cancelar
          </Button>
          <Button variant="destructive" onClick={remove} disabled={busy}>
            {busy ? 'Eliminando...' : 'Eliminar'}
          </Button>
        </>
      }
    />
  )
}
