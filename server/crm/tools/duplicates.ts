/*
 * Finds contacts and companies that seem to be entered twice, shows them in groups with what hangs
 * on each record, and lets a user merge two of them or tell them apart. Groups are worked out
 * afresh on each visit and never stored; what is stored here is the pairs told apart. Those pairs
 * go through toldApart into findDuplicates, which splits groups by them. A merge therefore also
 * has to rewrite the pairs that name the record that goes.
 */
import { formatDay } from '@/lib/format'
import { fullName } from '@/lib/people'
import { localDay } from '../../core/days'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { backToList, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { integer, list, oneOf, optional, required, validate } from '../../core/validation'
import { countLinks, type LinkCounts, type Merged, merge } from '../merge'
import { MAY } from '../permissions'
import { companies, contacts } from '../records'
import { type Apart, emailKey, findDuplicates, nameKey, phoneKey, taxKey } from './findDuplicates'

/**
 * The order of the two ids means nothing. They have to be read together with tipo, since contacts
 * and companies are separate collections.
 */
type IgnoredPair = { id: number; tipo: Merged; id_1: number; id_2: number }
/** Records that somebody told apart. */
const ignoredPairs = collection<IgnoredPair>('crm_duplicados_ignorados')

/**
 * Turns the stored pairs into a lookup that works from either side: the pair 905, 903 gives 905 →
 * {903} and 903 → {905}. A pair stored twice does no harm, because the ids are kept in sets.
 */
function toldApart(tipo: Merged): Apart {
  const apart = new Map<number, Set<number>>()
  const note = (one: number, other: number) => apart.set(one, (apart.get(one) ?? new Set()).add(other))
  for (const { id_1, id_2 } of ignoredPairs.where({ tipo })) {
    note(id_1, id_2)
    note(id_2, id_1)
  }
  return apart
}

const CONVERSATIONS = ['inbox_conversaciones', 'textmebot_conversaciones']
/**
 * Each key is a figure on the page, each value the collections whose links are added up for it.
 */
const CONTACT_STATS = {
  deals: ['crm_deals'],
  actividades: ['crm_actividades'],
  tareas: ['crm_tareas'],
  conversaciones: CONVERSATIONS,
}
const COMPANY_STATS = {
  contactos: ['crm_contactos'],
  deals: ['crm_deals'],
  actividades: ['crm_actividades'],
  facturaciones: ['facturaciones'],
  tareas: ['crm_tareas'],
  conversaciones: CONVERSATIONS,
}

const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0)

/** Whatever has no name of its own here, such as a clinical record, is told as well: it moves like the rest. */
function linked(counts: LinkCounts = {}, kinds: Record<string, string[]>) {
  // A collection without links to the record is absent from the counts and adds 0.
  const stats = Object.fromEntries(
    Object.entries(kinds).map(([name, from]) => [name, sum(from.map(collection => counts[collection] ?? 0))]),
  )
  const total_registros = sum(Object.values(counts))
  // otros is what the named figures leave over: with 4 links, of which 1 deal, 1 task and 1
  // activity, it is 1. This holds as long as no collection is listed under two names.
  return { stats: { ...stats, otros: total_registros - sum(Object.values(stats)) }, total_registros }
}

const createdOn = ({ created_at }: { created_at: string }) => formatDay(localDay(created_at))

function contactGroups() {
  // Counted once for all contacts and then looked up by id, not once per row.
  const counts = countLinks('contacto')
  // Two people of different companies may well have the same name.
  const nameAtCompany = (contact: Parameters<typeof fullName>[0] & { crm_empresa_id?: number | null }) => {
    // Without a last name there is no key, so contacts known by a first name alone are not matched
    // by name.
    const name = contact.apellido ? nameKey(fullName(contact)) : ''
    // An empty name has to stay empty. With the company added it would become a key, and everybody
    // without a usable name there would form a group. Contacts without a company get a key ending
    // in '@', so they meet only each other.
    return name && `${name} @${contact.crm_empresa_id ?? ''}`
  }
  // The order of the criteria matters: a group whose members already stand together under an
  // earlier criterion is not shown again, so the page names the earlier one.
  const groups = findDuplicates(
    contacts.all(),
    [
      { criterio: 'email', key: one => emailKey(one.email), shown: one => one.email! },
      {
        criterio: 'telefono',
        // WhatsApp is used only when the telephone is empty, not when the telephone is too short
        // to give a key.
        key: one => phoneKey(one.telefono || one.whatsapp),
        // Must choose between the two numbers just as key does. It is asked only of a record that
        // gave a key, so there is a value to show.
        shown: one => (one.telefono || one.whatsapp)!,
      },
      { criterio: 'rut', key: one => taxKey(one.rut), shown: one => one.rut! },
      { criterio: 'nombre_similar', key: nameAtCompany, shown: fullName },
    ],
    toldApart('contacto'),
  )
  return groups.map(({ records, ...group }) => ({
    ...group,
    contactos: records.map(contact => {
      const { id, nombre, apellido, email, telefono, cargo, rut } = contact
      const about = { id, nombre, apellido, email, telefono, cargo, rut, created_at: createdOn(contact) }
      return { ...about, ...linked(counts.get(id), CONTACT_STATS) }
    }),
  }))
}

