/*
 * Uploads a CSV or Excel file that pairs incidents with ticket numbers, through the shared import
 * panel inside a dialog. The file is previewed once selected, and the reply gives the counts, the
 * refused rows and, if it lists details, a report to save as CSV. A finished run first tells its
 * counts and then calls `onComplete`; a failed one goes to `tellRefusal`, which words the message
 * by what the server answered.
 */
import { quoted } from '@/lib/csv'
import { HttpError, serverMessage } from '@/lib/http'
import { datedName, saveFile } from '@/lib/saveFile'
import {
  type IncidentReply,
  readReply,
  refreshIncidents,
  tellCounts,
} from '@/servicedesk/imports/incidents/incidentReply'
import { NumbersPreview } from '@/servicedesk/imports/incidents/NumbersPreview'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { useImport } from '@/shell/imports/importRuns'
import { inOneCall } from '@/shell/imports/inOneCall'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

type ImportarQplModalProps = {
  open: boolean
  onClose: () => void
  /** What follows an import: a fresh list, unless the page does something else. */
  onComplete?: () => void
}

const KIND = 'numeros_qpl'
const SHEETS =
  '.csv,.xlsx,.xls,text/csv,application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** Registers the acquirer's ticket numbers for many incidents at once. */
export function ImportarQplModal({ open, onClose, onComplete = refreshIncidents }: ImportarQplModalProps) {
  const { leave } = useImport(KIND)
  // Closing calls `leave` without looking at the run and reloads nothing itself, because the
  // refresh belongs to `onComplete`.
  const close = () => {
    onClose()
    leave()
  }
  return (
    <Dialog
      open={open}
      onOpenChange={next => !next && close()}
      title="Importar números QPL"
      description="Asocia cada incidente con su número de ticket de Pavrel."
      className="max-w-xl"
    >
      <NumbersPanel onComplete={onComplete} />
    </Dialog>
  )
}

/**
 * Adds a `report` to what `readReply` returns, but only when the reply has at least one detail;
 * for an empty or absent `detalles` it stays undefined.
 */
function NumbersPanel({ onComplete }: { onComplete: () => void }) {
  return (
    <ImportPanel
      kind={KIND}
      job={inOneCall<IncidentReply>(route('qpl.incidentes.importar-numeros-qpl'), reply => ({
        ...readReply(reply),
        report: reply.detalles?.length ? () => saveDetails(reply.detalles!) : undefined,
      }))}
      counts={{ exitosos: ['importados', 'success'], errores: ['con errores', 'error'] }}
      accept={SHEETS}
      otherKind="Por favor selecciona un archivo CSV o Excel (.csv, .xlsx, .xls)"
      missing="Por favor selecciona un archivo"
      preview={file => <NumbersPreview file={file} />}
      end={{
        done: run => {
          // The counts don't decide what follows: `onComplete` runs after this even when every row
          // had errors.
          tellCounts(run, 'importados correctamente', 'números QPL importados correctamente')
          onComplete()
        },
        failed: tellRefusal,
      }}
      example={{
        name: 'ejemplo_numeros_qpl',
        heading: ['N° Incidente', 'N° QPL'],
        rows: [['QPL-1001', 'PV-456789']],
      }}
    />
  )
}

/**
 * Picks the prefix by the body of the answer: a message from the server gets "Error: ", a body
 * with only `errors` gets "Error de validación: ", and anything else shows the complaint bare.
 */
function tellRefusal(complaint: string, cause: unknown): void {
  const data = cause instanceof HttpError ? cause.data : undefined
  // A cause other than an `HttpError` leaves `data` undefined, and destructuring that would throw
  // without the empty object.
  const { errors } = (data ?? {}) as { errors?: object }
  if (serverMessage(data)) appToast.error(`Error: ${complaint}`)
  else appToast.error(errors ? `Error de validación: ${complaint}` : complaint)
}

/** Every row's outcome, for whoever prepared the file. */
function saveDetails(details: NonNullable<IncidentReply['detalles']>): void {
  const lines = details.map(({ estado, mensaje }) => `${estado.toUpperCase()},${quoted(mensaje)}`)
  // The byte order mark at the start lets Excel recognise UTF-8, so accented letters in the
  // messages come out right.
  const text = `\uFEFF${['Estado,Detalle', ...lines].join('\n')}`
  saveFile(new Blob([text], { type: 'text/csv;charset=utf-8;' }), datedName('importacion_qpl', 'csv'))
}
