/*
 * Puts the import of accounts into a dialog. The panel gets a job made of one call to the import
 * route, and the reply's `creadas` and `rechazadas` are turned into the counts and refused rows it
 * works with. A run that created at least one account reloads only the `cuentas` prop of the page
 * behind; with 0 created nothing is reloaded.
 */
import { router } from '@inertiajs/react'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import type { RefusedRow } from '@/shell/imports/importRuns'
import { useImport } from '@/shell/imports/importRuns'
import { inOneCall } from '@/shell/imports/inOneCall'
import { Dialog } from '@/ui/Dialog'

type Reply = { creadas: number; rechazadas: RefusedRow[] }

const KIND = 'cuentas_contables'

/** A whole chart, or further accounts of it, out of a spreadsheet: all rows or none. */
export function ImportAccountsDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { leave } = useImport(KIND)
  // The dialog reports opening and closing through the same callback, and `isOpen ||` lets only a
  // closing through to here. The parent's flag and the import run are given up together, so
  // neither outlasts the other.
  const close = () => {
    onClose()
    leave()
  }
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || close()}
      title="Importar cuentas"
      description="Las filas se guardan todas o ninguna: lo que falte corregir aparece aquí, fila por fila."
      className="max-w-xl"
    >
      <ImportPanel
        kind={KIND}
        job={inOneCall<Reply>(route('contabilidad.plan-cuentas.importar'), ({ creadas, rechazadas }) => ({
          counts: { creadas },
          refused: rechazadas,
        }))}
        counts={{ creadas: ['cuentas creadas', 'success', 'cuenta creada'] }}
        example={{ href: route('contabilidad.plan-cuentas.plantilla') }}
        end={{ done: ({ counts }) => counts.creadas && router.reload({ only: ['cuentas'] }) }}
      />
    </Dialog>
  )
}
