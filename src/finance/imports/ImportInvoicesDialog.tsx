/*
 * Uploads a file of invoices through a panel that can stand alone or in a dialog. A run that
 * created at least one invoice makes the page load its `facturaciones` again; with a count of 0
 * nothing is reloaded.
 */
import { router } from '@inertiajs/react'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { isRunning, type RefusedRow, useImport } from '@/shell/imports/importRuns'
import { inOneCall } from '@/shell/imports/inOneCall'
import { Dialog } from '@/ui/Dialog'

type Reply = { creadas: number; rechazadas: RefusedRow[] }

/**
 * The panel and the dialog's useImport have to name the same kind, or the dialog would look at
 * another run than its panel's.
 */
const KIND = 'facturas'

/** The upload of invoices; the list shows it in a dialog, their import page below its columns. */
export const ImportInvoicesPanel = () => (
  <ImportPanel
    kind={KIND}
    job={inOneCall<Reply>(route('finanzas.facturaciones.importar.store'), ({ creadas, rechazadas }) => ({
      counts: { creadas },
      refused: rechazadas,
    }))}
    counts={{ creadas: ['facturas creadas', 'success', 'factura creada'] }}
    otherKind="Formato de archivo no válido. Use .xlsx, .xls o .csv"
    missing="Selecciona un archivo para importar"
    example={{ href: route('finanzas.facturaciones.importar.template') }}
    end={{ done: ({ counts }) => counts.creadas && router.reload({ only: ['facturaciones'] }) }}
  />
)

export function ImportInvoicesDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { run, forget } = useImport(KIND)
  const close = () => {
    onClose()
    // A run that is still going is kept when the dialog closes; only an ended one is forgotten.
    if (run && !isRunning(run)) forget()
  }
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || close()}
      title="Importar facturas"
      description="Las filas con el mismo número son una factura; un número que ya existe se rechaza."
      className="max-w-xl"
    >
      <ImportInvoicesPanel />
    </Dialog>
  )
}
