import type { Filters } from '@/shell/lists/useServerList'

/** Each value as the address holds it: flags as 1, several values with commas, nothing for none. */
type Texts = Record<string, string>

const WORDS = ['search', 'categoria', 'prioridad', 'tipo']
const SEVERAL = ['estado', 'agente_id', 'region', 'comuna', 'tecnico_id', 'estado_terreno']
const KEPT_FLAGS = [
  'mis_tickets',
  'ocultar_cerrados',
  'ocultar_enviado_qpl',
  'con_whatsapp',
  'sin_whatsapp',
  'enviado_qpl',
  'rut_duplicados',
  'tickets_multiples',
  'sin_contactos',
  'con_tecnico',
  'sin_tecnico',
  'proveedor_sin_exito',
  'historial_proveedor_sin_exito',
  'historial_terreno_coordinado',
]
/** These begin as the address says: whoever comes back to the list begins without them. */
const PASSING_FLAGS = ['vencidos', 'con_tarea', 'sin_tarea']
const PLACE = [
  'proximidad_lat',
  'proximidad_lng',
  'proximidad_radio',
  'proximidad_direccion',
  'ordenar_distancia',
]

export const USUAL_SORT = { key: 'created_at', direction: 'desc' } as const

/** What narrows the list. Its order and the size of its pages don't. */
export const NARROWING = [...WORDS, ...SEVERAL, ...KEPT_FLAGS, ...PASSING_FLAGS, 'rendido', ...PLACE]
const REMEMBERED = [...WORDS, ...SEVERAL, ...KEPT_FLAGS, 'sort', 'direction']

/** The filters that the server applied, whatever form it gives them. */
export function readApplied(applied: Record<string, unknown>): Texts {
  const asked = Object.fromEntries(
    [...NARROWING, 'sort', 'direction', 'per_page'].map(name => [name, asText(applied[name])]),
  )
  if (asked.rendido === 'all') asked.rendido = ''
  // Nobody lives where the equator meets Greenwich: a zero means no place.
  const hasPlace = Number(asked.proximidad_lat) && Number(asked.proximidad_lng)
  return withoutUsualSort(hasPlace ? asked : { ...asked, ...emptied(PLACE) })
}

/** What the panel begins with: the remembered filters, and for the others those of the address. */
export function startFilters(remembered: unknown, applied: Record<string, unknown>): Texts {
  const asked = readApplied(applied)
  if (typeof remembered !== 'object' || remembered === null || Array.isArray(remembered)) return asked
  const kept = remembered as Record<string, unknown>
  const texts = REMEMBERED.map(name => {
    const isFlag = KEPT_FLAGS.includes(name)
    return [name, isFlag ? (kept[name] ? '1' : '') : asText(kept[name])]
  })
  return withoutUsualSort({ ...asked, ...Object.fromEntries(texts) })
}

/** The filters in the form in which they are remembered: lists as lists, flags as booleans. */
export function toRemember(value: (name: string) => string): Record<string, unknown> {
  const all = REMEMBERED.map(name => {
    const text = value(name)
    if (KEPT_FLAGS.includes(name)) return [name, text === '1']
    return [name, SEVERAL.includes(name) ? text.split(',').filter(Boolean) : text]
  })
  const { sort, direction, ...filters } = Object.fromEntries(all)
  return { ...filters, sort: sort || USUAL_SORT.key, direction: direction || USUAL_SORT.direction }
}

/** Two lists with the same question show the same incidents, on whichever page and in whichever order. */
export const questionOf = (filters: Filters): string =>
  JSON.stringify(NARROWING.map(name => String(filters[name] ?? '').trim()))

function asText(value: unknown): string {
  if (Array.isArray(value)) return value.filter(isPlain).join(',')
  if (value === true) return '1'
  return isPlain(value) ? String(value) : ''
}

const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'number'

/** The usual order goes without saying. */
function withoutUsualSort(texts: Texts): Texts {
  const isUsual =
    (texts.sort || USUAL_SORT.key) === USUAL_SORT.key &&
    (texts.direction || USUAL_SORT.direction) === USUAL_SORT.direction
  return isUsual ? { ...texts, ...emptied(['sort', 'direction']) } : texts
}

export const emptied = (names: string[]): Texts => Object.fromEntries(names.map(name => [name, '']))
