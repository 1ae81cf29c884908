import { SYNCED_TABLES } from '@/offline/store/schema'
import type { Collection, Saved, Stored } from '../core/records'

export type Linked = Record<string, unknown> & Stored

/**
 * The fields by which records of any area name a contact, a company or a deal. Merges and deletions go by them, whoever
 * wrote the records; other names have to be added here.
 */
export const LINKS = {
  contacto: ['crm_contacto_id', 'id_contacto_crm'],
  empresa: ['crm_empresa_id', 'empresa_crm_id'],
  deal: ['crm_deal_id'],
} as const satisfies Record<string, readonly string[]>

/** Notes of the system about a record, which nobody would miss. */
export const UNTOLD = ['crm_apollo_importados', 'crm_enriquecimientos']

/** Gives a record other links. Nobody worked on it: lists and portals go on saying when somebody last did. */
export const relink = (collection: Collection<Linked>, record: Saved<Linked>, links: Partial<Linked>) =>
  collection.update(record.id, {
    ...links,
    // Phones fetch what changed since their last visit: they would go on naming the record that is gone.
    ...(!SYNCED_TABLES.includes(collection.name) && { updated_at: record.updated_at }),
  })
