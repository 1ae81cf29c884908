import { collection } from '../../../core/records'

/** How often a chatbot flow ran on one day, by how it ended. Whatever runs the flows notes it here. */
export type FlowDay = {
  id: number
  flujo_id: number
  fecha: string
  total: number
  completadas: number
  activas: number
  expiradas: number
  errores: number
  formularios: number
}

export const flowRuns = collection<FlowDay>('bot_flujo_ejecuciones')
