/*
 * Lists the contacts of a company in a table whose rows can lead to each contact's page. They
 * arrive as a prop, and an empty list shows a message instead.
 */
import { Contact } from 'lucide-react'
import { useRecordPage } from '@/crm/companies/page/useRecordPage'
import type { CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

const COLUMNS: Column<CrmContact>[] = [
  {
    key: 'nombre',
    header: 'Contacto',
    cell: contact => <TwoLines first={fullName(contact)} second={contact.cargo} />,
  },
  { key: 'email', header: 'Correo', cell: ({ email }) => email || '—' },
  { key: 'telefono', header: 'Teléfono', cell: ({ telefono }) => telefono || '—' },
  {
    key: 'es_principal',
    header: '',
    phone: 'corner',
    // The column has no header, as the badge speaks for itself and other rows leave the cell
    // empty.
    cell: ({ es_principal }) => es_principal && <Badge tone="primary">Contacto principal</Badge>,
  },
]

export function ContactsTab({ contacts }: { contacts: CrmContact[] }) {
  // A hook has to run inside the component, so the row links are made here while the columns stay
  // outside.
  const pageOf = useRecordPage('crm.contactos.show', 'ver crm contactos')
  return (
    <DataTable
      label="Contactos"
      rows={contacts}
      rowKey={({ id }) => id}
      columns={COLUMNS}
      hrefOf={pageOf}
      empty={<EmptyState icon={Contact} title="Esta empresa no tiene contactos" />}
    />
  )
}
