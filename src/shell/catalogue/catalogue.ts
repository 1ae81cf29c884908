export type Row = {
  id: number
  nombre: string
  color?: string | null
  /** The one that new records start with. */
  es_predeterminado?: boolean
  updated_at?: string
  [field: string]: unknown
}

export type Values = Record<string, unknown>

type Common = {
  name: string
  label: string
  /** What stands at the field when it is left empty; without it the field may be. */
  needed?: string
  /** For fields that depend on others. */
  shown?: (values: Values) => boolean
}
export type EntryField = Common &
  (
    | { kind?: 'text'; placeholder?: string }
    | { kind: 'color'; swatches: readonly string[]; start: string }
    | {
        kind: 'choice'
        options: readonly { value: string; label: string }[]
        start?: string
        placeholder?: string
      }
    /** A list of short texts. */
    | { kind: 'texts'; addText: string }
    | { kind: 'flag' }
  )

/** One catalogue: its address, its words, and the fields of an entry. */
export type Catalogue = {
  /** GET answers with the entries in `data`, POST adds one; PUT and DELETE go to the same address with the id. */
  address: string
  /** Of the gear: "Gestionar etapas" */
  gear: string
  title: string
  description: string
  emptyText: string
  addText: string
  createText: string
  done: { created: string; updated: string; deleted: string }
  failed: { load: string; save: string; remove: string }
  fields: readonly EntryField[]
  /** Where the texts of an entry need ids of their own: `etapa` makes `etapa-nombre`. */
  ids?: string
  /** Its dialog can be closed, and a new entry begun, while a save or a deletion is under way. */
  goesOn?: true
  /** Behind an entry's name, and as a mark after it. */
  detail?: (row: Row) => string | undefined
  mark?: (row: Row) => string | undefined
}

/** What most say where something fails. */
export const failures = (load: string): Catalogue['failed'] => ({
  load,
  save: 'Error al guardar',
  remove: 'Error al eliminar',
})

const START = { text: '', color: '', choice: '', texts: [], flag: false }

const startOf = (field: EntryField): unknown =>
  ('start' in field ? field.start : undefined) ?? START[field.kind ?? 'text']

export const valuesOf = ({ fields }: Catalogue, row?: Row): Values =>
  Object.fromEntries(fields.map(field => [field.name, row?.[field.name] ?? startOf(field)]))

export const isEmpty = (value: unknown): boolean =>
  Array.isArray(value) ? value.length === 0 : String(value ?? '').trim() === ''
