/*
 * Joins two contacts or two companies into one, and counts for each the records that name it. Both
 * rest on the same reading of a record, which yields the fields and ids by which it names
 * somebody. A merge first points the records of other collections at the one that stays, then
 * fills that one's gaps, and removes the other last. Where two records turn out the same after the
 * move, and only one may exist, they are joined or the moved one is dropped.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import type { CrmCompany } from '@/crm/model/companies'
import type { CrmContact } from '@/crm/model/contacts'
import { allCollections, type Collection } from '../core/records'
import { refused } from '../core/refusals'
import { transaction } from '../core/transaction'
import { joinRecipients } from '../messaging/campaigns/joined'
import type { StoredRecipient } from '../messaging/campaigns/records'
import { joinHistories } from './clinicalMerge'
import { type Linked as Fields, LINKS, relink, UNTOLD } from './links'
import { companies, contacts } from './records'

/**
 * Also the key into LINKS, TOGETHER and ACTIVITY_OWNERS: another kind needs an entry in each, and
 * a choice of collection in merge.
 */
export type Merged = 'contacto' | 'empresa'

/** Of some records each has one at most: what becomes of the second one. */
const SINGLE: Record<
  string,
  { isSame: (a: Fields, b: Fields) => boolean; join?: (a: Fields, b: Fields) => object }
> = {
  crm_historias_clinicas: {
    isSame: (a, b) => a.crm_contacto_id === b.crm_contacto_id,
    join: joinHistories,
  },
  campana_destinatarios: {
    // All three have to agree: two contacts of one company in the same campaign remain two
    // recipients.
    isSame: (a, b) =>
      a.campana_id === b.campana_id &&
      a.crm_contacto_id === b.crm_contacto_id &&
      a.crm_empresa_id === b.crm_empresa_id,
    join: (a, b) => joinRecipients(a as unknown as StoredRecipient, b as unknown as StoredRecipient),
  },
  soporte_portal_roles_empresa: {
    // Without a join the moved role is simply dropped, and the company that stays keeps its own
    // record of it.
    isSame: (a, b) => a.crm_empresa_id === b.crm_empresa_id && a.rol_id === b.rol_id,
  },
}

/**
 * Link fields count only when they hold a number, so null or a missing field names nobody. An
 * activity names its owner by type and id instead.
 */
function namedBy(kind: Merged, record: Fields): [field: string, id: number][] {
  const links = LINKS[kind].flatMap((field): [string, number][] =>
    typeof record[field] === 'number' ? [[field, record[field]]] : [],
  )
  const isActivity = record.actividad_type === ACTIVITY_OWNERS[kind]
  return isActivity ? [...links, ['actividad_id', Number(record.actividad_id)]] : links
}

export type LinkCounts = Record<string, number>

/** How many records of each collection name each contact or company. */
export function countLinks(kind: Merged): Map<number, LinkCounts> {
  const counts = new Map<number, LinkCounts>()
  for (const collection of allCollections()) {
    if (UNTOLD.includes(collection.name)) continue
    for (const record of collection.all()) {
      // A record that names contact 7 in two fields counts once for 7; one that names 7 and 8
      // counts for both.
      for (const id of new Set(namedBy(kind, record as unknown as Fields).map(([, id]) => id))) {
        const own = counts.get(id) ?? {}
        own[collection.name] = (own[collection.name] ?? 0) + 1
        counts.set(id, own)
      }
    }
  }
  return counts
}

/** Fields that say something only together: half an address of each would be a place that doesn't exist. */
const TOGETHER: Record<Merged, readonly string[][]> = {
  contacto: [['etapa', 'sub_etapa']],
  empresa: [['direccion', 'comuna', 'id_ciudad', 'ciudad_texto', 'id_pais']],
}

/** What the record that stays lacks and the other one has. */
function filling(kind: Merged, stays: Fields, goes: Fields, left: readonly string[]): Partial<Fields> {
  const agree = (field: string) =>
    isEmpty(stays[field]) || isEmpty(goes[field]) || stays[field] === goes[field]
  // A field outside a group only has to be empty here. Inside one, the whole group must not
  // contradict: with different values of direccion, an empty comuna stays empty.
  const isFree = (field: string) =>
    isEmpty(stays[field]) && (TOGETHER[kind].find(group => group.includes(field)) ?? []).every(agree)
  return Object.fromEntries(
    Object.entries(goes).filter(
      ([field, value]) => !isEmpty(value) && isFree(field) && !left.includes(field),
    ),
  )
}

/**
 * One of two records takes over all that names the other one, which goes, and of its fields whatever it lacks itself,
 * except those that somebody chose to leave.
 */
export function merge(kind: Merged, kept: number, gone: number, left: readonly string[] = []): void {
  transaction(() => {
    const records = (kind === 'contacto' ? contacts : companies) as unknown as Collection<Fields>
    const stays = records.find(kept)
    const goes = records.find(gone)
    if (!stays || !goes)
      throw refused('Uno de los dos registros ya no existe: alguien lo fusionó o lo eliminó antes.')
    if (stays.id === goes.id) throw refused('Un registro no se puede fusionar consigo mismo.')

    // Has to come before the links move: afterwards the contacts of both companies carry the same
    // company id.
    if (kind === 'empresa') keepOneMainContact(kept, gone)
    for (const collection of allCollections())
      moveLinks(collection as unknown as Collection<Fields>, kind, kept, gone)
    records.update(kept, {
      ...filling(kind, stays, goes, left),
      ...(kind === 'contacto' && ownValues(stays as unknown as CrmContact, goes as unknown as CrmContact)),
    } as Partial<Fields>)
    records.remove(gone)
  })
}

/**
 * Zero and false are values, so they are neither filled nor overwritten.
 */
const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

function moveLinks(collection: Collection<Fields>, kind: Merged, kept: number, gone: number) {
  const moving = collection.where(record => namedBy(kind, record).some(([, id]) => id === gone))
  for (const record of moving) {
    // Only the fields that name the one that goes. With 9 merged into 5, a record that names 9 and
    // 4 ends up naming 5 and 4.
    const fields = namedBy(kind, record).flatMap(([field, id]) => (id === gone ? [[field, kept]] : []))
    const moved = relink(collection, record, Object.fromEntries(fields))
    const single = SINGLE[collection.name]
    // Searched after the move, because only the new link makes the two records the same.
    const first = single && collection.first(other => other.id !== moved.id && single.isSame(other, moved))
    if (!first) continue
    if (single.join) collection.update(first.id, single.join(first, moved))
    collection.remove(moved.id)
  }
}

/** The answers to the company's own questions; the contact that stays answers first. */
function ownValues(stays: CrmContact, goes: CrmContact): Partial<CrmContact> {
  // A blank answer doesn't hold its place: the other contact's answer to that question comes in.
  const given = stays.valores_custom.filter(({ valor }) => valor !== '')
  const known = new Set(given.map(one => one.crm_campo_custom_id))
  return {
    valores_custom: [...given, ...goes.valores_custom.filter(one => !known.has(one.crm_campo_custom_id))],
  }
}

function keepOneMainContact(kept: number, gone: number) {
  const main = (company: CrmCompany['id']) => contacts.where({ crm_empresa_id: company, es_principal: true })
  // If the company that stays has no main contact, it inherits the other one's.
  if (main(kept).length) for (const { id } of main(gone)) contacts.update(id, { es_principal: false })
}
