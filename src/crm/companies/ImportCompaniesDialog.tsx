import { useState } from 'react'
import { flashOf } from '@/crm/companies/flashOf'
import type { CompanyImportResult } from '@/crm/model/companyImport'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ImportResult } from '@/shell/imports/ImportResult'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

type Imported = CompanyImportResult & { fileName: string }

type ImportCompaniesDialogProps = { open: boolean; onOpenChange: (open: boolean) => void }

/** Companies from a spreadsheet. Rows that weren't taken are shown afterwards, each with its reason. */
export function ImportCompaniesDialog({ open, onOpenChange }: ImportCompaniesDialogProps) {
  const form = useWriteForm<{ file: File | null }>({ file: null })
  const [imported, setImported] = useState<Imported>()
  const { file } = form.fields

  const submit = async () => {
    if (!file) return
    if (!navigator.onLine)
      return appToast.error(
        'Sin conexión',
        'El archivo se importa cuando vuelva la conexión: envíalo entonces.',
      )
    const outcome = await form.send('POST', route('crm.empresas.import.excel'), { preserveScroll: true })
    if (outcome.kind !== 'recorded') return
    onOpenChange(false)
    form.reset()
    const result = flashOf(outcome).import_result as CompanyImportResult | undefined
    if (result?.rechazadas?.length) setImported({ ...result, fileName: file.name })
  }

  return (
    <>
      <FormDialog
        open={open}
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
        open={imported !== undefined}
        onOpenChange={isOpen => isOpen || setImported(undefined)}
        title="Resultado de la importación"
      >
        {imported && (
          <ImportResult
            kind="empresas"
            run={{
              fileName: imported.fileName,
              phase: 'completed',
              uploaded: 100,
              processed: 100,
              counts: { creadas: imported.creadas, rechazadas: imported.rechazadas.length },
              refused: imported.rechazadas.map(({ fila, motivo, datos }) => ({
                row: fila,
                reason: motivo,
                data: datos,
              })),
            }}
            counts={{ creadas: ['nuevas', 'success'], rechazadas: ['con problemas', 'error'] }}
            onAgain={() => {
              setImported(undefined)
              onOpenChange(true)
            }}
          />
        )}
      </Dialog>
    </>
  )
}
