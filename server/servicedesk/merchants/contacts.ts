/*
 * Serves the contacts of merchants: `resource` provides the list, the forms and the update, while
 * creating has a route of its own, because it answers two kinds of sender differently. Both ways
 * of saving use the same `rules` and then `judged`, which demands a phone where the contact pages
 * send the form and keeps a phone from appearing twice at one merchant.
 */
import { samePhone } from '@/lib/phones'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { invalid } from '../../core/refusals'
import { back, backToList } from '../../core/replies'
import { resource } from '../../core/resource'
import { post } from '../../core/routes'
import { email, max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { contactsOf, knownMerchant, merchantContacts, merchantOf, merchants } from './records'

type Contact = Omit<MerchantContactRecord, 'comercio'>

const labels = { codigo_comercio: 'comercio', contacto: 'nombre', telefono: 'teléfono', email: 'email' }
const rules = {
  codigo_comercio: knownMerchant,
  contacto: [required, max(255)],
  cargo: [optional, max(255)],
  telefono: [optional, max(50)],
  whatsapp: [optional, max(50)],
  email: [optional, email],
  validacion: [optional, max(1000)],
} as const

/** The contact pages ask for a phone; who adds somebody in passing may not know it yet. */
function judged<Values extends Partial<Contact>>(values: Values, record?: Contact): Values {
  // The presence of the key `validacion` tells the senders apart, not its value: `{ validacion: ''
  // }` without a phone is refused, while the same values without the key are returned as they are.
  // A form that gains or loses this field changes its rule.
  const { codigo_comercio, telefono } = values
  if (!telefono) {
    if ('validacion' in values) throw invalid({ telefono: 'El campo teléfono es obligatorio.' })
    return values
  }
  // Only contacts of the same merchant are compared, so one person may be listed with one number
  // at several merchants. On an update the record itself is left out; on a creation there is no
  // record and every contact of the merchant counts.
  const isTaken = contactsOf({ codigo_comercio: codigo_comercio! }).some(
    other => other.id !== record?.id && samePhone(other.telefono, telefono),
  )
  if (isTaken) throw invalid({ telefono: 'Este comercio ya tiene un contacto con ese teléfono.' })
  return values
}

const nameOfMerchant = (contact: Contact) => merchantOf(contact)?.nombre_fantasia

export default [
  resource('qpl.contactos', {
    records: merchantContacts,
    permission: MAY.seePeople,
    only: ['index', 'create', 'show', 'edit', 'update'],
    screens: {
      index: 'servicedesk/merchants/ContactoIndex',
      create: 'servicedesk/merchants/ContactoCreate',
      show: 'servicedesk/merchants/ContactoShow',
      edit: 'servicedesk/merchants/ContactoEdit',
    },
    search: ['contacto', 'telefono', 'whatsapp', 'email', 'codigo_comercio', nameOfMerchant],
    sort: 'contacto',
    sortable: { comercio: nameOfMerchant },
    show: contact => ({ ...contact, comercio: merchantOf(contact) ?? null }),
    // Editing needs the merchants to choose from; the creation page is told only whether there are
    // any at all.
    formProps: (_, record) =>
      record
        ? {
            comercios: merchants
              .all()
              .map(({ codigo_comercio, nombre_fantasia }) => ({ codigo_comercio, nombre_fantasia })),
          }
        : { hay_comercios: merchants.count() > 0 },
    rules,
    labels,
    saving: judged,
    texts: { updated: 'Contacto actualizado exitosamente.' },
  }),

  post('qpl.contactos.store', { permission: MAY.seePeople }, ({ input }) => {
    // The default stands before the spread, so a `validacion` that was sent replaces it. It is
    // added outside `judged`, since inside it would make every sender look like the contact pages
    // and the phone obligatory.
    merchantContacts.create({ validacion: '', ...judged(validate(rules, { labels })) })
    // The merchant's own page says itself that the contact is there.
    if (!('validacion' in input)) return back()
    return backToList('qpl.contactos.index').with({ success: 'Contacto creado exitosamente.' })
  }),
]
