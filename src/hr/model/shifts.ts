/**
 * Describes a planned shift and derives what screens need from it: its state on a given day, the
 * number of people on it, and starting values for a form. The functions read no clock; the caller
 * passes today as YYYY-MM-DD.
 */
export type PlannedShiftRecord = {
  id: number
  nombre: string
  descripcion?: string | null
  dias: string[]
  hora_inicio?: string | null
  hora_fin?: string | null
  fecha_inicio?: string | null
  fecha_fin?: string | null
  color?: string | null
  usuarios?: { id: number; nombre?: string; apellido?: string }[]
  usuarios_count?: number
  activo: boolean
  creado_por?: { nombre?: string | null; apellido?: string | null } | null
}

export const SHIFT_COLOUR = '#3B82F6'

/** It holds to the end of its last day. */
export function shiftValidity(
  { activo, fecha_fin }: Pick<PlannedShiftRecord, 'activo' | 'fecha_fin'>,
  today: string,
): { label: 'Vigente' | 'Expirado' | 'Inactivo'; isInForce: boolean } {
  if (!activo) return { label: 'Inactivo', isInForce: false }
  // Texts of the form YYYY-MM-DD sort like dates, so 2025-03-07T00:00:00 is cut to 2025-03-07 and
  // still holds on that day. Without an end date the shift counts as expired.
  const isInForce = Boolean(fecha_fin) && fecha_fin!.slice(0, 10) >= today
  return { label: isInForce ? 'Vigente' : 'Expirado', isInForce }
}

/**
 * A count of 0 is kept, since ?? passes over only null and undefined; the length of the list is
 * the fallback.
 */
export const assignedCount = ({ usuarios_count, usuarios }: PlannedShiftRecord) =>
  usuarios_count ?? usuarios?.length ?? 0

export const shiftForm = (shift?: PlannedShiftRecord) => ({
  nombre: shift?.nombre ?? '',
  descripcion: shift?.descripcion ?? '',
  dias: shift?.dias ?? [],
  hora_inicio: shift?.hora_inicio?.slice(0, 5) ?? '',
  hora_fin: shift?.hora_fin?.slice(0, 5) ?? '',
  fecha_inicio: shift?.fecha_inicio?.slice(0, 10) ?? '',
  fecha_fin: shift?.fecha_fin?.slice(0, 10) ?? '',
  color: shift?.color || SHIFT_COLOUR,
  usuarios: shift?.usuarios?.map(({ id }) => id) ?? [],
})
