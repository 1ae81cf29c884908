/*
 * Builds the columns of the contact table from the company's catalogues, its labels and the kind
 * of screen. Each cell draws from the row alone, except the assignee, whose choice goes back to
 * the caller through onAssign together with its contact. The buttons that copy an address or a
 * number have a column of their own, and on a phone they move in beside the assignee.
 */
import { Mail, Phone, Star } from 'lucide-react'
import { CatalogueBadge } from '@/crm/contacts/CatalogueBadge'
import type { Assignee, ContactCatalogues, ContactRow } from '@/crm/contacts/contactRow'
import { AssigneeCombobox } from '@/crm/contacts/list/AssigneeCombobox'
import { CopyValueButton } from '@/crm/contacts/list/CopyValueButton'
import { campoLabel } from '@/crm/model/catalogues'
import { fullName, initialsOf } from '@/lib/people'
import { type Column, TwoLines } from '@/ui/DataTable'

/**
 * onAssign gets null where no user is chosen; saving the choice is up to the caller.
 */
type ContactColumnsProps = ContactCatalogues & {
  usuarios: Assignee[]
  isPhone: boolean
  onAssign: (contact: ContactRow, user: number | null) => void
}

/**
 * Without usaEmpresasCrm the company column is there; only an explicit false takes it out. The
 * array is new on each call.
 */
export function contactColumns(props: ContactColumnsProps): Column<ContactRow>[] {
  const { etapas, subEtapas, tipos, campoLabels, usaEmpresasCrm = true, usuarios, isPhone, onAssign } = props
  // Kept apart so that it can be spread in between contact and stage, or left out, without
  // disturbing the order of the others. Its key is also what narrowed looks for to sort by the
  // company's name.
  const company: Column<ContactRow> = {
    key: 'crm_empresa',
    header: 'Empresa',
    sortable: true,
    cell: ({ crm_empresa }) => <span className="line-clamp-2">{crm_empresa?.nombre_empresa ?? '-'}</span>,
  }
  return [
    {
      key: 'nombre',
      header: 'Nombre',
      phone: 'title',
      sortable: true,
      cell: contact => <Person contact={contact} />,
    },
    {
      key: 'contacto',
      header: 'Contacto',
      phone: 'none',
      // Marked none for phones, where the same buttons come with the assignee instead.
      cell: contact => <CopyButtons of={contact} />,
    },
    ...(usaEmpresasCrm ? [company] : []),
    {
      key: 'etapa',
      header: campoLabel(campoLabels, 'etapa'),
      sortable: true,
      phone: 'corner',
      // A contact without a stage still gets a badge with "Sin etapa", while the second badge is
      // given no text for an empty sub-stage.
      cell: ({ etapa, sub_etapa }) => (
        <span className="flex flex-col items-start gap-0.5 max-phone:items-end">
          <CatalogueBadge of={etapas} value={etapa} look="filled" empty="Sin etapa" />
          <CatalogueBadge of={subEtapas} value={sub_etapa} look="outlined" />
        </span>
      ),
    },
    {
      key: 'tipo_contacto',
      header: campoLabel(campoLabels, 'tipo_contacto'),
      cell: ({ tipo_contacto }) => (
        <CatalogueBadge of={tipos} value={tipo_contacto} look="tinted" empty="-" />
      ),
    },
    {
      key: 'asignado',
      header: 'Asignado a',
      phone: 'title',
      // The id alone wouldn't tell the caller which row changed, so the contact is bound in here.
      cell: contact => (
        <span className="flex items-center">
          {isPhone && <CopyButtons of={contact} />}
          <AssigneeCombobox
            usuarios={usuarios}
            value={contact.usuario_asignado_id}
            onChange={id => onAssign(contact, id)}
          />
        </span>
      ),
    },
  ]
}

/**
 * Each button needs a value: a contact with neither e-mail nor phone leaves the cell empty. The
 * negative margin makes up for the space inside the first button, so that its icon lines up with
 * the text.
 */
const CopyButtons = ({ of: { email, telefono } }: { of: ContactRow }) => (
  <span className="-ml-1.5 flex max-phone:-ml-3">
    {email && <CopyValueButton icon={<Mail />} value={email} label="correo" />}
    {telefono && <CopyValueButton icon={<Phone />} value={telefono} label="teléfono" />}
  </span>
)

/**
 * The initials repeat the name beside them and are therefore hidden from screen readers; the star
 * says something new and has a label.
 */
function Person({ contact }: { contact: ContactRow }) {
  return (
    <span className="flex items-center gap-2 xl:min-w-47">
      <span
        aria-hidden
        className="inline-flex size-8 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink text-xs max-phone:hidden"
      >
        {initialsOf(contact)}
      </span>
      <TwoLines
        first={
          <>
            {fullName(contact)}
            {contact.es_principal && (
              <Star
                role="img"
                aria-label="Contacto principal"
                className="ml-1 inline size-3.5 fill-warning align-[-0.125rem] text-warning"
              />
            )}
          </>
        }
        second={contact.cargo}
      />
    </span>
  )
}
