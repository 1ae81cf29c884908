/*
 * Shows one digitized document: a preview, its facts and the text recognized in it, with actions
 * to edit, read again and delete. The document's OCR state decides what the text card shows and
 * whether a new reading can be started, while puedeEditar decides who sees the actions for
 * editing, correcting and deleting. Details are edited in a dialog mounted on demand, which sends
 * its own request and closes when that is done. Correcting the text happens on another page.
 */
import { Head, router } from '@inertiajs/react'
import { FileScan, Pencil, RefreshCw, TextSearch, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { OcrBadge } from '@/admin/documents/DocumentLook'
import { DocumentPreview } from '@/admin/documents/DocumentPreview'
import { type DigitizedDocument, DOCUMENT_TYPE_LABELS } from '@/admin/model/documents'
import { formatDateTime, formatFileSize } from '@/lib/format'
import { fullName } from '@/lib/people'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { Field, Input } from '@/ui/Field'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/**
 * Only the document is required. A missing texto counts as empty, and a missing puedeEditar counts
 * as true, so the server must send false to hide the editing actions.
 */
type DigitalizacionShowProps = {
  documento: DigitizedDocument
  texto?: string
  /** Its own people's, and those who keep all documents. */
  puedeEditar?: boolean
}

export default function DigitalizacionShow(props: DigitalizacionShowProps) {
  const { documento, texto = '', puedeEditar = true } = props
  // Mounting the dialog only while this is true makes each opening build its form anew from the
  // document as it is then.
  const [isEditing, setEditing] = useState(false)
  useTenantEntityRealtime('DocumentoDigitalizado', useTenantId())
  const { id, nombre, estado_ocr, categoria, etiquetas, tipo, tamaño, usuario, created_at } = documento
  // Two state words count as finished. Only then are the text and the button to correct it shown;
  // "error" says the reading failed, and any other state says it is still under way. A new word
  // for finished has to be added here, or the text would stay hidden.
  const isReady = estado_ocr === 'completado' || estado_ocr === 'listo'
  // Asks first and deletes only after a yes. The result of the request is not looked at here, and
  // nothing on this page changes by itself afterwards.
  const remove = async () => {
    const question = {
      title: `¿Eliminar ${nombre}?`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    } as const
    // ask must be awaited: a bare promise is always truthy, and the document would be deleted
    // before anybody answered.
    if (await ask(question)) await write('DELETE', route('digitalizacion.destroy', id))
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={nombre}
          subtitle={categoria}
          icon={<FileScan />}
          badge={<OcrBadge state={estado_ocr} />}
          actions={[
            backAction(route('digitalizacion.index')),
            ...(puedeEditar
              ? [
                  {
                    label: 'Editar',
                    icon: <Pencil />,
                    variant: 'outline' as const,
                    onClick: () => setEditing(true),
                  },
                ]
              : []),
            {
              label: 'Leer de nuevo',
              icon: <RefreshCw />,
              variant: 'outline',
              disabled: estado_ocr === 'procesando',
              // Nothing waits for the answer. The button is disabled by the document's state, not
              // by this request, so it stays active until estado_ocr arrives as "procesando".
              onClick: () => void write('POST', route('digitalizacion.leer', id)),
            },
            ...(puedeEditar
              ? [
                  {
                    label: 'Eliminar',
                    icon: <Trash2 />,
                    variant: 'destructive' as const,
                    onClick: () => void remove(),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={nombre} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-3">
        <Card className="lg:col-span-2">
          <DocumentPreview documento={documento} />
        </Card>
        <div className="flex flex-col gap-4">
          <Card title="Documento">
            <Facts
              facts={[
                ['Tipo', DOCUMENT_TYPE_LABELS.label(tipo)],
                ['Tamaño', formatFileSize(tamaño || null, { exact: true })],
                ['Archivo', documento.nombre_original],
                ['Categoría', categoria],
                ['Etiquetas', etiquetas.join(', ')],
                ['Subido por', usuario ? fullName(usuario) : null],
                ['Fecha', formatDateTime(created_at)],
              ]}
            />
          </Card>
          <Card
            title="Texto reconocido"
            empty={!isReady && (estado_ocr === 'error' ? 'No se pudo leer' : 'Todavía se está leyendo')}
            action={
              isReady &&
              puedeEditar && (
                <button
                  type="button"
                  className="flex items-center gap-1.5 text-primary-ink"
                  onClick={() => router.visit(route('digitalizacion.texto', id))}
                >
                  <TextSearch className="size-4" aria-hidden /> Corregir
                </button>
              )
            }
          >
            {isReady && (
              <p
                {...scrollsByKeyboard}
                className="wrap-anywhere max-h-80 overflow-y-auto whitespace-pre-line"
              >
                {texto || 'El documento no tiene texto.'}
              </p>
            )}
          </Card>
        </div>
      </div>
      {isEditing && <DocumentDialog documento={documento} onClose={() => setEditing(false)} />}
    </AppLayout>
  )
}

/**
 * Edits the name, category and tags of a document. The tags are an array in the document but a
 * single line in the form, so ["factura", "2024"] is edited as "factura, 2024"; a tag that itself
 * holds a comma can no longer be told from two.
 */
function DocumentDialog({ documento, onClose }: { documento: DigitizedDocument; onClose: () => void }) {
  // A missing category becomes an empty string, because a controlled input needs a string from the
  // start.
  const form = useWriteForm(
    {
      nombre: documento.nombre,
      categoria: documento.categoria ?? '',
      etiquetas: documento.etiquetas.join(', '),
    },
    { isEdit: true },
  )
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    // Closes only when the write is judged done. After any other outcome the dialog stays open
    // with what was typed, and the errors of the form appear beside their fields.
    if (isDone(await send('PUT', route('digitalizacion.update', documento.id)))) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Editar documento"
      submitText="Guardar"
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Categoría" error={errors.categoria}>
        <Input value={fields.categoria} onChange={event => change({ categoria: event.target.value })} />
      </Field>
      <Field label="Etiquetas" error={errors.etiquetas} hint="Separadas por coma">
        <Input value={fields.etiquetas} onChange={event => change({ etiquetas: event.target.value })} />
      </Field>
    </FormDialog>
  )
}
