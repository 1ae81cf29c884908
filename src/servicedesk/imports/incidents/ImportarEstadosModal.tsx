/*
 * Puts a shared import panel in a dialog, giving it the route that takes the spreadsheet and
 * `readReply` to turn the answer into counts. The dialog and the panel meet in one run, kept under
 * the same kind. The panel starts it and tells its result, while the closing handler reads it to
 * decide whether the incident list has to be reloaded and whether the run can be let go.
 */
import {
  type IncidentReply,
  readReply,
  refreshIncidents,
  tellCounts,
} from '@/servicedesk/imports/incidents/incidentReply'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { isRunning, useImport } from '@/shell/imports/importRuns'
import { inOneCall, isUnanswered } from '@/shell/imports/inOneCall'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

type ImportarEstadosModalProps = { open: boolean; onClose: () => void }

/**
 * Both `useImport` and `ImportPanel` must get this same value, or the closing handler would look
 * at another run than the panel's.
 */
const KIND = 'estados'

/** Brings many incidents into the states that a spreadsheet names, and the list behind it up to date. */
export function ImportarEstadosModal({ open, onClose }: ImportarEstadosModalProps) {
  const { run, leave } = useImport(KIND)
  const close = () => {
    onClose()
    // With no run, or one still going, closing neither reloads the list nor calls `leave`.
    if (!run || isRunning(run)) return
    // What nobody confirmed may have taken effect all the same.
    if (run.counts.exitosos || isUnanswered(run)) refreshIncidents()
    leave()
  }
  return (
    <Dialog
      open={open}
      onOpenChange={next => !next && close()}
      title="Importar estados"
      description="Actualiza el estado de muchos incidentes con una planilla."
      className="max-w-xl"
    >
      <StatesPanel />
    </Dialog>
  )
}

function StatesPanel() {
  return (
    <ImportPanel
      kind={KIND}
      job={inOneCall<IncidentReply>(route('qpl.incidentes.importar-estados'), readReply)}
      counts={{ exitosos: ['actualizados', 'success'], errores: ['con errores', 'error'] }}
      missing="Por favor selecciona un archivo"
      end={{
        // With 3 updated and 0 failed this says "✅ 3 estados actualizados correctamente"; with 3
        // and 2, "✅ 3 actualizados | ⚠️ 2 con errores".
        done: run => tellCounts(run, 'actualizados', 'estados actualizados correctamente'),
        failed: complaint => appToast.error(complaint),
      }}
      example={{
        name: 'ejemplo_estados',
        heading: ['Incidente', 'Estado', 'Resultado'],
        rows: [
          ['QPL-1001', 'En Proceso', ''],
          ['QPL-1002', 'Cerrado', 'Exitoso'],
        ],
      }}
    >
      <p className="text-muted-foreground text-xs">
        Columnas: Incidente, Estado y, para los que se cierran, Resultado.
      </p>
    </ImportPanel>
  )
}
