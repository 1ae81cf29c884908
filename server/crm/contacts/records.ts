import type { ContactPurchase, CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import type { ListOptions } from '../../core/lists'
import { collection } from '../../core/records'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { hasHistory } from '../clinical/records'
import { tellOpenScreens } from '../openScreens'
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
export function assignees() {
  const owners = new Set(contacts.all().map(({ usuario_asignado_id }) => usuario_asignado_id))
  const canWork = (user: StaffUser) =>
    user.estado_usuario === 'Activo' && permissionsOf(user).includes(MAY.seeContacts)
  return users
    .where(user => owners.has(user.id) || canWork(user))
    .map(person => ({ id: person.id, name: fullName(person) }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
}

/** A patient's record has to outlive the sales list. */
export const isPatient = ({ id }: Pick<CrmContact, 'id'>) => hasHistory(id)

export function removeContact(id: number): void {
  for (const purchase of purchases.where({ crm_contacto_id: id })) purchases.remove(purchase.id)
  contacts.remove(id)
}

tellOpenScreens(contacts, '.CrmContactoEvent')
