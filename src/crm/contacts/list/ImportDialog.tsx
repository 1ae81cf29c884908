/*
 * Uploads a spreadsheet of contacts and then shows what became of its rows. Two dialogs share the
 * one open prop, and run from useImport decides between them: the form shows while there is no
 * run, the result once there is one. Submitting sends the file, reads the counts from the flash
 * data of the answer and passes them to keep. Starting again calls forget, closing the result
 * calls leave.
 */
import { Download, FileUp } from 'lucide-react'
import type { ContactImport } from '@/crm/model/contactImport'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { type CountLabels, ImportResult, refusedRows } from '@/shell/imports/ImportResult'
import { useImport } from '@/shell/imports/importRuns'
import { buttonClass } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

/**
 * One takes the singular and everything else, zero included, the plural: creados 1 with
 * empresas_nuevas 3 reads "contacto nuevo" and "empresas nuevas".
 */
const countLabels = ({ creados, empresas_nuevas }: Record<string, number>): CountLabels => ({
  creados: [creados === 1 ? 'contacto nuevo' : 'contactos nuevos', 'success'],
  empresas_nuevas: [empresas_nuevas === 1 ? 'empresa nueva' : 'empresas nuevas', 'info'],
})

type ImportDialogProps = { open: boolean; onOpenChange: (open: boolean) => void; stages: string[] }

/** Contacts out of a spreadsheet, and afterwards what became of its rows. */
export function ImportDialog({ open, onOpenChange, stages }: ImportDialogProps) {
  // The form follows open and not the dialog's own condition, so it also counts as shown while the
  // result is in front.
  const form = useWriteForm<{ file: File | null }>({ file: null }, { isShown: open })
  const { run, keep, forget, leave } = useImport('contactos')

  const submit = async () => {
    const { file } = form.fields
    if (!file) return
    // Nobody would read which rows were refused.
    if (!navigator.onLine)
      return appToast.warning('La importación necesita conexión', 'El archivo sigue aquí.')
    // An import can't be left for later, since its answer carries the refused rows; hence
    // neverWaits.
    const outcome = await form.send('POST', route('crm.contactos.import.excel'), {
      data: { file },
      failed: 'No se pudo importar',
      neverWaits: true,
    })
    // With any other outcome the chosen file stays in the form, ready for another attempt.
    if (outcome.kind !== 'recorded') return
    // Clears the form's file before the result appears; the name is still at hand below because
    // file was taken out of the fields beforehand.
    form.reset()
    const imported = (outcome.page?.props.flash as { import_result?: ContactImport } | undefined)
      ?.import_result
    // Recorded but without a result in the flash data: there is nothing to show, so the dialog
    // just closes.
    if (!imported) return onOpenChange(false)
    // The refused rows are taken out, so that counts holds only the numbers that countLabels
    // words.
    const { rechazados, ...counts } = imported
    keep({ fileName: file.name, counts, refused: refusedRows(rechazados) })
  }

  return (
    <>
      <FormDialog
        open={open && !run}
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
      <Dialog
        open={open && run !== undefined}
        onOpenChange={isOpen => {
          // The parent hears of it first; leave runs only on closing, never when the dialog
          // reports that it opened.
          onOpenChange(isOpen)
          if (!isOpen) leave()
        }}
        title="Resultado de la importación"
      >
        {run && <ImportResult run={run} kind="contactos" counts={countLabels(run.counts)} onAgain={forget} />}
      </Dialog>
    </>
  )
}
