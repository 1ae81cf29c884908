/*
 * Fills empty fields of companies and contacts from what the service knows, and shows the gaps and
 * the attempts made. A batch request asks the service once, then `enrich` handles the records one
 * by one: it looks for a match, checks the credits, writes what was empty and notes the outcome.
 * Those notes are more than a log: an earlier find among them makes the next one free, and the
 * dashboard reads the state of a record from them.
 */
import type { CrmCompany } from '@/crm/model/companies'
import type { CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import { chosenOf } from '../../core/chosen'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { collection, type Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { personName, type StaffUser } from '../../core/staff'
import { fold } from '../../core/text'
import { integer, list, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { companies, contacts } from '../records'
import { apollo, buy, credits } from './account'
import { sizeOf } from './imports'
import { organizations, people } from './world'

/**
 * Counts the ids as sent, repeated ones included.
 */
const MOST = 100

/**
 * An attempt belongs to one record: `enrich` sets either the company or the contact id, and the
 * readers tell the kind by which one is there.
 */
type Attempt = {
  id: number
  crm_empresa_id?: number
  crm_contacto_id?: number
  estado: 'success' | 'partial' | 'not_found' | 'failed'
  detalle: string
  usuario_id: number
}
export const attempts = collection<Attempt>('crm_enriquecimientos')

type Known = Record<string, string | null | undefined>

/** What the service can say of a record, by the fields that would take it. */
type Source<Row> = {
  /**
   * The keys do double duty: they are the fields checked for gaps and the names under which
   * `known` must answer. A key that `known` leaves out would be reported as missing for good.
   */
  labels: Record<string, string>
  nameOf: (row: Row) => string
  known: (row: Row) => Known | undefined
}

const COMPANY: Source<CrmCompany> = {
  labels: {
    industria: 'industria',
    tamaño: 'tamaño',
    sitio_web: 'sitio web',
    telefono: 'teléfono',
  },
  nameOf: company => company.nombre_empresa,
  known: company => {
    // The first organisation that fits wins, by its domain within the website or by the same name.
    const one = organizations().find(
      ({ name, primary_domain }) =>
        fold(company.sitio_web).includes(primary_domain) || fold(company.nombre_empresa) === fold(name),
    )
    return (
      one && {
        industria: one.industry,
        tamaño: sizeOf(one),
        sitio_web: one.website_url,
        telefono: one.phone,
      }
    )
  },
}

const CONTACT: Source<CrmContact> = {
  labels: { cargo: 'cargo', email: 'email', telefono: 'teléfono', linkedin: 'LinkedIn' },
  nameOf: fullName,
  known: contact => {
    // A person whose email is null can match by name only; the check keeps two unknown emails from
    // counting as the same one.
    const one = people().find(
      ({ first_name, last_name, email }) =>
        (email !== null && fold(email) === fold(contact.email)) ||
        fold(`${first_name} ${last_name}`) === fold(fullName(contact)),
    )
    return (
      one && { cargo: one.title, email: one.email, telefono: one.phone_number, linkedin: one.linkedin_url }
    )
  },
}

/**
 * Null, undefined and empty text all count as missing.
 */
const missing = <Row extends object>({ labels }: Source<Row>, row: Row) =>
  Object.keys(labels).filter(field => !(row as Known)[field])

const KINDS = {
  empresas: { records: companies, source: COMPANY, link: 'crm_empresa_id' },
  contactos: { records: contacts, source: CONTACT, link: 'crm_contacto_id' },
} as const
type Kind = keyof typeof KINDS
type Row = Saved<CrmCompany> | Saved<CrmContact>

/** Both kinds behave alike; only their fields differ. */
const of = (kind: Kind) =>
  KINDS[kind] as unknown as {
    /**
     * The cast lets one code path serve both kinds, so the compiler no longer checks that a row
     * belongs to its kind. Callers must take rows from the `records` of the same kind.
     */
    records: {
      all(): readonly Row[]
      find(id: unknown): Row | undefined
      update(id: number, changes: object): Row
    }
    source: Source<Row>
    link: 'crm_empresa_id' | 'crm_contacto_id'
  }

/** Fills what is empty. A find costs a credit the first time; whoever asks again has paid already. */
function enrich(kind: Kind, row: Row, user: StaffUser): Attempt['estado'] {
  const { records, source, link } = of(kind)
  const note = (estado: Attempt['estado'], detalle: string) => {
    attempts.create({ [link]: row.id, estado, detalle, usuario_id: user.id })
    return estado
  }
  const known = source.known(row)
  if (!known) return note('not_found', 'Apollo no conoce este registro.')
  // Attempts that ended in 'not_found' or 'failed' cost nothing, so they don't count as paid.
  const isPaid = attempts.first(one => one[link] === row.id && ['success', 'partial'].includes(one.estado))
  // Checked before `buy`, which would throw: this way the failure is noted and the rest of the
  // batch goes on.
  if (!isPaid && credits() < 1) return note('failed', 'No quedaban créditos.')
  const gaps = missing(source, row)
  const filled = gaps.filter(field => known[field])
  const words = (fields: string[]) => fields.map(field => source.labels[field]).join(', ')
  const told = filled.length ? `Completó ${words(filled)}.` : 'No había nada nuevo.'
  const rest = gaps.filter(field => !known[field])
  // Rates what is still empty, not what was filled. With industry and phone missing and only the
  // industry known, it is 'partial' and reads 'Completó industria. Falta teléfono.' Without any
  // gap it is 'success'.
  const estado = rest.length ? 'partial' : 'success'
  // Changes and note are kept together with the charge. The note has to be, since it is what makes
  // the next attempt free. A paid record goes through with price 0.
  buy(isPaid ? 0 : 1, () => {
    if (filled.length) records.update(row.id, Object.fromEntries(filled.map(field => [field, known[field]])))
    note(estado, rest.length ? `${told} Falta ${words(rest)}.` : told)
  })
  return estado
}

/** Why an attempt brought nothing. */
const REASONS: Partial<Record<Attempt['estado'], string>> = {
  not_found: 'Apollo no lo conoce.',
  failed: 'No quedaban créditos.',
}

const batch = (kind: Kind) =>
  post(`crm.apollo.enrich.${kind}.batch`, { permission: MAY.enrich }, async ({ user }) => {
    const { ids } = validate({ ids: [required, list], 'ids.*': [required, integer] })
    if (ids.length > MOST) throw refused(`Se pueden enriquecer hasta ${MOST} ${kind} a la vez.`)
    const { records, source } = of(kind)
    // Drops repeated ids and those without a record, so that no record is handled twice.
    const rows = [...new Set(ids)].flatMap(id => records.find(id) ?? [])
    if (!rows.length) throw refused('Estos registros ya no existen.')
    await apollo.ask({ kind, ids })
    // Runs in the order of the ids, so credits may run out midway: with two left and three new
    // finds, the third fails. The request is refused only when all of them failed.
    const outcomes = new Map(rows.map(row => [row.id, enrich(kind, row, user)]))
    if ([...outcomes.values()].every(state => state === 'failed'))
      throw refused('No quedan créditos de Apollo.')
    // 'success' and 'partial' have no entry in `REASONS`, so these records come without a
    // hindrance and count as ready.
    const { ready, sin_cambios } = chosenOf<Row>(records, ids, {
      name: source.nameOf,
      hindrance: ({ id }) => REASONS[outcomes.get(id)!],
    })
    return {
      success: true,
      message: `Apollo encontró ${ready.length} de ${rows.length} ${kind}.`,
      sin_cambios,
    }
  })

/**
 * Later attempts overwrite earlier ones in the map, which leaves the last state of each record.
 * Attempts of the other kind have no id under this link and drop out.
 */
const lastOf = (link: 'crm_empresa_id' | 'crm_contacto_id') =>
  new Map(attempts.all().flatMap(one => (one[link] ? [[one[link], one.estado] as const] : [])))

export default [
  get('crm.apollo.enrichment.index', { permission: MAY.enrich }, ({ query }) => {
    // Anything but 'contactos' shows the companies.
    const { records, source, link } = of(query.tipo === 'contactos' ? 'contactos' : 'empresas')
    const states = lastOf(link)
    const rows = records.all().map(row => ({
      id: row.id,
      nombre: source.nameOf(row),
      detalle: row.email ?? row.telefono ?? null,
      faltan: missing(source, row).map(field => source.labels[field]!),
      estado_enriquecimiento: states.get(row.id) ?? null,
    }))
    const asked = filtered(rows, { search: ['nombre'], filters: ['estado_enriquecimiento'] })
    const gaps = (kind: Kind) =>
      of(kind)
        .records.all()
        .filter(row => missing(of(kind).source, row).length).length
    return page('crm/prospecting/ApolloEnrichmentDashboard', {
      registros: paginated(asked.sort((a, b) => b.faltan.length - a.faltan.length)),
      filters: sentFilters(),
      // Records with at least one gap, whatever the filters of the list. A record counts once as
      // enriched, by its last attempt.
      cifras: () => ({
        empresas: gaps('empresas'),
        contactos: gaps('contactos'),
        enriquecidos: [...lastOf('crm_empresa_id').values(), ...lastOf('crm_contacto_id').values()].filter(
          state => state === 'success' || state === 'partial',
        ).length,
      }),
      creditos: () => credits(),
    })
  }),

  get('crm.apollo.enrichment.logs', { permission: MAY.enrich }, () => {
    const rows = attempts.all().map(({ crm_empresa_id, crm_contacto_id, usuario_id, ...attempt }) => {
      const kind = crm_empresa_id ? 'empresas' : 'contactos'
      // The record may be gone while its attempts remain; the row then has no id and says so
      // instead of a name.
      const record = of(kind).records.find(crm_empresa_id ?? crm_contacto_id)
      return {
        ...attempt,
        tipo: crm_empresa_id ? 'empresa' : 'contacto',
        registro_id: record?.id ?? null,
        nombre: record ? of(kind).source.nameOf(record) : 'Registro eliminado',
        usuario: personName(usuario_id),
      }
    })
    const asked = filtered(rows, { search: ['nombre'], filters: ['tipo', 'estado'], sort: '-created_at' })
    return page('crm/prospecting/EnrichmentLogs', { logs: paginated(asked), filters: sentFilters() })
  }),

  batch('empresas'),
  batch('contactos'),
]
