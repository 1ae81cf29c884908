/*
 * Holds the record types of the duplicates tool and the table that describes how contacts and
 * companies differ. Components look up their kind in KINDS for names, route names, mergeable
 * fields and counters instead of branching on the kind. The helpers build on the same data: one
 * finds the fields a merge can fill, the others turn counts into Spanish text.
 */
import { fullName } from '@/lib/people'

type Text = string | null

/**
 * What both kinds share. Everything except `id` may be absent, so readers need a fallback for each
 * value.
 */
type Linked = {
  id: number
  rut?: Text
  email?: Text
  telefono?: Text
  /** As it is read. */
  created_at?: Text
  /** How many records of each kind name it. */
  stats?: Record<string, number>
  total_registros?: number
}
type DuplicateContact = Linked & { nombre?: Text; apellido?: Text; cargo?: Text }
type DuplicateCompany = Linked & { nombre_empresa?: Text; sitio_web?: Text }
/**
 * An intersection, so that code can read the fields of either kind without narrowing. The fields
 * that don't belong to a record's kind are simply absent, and the record doesn't say which kind it
 * is: the kind has to travel beside it.
 */
export type DuplicateRecord = DuplicateContact & DuplicateCompany

export type DuplicateGroup = {
  grupo: string
  criterio: string
  valor: string
  contactos?: DuplicateRecord[]
  empresas?: DuplicateRecord[]
}

export type DuplicateKind = 'contacto' | 'empresa'

type Words = {
  plural: 'contactos' | 'empresas'
  /**
   * Prefix of the route names: `${family}.show` and `${family}.edit`.
   */
  family: 'crm.contactos' | 'crm.empresas'
  see: string
  edit: string
  /** What a merge can take over, in this order. */
  fields: readonly (readonly [key: keyof DuplicateRecord, label: string])[]
  /**
   * The keys match those of a record's `stats`, and the order is the one on the card. The labels
   * are plurals, for counts above 1.
   */
  stats: readonly (readonly [key: string, label: string])[]
  nameOf: (record: DuplicateRecord) => string
  /** Tells records of the same name apart. */
  detailOf: (record: DuplicateRecord) => Text | undefined
}

/**
 * Typed as a Record over DuplicateKind, so a new kind doesn't compile until it has an entry here.
 */
export const KINDS: Record<DuplicateKind, Words> = {
  contacto: {
    plural: 'contactos',
    family: 'crm.contactos',
    see: 'Ver contacto',
    edit: 'Editar contacto',
    fields: [
      ['nombre', 'Nombre'],
      ['apellido', 'Apellido'],
      ['email', 'Email'],
      ['telefono', 'Teléfono'],
      ['cargo', 'Cargo'],
      ['rut', 'RUT'],
    ],
    stats: [
      ['deals', 'Deals'],
      ['actividades', 'Actividades'],
      ['tareas', 'Tareas'],
      ['conversaciones', 'Conversaciones'],
      ['otros', 'Otros'],
    ],
    nameOf: fullName,
    detailOf: record => record.email,
  },
  empresa: {
    plural: 'empresas',
    family: 'crm.empresas',
    see: 'Ver empresa',
    edit: 'Editar empresa',
    fields: [
      ['nombre_empresa', 'Nombre'],
      ['rut', 'RUT'],
      ['email', 'Email'],
      ['telefono', 'Teléfono'],
      ['sitio_web', 'Sitio Web'],
    ],
    stats: [
      ['contactos', 'Contactos'],
      ['deals', 'Deals'],
      ['actividades', 'Actividades'],
      ['facturaciones', 'Facturaciones'],
      ['tareas', 'Tareas'],
      ['conversaciones', 'Conversaciones'],
      ['otros', 'Otros'],
    ],
    // Yields '' for a company without a name, so callers can rely on a string.
    nameOf: record => record.nombre_empresa ?? '',
    detailOf: record => record.rut,
  },
}

/**
 * Compares with the three empty values instead of testing for truth, so 0 counts as filled.
 */
const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

/** What the record that stays lacks and the other one has. */
export const fillableFields = (kind: DuplicateKind, stays: DuplicateRecord, goes: DuplicateRecord) =>
  KINDS[kind].fields.filter(([key]) => isEmpty(stays[key]) && !isEmpty(goes[key]))

/**
 * Singulars by stats key. A key without an entry falls back to itself in `counted`: 1 with 'deals'
 * gives "1 deal", while an unlisted 'visitas' would stay "1 visitas".
 */
const ONE: Record<string, string | undefined> = {
  contactos: 'contacto',
  deals: 'deal',
  actividades: 'actividad',
  facturaciones: 'facturación',
  tareas: 'tarea',
  conversaciones: 'conversación',
  otros: 'otro',
}

/** "3 deals", "1 tarea". */
export const counted = (count: number, key: string) => `${count} ${(count === 1 && ONE[key]) || key}`

/** "3 deals, 1 tarea"; nothing where the counts are unknown. */
export function linkedSummary({ stats }: Pick<DuplicateRecord, 'stats'>): string | undefined {
  // Unknown counts and no records are different answers: missing stats give undefined, while {} or
  // all zeros give the "Sin registros asociados" text, because joining an empty list yields the
  // falsy ''.
  if (!stats) return undefined
  // Follows the record's own keys and order, not the list in KINDS: { deals: 3, tareas: 0, otros:
  // 1 } gives "3 deals, 1 otro".
  const some = Object.entries(stats).filter(([, count]) => count > 0)
  return some.map(([key, count]) => counted(count, key)).join(', ') || 'Sin registros asociados'
}