function companyGroups() {
  const counts = countLinks('empresa')
  const groups = findDuplicates(
    companies.all(),
    [
      { criterio: 'email', key: one => emailKey(one.email), shown: one => one.email! },
      { criterio: 'telefono', key: one => phoneKey(one.telefono), shown: one => one.telefono! },
      { criterio: 'rut', key: one => taxKey(one.rut), shown: one => one.rut! },
      {
        criterio: 'nombre_similar',
        // The name alone decides here, and nameKey ignores the legal form: 'Hostal El Faro' meets
        // 'Ostal Faro Ltda.'.
        key: one => nameKey(one.nombre_empresa),
        shown: one => one.nombre_empresa,
      },
    ],
    toldApart('empresa'),
  )
  return groups.map(({ records, ...group }) => ({
    ...group,
    empresas: records.map(company => {
      const { id, nombre_empresa, rut, email, telefono, sitio_web } = company
      const about = { id, nombre_empresa, rut, email, telefono, sitio_web, created_at: createdOn(company) }
      return { ...about, ...linked(counts.get(id), COMPANY_STATS) }
    }),
  }))
}

/**
 * Counts a record once however many groups it stands in: [903, 904] and [904, 905] make 3.
 */
const countOf = (groups: { id: number }[][]) => new Set(groups.flat().map(({ id }) => id)).size

const toList = () => backToList('crm.herramientas.duplicados.index')

/** Some fields the page offers one by one; nobody is asked about the others. */
function merging(kind: Merged, offered: readonly string[], done: string) {
  const name = kind === 'contacto' ? 'contactos' : 'empresas'
  return post(`crm.herramientas.duplicados.fusionar-${name}`, { permission: MAY.seeDuplicates }, () => {
    const { destino_id, fuente_id, campos_rellenar } = validate({
      destino_id: [required, integer],
      fuente_id: [required, integer],
      campos_rellenar: [optional, list],
    })
    // Receives the offered fields that were not chosen. With 'telefono', 'apellido' and 'id'
    // chosen for a contact, that is nombre, email, cargo and rut; with nothing sent, it is all
    // that are offered. The pairs are rewritten after this call, so a merge that is refused leaves
    // them as they were.
    merge(
      kind,
      destino_id,
      fuente_id,
      offered.filter(field => !campos_rellenar?.includes(field)),
    )
    // Who was told apart from the one is so from both.
    for (const pair of ignoredPairs.where({ tipo: kind })) {
      // Either side of a pair may name the record that went. After the change two rows can say the
      // same, which the sets in toldApart absorb.
      const { id_1, id_2 } = pair
      if (id_1 === fuente_id) ignoredPairs.update(pair.id, { id_1: destino_id })
      if (id_2 === fuente_id) ignoredPairs.update(pair.id, { id_2: destino_id })
    }
    return toList().with({ success: done })
  })
}

export default [
  get('crm.herramientas.duplicados.index', { permission: MAY.seeDuplicates }, () => {
    // The lists are built first because the summary is counted from these same groups.
    const contactosDuplicados = contactGroups()
    const empresasDuplicadas = companyGroups()
    return page('crm/tools/duplicates/Duplicados', {
      contactosDuplicados,
      empresasDuplicadas,
      resumen: {
        contactos_grupos: contactosDuplicados.length,
        contactos_total: countOf(contactosDuplicados.map(group => group.contactos)),
        empresas_grupos: empresasDuplicadas.length,
        empresas_total: countOf(empresasDuplicadas.map(group => group.empresas)),
      },
    })
  }),

  merging(
    'contacto',
    ['nombre', 'apellido', 'email', 'telefono', 'cargo', 'rut'],
    'Contactos fusionados correctamente.',
  ),
  merging(
    'empresa',
    ['nombre_empresa', 'rut', 'email', 'telefono', 'sitio_web'],
    'Empresas fusionadas correctamente.',
  ),

  post('crm.herramientas.duplicados.ignorar', { permission: MAY.seeDuplicates }, () => {
    const pair = validate({
      tipo: [required, oneOf('contacto', 'empresa')],
      id_1: [required, integer],
      id_2: [required, integer],
    })
    const records = pair.tipo === 'contacto' ? contacts : companies
    // Both ids must exist in the collection that tipo selects. A record paired with itself is
    // refused here too.
    if (pair.id_1 === pair.id_2 || !records.find(pair.id_1) || !records.find(pair.id_2))
      throw refused('Uno de los dos registros ya no existe.')
    // toldApart knows both directions, so sending 903, 905 after 905, 903 adds no second row. The
    // user gets the same answer either way.
    if (!toldApart(pair.tipo).get(pair.id_1)?.has(pair.id_2)) ignoredPairs.create(pair)
    return toList().with({ success: 'El par ya no aparecerá como duplicado.' })
  }),
]
