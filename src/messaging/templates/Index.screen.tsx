/*
 * Lists the templates page by page, with search, filters, sorting, deletion and a dialog for
 * viewing one. The server supplies the rows: useServerList handles the query, and useDeletion
 * stands between the page's data and the table. A realtime subscription for the tenant covers
 * changes that come from elsewhere. The dialog is driven by a single piece of state, the template
 * being shown.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, LayoutTemplate, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { formatDate } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { CATEGORIES, canBeChanged, type TemplateDesign } from '@/messaging/model/templateDesign'
import { REVIEW_OPTIONS, TemplateStatusBadge } from '@/messaging/templates/TemplateStatusBadge'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { TemplatePreview } from '@/shell/templates/TemplatePreview'
import { numberTitle, templateText, type WhatsAppNumber } from '@/shell/templates/templates'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { Dialog } from '@/ui/Dialog'
import { MenuItem } from '@/ui/Menu'

/**
 * Defined outside the component, so the array stays the same between renders. Cells depend on
 * nothing but their row.
 */
const COLUMNS: Column<TemplateDesign>[] = [
  {
    key: 'name',
    header: 'Plantilla',
    sortable: true,
    width: '42%',
    // The second line gives the reason of a rejected template, and its text in all other cases,
    // including a rejection that came without a reason.
    cell: design => (
      <TwoLines
        first={design.name}
        second={
          design.estado === 'REJECTED' && design.motivo_rechazo ? (
            <span className="text-error-ink">{design.motivo_rechazo}</span>
          ) : (
            templateText(design)
          )
        }
      />
    ),
  },
  {
    key: 'category',
    header: 'Categoría',
    sortable: true,
    // A category without a label in CATEGORIES is shown by its raw value. The cast is there for
    // the lookup and doesn't promise that the key exists.
    cell: ({ category }) => CATEGORIES[category as keyof typeof CATEGORIES] ?? category,
  },
  { key: 'language', header: 'Idioma', sortable: true, width: '7rem', cell: ({ language }) => language },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    width: '10rem',
    phone: 'corner',
    cell: ({ estado }) => <TemplateStatusBadge estado={estado} />,
  },
  {
    key: 'updated_at',
    header: 'Último cambio',
    sortable: true,
    cell: ({ updated_at }) => formatDate(updated_at),
  },
]

/**
 * The filters come back from the server with the rows, so the controls can start from what the
 * list was made with.
 */
type IndexProps = { plantillas: PaginatedData<TemplateDesign>; numeros: WhatsAppNumber[]; filters: Filters }

/** The company's WhatsApp templates, and what WhatsApp's review made of each. */
export default function Index({ plantillas, numeros, filters }: IndexProps) {
  const user = useUser()
  // Undefined means that the dialog is closed. The state holds the template object as it was when
  // opened, not its id, so later rows don't alter an open dialog.
  const [shown, setShown] = useState<TemplateDesign>()
  // Names the props that a change of filters needs. The numbers don't depend on the filters and
  // are left out.
  const list = useServerList(route('whatsapp.chat-oficial.plantillas.index'), filters, {
    only: ['plantillas', 'filters'],
  })
  // The table draws its rows from held, the list as the deletion hook returns it. The badge with
  // the total and the pagination read plantillas itself.
  const { list: held, remove } = useDeletion(plantillas, {
    address: id => route('whatsapp.chat-oficial.plantillas.destroy', id),
    // The name in the question lets people check which row they picked before they confirm.
    question: (design: TemplateDesign) => `¿Eliminar la plantilla ${design.name}?`,
    description: () => 'Nadie podrá enviarla. Los mensajes ya enviados se conservan.',
  })
  // The review ends while people look at the list.
  useTenantEntityRealtime('PlantillaWhatsapp', tenantId(user))
  // The number filter appears from two numbers on, since one leaves nothing to tell apart. Opening
  // a row and the Ver item both set the same state. Editar is offered only where canBeChanged
  // allows it, while Ver and Eliminar are there for every row. EmptyList is told whether filters
  // are active, to tell a search without matches from a company that has no templates yet.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Plantillas WhatsApp"
          badge={plantillas.meta.total}
          actions={[
            {
              label: 'Nueva plantilla',
              icon: <Plus />,
              href: route('whatsapp.chat-oficial.plantillas.create'),
            },
          ]}
        />
      }
    >
      <Head title="Plantillas WhatsApp" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar plantilla..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={REVIEW_OPTIONS} />
        {numeros.length > 1 && (
          <SelectFilter
            list={list}
            name="phone_number_id"
            all="Todos los números"
            options={numeros.map(number => ({ value: number.phone_number_id, label: numberTitle(number) }))}
          />
        )}
      </ListFilters>
      <DataTable
        label="Plantillas"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        onOpen={setShown}
        actions={design => (
          <>
            <MenuItem icon={<Eye />} onClick={() => setShown(design)}>
              Ver
            </MenuItem>
            {canBeChanged(design) && (
              <MenuItem
                icon={<Pencil />}
                render={<Link href={route('whatsapp.chat-oficial.plantillas.edit', design.id)} />}
              >
                Editar
              </MenuItem>
            )}
            <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(design)}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={
          <EmptyList
            icon={LayoutTemplate}
            isFiltered={list.isFiltered}
            notFound="Ninguna plantilla coincide"
            none="Todavía no hay plantillas"
            purpose="Con una plantilla aprobada puedes escribir primero a un cliente por WhatsApp."
          />
        }
      />
      <Pagination data={plantillas} />
      {shown && <DesignView design={shown} onClose={() => setShown(undefined)} />}
    </AppLayout>
  )
}

/**
 * Mounted only while a template is shown, so it is open from the start and has no state of its
 * own. Closing means that the parent clears its state and unmounts it.
 */
function DesignView({ design, onClose }: { design: TemplateDesign; onClose: () => void }) {
  // Dialog reports both directions of change, and only a change to closed is passed on. Unlike the
  // table, this view shows a reason whenever there is one, whatever the state.
  return (
    <Dialog
      open
      onOpenChange={open => !open && onClose()}
      title={design.name}
      footer={
        <Button variant="outline" onClick={onClose}>
          Cerrar
        </Button>
      }
    >
      <div className="flex flex-col items-start gap-4">
        <TemplateStatusBadge estado={design.estado} />
        {design.motivo_rechazo && <Alert tone="error">{design.motivo_rechazo}</Alert>}
        <div className="w-full">
          <TemplatePreview template={design} />
        </div>
      </div>
    </Dialog>
  )
}
