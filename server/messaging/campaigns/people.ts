import { randomUUID } from 'node:crypto'
import { fullName } from '@/lib/people'
import type { CampaignRecipient } from '@/messaging/model/campaigns'
import { currentTenant } from '../../core/context'
import { companies, contacts } from '../../crm/records'
import { incidents } from '../../servicedesk/incidents/records'
import { merchantContacts, merchantOf } from '../../servicedesk/merchants/records'
import { recipients, type StoredCampaign } from './records'

const OWNERS = ['qpl_contacto_id', 'crm_contacto_id', 'crm_empresa_id'] as const

type Person = Omit<CampaignRecipient, 'id' | 'campana_id' | 'estado'>

/** Their first word is the name by which people are greeted. */
export function merchantPerson(id: number): Person | undefined {
  const contact = merchantContacts.find(id)
  if (!contact) return undefined
  const [nombre = '', ...rest] = contact.contacto.trim().split(/\s+/)
  return {
    qpl_contacto_id: id,
    nombre,
    apellido: rest.join(' '),
    email: contact.email,
    telefono: contact.whatsapp || contact.telefono,
    cargo: contact.cargo,
    empresa: merchantOf(contact)?.nombre_fantasia,
  }
}

export function crmPerson(id: number): Person | undefined {
  const contact = contacts.find(id)
  if (!contact) return undefined
  const { nombre, apellido, email, cargo } = contact
  return {
    crm_contacto_id: id,
    ...{ nombre, apellido, email, cargo },
    telefono: contact.whatsapp || contact.telefono,
    empresa: companies.find(contact.crm_empresa_id)?.nombre_empresa,
  }
}

/** A company is reached through its main contact, where it has no address of its own. */
export function crmCompany(id: number): Person | undefined {
  const company = companies.find(id)
  if (!company) return undefined
  const main = contacts.first({ crm_empresa_id: id, es_principal: true })
  return {
    crm_empresa_id: id,
    nombre: main ? fullName(main) : company.nombre_empresa,
    email: company.email || main?.email,
    telefono: company.telefono || main?.whatsapp || main?.telefono,
    cargo: main?.cargo,
    empresa: company.nombre_empresa,
  }
}

const plainMail = (email: string | null | undefined) => email?.trim().toLowerCase() || undefined
/** Some are written with the country's code, some without. */
const plainPhone = (phone: string | null | undefined) => phone?.replace(/\D/g, '').slice(-9) || undefined

/** Adds who isn't there yet: nobody gets a campaign twice because two lists have his address. */
export function addPeople(campaign: Pick<StoredCampaign, 'id' | 'tipo'>, people: (Person | undefined)[]) {
  const addresses = ({ email, telefono }: Person) => [
    ...(campaign.tipo === 'whatsapp' ? [] : [plainMail(email)]),
    ...(campaign.tipo === 'email' ? [] : [plainPhone(telefono)]),
  ]
  const present = recipients.where({ campana_id: campaign.id })
  const known = new Set(present.flatMap(addresses))
  const gone = new Set(
    recipients
      .where({ estado: 'desuscrito' })
      .flatMap(one => [plainMail(one.email), plainPhone(one.telefono)]),
  )
  const result = { agregados: 0, repetidos: 0, sin_datos: 0, inexistentes: 0 }
  const add = (person: Person, estado: string) => {
    // Whoever had no address the last time may have one now.
    const former = present.find(one =>
      OWNERS.every(owner => (one[owner] ?? null) === (person[owner] ?? null)),
    )
    if (former) recipients.update(former.id, { ...person, estado })
    else {
      const baja = `${currentTenant()}-${randomUUID()}`
      recipients.create({ ...person, campana_id: campaign.id, estado, baja, pasos_hechos: [] })
    }
  }
  for (const person of people) {
    const own = person ? addresses(person).filter(address => address !== undefined) : []
    if (!person) result.inexistentes++
    else if (own.some(address => known.has(address))) result.repetidos++
    else if (!own.length) {
      // They stand in the list, so that somebody can see who gets nothing.
      add(person, 'excluido')
      result.sin_datos++
    } else {
      for (const address of own) known.add(address)
      // Whoever asked for no more messages gets none from the next campaign either.
      add(person, own.some(address => gone.has(address)) ? 'desuscrito' : 'pendiente')
      result.agregados++
    }
  }
  return result
}

export function toldOf({ agregados, repetidos, sin_datos, inexistentes }: ReturnType<typeof addPeople>) {
  const left = [
    repetidos && `${repetidos} ya estaba(n)`,
    sin_datos && `${sin_datos} sin dirección para este canal (excluidos)`,
    inexistentes && `${inexistentes} no existe(n)`,
  ].filter(Boolean)
  return `${agregados} destinatario(s) agregado(s)${left.length ? `; ${left.join(', ')}` : ''}.`
}

/** The latest incident of each merchant says how things stand there. */
export function lastStates(): Map<string, string> {
  const latest = new Map<string, { created_at: string; estado: string }>()
  for (const { codigo_comercio, created_at, estado } of incidents.all()) {
    const known = latest.get(codigo_comercio)
    if (!known || known.created_at < created_at) latest.set(codigo_comercio, { created_at, estado })
  }
  return new Map([...latest].map(([code, { estado }]) => [code, estado]))
}
