/*
 * Lists digitized documents as cards, with a text search, a type filter and a dialog for
 * uploading. The documents and the filters in force come from the server as props, and
 * useServerList asks for a new list when a filter is chosen. The text in the search box is a
 * separate draft that reaches the list only on Enter or when the box loses focus. The empty
 * message depends on whether filters are set, so that an empty archive invites an upload and a
 * fruitless search does not.
 */
import { Head, Link } from '@inertiajs/react'
import { FileScan, Search, Upload, X } from 'lucide-react'
import { useState } from 'react'
import { KindIcon, OcrBadge } from '@/admin/documents/DocumentLook'
import { UploadDialog } from '@/admin/documents/UploadDialog'
import { type DigitizedDocument, DOCUMENT_TYPE_LABELS } from '@/admin/model/documents'
import { formatFileSize } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Input, NativeSelect } from '@/ui/Field'

/**
 * Each filter may be missing or null, and both count as not set.
 */
type Filters = { search?: string | null; categoria?: string | null; tipo?: string | null }
type DigitalizacionIndexProps = { documentos: LinkedData<DigitizedDocument>; filters?: Filters }

/**
 * Stands for "no type" inside the select, where it is the value of the first option. It must
 * differ from every real document type, and it is turned into an empty string before it reaches
 * the list.
 */
const ALL = '_all'

export default function DigitalizacionIndex({ documentos, filters = {} }: DigitalizacionIndexProps) {
  // Unlike a list that names the props to reload, this one passes no such limit.
  const list = useServerList(route('digitalizacion.index'), filters)
  // What is being typed, kept apart from the list's own value so that single keystrokes ask
  // nothing of the server. The filters give only its first value; later changes to them do not
  // reach the box by themselves.
  const [search, setSearch] = useState(filters.search ?? '')
  // The dialog is mounted only while this is true, so its own state starts afresh at each opening.
  const [isUploading, setUploading] = useState(false)
  useTenantEntityRealtime('DocumentoDigitalizado', useTenantId())
  // Enter and blur both end here. Typing "acta" and pressing Enter sends the search; leaving the
  // box afterwards finds the list already holding "acta" and sends nothing. Without the
  // comparison, merely passing through the box would ask for the list again.
  const apply = () => {
    if (search !== list.value('search')) list.choose({ search })
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Digitalización"
          subtitle="Gestión de documentos con OCR automático."
          icon={<FileScan />}
        />
      }
    >
      <Head title="Digitalización" />
      <search className="flex flex-wrap items-center gap-2">
        <span className="relative min-w-56 flex-1 phone:max-w-md">
          <Search
            className="absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            type="search"
            aria-label="Buscar"
            className="pl-9"
            placeholder="Buscar por nombre o texto OCR…"
            value={search}
            onChange={event => setSearch(event.target.value)}
            onBlur={apply}
            onKeyDown={event => event.key === 'Enter' && apply()}
          />
        </span>
        <NativeSelect
          aria-label="Tipo"
          className="w-auto!"
          value={list.value('tipo') || ALL}
          options={[{ value: ALL, label: 'Todos los tipos' }, ...DOCUMENT_TYPE_LABELS.options]}
          onChange={({ target: { value } }) => list.choose({ tipo: value === ALL ? '' : value })}
        />
        {list.isFiltered && (
          <Button
            variant="ghost"
            size="icon"
            aria-label="Limpiar filtros"
            title="Limpiar filtros"
            onClick={() => {
              // The draft must be emptied along with the list's filters: otherwise the old text
              // would stay in the box, and the next blur would send it again.
              setSearch('')
              list.clear()
            }}
          >
            <X />
          </Button>
        )}
        <Button className="phone:ml-auto" onClick={() => setUploading(true)}>
          <Upload /> Subir documento
        </Button>
      </search>
      {documentos.data.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={FileScan}
            title={`No hay documentos${list.isFiltered ? ' con esos filtros' : ''}.`}
            description={
              list.isFiltered ? undefined : 'Sube una foto o un PDF: su texto se lee solo y se puede buscar.'
            }
          />
        </div>
      ) : (
        <ul
          aria-busy={list.loading}
          className="grid grid-cols-1 gap-3 phone:grid-cols-2 lg:grid-cols-3 xl:grid-cols-4"
        >
          {documentos.data.map(document => (
            <li key={document.id}>
              <DocumentCard document={document} />
            </li>
          ))}
        </ul>
      )}
      <LinkPager data={documentos} />
      {isUploading && <UploadDialog onClose={() => setUploading(false)} />}
    </AppLayout>
  )
}

/**
 * The whole card is one link to the document, so nothing inside it should be a link or button of
 * its own. The name is cut to one line and stands in full in the title.
 */
function DocumentCard({ document }: { document: DigitizedDocument }) {
  // The prop hides the browser's global document in here. A tamaño of 0 is handed to the formatter
  // as null, like a missing one, and a document without a user shows a dash.
  const { id, nombre, categoria, tipo, estado_ocr, tamaño, usuario } = document
  return (
    <Link
      href={route('digitalizacion.show', id)}
      className="card flex h-full flex-col gap-3 p-4 hover:border-primary/50"
    >
      <span className="flex items-start gap-3">
        <KindIcon tipo={tipo} className="size-8 shrink-0 text-muted-foreground" />
        <span className="min-w-0">
          <span className="block truncate font-medium" title={nombre}>
            {nombre}
          </span>
          {categoria && <span className="block truncate text-muted-foreground text-sm">{categoria}</span>}
        </span>
      </span>
      <span className="flex flex-wrap gap-1.5">
        <Badge icon={null}>{DOCUMENT_TYPE_LABELS.label(tipo)}</Badge>
        <OcrBadge state={estado_ocr} />
      </span>
      <span className="mt-auto flex justify-between gap-3 text-muted-foreground text-xs">
        <span className="tabular-nums">{formatFileSize(tamaño || null, { exact: true })}</span>
        <span className="truncate">{usuario ? fullName(usuario) : '—'}</span>
      </span>
    </Link>
  )
}
