import { randomUUID } from 'node:crypto'
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { type CampaignRecipient, MOST_RECIPIENTS, type StepChannel } from '@/messaging/model/campaigns'
import { currentTenant } from '../../core/context'
import { refused } from '../../core/refusals'
import { companies, contacts } from '../../crm/records'
import { incidents } from '../../servicedesk/incidents/records'
import { merchantContacts, merchantOf } from '../../servicedesk/merchants/records'
import { campaigns, recipients, type StoredCampaign, type StoredRecipient } from './records'

type Person = Omit<CampaignRecipient, 'id' | 'campana_id' | 'estado' | 'motivo'>

/** Their first word is the name by which people are greeted. */
function merchantPerson(id: number): Person | undefined {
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

function crmPerson(id: number): Person | undefined {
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
function crmCompany(id: number): Person | undefined {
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

/** By which field a recipient names whose address it is. Each kind of record has numbers of its own. */
const OWNERS = {
  qpl_contacto_id: { word: 'Contacto', read: merchantPerson },
  crm_contacto_id: { word: 'Contacto', read: crmPerson },
  crm_empresa_id: { word: 'Empresa', read: crmCompany },
}
export type Owner = keyof typeof OWNERS
const FIELDS = Object.keys(OWNERS) as Owner[]

/** Whom a recipient stands for, as the record is by now; nothing once it was deleted. */
export function presentPerson(recipient: StoredRecipient): Person | undefined {
  const owner = FIELDS.find(field => recipient[field])
  return owner && OWNERS[owner].read(recipient[owner]!)
}

const ownerKey = (one: Person) => FIELDS.map(field => one[field] ?? '').join('/')
const mailKey = ({ email }: Person) => email?.trim().toLowerCase() || undefined
/** Some are written with the country's code, some without. */
const phoneKey = ({ telefono }: Person) => telefono?.replace(/\D/g, '').slice(-9) || undefined

export const addressOf = (canal: StepChannel, person: Person) =>
  canal === 'email' ? mailKey(person) : phoneKey(person)

/** By each of these a person is known again. */
export const keysOf = (person: Person) =>
  [ownerKey(person), mailKey(person), phoneKey(person)].filter(key => key !== undefined)

const NO_ADDRESS = {
  email: 'No tiene email.',
  whatsapp: 'No tiene teléfono.',
  mixta: 'No tiene email ni teléfono.',
}
export const LEFT = 'Pidió no recibir más mensajes.'

/** Tells of a person whether they asked for no more messages, in whichever campaign. */
export function whoLeft(): (person: Person) => boolean {
  const gone = new Set(recipients.where({ estado: 'desuscrito' }).flatMap(keysOf))
  return person => keysOf(person).some(key => gone.has(key))
}

/** So many names of each reason are kept: nobody reads more. */
const NAMED = 30

/**
 * Adds who isn't there yet: nobody gets a campaign twice because two lists have his address. Whoever was left out stands
 * on the campaign's page with the reason until somebody puts that away.
 */
export function addPeople(campaign: Pick<StoredCampaign, 'id' | 'tipo'>, ids: Iterable<number>, by: Owner) {
  const { word, read } = OWNERS[by]
  const asked = [...new Set(ids)]
  const present = recipients.where({ campana_id: campaign.id })
  if (present.length + asked.length > MOST_RECIPIENTS)
    throw refused(`Una campaña admite hasta ${MOST_RECIPIENTS.toLocaleString('es-CL')} destinatarios.`)
  const addresses = (person: Person) => [
    ...(campaign.tipo === 'whatsapp' ? [] : [mailKey(person)]),
    ...(campaign.tipo === 'email' ? [] : [phoneKey(person)]),
  ]
  const known = new Set(present.flatMap(addresses))
  const former = new Map(present.map(one => [ownerKey(one), one]))
  const hasLeft = whoLeft()
  const left = new Map<string, string[]>()
  const leave = (nombre: string, motivo: string) => {
    const names = left.get(motivo) ?? []
    names.push(nombre)
    left.set(motivo, names)
  }

  let agregados = 0
  for (const id of asked) {
    const person = read(id)
    if (!person) {
      leave(`${word} #${id}`, 'No existe.')
      continue
    }
    const name = [fullName(person), person.empresa].filter(Boolean).join(', ')
    const own = addresses(person).filter(address => address !== undefined)
    const before = former.get(ownerKey(person))
    // Whoever was left out the last time may have an address now.
    if (before && before.estado !== 'excluido') leave(name, 'Ya está en esta campaña.')
    else if (!before && own.some(address => known.has(address)))
      leave(name, 'Otro destinatario tiene su mismo email o teléfono.')
    else {
      const isGone = hasLeft(person)
      const motivo = own.length === 0 ? NO_ADDRESS[campaign.tipo] : isGone ? LEFT : null
      const estado = own.length === 0 ? 'excluido' : isGone ? 'desuscrito' : 'pendiente'
      for (const address of own) known.add(address)
      if (before) recipients.update(before.id, { ...person, estado, motivo })
      else {
        const baja = `${currentTenant()}-${randomUUID()}`
        recipients.create({ ...person, campana_id: campaign.id, estado, motivo, baja, pasos_hechos: [] })
      }
      if (motivo) leave(name, motivo)
      else agregados++
    }
  }
  if (left.size) tellLeft(campaign.id, left)
  const fuera = [...left.values()].reduce((total, names) => total + names.length, 0)
  return { agregados, fuera }
}

function tellLeft(id: number, left: ReadonlyMap<string, readonly string[]>) {
  const told = new Map(campaigns.findOrFail(id).omitidos?.map(group => [group.motivo, group]))
  for (const [motivo, names] of left) {
    const { total = 0, nombres = [] } = told.get(motivo) ?? {}
    const all = [...new Set([...nombres, ...names])]
    told.set(motivo, { motivo, total: total + names.length, nombres: all.slice(0, NAMED) })
  }
  campaigns.update(id, { omitidos: [...told.values()] })
}

export const toldOf = ({ agregados, fuera }: ReturnType<typeof addPeople>) =>
  `${counted(agregados, 'destinatario agregado', 'destinatarios agregados')}${fuera ? `; ${counted(fuera, 'quedó fuera', 'quedaron fuera')}` : ''}.`

/** The latest incident of each merchant says how things stand there. */
export function lastStates(): Map<string, string> {
  const latest = new Map<string, { created_at: string; estado: string }>()
  for (const { codigo_comercio, created_at, estado } of incidents.all()) {
    const known = latest.get(codigo_comercio)
    if (!known || known.created_at < created_at) latest.set(codigo_comercio, { created_at, estado })
  }
  return new Map([...latest].map(([code, { estado }]) => [code, estado]))
}
