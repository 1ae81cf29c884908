/*
 * Lets a user send an Excel workbook of contacts and read what became of it without leaving the
 * page. The zone hands the chosen file to useContactUpload, and submitting the card calls its
 * send. While that runs, the zone is disabled and a bar follows the upload. The outcome arrives as
 * the page prop `result`, not as the return value of send, and is drawn inside the same card.
 */
import { Head } from '@inertiajs/react'
import { Upload } from 'lucide-react'
import { ContactImportOutcome } from '@/servicedesk/imports/contacts/ContactImportOutcome'
import { ContactTemplate } from '@/servicedesk/imports/contacts/ContactTemplate'
import type { ContactImportResult } from '@/servicedesk/imports/contacts/contactImport'
import { useContactUpload } from '@/servicedesk/imports/contacts/useContactUpload'
import { Notice } from '@/servicedesk/imports/Notice'
import { AppLayout } from '@/shell/AppLayout'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { FormCard } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ButtonLink, SubmitButton } from '@/ui/Button'
import { Field } from '@/ui/Field'
import { ProgressBar } from '@/ui/ProgressBar'

/** The same upload from the merchants' side, with its result on the spot. */
export default function ComerciosContactosImportCreate({ result }: { result?: ContactImportResult | null }) {
  // The hook keeps the first file handed to choose, or null for none, and the button stays
  // disabled while file is null. Each send sets uploaded to 0 first, so a second upload doesn't
  // start from the first one's figure; a progress of 41.6 then shows as 42%. Once the write counts
  // as done the hook resets the form, and a further import needs a new choice.
  const { file, choose, error, busy, uploaded, send } = useContactUpload()
  // Serves both the header's way back and Cancelar, so the two lead to the same list.
  const back = route('qpl.comercios.index')
  // The result is hidden while busy, or the counts of an earlier import would stand beside the
  // upload now running. It is undefined or null where no import has been made, and then nothing is
  // drawn.
  return (
    <AppLayout
      header={
        <PageHeader title="Importar Contactos QPL" actions={[backAction(back, 'Volver a Comercios')]} />
      }
    >
      <Head title="Importar Contactos QPL" />
      <div className="flex max-w-2xl flex-col gap-4">
        <ContactTemplate
          lines={[
            '• Formato estandarizado para importar contactos',
            '• Incluye 2 ejemplos de referencia',
            '• Puedes agregar múltiples contactos por comercio',
          ]}
        />
        <Notice
          tone="warning"
          title="⚠️ Instrucciones Importantes"
          lines={[
            <>
              1. <b>Descarga la plantilla oficial</b> (botón azul arriba)
            </>,
            <>
              2. <b>Elimina las 2 filas de ejemplo</b> antes de llenar tus datos
            </>,
            <>
              3. <b>No modifiques los encabezados</b> de las columnas
            </>,
            <>
              4. <b>Código de Comercio</b> y <b>Nombre Contacto</b> son obligatorios
            </>,
            '5. Puedes agregar múltiples contactos para el mismo comercio',
            '6. Si un contacto ya existe (mismo nombre + código), se actualizará',
          ]}
        />
        <FormCard
          title="Subir Archivo de Contactos"
          onSubmit={() => void send()}
          footer={
            <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
              <ButtonLink href={back} variant="outline">
                Cancelar
              </ButtonLink>
              <SubmitButton busy={busy} busyText="Procesando..." disabled={!file}>
                <Upload aria-hidden /> Importar Contactos
              </SubmitButton>
            </div>
          }
        >
          <Field label="Archivo Excel (.xlsx, .xls)" error={error}>
            <FileZone accept=".xlsx,.xls" disabled={busy} onChoose={choose} className={ZONE}>
              <Upload className="size-5" aria-hidden />
              <span>
                <b className="text-primary-ink">Haz clic para subir</b> o arrastra y suelta
              </span>
              <span className="text-xs">Excel (.xlsx, .xls) hasta 10MB</span>
              {file && (
                <span className="wrap-anywhere mt-1 text-foreground">Archivo seleccionado: {file.name}</span>
              )}
            </FileZone>
          </Field>
          {busy && (
            <div className="flex flex-col gap-1.5">
              <ProgressBar value={uploaded} label="Subida del archivo" />
              <p className="text-muted-foreground">Subiendo archivo... {uploaded}%</p>
            </div>
          )}
          {result && !busy && <ContactImportOutcome result={result} />}
        </FormCard>
      </div>
    </AppLayout>
  )
}
