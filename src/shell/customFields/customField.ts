/** The kinds that a company can choose from, with the words of its editor. */
export const CUSTOM_KINDS = [
  { value: 'text', label: 'Texto' },
  { value: 'number', label: 'Número' },
  { value: 'select', label: 'Lista de opciones' },
  { value: 'date', label: 'Fecha' },
  { value: 'boolean', label: 'Sí / No' },
  { value: 'textarea', label: 'Texto largo' },
  { value: 'url', label: 'URL' },
  { value: 'email', label: 'Email' },
] as const

export type CustomKind = (typeof CUSTOM_KINDS)[number]['value'] | 'multiselect'

/** A field that a company added to its records. Values are texts, kept by the field's `id`. */
export type CustomField = {
  id: number | string
  nombre: string
  /** One of `CUSTOM_KINDS`, or what an area calls it: `casilla`, `checkbox`. */
  tipo: string
  opciones?: readonly string[] | null
  es_requerido?: boolean
  placeholder?: string | null
  /** Stands below the input. */
  ayuda?: string | null
  /** Takes the whole row. */
  full_width?: boolean
  grupo?: string | null
  unidad_medida?: string | null
}

const KINDS: Record<string, CustomKind | undefined> = {
  ...Object.fromEntries(CUSTOM_KINDS.map(({ value }) => [value, value])),
  multiselect: 'multiselect',
  checkbox: 'boolean',
  casilla: 'boolean',
  numero: 'number',
  fecha: 'date',
}

/** What nobody knows is a text. */
export const kindOf = ({ tipo }: Pick<CustomField, 'tipo'>): CustomKind =>
  Object.hasOwn(KINDS, tipo) ? KINDS[tipo]! : 'text'

/** How forms and servers write the yes of a box. */
export const isYes = (value: unknown) => value === '1' || value === 'true' || value === true

/** What a form holds before anybody answers: a box that has to be answered says no. */
export const startsWith = (field: CustomField) =>
  field.es_requerido && kindOf(field) === 'boolean' ? '0' : ''

/** Several choices travel as one text. */
export const writeChoices = (choices: readonly string[]) => (choices.length ? JSON.stringify(choices) : '')
export function readChoices(value: string): string[] {
  try {
    const choices: unknown = JSON.parse(value)
    if (Array.isArray(choices)) return choices.map(String)
  } catch {
    // One choice, from the time when the field took no more.
  }
  return value ? [value] : []
}
