/*
 * Takes an Excel workbook of contacts, with the template, the rules for filling it and its columns
 * set out around the form. The zone gives the file to useContactUpload; submitting the card runs
 * submit, which waits for the outcome of send and decides whether a toast is still due. Neither
 * percentage nor counts are drawn here: the page shows only the busy state and the complaint at
 * the file's field.
 */
import { Head } from '@inertiajs/react'
import { FileSpreadsheet } from 'lucide-react'
import { ContactTemplate } from '@/servicedesk/imports/contacts/ContactTemplate'
import { useContactUpload } from '@/servicedesk/imports/contacts/useContactUpload'
import { Notice } from '@/servicedesk/imports/Notice'
import { AppLayout } from '@/shell/AppLayout'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { firstComplaint } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { buttonClass } from '@/ui/Button'
import { Field } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * Text for the last box only, drawn as "Columna A: Código de Comercio (obligatorio)". Nothing here
 * reads it from the template or holds the chosen file against it, so a change of columns has to be
 * made here by hand.
 */
const COLUMNS = [
  ['A', 'Código de Comercio (obligatorio)'],
  ['B', 'Nombre Contacto (obligatorio)'],
  ['C', 'Teléfono (opcional)'],
  ['D', 'Email (opcional)'],
  ['E', 'Cargo (opcional)'],
  ['F', 'WhatsApp (opcional)'],
]

/** Where agents send a workbook of merchants' people. */
export default function ContactosImportCreate() {
  // Choosing comes before sending: the submit bar is disabled while file is null, and the hook
  // resets the form once a write is done.
  const { file, choose, error, busy, send } = useContactUpload()
  const back = route('qpl.contactos.index')
  // Raises a toast only for a refusal whose complaints stand at archivo alone. With { archivo: … }
  // it speaks; with a second key beside archivo it stays silent, or the user would be told twice.
  // A refusal with no keys at all also gets through, since some() is false for an empty list.
  const submit = async () => {
    const outcome = await send()
    // What stands at no field has been said already.
    if (outcome.kind !== 'refused' || Object.keys(outcome.errors).some(field => field !== 'archivo')) return
    // The fixed text steps in where firstComplaint gives null or undefined.
    appToast.error(firstComplaint(outcome.errors) ?? 'Error al procesar la importación')
  }
  return (
    <AppLayout
      header={<PageHeader title="Importar Contactos" actions={[backAction(back, 'Volver a Contactos')]} />}
    >
      <Head title="Importar Contactos - QPL" />
      <div className="flex max-w-2xl flex-col gap-4">
        <ContactTemplate
          lines={[
            '• Descarga el archivo Excel con el formato oficial',
            '• Incluye 2 filas de ejemplo para guiarte',
            '• No modifiques los encabezados de las columnas',
          ]}
        />
        <Notice
          tone="warning"
          title="⚠️ Importante:"
          lines={[
            <>
              • Utiliza <b>únicamente</b> la plantilla oficial descargada
            </>,
            <>
              • <b>Elimina las 2 filas de ejemplo</b> antes de importar
            </>,
            <>
              • El <b>Código de Comercio</b> debe existir en el sistema
            </>,
            <>
              • Puedes agregar <b>múltiples contactos</b> por comercio
            </>,
            '• Los campos Email, Cargo y WhatsApp son opcionales',
          ]}
        />
        <FormCard
          title="Subir Archivo Excel"
          onSubmit={() => void submit()}
          footer={
            <SubmitBar
              cancelHref={back}
              submitText="Importar Contactos"
              busyText="Procesando..."
              busy={busy}
              disabled={!file}
            />
          }
        >
          <Field label="Archivo" error={error}>
            <FileZone accept=".xlsx,.xls" disabled={busy} onChoose={choose} className={ZONE}>
              <FileSpreadsheet className="size-6" aria-hidden />
              <span className="wrap-anywhere font-medium text-foreground">
                {file?.name ?? 'Selecciona un archivo Excel'}
              </span>
              <span className="text-xs">Solo archivos .xlsx o .xls (máx. 10MB)</span>
              <span className={buttonClass({ variant: 'outline', className: 'mt-2' })}>
                Seleccionar archivo
              </span>
            </FileZone>
          </Field>
        </FormCard>
        <Notice
          tone="info"
          title="📋 Estructura de la Plantilla:"
          lines={COLUMNS.map(([letter, content]) => (
            <>
              <b>Columna {letter}:</b> {content}
            </>
          ))}
        />
      </div>
    </AppLayout>
  )
}
