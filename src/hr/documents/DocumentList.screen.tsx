/*
 * Lists the company's HR documents one server page at a time, with a search, a category filter, a
 * download link on each row and buttons for those who may edit or delete. `useServerList` carries
 * the filters and tells when the list is loading. `useDeletion` takes the page of records and
 * gives back the `list` to draw together with `remove`, so the table reads its rows from there,
 * while the pager reads `documentos` itself.
 */
import { Head } from '@inertiajs/react'
import { Download, FolderOpen, Plus } from 'lucide-react'
import { Chip, WritingButtons } from '@/hr/ContentCard'
import { DocumentIcon } from '@/hr/documents/DocumentIcon'
import { documentSize, extensionIn, type HrDocumentRecord } from '@/hr/model/documents'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'

type DocumentListProps = {
  documentos: PaginatedData<HrDocumentRecord>
  categorias?: { value: string; label: string }[]
  filters?: Filters
  canCreate?: boolean
  canEdit?: boolean
  canDelete?: boolean
}

export default function DocumentList(props: DocumentListProps) {
  const { documentos, categorias = [], filters = {} } = props
  // A right that the server doesn't mention counts as refused, so a forgotten prop hides a button
  // instead of showing one.
  const { canCreate = false, canEdit = false, canDelete = false } = props
  const filtering = useServerList(route('rrhh.documentos.index'), filters, { wait: 0 })
  // The address needs only the id, while the texts take the whole record, so that the title tells
  // the user which document is meant.
  const { list, remove } = useDeletion(documentos, {
    address: id => route('rrhh.documentos.destroy', id),
    question: () => '¿Eliminar documento?',
    description: ({ titulo }: HrDocumentRecord) => `Se eliminará "${titulo}".`,
    queuedAs: ({ titulo }: HrDocumentRecord) => ({ title: `Eliminar el documento ${titulo}` }),
  })
  // Built inside the component because the cells need `categorias`, the two rights and `remove`.
  const columns: Column<HrDocumentRecord>[] = [
    {
      key: 'icono',
      header: '',
      width: '3rem',
      phone: 'none',
      cell: ({ tipo_archivo }) => <DocumentIcon type={tipo_archivo} />,
    },
    {
      key: 'titulo',
      header: 'Documento',
      width: '45%',
      phone: 'title',
      // Compared with false itself, so a record that comes without `activo` isn't marked as
      // inactive. The chip is left out where no extension is found.
      cell: ({ titulo, archivo, activo }) => (
        <span className="flex flex-wrap items-center gap-1.5 py-1">
          <span className="wrap-anywhere font-medium">{titulo}</span>
          {extensionIn(archivo) && <Chip>{extensionIn(archivo).toUpperCase()}</Chip>}
          {activo === false && <Badge>Inactivo</Badge>}
        </span>
      ),
    },
    {
      key: 'categoria',
      header: 'Categoría',
      // A category that isn't among the options shows its raw value instead of an empty badge,
      // which is also what happens when `categorias` isn't sent at all.
      cell: ({ categoria }) => (
        <Badge tone="info">{categorias.find(({ value }) => value === categoria)?.label ?? categoria}</Badge>
      ),
    },
    {
      key: 'tamanio',
      header: 'Tamaño',
      // The server's ready-made text wins. With `||` an empty text falls through to `documentSize`
      // too, which `??` would let stand.
      cell: ({ tamanio_formateado, tamanio_archivo }) => tamanio_formateado || documentSize(tamanio_archivo),
    },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      width: '10rem',
      phone: 'corner',
      // The download is a plain anchor, since an Inertia link would make a page visit of it and
      // expect a page back. It is offered on each row whatever the rights; the writing buttons
      // need at least one of the two and are told which.
      cell: document => (
        <span className="flex justify-end">
          <a
            href={route('rrhh.documentos.download', document.id)}
            download
            aria-label={`Descargar ${document.titulo}`}
            title="Descargar"
            className={buttonClass({ variant: 'ghost', size: 'icon' })}
          >
            <Download />
          </a>
          {(canEdit || canDelete) && (
            <WritingButtons
              of={document.titulo}
              canEdit={canEdit}
              canDelete={canDelete}
              editHref={route('rrhh.documentos.edit', document.id)}
              onDelete={() => void remove(document)}
            />
          )}
        </span>
      ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Documentos"
          subtitle="Documentos de la empresa"
          icon={<FolderOpen />}
          actions={
            canCreate
              ? [{ label: 'Nuevo Documento', icon: <Plus />, href: route('rrhh.documentos.create') }]
              : []
          }
        />
      }
    >
      <Head title="Documentos - RRHH" />
      <ListFilters list={filtering}>
        <SearchFilter list={filtering} placeholder="Buscar documentos..." />
        <SelectFilter list={filtering} name="categoria" all="Todas las categorías" options={categorias} />
      </ListFilters>
      <DataTable
        label="Documentos"
        rows={list.data}
        rowKey={({ id }) => id}
        columns={columns}
        loading={filtering.loading}
        empty={
          <EmptyList
            isFiltered={filtering.isFiltered}
            icon={FolderOpen}
            none="No hay documentos"
            purpose="Reglamentos, políticas y formatos que todos en la empresa pueden leer."
          />
        }
      />
      <Pagination data={documentos} />
    </AppLayout>
  )
}
