/*
 * Uploads one spreadsheet of companies and reports what became of its rows. Two dialogs share the
 * open flag and take turns: the form shows while there is no run, the result once there is one. A
 * submit sends the file, reads the import result from the flash data of the answer and keeps a run
 * only if rows were refused.
 */
import { flashOf } from '@/crm/companies/flashOf'
import type { CompanyImportResult } from '@/crm/model/companyImport'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ImportResult, refusedRows } from '@/shell/imports/ImportResult'
import { useImport } from '@/shell/imports/importRuns'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

type ImportCompaniesDialogProps = { open: boolean; onOpenChange: (open: boolean) => void }

/** Companies from a spreadsheet. Rows that weren't taken are shown afterwards, each with its reason. */
export function ImportCompaniesDialog({ open, onOpenChange }: ImportCompaniesDialogProps) {
  const form = useWriteForm<{ file: File | null }>({ file: null }, { isShown: open })
  const { run, keep, forget, leave } = useImport('empresas')
  const { file } = form.fields

  const submit = async () => {
    if (!file) return
    // The file is not queued for later: the send below is marked neverWaits, so being offline ends
    // here with a message and the chosen file stays in the form.
    if (!navigator.onLine)
      return appToast.error(
        'Sin conexión',
        'El archivo se importa cuando vuelva la conexión: envíalo entonces.',
      )
    const outcome = await form.send('POST', route('crm.empresas.import.excel'), {
      preserveScroll: true,
      neverWaits: true,
    })
    // Any other outcome leaves the dialog open with the file still chosen, so the user can try
    // again.
    if (outcome.kind !== 'recorded') return
    // The constant file still holds the chosen one after this reset, which is why its name can be
    // used below.
    form.reset()
    const result = flashOf(outcome).import_result as CompanyImportResult | undefined
    // With no refused rows, or no result at all, there is nothing to list and the dialog just
    // closes.
    if (!result?.rechazadas?.length) return onOpenChange(false)
    const { creadas, rechazadas } = result
    // The refused rows come as a list and are counted here: three of them give rechazadas: 3,
    // while creadas is passed on as it came.
    const counts = { creadas, rechazadas: rechazadas.length }
    keep({ fileName: file.name, counts, refused: refusedRows(rechazadas) })
  }

  return (
    <>
      <FormDialog
        open={open && !run}
        onClose={() => onOpenChange(false)}
        title="Importar empresas"
        description="La primera fila lleva los títulos de las columnas. Solo el nombre es obligatorio."
        submitText="Importar"
        busyText="Importando..."
        busy={form.busy}
        disabled={!file}
        onSubmit={submit}
      >
        <FilesField
          label="Archivo"
          accept=".xlsx,.xls,.csv"
          maxMB={10}
          most={1}
          files={file ? [file] : []}
          onChange={([chosen]) => form.change({ file: chosen ?? null })}
          error={form.errors.file}
        />
        <a
          href={route('crm.empresas.import.template')}
          download
          className="self-start text-primary-ink underline-offset-2 hover:underline"
        >
          Descargar plantilla
        </a>
      </FormDialog>
      <Dialog
        open={open && run !== undefined}
        onOpenChange={isOpen => {
          // Closing also calls leave, whereas the button inside the result calls forget.
          onOpenChange(isOpen)
          if (!isOpen) leave()
        }}
        title="Resultado de la importación"
      >
        {run && (
          <ImportResult
            kind="empresas"
            run={run}
            counts={{ creadas: ['nuevas', 'success', 'nueva'], rechazadas: ['con problemas', 'error'] }}
            onAgain={forget}
          />
        )}
      </Dialog>
    </>
  )
}
