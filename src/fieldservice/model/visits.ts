type Text = string | null

/** A visit that has ended. */
export type FieldServiceVisitRecord = {
  /** From 1; older visits lack it and count by their place in the list. */
  numero_visita?: number | null
  resultado?: 'exitoso' | 'sin_exito' | 'en_espera' | (string & {}) | null
  fecha_cierre?: Text
  /** Where it was closed, if the device knew. */
  latitud?: number | null
  longitud?: number | null
  tecnico_datos?: { id?: number; nombre?: Text } | null
  /** Written down by a coordinator, who may not have heard of all that was done there. */
  anotada?: boolean
  series?: { serie?: Text; modelo?: Text }[] | null
  direccion_retiro?: Text
  nombre_entrega?: Text
  contacto_entrega?: Text
  tipo_contacto?: 'email' | 'telefono' | (string & {}) | null
  motivo_cierre?: Text
  observaciones?: Text
  /** Paths below `/storage/`. */
  fotos?: string[] | null
  firmas?: { firma_entrega?: Text; firma_tecnico?: Text } | null
  cue?: { numero_cue?: Text } | null
}

export const VISIT_RESULTS: Record<string, string> = {
  exitoso: '✅ Exitoso',
  sin_exito: '❌ Sin Éxito',
  en_espera: '⏳ En Espera',
}

/** Visits come as a list, as `{ visitas }`, or as the text of either. */
export function visitsOf(stored: unknown): FieldServiceVisitRecord[] {
  if (typeof stored === 'string') {
    try {
      return visitsOf(JSON.parse(stored))
    } catch {
      return []
    }
  }
  if (Array.isArray(stored)) return stored.filter(visit => typeof visit === 'object' && visit !== null)
  if (typeof stored === 'object' && stored !== null && 'visitas' in stored) return visitsOf(stored.visitas)
  return []
}

export const visitNumber = ({ numero_visita }: FieldServiceVisitRecord, place: number): number =>
  numero_visita || place + 1

/** Whether a ticket's page lacks the visit that has just ended: its refusal got lost on the way. */
export const lacksVisit = (
  before: { id: number; historial_visitas?: unknown },
  shown: typeof before | undefined,
): boolean =>
  shown?.id === before.id &&
  shown.historial_visitas !== undefined &&
  visitsOf(shown.historial_visitas).length <= visitsOf(before.historial_visitas).length
