/*
 * Brings people and organisations from the service into the CRM, each at most once as long as its
 * record can be recognised. Both routes look the id up among what the service knows, wait for its
 * answer, and then search and write within one transaction. A person brings the organisation along
 * through `companyFor`, which the organisation route uses too. Links between the service's ids and
 * CRM records are kept, so that a later import finds the record even if it was renamed.
 */
import { countries } from '../../accounts/geography/records'
import { collection } from '../../core/records'
import { notFound } from '../../core/refusals'
import { post } from '../../core/routes'
import { fold } from '../../core/text'
import { transaction } from '../../core/transaction'
import { max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { companies, contacts } from '../records'
import { apollo } from './account'
import { revealed } from './search'
import { type KnownOrganization, organizations, people } from './world'

/** Which record of the CRM came from whom. A merge carries it along. */
type Imported = { id: number; apollo_id: string; crm_contacto_id?: number; crm_empresa_id?: number }
/**
 * One link per created record, with either the contact or the company id set.
 */
const imported = collection<Imported>('crm_apollo_importados')

const CHILE = 1

function companyFor(organization: KnownOrganization) {
  const { id: apollo_id, name, primary_domain, industry, website_url, phone, city } = organization
  // Links may outlive their records, so this takes the first one whose company still exists.
  const link = imported.where({ apollo_id }).find(one => companies.find(one.crm_empresa_id))
  // The link goes first; domain and name serve for companies that came into the CRM some other
  // way. A known company is returned as it is, without filling anything in.
  const known =
    companies.find(link?.crm_empresa_id) ??
    companies.first(
      one => fold(one.sitio_web).includes(primary_domain) || fold(one.nombre_empresa) === fold(name),
    )
  if (known) return { company: known, isNew: false }
  const company = companies.create({
    nombre_empresa: name,
    nombre_legal: name,
    estado: 'lead',
    origen: 'Apollo',
    industria: industry,
    tamaño: sizeOf(organization),
    sitio_web: website_url,
    telefono: phone,
    ciudad_texto: city,
    id_pais: CHILE,
    habilitado: true,
  })
  imported.create({ apollo_id, crm_empresa_id: company.id })
  return { company, isNew: true }
}

export function sizeOf({ estimated_num_employees: size }: KnownOrganization): string | null {
  // Zero counts as unknown, like null. The limits belong to the smaller size: 50 is 'pequeña', 51
  // and 250 are 'mediana', 251 is 'grande'.
  if (!size) return null
  return size <= 50 ? 'pequeña' : size <= 250 ? 'mediana' : 'grande'
}

/** What the browser sends along of a person says little: the service is asked for who they are. */
export default [
  post('crm.apollo.import.person', { permission: MAY.search }, async () => {
    const { apollo_id, apollo_organization_id } = validate({
      apollo_id: [required, max(100)],
      apollo_organization_id: [optional, max(100)],
    })
    const person = people().find(({ id }) => id === apollo_id)
    if (!person) throw notFound('Apollo ya no conoce a esta persona.')
    await apollo.ask({ apollo_id })
    // Contact, company and links are written together, so a failure midway leaves no company
    // without the contact it came for.
    return transaction(() => {
      // An organisation named in the request goes before the person's own. If the id is unknown,
      // the contact is created without a company.
      const at = apollo_organization_id ?? person.organization_id
      const organization = organizations().find(({ id }) => id === at)
      // Email and phone are taken from here alone, never from `person`: before they are revealed
      // the contact is created with null for both.
      const bought = revealed.first({ apollo_id })
      const link = imported.where({ apollo_id }).find(one => contacts.find(one.crm_contacto_id))
      // Without a link only a revealed email can identify a contact; names are not compared.
      const known =
        contacts.find(link?.crm_contacto_id) ??
        (bought?.email ? contacts.first(one => fold(one.email) === fold(bought.email)) : undefined)
      if (known) {
        // What was paid for since the first import is still missing there.
        const news = {
          ...(!known.email && bought?.email && { email: bought.email }),
          ...(!known.telefono && bought?.phone_number && { telefono: bought.phone_number }),
        }
        // Only empty fields are in `news`, so what the contact already has stays.
        const contact = Object.keys(news).length ? contacts.update(known.id, news) : known
        return { success: true, existente: true, contacto: withCompany(contact) }
      }
      const contact = contacts.create({
        nombre: person.first_name,
        apellido: person.last_name,
        cargo: person.title,
        email: bought?.email ?? null,
        telefono: bought?.phone_number ?? null,
        linkedin: person.linkedin_url,
        crm_empresa_id: organization ? companyFor(organization).company.id : null,
        es_principal: false,
        valores_custom: [],
      })
      imported.create({ apollo_id, crm_contacto_id: contact.id })
      return { success: true, contacto: withCompany(contact) }
    })
  }),

  post('crm.apollo.import.organization', { permission: MAY.search }, async () => {
    const { apollo_id } = validate({ apollo_id: [required, max(100)] })
    const organization = organizations().find(({ id }) => id === apollo_id)
    if (!organization) throw notFound('Apollo ya no conoce a esta empresa.')
    await apollo.ask({ apollo_id })
    return transaction(() => {
      const { company, isNew } = companyFor(organization)
      const country = countries.find(company.id_pais)
      const pais = country ? { nombre: country.nombre_pais } : null
      return { success: true, ...(!isNew && { existente: true }), empresa: { ...company, pais } }
    })
  }),
]

/**
 * The legal name falls back to the common one, and a contact without a company gets null.
 */
function withCompany(contact: ReturnType<typeof contacts.create>) {
  const company = companies.find(contact.crm_empresa_id)
  const empresa = company
    ? { id: company.id, nombre_legal: company.nombre_legal ?? company.nombre_empresa }
    : null
  return { ...contact, empresa }
}
