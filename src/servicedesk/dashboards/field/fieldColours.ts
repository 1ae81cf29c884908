/** What the colours of this dashboard mean. */
export const FIELD = {
  success: '#059669',
  failure: '#f43f5e',
  pending: '#f59e0b',
  warehouse: '#4f46e5',
  unknown: '#a3a3a3',
}

type SerialPlace = { label: string; short: string; color: string }

const PLACES: Record<string, SerialPlace> = {
  atendida: { label: 'Atendida (Técnico)', short: 'Técnico', color: FIELD.pending },
  retirada: { label: 'Retirada (Bodega)', short: 'Bodega', color: FIELD.warehouse },
  devuelta: { label: 'Devuelta (QPL)', short: 'QPL', color: FIELD.success },
}

/** Who has a terminal in this state; others show by their key. */
export const serialPlace = (estado: string): SerialPlace =>
  PLACES[estado] ?? { label: estado, short: estado, color: FIELD.unknown }
