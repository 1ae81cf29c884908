/*
 * Adds, validates, rejects and removes the contacts of an incident's merchant. The contacts belong
 * to the merchant, while the incident keeps its own copy of the confirmed person's name, phone and
 * mail. Validating fills that copy, and rejecting or removing a contact clears it when the phone
 * matches, so both records have to change together.
 */
import { samePhone } from '@/lib/phones'
import { invalid, notFound } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, post } from '../../../core/routes'
import { email, max, optional, required, validate } from '../../../core/validation'
import { contactsOf, merchantContacts } from '../../merchants/records'
import { MAY } from '../../permissions'
import { type Incident, incidents, touch } from '../records'

/**
 * Both ids come from the path, so the contact has to belong to the incident's merchant. Without
 * the comparison, one incident's path could change a contact of another merchant; a mismatch is
 * answered as not found.
 */
function askedContact({ incidente, contacto }: Record<string, string>) {
  const incident = incidents.findOrFail(incidente)
  const contact = merchantContacts.findOrFail(contacto)
  if (contact.codigo_comercio !== incident.codigo_comercio) throw notFound()
  return { incident, contact }
}

/** Whoever is no longer reached there isn't the one to ask for at the visit. */
function forget(incident: Incident, telefono: string | null | undefined) {
  // The confirmed copy holds no contact id, so the phone tells whether this was the confirmed
  // person. With another phone the update carries no fields and the confirmed contact stays.
  const isConfirmed = samePhone(incident.telefono_validado, telefono)
  const nobody = { contacto_validado: null, telefono_validado: null, correo_validado: null }
  incidents.update(incident.id, isConfirmed ? nobody : {})
}

const BASE = '/qpl/incidentes/{incidente}/contactos'
const ONE = `${BASE}/{contacto}`

export default [
  post('qpl.incidentes.contactos.store', { path: BASE, permission: MAY.editIncidents }, ({ params }) => {
    const incident = incidents.findOrFail(params.incidente)
    const { codigo_comercio } = incident
    const values = validate(
      {
        contacto: [required, max(255)],
        telefono: [optional, max(30)],
        email: [optional, email, max(255)],
        cargo: [optional, max(255)],
      },
      { labels: { contacto: 'nombre del contacto', telefono: 'teléfono' } },
    )
    // A phone may stand once among the merchant's contacts, and the error names who has it.
    const known = contactsOf(incident).find(({ telefono }) => samePhone(telefono, values.telefono))
    if (known) throw invalid({ telefono: `Este teléfono ya es de ${known.contacto}.` })
    // The phone given also becomes the WhatsApp number, and the contact starts with neither
    // verdict.
    merchantContacts.create({ ...values, codigo_comercio, whatsapp: values.telefono, validacion: '' })
    touch(incident)
    return back().with({ success: 'Contacto agregado' })
  }),

  post(
    'qpl.incidentes.contactos.validar',
    { path: `${ONE}/validar`, permission: MAY.editIncidents },
    ({ params }) => {
      const { incident, contact } = askedContact(params)
      merchantContacts.update(contact.id, { validacion: 'validado' })
      incidents.update(incident.id, {
        contacto_validado: contact.contacto,
        telefono_validado: contact.telefono,
        correo_validado: contact.email,
      })
      return back().with({ success: 'Contacto validado' })
    },
  ),

  post(
    'qpl.incidentes.contactos.invalidar',
    { path: `${ONE}/invalidar`, permission: MAY.editIncidents },
    ({ params }) => {
      const { incident, contact } = askedContact(params)
      merchantContacts.update(contact.id, { validacion: 'no_sirve' })
      forget(incident, contact.telefono)
      return back().with({ success: 'Contacto marcado como no válido' })
    },
  ),

  del('qpl.incidentes.contactos.destroy', { path: ONE, permission: MAY.editIncidents }, ({ params }) => {
    const { incident, contact } = askedContact(params)
    merchantContacts.remove(contact.id)
    // The contact was read before its removal, so its phone is still at hand for the comparison.
    forget(incident, contact.telefono)
    return back().with({ success: 'Contacto eliminado' })
  }),
]
