/*
 * Shows a project's documents as a list that can be narrowed to one category, with an upload card
 * above it for those who may manage. The rows come from the list that useDeletion hands back, pass
 * the category filter held in local state, and carry a preview, a download link and, depending on
 * their type, a link that opens them in a new tab. UploadCard keeps its own form, sends the file
 * as form data and goes back to blank once the write is done. The category labels from the page's
 * props feed the filter, the upload form and the badges alike.
 */
import { Download, Eye, File as FileIcon, FileText, Image, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { counted, formatFileSize } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { dayOfMoment } from '@/projects/model/dates'
import { documentKinds, type ShownDocument } from '@/projects/model/documents'
import type { TabProps } from '@/projects/page/pageProps'
import { FilesField } from '@/shell/files/FilesField'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * TabProps knows a tab's own props only as unknown, through its index signature, so this shape is
 * asserted by a cast and not checked at run time. The record maps a category's key to its label. A
 * document whose key has no label shows the key itself in its badge and turns up only under the
 * filter for all.
 */
type Documents = { documentos: ShownDocument[]; categoriasDocumento: Record<string, string> }

/**
 * Shares the select with the category keys, so no key of categoriasDocumento may be this word:
 * documents of such a category couldn't be picked out on their own.
 */
const ALL = 'todas'

const SVG = 'image/svg+xml'
/** A drawing may carry scripts: as a small picture they are dead, as a page they would run. */
const isShownAlone = (type: string | null | undefined) =>
  type === 'application/pdf' || (type?.startsWith('image/') === true && type !== SVG)

export function DocumentsTab({ proyecto, canManage, ...props }: TabProps) {
  const { documentos, categoriasDocumento } = props.documentos as Documents
  const [category, setCategory] = useState(ALL)
  // Turns the record into select options: { general: 'General' } becomes [{ value: 'general',
  // label: 'General' }]. The filter puts its choice for all in front of them, the upload form
  // takes them as they are.
  const kinds = Object.entries(categoriasDocumento).map(([value, label]) => ({ value, label }))
  // Rows, count and empty message below rest on the list that comes back from here and not on
  // documentos, so they agree with one another.
  const { list, remove } = useDeletion(
    { data: documentos },
    {
      address: id => route('proyectos.destroy-documento', [proyecto.id, id]),
      question: () => '¿Eliminar documento?',
      description: ({ nombre }: ShownDocument) =>
        `Se eliminará "${nombre}". Esta acción no se puede deshacer.`,
      queuedAs: ({ nombre }) => ({ title: `Eliminar ${nombre}` }),
    },
  )
  // An empty result has two wordings further down: with ALL chosen there are no documents, with a
  // category chosen there are none in it.
  const shown = list.data.filter(({ categoria }) => category === ALL || categoria === category)
  return (
    <div className="flex flex-col gap-4">
      {canManage && <UploadCard project={proyecto.id} kinds={kinds} />}
      <div className="flex items-center gap-3">
        <NativeSelect
          aria-label="Categoría"
          className="w-auto"
          value={category}
          options={[{ value: ALL, label: 'Todas las categorías' }, ...kinds]}
          onChange={event => setCategory(event.target.value)}
        />
        <span className="text-muted-foreground">{counted(shown.length, 'documento')}</span>
      </div>
      {shown.length === 0 && (
        <div className="card">
          <EmptyState
            icon={FileText}
            title={`No hay documentos${category === ALL ? '' : ' en esta categoría'}.`}
          />
        </div>
      )}
      <ul className="flex flex-col gap-2">
        {shown.map(document => (
          <li key={document.id} className="card flex items-center gap-3 p-3">
            <Preview {...document} />
            <div className="min-w-0 flex-1">
              <p className="truncate font-medium" title={document.nombre}>
                {document.nombre}
              </p>
              <p className="flex flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground text-xs">
                <Badge tone={documentKinds.term(document.categoria).tone}>
                  {categoriasDocumento[document.categoria] ?? document.categoria}
                </Badge>
                {document.tamano > 0 && <span>{formatFileSize(document.tamano, { exact: true })}</span>}
                {document.subido_por && <span>por {document.subido_por.nombre}</span>}
                <span>{dayOfMoment(document.created_at, '')}</span>
              </p>
              {document.descripcion && (
                <p className="truncate text-muted-foreground">{document.descripcion}</p>
              )}
            </div>
            {document.archivo_path && isShownAlone(document.tipo_archivo) && (
              <a
                href={storageUrl(document.archivo_path)}
                target="_blank"
                rel="noreferrer"
                aria-label={`Ver ${document.nombre}`}
                title="Ver"
                className={buttonClass({ variant: 'ghost', size: 'icon' })}
              >
                <Eye />
              </a>
            )}
            <a
              href={route('proyectos.descargar-documento', [proyecto.id, document.id])}
              download
              aria-label={`Descargar ${document.nombre}`}
              title="Descargar"
              className={buttonClass({ variant: 'ghost', size: 'icon' })}
            >
              <Download />
            </a>
            {canManage && (
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar ${document.nombre}`}
                title="Eliminar"
                className="text-error-ink"
                onClick={() => void remove(document)}
              >
                <Trash2 />
              </Button>
            )}
          </li>
        ))}
      </ul>
    </div>
  )
}

/**
 * Four outcomes, tried in order: a picture with a path is drawn itself, a picture without one gets
 * the picture icon, another known type the text icon, and a missing type the plain file icon. An
 * SVG with a path is drawn here too, inside an img, although isShownAlone refuses it a link of its
 * own.
 */
function Preview({ tipo_archivo, archivo_path }: ShownDocument) {
  const isPicture = tipo_archivo?.startsWith('image/')
  return (
    <span className="flex size-11 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted text-muted-foreground [&>svg]:size-5">
      {isPicture && archivo_path ? (
        <img src={storageUrl(archivo_path)} alt="" loading="lazy" className="size-full object-cover" />
      ) : isPicture ? (
        <Image />
      ) : tipo_archivo ? (
        <FileText />
      ) : (
        <FileIcon />
      )}
    </span>
  )
}

type UploadCardProps = { project: number; kinds: { value: string; label: string }[] }

/**
 * Both the form's start and what it returns to after an upload. The file is null and not undefined
 * when none is chosen: the field's onChange takes the first of the files it gets and falls back to
 * null for an empty list.
 */
const EMPTY = { archivo: null as File | null, nombre: '', descripcion: '', categoria: 'general' }

function UploadCard({ project, kinds }: UploadCardProps) {
  const form = useWriteForm(EMPTY, { of: `documento ${project}` })
  const { fields, errors, change, busy } = form
  // Works on the fields as they stood at the submit, so the title in the queue and the data sent
  // speak of the same file.
  const upload = async () => {
    const { archivo, nombre, descripcion, categoria } = fields
    // The submit button is disabled without a file as well; past this line the type is narrowed to
    // File, which append and archivo.name need.
    if (!archivo) return
    const data = new FormData()
    data.append('archivo', archivo)
    // An empty name or description is left out instead of being sent as an empty text. The queue's
    // title then falls back to the file: no name and 'plano.pdf' give "Subir plano.pdf".
    if (nombre) data.append('nombre', nombre)
    if (descripcion) data.append('descripcion', descripcion)
    data.append('categoria', categoria)
    const outcome = await form.send('POST', route('proyectos.store-documento', project), {
      data,
      preserveScroll: true,
      queuedAs: { title: `Subir ${nombre || archivo.name}`, href: route('proyectos.show', project) },
    })
    // With any other outcome the form isn't reset, so the chosen file needn't be picked again.
    if (isDone(outcome)) form.reset(EMPTY)
  }
  return (
    <Card title="Subir documento">
      <form
        className="flex flex-col gap-4"
        noValidate
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page.
          event.preventDefault()
          void upload()
        }}
      >
        <div className="grid grid-cols-1 gap-4 lg:grid-cols-3">
          <FilesField
            label="Archivo"
            required
            most={1}
            maxMB={25}
            files={fields.archivo ? [fields.archivo] : []}
            error={errors.archivo}
            onChange={([archivo = null]) => change({ archivo })}
          />
          <Field label="Nombre (opcional)" error={errors.nombre}>
            <Input
              value={fields.nombre}
              placeholder="Nombre..."
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Categoría" error={errors.categoria}>
            <NativeSelect
              value={fields.categoria}
              options={kinds}
              onChange={event => change({ categoria: event.target.value })}
            />
          </Field>
        </div>
        <div className="flex gap-2">
          <Input
            aria-label="Descripción"
            value={fields.descripcion}
            placeholder="Descripción opcional..."
            onChange={event => change({ descripcion: event.target.value })}
          />
          <SubmitButton busy={busy} busyText="Subiendo..." disabled={!fields.archivo}>
            <Plus /> Subir
          </SubmitButton>
        </div>
      </form>
    </Card>
  )
}
