/** What a conversation is about decides which rule gives it to an agent. */
export type AssignmentContext = 'general' | 'crm' | 'qpl'
export type AssignmentStrategy = 'manual' | 'random' | 'round_robin' | 'menos_carga'

/** How new conversations of one context find their agent. */
export type AutoAssignConfig = {
  contexto: AssignmentContext
  estrategia: AssignmentStrategy
  /** Only users with this role; null for all. */
  rol_id: number | null
  solo_online: boolean
  /** Active conversations; 0 for any number. */
  max_chats_por_agente: number
  activo: boolean
  /** Whoever works on the merchant's incident comes before the strategy. On where it is missing. */
  prioridad_qpl_creador?: boolean
}

/** Holds where a company never chose. */
export const usualRule = (contexto: AssignmentContext): AutoAssignConfig => ({
  contexto,
  estrategia: 'manual',
  rol_id: null,
  solo_online: true,
  max_chats_por_agente: 0,
  activo: true,
})

/** How many conversations an agent holds. */
export type AgentLoad = {
  usuario_id: number
  nombre: string
  esta_online: boolean
  abiertas: number
  cerradas: number
  total: number
}
