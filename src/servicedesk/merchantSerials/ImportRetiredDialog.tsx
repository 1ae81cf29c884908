/*
 * Uploads a spreadsheet of retired terminals and reports what became of its rows. `ImportPanel` is
 * given `sendFile` as its job, which passes progress and then the final counts to `tell`, and
 * throws when the import fails. At the end `tellCounts` turns the counts into toasts, and the
 * caller hears through `onChanged` that its list is out of date.
 */
import { counted } from '@/lib/format'
import { request, serverMessage } from '@/lib/http'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { refusedRows } from '@/shell/imports/ImportResult'
import { type ImportJob, type ImportRun, useImport } from '@/shell/imports/importRuns'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

/**
 * Given to both `useImport` and `ImportPanel`, so that `leave` concerns the same kind of import
 * that the panel runs.
 */
const KIND = 'series retiradas'

/** What each count says, in the order in which it is told. */
const TOLD: [count: string, tell: (text: string) => unknown, text: (count: number) => string][] = [
  [
    'procesadas',
    appToast.success,
    count => `✅ ${counted(count, 'serie marcada como retirada', 'series marcadas como retiradas')}`,
  ],
  [
    'creadas',
    appToast.success,
    count =>
      `🆕 ${counted(count, 'serie creada y marcada como retirada', 'series creadas y marcadas como retiradas')}`,
  ],
  [
    'ya_retiradas',
    appToast.info,
    count => `ℹ️ ${counted(count, 'serie ya estaba retirada', 'series ya estaban retiradas')}`,
  ],
  [
    'comercios_no_encontrados',
    appToast.warning,
    count => `⚠️ ${counted(count, 'serie no se creó', 'series no se crearon')} (comercio no existe)`,
  ],
  [
    'omitidos',
    appToast.info,
    count => `ℹ️ ${counted(count, 'valor inválido omitido', 'valores inválidos omitidos')}`,
  ],
]

const sendFile: ImportJob = async (file, tell) => {
  const body = new FormData()
  body.append('archivo', file)
  const { ok, data, headers } = await request('POST', route('qpl.series.importar-retiradas'), {
    body,
    // `share` runs from 0 to 1: 0.4 is told as 40 and `uploading`, 1 as 100 and `processing`,
    // because the server still has to work through the file once it has arrived.
    onUploadProgress: share => tell({ uploaded: share * 100, phase: share < 1 ? 'uploading' : 'processing' }),
  })
  // Checked before `ok`, because a reply that isn't JSON, such as an HTML error page, has no
  // message to read. A missing header ends here too.
  if (!headers.get('Content-Type')?.includes('json')) {
    throw new Error('Error del servidor. Por favor intenta de nuevo.')
  }
  if (!ok) throw new Error(serverMessage(data) ?? 'Error al procesar el archivo')
  // The refused rows are split off and everything else in the reply is taken as a count, so a new
  // field that isn't a number would end up among the counts.
  const { rechazadas = [], ...counts } = data as { rechazadas?: Parameters<typeof refusedRows>[0] }
  tell({ counts: counts as Record<string, number>, refused: refusedRows(rechazadas) })
}

function tellCounts({ counts }: ImportRun): void {
  // A count that is 0 or missing stays silent: 3 `procesadas` and 0 `creadas` give a single toast.
  for (const [name, tell, text] of TOLD) if (counts[name]) tell(text(counts[name]))
}

type ImportRetiredDialogProps = { open: boolean; onClose: () => void; onChanged: () => void }

/** Marks the terminals of a spreadsheet as retired from their merchants. */
export function ImportRetiredDialog({ open, onClose, onChanged }: ImportRetiredDialogProps) {
  const { leave } = useImport(KIND)
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => {
        // Only closing is handled here, as opening is up to the parent. The run is left before the
        // parent is told to close.
        if (isOpen) return
        leave()
        onClose()
      }}
      title="Importar series retiradas"
      description="Las series de la planilla quedan como retiradas de su comercio."
      className="max-w-xl"
    >
      <ImportPanel
        kind={KIND}
        job={sendFile}
        missing="Por favor selecciona un archivo"
        counts={{
          procesadas: ['marcadas como retiradas', 'success'],
          creadas: ['creadas', 'success'],
          ya_retiradas: ['ya retiradas', 'info'],
          comercios_no_encontrados: ['sin comercio', 'warning'],
          omitidos: ['omitidas', 'neutral'],
        }}
        end={{
          done: run => {
            tellCounts(run)
            onChanged()
          },
          failed: complaint => appToast.error(`Error: ${complaint}`),
        }}
        example={{
          name: 'ejemplo_series_retiradas',
          heading: ['Serie', 'Codigo_comercio'],
          rows: [['KVR12345', 'C-1001']],
        }}
      >
        <p className="text-muted-foreground text-xs">
          Columnas: Serie y, para las que aún no existen, Codigo_comercio.
        </p>
      </ImportPanel>
    </Dialog>
  )
}
