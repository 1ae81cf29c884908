/*
 * Sets up the routes for the clients of field service, with their list, forms and rules. A client
 * can be linked to a contact or a company of the CRM, and the record and the forms name those
 * links differently: shownClient translates on the way out and saving on the way in. A change to
 * one of the two must be matched in the other. A client with service points or tickets can't be
 * removed.
 */
import type { FieldServiceClientRecord } from '@/fieldservice/model/clients'
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { linked } from '../../core/lists'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { email, flag, idOf, max, min, number, optional, required } from '../../core/validation'
import { companies, contacts } from '../../crm/records'
import { MAY } from '../permissions'
import { clients, fieldTickets, type StoredClient, servicePoints } from '../records'

/** Pages know the links to the CRM by the names of their own forms. */
export const shownClient = ({
  crm_contacto_id,
  crm_empresa_id,
  ...client
}: Saved<StoredClient>): FieldServiceClientRecord => ({
  ...client,
  contacto_id: crm_contacto_id ?? null,
  empresa_id: crm_empresa_id ?? null,
})

/**
 * Spread into the rules below. Each coordinate is optional by itself, and the limits are included:
 * latitude 90 passes, 90.5 doesn't.
 */
export const position = {
  latitud: [optional, number, min(-90), max(90)],
  longitud: [optional, number, min(-180), max(180)],
} as const

/**
 * What the form sends: columns of the record, plus the two links under the names that the form
 * uses.
 */
type Sent = Partial<StoredClient> & { contacto_id?: number | null; empresa_id?: number | null }

export default resource<StoredClient>('fieldservice.clientes', {
  records: clients,
  path: '/fieldservice/{empresa}/clientes',
  permission: MAY.seeClients,
  screens: {
    index: 'fieldservice/clients/ClientesIndex',
    create: 'fieldservice/clients/ClienteCreate',
    edit: 'fieldservice/clients/ClienteEdit',
  },
  props: { list: 'clientes', record: 'cliente' },
  search: ['nombre', 'direccion', 'telefono'],
  filters: [
    {
      // Any kind other than 'contacto' is taken as a company, so an unknown value lists the
      // clients linked to one.
      tipo: ({ crm_contacto_id, crm_empresa_id }, kind) =>
        Boolean(kind === 'contacto' ? crm_contacto_id : crm_empresa_id),
    },
  ],
  sort: 'nombre',
  shape: (rows, options) => linked(rows, { ...options, size: 20 }),
  show: client => shownClient(client as Saved<StoredClient>),
  formProps: () => ({
    contactos: contacts.all().map(contact => ({ id: contact.id, nombre: fullName(contact) })),
    empresas: companies.all().map(({ id, nombre_empresa }) => ({ id, nombre: nombre_empresa })),
  }),
  rules: {
    contacto_id: [optional, idOf(contacts)],
    empresa_id: [optional, idOf(companies)],
    nombre: [required, max(200)],
    direccion: [required, max(500)],
    telefono: [optional, max(30)],
    email: [optional, email, max(150)],
    ...position,
    horario_atencion: [optional, max(255)],
    instrucciones_acceso: [optional, max(2000)],
    activo: [flag],
  } as never,
  labels: { direccion: 'dirección', telefono: 'teléfono' },
  texts: {
    stored: 'Cliente creado exitosamente.',
    updated: 'Cliente actualizado exitosamente.',
    destroyed: 'Cliente eliminado exitosamente.',
  },
  saving: sent => {
    // The form names are taken out so that they don't reach the record as extra columns.
    const { contacto_id, empresa_id, ...values } = sent as Sent
    // At most one link is stored, and the contact wins: contacto_id 7 with empresa_id 3 gives 7
    // and null. When neither is sent both become null, which is how a link is undone.
    return {
      ...values,
      crm_contacto_id: contacto_id ?? null,
      crm_empresa_id: contacto_id ? null : (empresa_id ?? null),
    }
  },
  removing: ({ id, nombre }) => {
    const sites = servicePoints.count({ cliente_id: id })
    const tickets = fieldTickets.count({ cliente_id: id })
    // Either count is enough to refuse, and the message gives both, even if one is zero.
    if (sites || tickets)
      throw refused(
        `${nombre} tiene ${counted(sites, 'punto de servicio', 'puntos de servicio')} y ${counted(tickets, 'ticket')}: se queda.`,
      )
  },
})
