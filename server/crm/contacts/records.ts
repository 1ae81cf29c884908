import type { ContactPurchase, CrmContact } from '@/crm/model/contacts'
import type { ListOptions } from '../../core/lists'
import { collection } from '../../core/records'
import { hasHistory } from '../clinical/records'
import { tellOpenScreens } from '../openScreens'
import { peopleFor } from '../people'
import { MAY } from '../permissions'
import { companies, contacts } from '../records'

export const purchases = collection<ContactPurchase>('crm_contacto_productos')

/** What a list of contacts can be narrowed and ordered by, on the screen and in a spreadsheet. */
export const LIST = {
  search: [
    'nombre',
    'apellido',
    'email',
    'telefono',
    'whatsapp',
    'cargo',
    'rut',
    (contact: CrmContact) => companyOf(contact)?.nombre_empresa,
  ],
  filters: [
    'crm_empresa_id',
    'es_principal',
    { etapa: ({ etapa }: CrmContact, asked: string) => (isNoStage(asked) ? !etapa : etapa === asked) },
  ],
  sort: '-created_at',
  sortable: { crm_empresa: (contact: CrmContact) => companyOf(contact)?.nombre_empresa },
} satisfies ListOptions<CrmContact>

/** Boards name their column for contacts without a stage `sin_etapa`, or `sin_estado` where there are no stages. */
export const isNoStage = (slug: string | null | undefined) => !slug || slug.startsWith('sin_')

function companyOf({ crm_empresa_id }: Pick<CrmContact, 'crm_empresa_id'>) {
  const company = companies.find(crm_empresa_id)
  return company && { id: company.id, nombre_empresa: company.nombre_empresa }
}

export const shownContact = (contact: CrmContact) => ({
  ...contact,
  /** As its form sends them. */
  campos_custom: Object.fromEntries(
    contact.valores_custom.map(({ crm_campo_custom_id, valor }) => [crm_campo_custom_id, valor]),
  ),
  crm_empresa: companyOf(contact) ?? null,
})

/** Whom a contact can be given to: those who find it in their list, and whoever still has some, to be named there. */
export const assignees = () =>
  peopleFor(
    MAY.seeContacts,
    contacts.all().map(({ usuario_asignado_id }) => usuario_asignado_id),
  )

/** A patient's record has to outlive the sales list. */
export const isPatient = ({ id }: Pick<CrmContact, 'id'>) => hasHistory(id)

tellOpenScreens(contacts, '.CrmContactoEvent')
