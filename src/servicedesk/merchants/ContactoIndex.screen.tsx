/*
 * Lists the contacts of all merchants, with a search, sorting and paging answered by the server.
 * useServerList is the hub: the search field and the table's sorting work through it, and the new
 * rows and filters come back as props. The table draws them by way of COLUMNS, and when there are
 * none EmptyList picks its words by whether a filter is set. The header always offers a new
 * contact, and the import only when it is permitted and its route is known.
 */
import { Head } from '@inertiajs/react'
import { Contact, Upload, UserPlus } from 'lucide-react'
import type { PaginatedData } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { ValidationBadge } from '@/servicedesk/merchants/ValidationBadge'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

/**
 * Contacts are addressed by id, since a merchant code may belong to several of them.
 */
const pageOf = ({ id }: MerchantContactRecord) => route('qpl.contactos.show', id)

const COLUMNS: Column<MerchantContactRecord>[] = [
  {
    key: 'contacto',
    header: 'Nombre',
    sortable: true,
    width: '30%',
    cell: contact => <TwoLines first={contact.contacto} second={contact.cargo} />,
  },
  {
    key: 'comercio',
    header: 'Comercio',
    sortable: true,
    width: '34%',
    // The merchant itself may be missing from the record. Its code then takes the first line and
    // the second stays empty, so the code isn't shown twice: 'Panadería Sol' over 'C100' with the
    // merchant, just 'C100' without it.
    cell: ({ comercio, codigo_comercio }) => (
      <TwoLines first={comercio?.nombre_fantasia ?? codigo_comercio} second={comercio && codigo_comercio} />
    ),
  },
  { key: 'telefono', header: 'Teléfono', cell: ({ telefono }) => telefono || '—' },
  {
    key: 'validacion',
    header: 'Validación',
    phone: 'corner',
    cell: ({ validacion }) => <ValidationBadge value={validacion} />,
  },
]

type ContactoIndexProps = { contactos: PaginatedData<MerchantContactRecord>; filters: Filters }

export default function ContactoIndex({ contactos, filters }: ContactoIndexProps) {
  // Reloads ask only for these two props, the ones that change with search, order or page.
  const list = useServerList(route('qpl.contactos.index'), filters, { only: ['contactos', 'filters'] })
  const user = useUser()
  // False without the permission, otherwise the result of routeIfKnown, so one test decides
  // whether the import is offered.
  const importHref =
    can(user, 'importar contactos de comercios') && routeIfKnown('qpl.contactos-import.create')
  const actions: PageHeaderAction[] = [
    { label: 'Nuevo Contacto', icon: <UserPlus />, href: route('qpl.contactos.create') },
  ]
  // Put in front of the action already in the array, so the import stands first and Nuevo Contacto
  // stays last.
  if (importHref) {
    actions.unshift({ label: 'Importar', icon: <Upload />, href: importHref, variant: 'outline' })
  }
  return (
    <AppLayout
      header={
        <PageHeader title="Contactos" icon={<Contact />} badge={contactos.meta.total} actions={actions} />
      }
    >
      <Head title="Contactos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre, teléfono o comercio..." />
      </ListFilters>
      <DataTable
        label="Contactos"
        rows={contactos.data}
        rowKey={contact => contact.id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={pageOf}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="No se encontraron contactos"
            none="No hay contactos"
            purpose="Es la gente que atiende en cada comercio, con su teléfono y su WhatsApp."
          />
        }
      />
      <Pagination data={contactos} />
    </AppLayout>
  )
}
