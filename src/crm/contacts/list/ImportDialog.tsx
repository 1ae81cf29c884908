import { Download, FileUp } from 'lucide-react'
import { useState } from 'react'
import type { ContactImport } from '@/crm/model/contactImport'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { type CountLabels, ImportResult } from '@/shell/imports/ImportResult'
import { buttonClass } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

const countLabels = ({ creados, empresas_nuevas }: ContactImport): CountLabels => ({
  creados: [creados === 1 ? 'contacto nuevo' : 'contactos nuevos', 'success'],
  empresas_nuevas: [empresas_nuevas === 1 ? 'empresa nueva' : 'empresas nuevas', 'info'],
})

type ImportDialogProps = { open: boolean; onOpenChange: (open: boolean) => void; stages: string[] }

/** Contacts out of a spreadsheet, and afterwards what became of its rows. */
export function ImportDialog({ open, onOpenChange, stages }: ImportDialogProps) {
  const form = useWriteForm<{ file: File | null }>({ file: null })
  const [result, setResult] = useState<{ fileName: string; of: ContactImport }>()
  const [isRead, setIsRead] = useState(true)

  const submit = async () => {
    const { file } = form.fields
    if (!file) return
    // Nobody would read which rows were refused.
    if (!navigator.onLine)
      return appToast.warning('La importación necesita conexión', 'El archivo sigue aquí.')
    const outcome = await form.send('POST', route('crm.contactos.import.excel'), {
      data: { file },
      failed: 'No se pudo importar',
    })
    if (outcome.kind !== 'recorded') return
    form.reset()
    onOpenChange(false)
    const imported = (outcome.page?.props.flash as { import_result?: ContactImport } | undefined)
      ?.import_result
    if (!imported) return
    setResult({ fileName: file.name, of: imported })
    setIsRead(false)
  }

  return (
    <>
      <FormDialog
        open={open}
        onClose={() => onOpenChange(false)}
        title="Importar contactos"
        description={
          stages.length
            ? `Una fila por contacto. La columna Etapa admite: ${stages.join(', ')}.`
            : 'Una fila por contacto.'
        }
        submitText={
          <>
            <FileUp /> Importar
          </>
        }
        busyText="Importando..."
        busy={form.busy}
        disabled={!form.fields.file}
        onSubmit={submit}
        actions={
          <a
            href={route('crm.contactos.import.template')}
            download
            className={buttonClass({ variant: 'ghost', className: 'phone:mr-auto' })}
          >
            <Download /> Plantilla
          </a>
        }
      >
        <FilesField
          label="Archivo"
          accept=".xlsx,.xls,.csv"
          maxMB={10}
          most={1}
          files={form.fields.file ? [form.fields.file] : []}
          onChange={([file = null]) => form.change({ file })}
          error={form.errors.file}
        />
      </FormDialog>
      {result && (
        <Dialog
          open={!isRead}
          onOpenChange={isOpen => setIsRead(!isOpen)}
          title="Resultado de la importación"
        >
          <ImportResult
            run={{
              fileName: result.fileName,
              phase: 'completed',
              uploaded: 100,
              processed: 100,
              counts: { creados: result.of.creados, empresas_nuevas: result.of.empresas_nuevas },
              refused: result.of.rechazados.map(({ fila, motivo, datos }) => ({
                row: fila,
                reason: motivo,
                data: datos,
              })),
            }}
            kind="contactos"
            counts={countLabels(result.of)}
            onAgain={() => {
              setIsRead(true)
              onOpenChange(true)
            }}
          />
        </Dialog>
      )}
    </>
  )
}
