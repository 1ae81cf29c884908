/*
 * Serves the contacts of the CRM: their list, forms and page, and the smaller actions that change
 * a stage or an assignee or work on many contacts at once. The resource takes its fields from the
 * rules module, passes a form through asStored before it is kept, and then lets keepOneMain settle
 * who is the company's main contact. The two bulk routes share chosenContacts, which splits the
 * request's ids into those to act on and those to report back as sin_cambios. Contacts with a
 * clinical history are kept from removal on both paths.
 */
import type { CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import { chosenOf } from '../../core/chosen'
import { currentTenant } from '../../core/context'
import { refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { patch, post } from '../../core/routes'
import { companies as tenants, users } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { list, required, validate } from '../../core/validation'
import { products } from '../../finance/records'
import {
  campoLabels,
  contactStages,
  contactSubStages,
  contactTypes,
  customFields,
  decisionRoles,
} from '../catalogueRecords'
import { inCurrency } from '../currencies/homeCurrency'
import { peopleFor } from '../people'
import { MAY } from '../permissions'
import { companies, contacts, currencies, deals } from '../records'
import { assignees, isPatient, LIST, purchases, shownContact } from './records'
import { ASSIGNEE, asStored, contactLabels, contactRules, STAGE } from './rules'

/**
 * Thrown when one contact is removed, but merely listed as a reason when it is one of many.
 */
const PATIENT = 'Tiene historia clínica: no se puede eliminar.'

/**
 * Built anew for each screen. usaEmpresasCrm turns false only when the tenant's withheld list
 * names the permission; a tenant without such a list uses companies.
 */
const catalogues = () => ({
  etapas: contactStages
    .all()
    .map(stage => ({ ...stage, sub_etapas_count: contactSubStages.count({ etapa_id: stage.id }) })),
  subEtapas: contactSubStages.all(),
  tipos: contactTypes.all(),
  campoLabels: campoLabels(),
  usaEmpresasCrm: !tenants.find(currentTenant())?.withheld?.includes(MAY.seeCompanies),
})

/**
 * Sorted by Spanish collation, so that accents don't push a name to the end and ñ follows n.
 */
const companyChoices = () =>
  companies
    .all()
    .map(({ id, nombre_empresa }) => ({ id, nombre_empresa }))
    .sort((a, b) => a.nombre_empresa.localeCompare(b.nombre_empresa, 'es'))

/** With all that stands on its page. */
function wholeContact(contact: CrmContact) {
  // An assignee who can't be found shows as null, as does the product of a purchase line below, so
  // the page still opens.
  const owner = users.find(contact.usuario_asignado_id)
  return {
    ...shownContact(contact),
    usuario_asignado: owner ? { id: owner.id, name: fullName(owner) } : null,
    deals: deals.where({ crm_contacto_id: contact.id }).map(inCurrency),
    contacto_productos: purchases
      .where({ crm_contacto_id: contact.id })
      .map(line => ({ ...line, producto: products.find(line.producto_id) ?? null })),
  }
}

/** A company has one main contact. */
function keepOneMain({ id, crm_empresa_id, es_principal }: CrmContact) {
  // A main contact without a company competes with nobody, so there is nothing to settle.
  if (!es_principal || !crm_empresa_id) return
  // Runs once the contact is stored, so its own row is among those found and has to be skipped by
  // id. If 7 was main and 9 is now saved as main of the same company, 7 loses the mark.
  for (const other of contacts.where({ crm_empresa_id, es_principal: true }))
    if (other.id !== id) contacts.update(other.id, { es_principal: false })
}

/** The chosen contacts that an action can take, and the others with their reasons. */
function chosenContacts(hindrance?: (contact: CrmContact) => string | false) {
  const { contacto_ids } = validate({ contacto_ids: [required, list] })
  // A hindrance returns the reason for leaving a contact out, or false to let it through.
  const { ready, sin_cambios } = chosenOf(contacts, contacto_ids as number[], { name: fullName, hindrance })
  // Refuses outright only if every id sent belongs to a contact that is gone. With ids 5 and 6,
  // where 5 is gone and 6 is a patient, the request goes on and both come back with their reasons.
  if (sin_cambios.length === contacto_ids.length && sin_cambios.every(({ eliminado }) => eliminado))
    throw refused('Los contactos seleccionados ya no existen.')
  return { chosen: ready, sin_cambios }
}

/**
 * The word is given in the singular: 1 and "asignado" make "1 contacto asignado", 3 make "3
 * contactos asignados", and 0 takes the plural too.
 */
const counted = (count: number, word: string) =>
  `${count} ${count === 1 ? `contacto ${word}` : `contactos ${word}s`}`

export default [
  resource<CrmContact>('crm.contactos', {
    records: contacts,
    permission: MAY.seeContacts,
    screens: {
      index: 'crm/contacts/list/ContactList',
      create: 'crm/contacts/form/ContactCreate',
      edit: 'crm/contacts/form/ContactEdit',
      show: 'crm/contacts/page/ContactShow',
    },
    also: ['show'],
    showsEdited: true,
    ...LIST,
    // A getter, because the company's own fields are part of the rules: each reading takes them
    // from the records as they are then, not as they were when the module loaded.
    get rules() {
      return contactRules()
    },
    get labels() {
      return contactLabels()
    },
    show: shownContact,
    saving: asStored,
    // A removed contact no longer stands for its company, so its removal demotes nobody.
    saved: (contact, action) => {
      if (action !== 'destroyed') keepOneMain(contact)
    },
    removing: contact => {
      if (isPatient(contact)) throw refused(PATIENT)
    },
    listProps: () => ({ ...catalogues(), empresas: companyChoices(), usuarios: assignees() }),
    // The present assignee is passed along so that the form can still name them. A new contact has
    // none yet.
    formProps: (_visit, contact) => ({
      ...catalogues(),
      rolesDecision: decisionRoles.all(),
      camposCustom: customFields.all(),
      empresas: companyChoices(),
      usuarios: peopleFor(MAY.seeContacts, [contact?.usuario_asignado_id]),
    }),
    showProps: (_visit, contact) => ({
      contacto: wholeContact(contact),
      ...catalogues(),
      rolesDecision: decisionRoles.all(),
      camposCustom: customFields.all(),
      productosDisponibles: products.all().map(({ id, codigo, nombre, precio_unitario, moneda }) => ({
        id,
        codigo,
        nombre,
        precio_unitario,
        moneda,
      })),
      monedas: currencies.where({ habilitado: true }).map(({ codigo }) => codigo),
    }),
    texts: {
      stored: 'Contacto creado exitosamente.',
      updated: 'Contacto actualizado exitosamente.',
      destroyed: 'Contacto eliminado exitosamente.',
    },
  }),

  patch(
    'crm.contactos.change-estado',
    { path: '/crm/contactos/{contacto}/estado', permission: MAY.seeContacts },
    ({ params }) => {
      const contact = contacts.findOrFail(params.contacto)
      const { etapa } = validate({ etapa: STAGE }, { labels: contactLabels(), record: contact })
      // Goes through asStored, not straight to the records, because a new stage may have to clear
      // the sub-stage. A stage left out, or one that starts with "sin_", is stored as null.
      contacts.update(contact.id, asStored({ etapa }, contact))
      return back()
    },
  ),

  patch(
    'crm.contactos.asignar',
    { path: '/crm/contactos/{contacto}/asignar', permission: MAY.seeContacts },
    ({ params }) => {
      const contact = contacts.findOrFail(params.contacto)
      // Sending no assignee takes the contact away from whoever had it.
      const { usuario_asignado_id = null } = validate({ usuario_asignado_id: ASSIGNEE }, { record: contact })
      contacts.update(contact.id, { usuario_asignado_id })
      return back()
    },
  ),

  post('crm.contactos.asignar-masivo', { permission: MAY.seeContacts }, () => {
    // One assignee goes to the whole selection, so there is no single record to check against.
    // Both validations come before the first update.
    const { usuario_asignado_id = null } = validate({ usuario_asignado_id: ASSIGNEE })
    const { chosen, sin_cambios } = chosenContacts()
    transaction(() => {
      for (const { id } of chosen) contacts.update(id, { usuario_asignado_id })
    })
    return back().with({ success: `${counted(chosen.length, 'asignado')}.`, sin_cambios })
  }),

  post('crm.contactos.eliminar-masivo', { permission: MAY.seeContacts }, () => {
    // Gives false for a contact that can go and the text for a patient, who then lands in
    // sin_cambios while the rest are removed.
    const { chosen, sin_cambios } = chosenContacts(contact => isPatient(contact) && PATIENT)
    // Reached when, say, both of two chosen contacts are patients: nothing is removed, and the
    // answer is a warning with the reasons.
    if (!chosen.length) return back().with({ warning: 'No se eliminó ningún contacto.', sin_cambios })
    transaction(() => {
      for (const { id } of chosen) contacts.remove(id)
    })
    return back().with({ success: `${counted(chosen.length, 'eliminado')}.`, sin_cambios })
  }),
]
