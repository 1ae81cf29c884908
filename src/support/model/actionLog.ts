/** What is noted of everything that is done to tickets. */
export const ACTION_KINDS = {
  estado_cambiado: 'Cambio de estado',
  asignado: 'Asignación',
  prioridad_cambiada: 'Cambio de prioridad',
  respuesta_agregada: 'Respuesta',
  archivo_subido: 'Archivo',
  copias_cambiadas: 'Copias',
  reabierto: 'Reapertura',
  calificado: 'Calificación',
  eliminado: 'Eliminación',
} as const
/**
 * Follows the keys above, so a kind added there is accepted here without a second edit.
 */
export type ActionKind = keyof typeof ACTION_KINDS

export type TicketActionLogEntry = {
  id: number
  /** Ready to show. */
  created_at: string
  usuario_nombre: string
  /**
   * `string & {}` admits kinds not listed above, while editors still suggest the known ones. A
   * lookup in `ACTION_KINDS` can therefore find nothing.
   */
  accion: ActionKind | (string & {})
  accion_label: string
  ticket_id?: number | null
  numero_ticket?: string | null
  ticket_asunto?: string | null
  descripcion?: string | null
  valor_anterior?: string | null
  valor_nuevo?: string | null
}
