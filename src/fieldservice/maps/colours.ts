/*
 * Holds the colours and symbols of the map's markers and the lookups that read them. Each lookup
 * gives a usable result for a missing or unknown name, so callers need no check of their own.
 * Ticket states take their colour by name from the server's list, while people get one computed
 * from their id.
 */
import type { MapLocationRecord, MapState } from '@/fieldservice/maps/mapRecord'

export const MARKER_COLORS = {
  blue: { bg: '#3B82F6', text: '#1E40AF', light: '#DBEAFE' },
  yellow: { bg: '#EAB308', text: '#854D0E', light: '#FEF9C3' },
  green: { bg: '#22C55E', text: '#166534', light: '#DCFCE7' },
  orange: { bg: '#F97316', text: '#9A3412', light: '#FFEDD5' },
  cyan: { bg: '#06B6D4', text: '#155E75', light: '#CFFAFE' },
  purple: { bg: '#A855F7', text: '#6B21A8', light: '#F3E8FF' },
  amber: { bg: '#F59E0B', text: '#92400E', light: '#FEF3C7' },
  red: { bg: '#EF4444', text: '#991B1B', light: '#FEE2E2' },
  violet: { bg: '#8B5CF6', text: '#5B21B6', light: '#EDE9FE' },
  rose: { bg: '#F43F5E', text: '#9F1239', light: '#FFE4E6' },
  indigo: { bg: '#6366F1', text: '#3730A3', light: '#E0E7FF' },
  emerald: { bg: '#10B981', text: '#065F46', light: '#D1FAE5' },
}

export const PRIORITY_COLORS = {
  baja: { bg: '#22C55E', text: '#166534' },
  media: { bg: '#EAB308', text: '#854D0E' },
  alta: { bg: '#F97316', text: '#9A3412' },
  critica: { bg: '#EF4444', text: '#991B1B' },
}

export const STATE_SYMBOLS = {
  pendiente: '🔔',
  asignado: '👷',
  en_ruta: '🚗',
  en_sitio: '📍',
  en_progreso: '🔧',
  pausado: '⏸\uFE0F',
  resuelto_exitoso: '✅',
  resuelto_sin_exito: '❌',
}

/**
 * Object.hasOwn keeps inherited names out: "constructor" gives the usual entry, not a function
 * from the prototype. Null and the empty string give the usual entry too.
 */
const entryOf = <Table extends object, Key extends keyof Table>(
  table: Table,
  name: string | null | undefined,
  usual: Key,
): Table[keyof Table] => table[name && Object.hasOwn(table, name) ? (name as keyof Table) : usual]

export const markerColour = (name: string | null | undefined) => entryOf(MARKER_COLORS, name, 'blue')
export const priorityColour = (name: string | null | undefined) => entryOf(PRIORITY_COLORS, name, 'media')
/**
 * A state without a symbol of its own gets the ticket.
 */
export const stateSymbol = (state: string | null | undefined): string =>
  state && Object.hasOwn(STATE_SYMBOLS, state) ? STATE_SYMBOLS[state as keyof typeof STATE_SYMBOLS] : '🎫'

/** How a ticket's state looks and is called; the server's own words where the list lacks it. */
export function stateOf({ estado, estado_texto }: MapLocationRecord, states: MapState[]) {
  const known = states.find(({ value }) => value === estado)
  // Empty texts are passed over as well, because of ||. For an unlisted "en_ruta" without
  // estado_texto, the label is "en_ruta" itself and the colour blue.
  return { label: known?.label || estado_texto || estado || '', colour: markerColour(known?.color) }
}

/** A colour for each person. The golden angle keeps neighbours apart. */
export function colorForUser(id: number | null | undefined) {
  // No id, or 0, gets a fixed blue.
  if (!id) return { primary: '#3B82F6', secondary: '#1E40AF', light: '#DBEAFE' }
  // Id 1 gives 137.508, id 2 gives 275.016, and id 3 gives 412.524, which wraps round to about
  // 52.5. The same id has the same hue on every call.
  const hue = (id * 137.508) % 360
  return {
    primary: `hsl(${hue}, 70%, 45%)`,
    secondary: `hsl(${hue}, 60%, 55%)`,
    light: `hsl(${hue}, 80%, 92%)`,
  }
}
