/*
 * Shows a dialog that uploads one ticket file, CSV or Excel, and offers a template to download.
 * The outer component decides whether the dialog exists at all, and the inner one holds the chosen
 * file, posts it and shows what the server objects to. The submit button stays disabled until a
 * file is chosen.
 */
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type ImportarTicketsModalProps = { open: boolean; onClose: () => void }

export function ImportarTicketsModal({ open, onClose }: ImportarTicketsModalProps) {
  // Closing unmounts the inner component, so the file and the errors of the last attempt go with
  // it.
  return open ? <OpenImport onClose={onClose} /> : null
}

/** Mounted anew for each opening: it always begins without a file. */
function OpenImport({ onClose }: { onClose: () => void }) {
  // `general` takes no input and is left out of the request. It stands beside `errors.general`,
  // the long message shown in the scrolling alert.
  const form = useWriteForm<{ archivo: File | null; general?: string }>({ archivo: null, general: undefined })
  const send = async () => {
    const outcome = await form.send('POST', route('soporte.admin.tickets.importar'), {
      data: { archivo: form.fields.archivo },
      neverWaits: true,
    })
    // Any other outcome leaves the dialog open, with the chosen file and the errors still in view.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Importar Tickets"
      description="Sube un archivo CSV o Excel (.xlsx) con los tickets a importar."
      submitText="Importar"
      busyText="Importando..."
      disabled={!form.fields.archivo}
      busy={form.busy}
      onSubmit={send}
    >
      <a
        href={route('soporte.admin.tickets.importar.plantilla')}
        className="font-medium text-primary-ink hover:underline"
      >
        Descargar plantilla
      </a>
      <FilesField
        label="Archivo (CSV o XLSX)"
        accept=".csv,.xlsx,.xls"
        maxMB={10}
        most={1}
        disabled={form.busy}
        files={form.fields.archivo ? [form.fields.archivo] : []}
        error={form.errors.archivo}
        onChange={([archivo = null]) => form.change({ archivo, general: undefined })}
      />
      {form.errors.general && (
        <Alert tone="error">
          <p {...scrollsByKeyboard} className="max-h-60 overflow-y-auto whitespace-pre-line">
            {form.errors.general}
          </p>
        </Alert>
      )}
    </FormDialog>
  )
}
