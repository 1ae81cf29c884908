/*
 * Draws one form for both adding and changing an HR document. Whether `documento` is given decides
 * the title, the address, the labels and whether the current file and the Activo switch appear.
 * The values live in `useWriteForm`, seeded by `fieldsOf`; the inputs report back through
 * `change`, and `submit` builds the body for one case or the other.
 */
import { Head } from '@inertiajs/react'
import { FolderOpen } from 'lucide-react'
import { extensionIn, type HrDocumentRecord } from '@/hr/model/documents'
import { AppLayout } from '@/shell/AppLayout'
import { FilesField } from '@/shell/files/FilesField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type DocumentFormProps = { documento?: HrDocumentRecord; categorias?: { value: string; label: string }[] }

/**
 * The hint under the file field sums this list up in words for the user, so a kind added here may
 * need a word there.
 */
const ACCEPTED = '.pdf,.jpg,.jpeg,.png,.webp,.doc,.docx,.xls,.xlsx,.ppt,.pptx,.odt,.ods,.csv,.txt'

/**
 * `archivo` starts as null on an edit too: it holds only a newly picked file, while `storedName`
 * tells what the record already has. A stored `activo` of false survives, because `??` passes over
 * nothing but null and undefined.
 */
const fieldsOf = (document?: HrDocumentRecord) => ({
  titulo: document?.titulo ?? '',
  descripcion: document?.descripcion ?? '',
  categoria: document?.categoria ?? '',
  archivo: null as File | null,
  activo: document?.activo ?? true,
})

/** What the record has now, as its people would call the file. */
const storedName = ({ titulo, archivo, tamanio_formateado }: HrDocumentRecord) =>
  `Actual: ${titulo}.${extensionIn(archivo)}${tamanio_formateado ? ` (${tamanio_formateado})` : ''}`

export function DocumentForm({ documento, categorias = [] }: DocumentFormProps) {
  const form = useWriteForm(() => fieldsOf(documento), { isEdit: documento !== undefined })
  const { fields, errors, change, send, busy, waiting } = form
  const list = route('rrhh.documentos.index')
  const title = documento ? 'Editar Documento' : 'Nuevo Documento'
  const submit = () => {
    if (!documento) {
      // The Activo switch is drawn only for an existing record, so on creation nobody has had a
      // say in the value and it stays out of the body.
      const { activo: _, ...data } = fields
      return send('POST', route('rrhh.documentos.store'), { data })
    }
    // Goes out as POST with `_method` set to PUT, which Laravel routes as a PUT: PHP reads
    // uploaded files by itself only from a POST.
    return send('POST', route('rrhh.documentos.update', documento.id), {
      isEdit: true,
      // The parameter hides the outer `fields` on purpose of the body: it is built from what the
      // form hands over, not from the values of this draw.
      data: fields => ({ ...fields, archivo: fields.archivo ?? '', _method: 'PUT' }),
    })
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={documento?.titulo}
          icon={<FolderOpen />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={`${title} - RRHH`} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        title="Información del Documento"
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={documento ? 'Actualizar' : 'Guardar'}
            busyText={documento ? 'Guardando...' : 'Subiendo...'}
            busy={busy}
          />
        }
      >
        <Field label="Título" required error={errors.titulo}>
          <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
        </Field>
        <Field label="Categoría" required error={errors.categoria}>
          <NativeSelect
            value={fields.categoria}
            onChange={event => change({ categoria: event.target.value })}
            placeholder="Seleccionar categoría"
            options={categorias}
          />
        </Field>
        <Field label="Descripción" error={errors.descripcion}>
          <Textarea
            value={fields.descripcion}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        {documento && <p className="text-muted-foreground">{storedName(documento)}</p>}
        <FilesField
          label={documento ? 'Reemplazar Archivo (opcional)' : 'Archivo'}
          required={!documento}
          accept={ACCEPTED}
          maxMB={10}
          most={1}
          files={fields.archivo ? [fields.archivo] : []}
          onChange={([archivo = null]) => change({ archivo })}
          error={errors.archivo}
          hint={
            fields.archivo
              ? `${documento ? 'Nuevo: ' : '✓ '}${fields.archivo.name}`
              : 'PDF, imágenes y archivos de oficina, hasta 10 MB'
          }
        />
        {documento && (
          <SwitchField
            label="Activo"
            checked={fields.activo}
            onCheckedChange={activo => change({ activo })}
          />
        )}
      </FormCard>
    </AppLayout>
  )
}
