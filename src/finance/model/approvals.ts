import { defineVocabulary } from '@/ui/vocabulary'

/** One level that expenses or invoices pass, of the amounts between its bounds. */
export type FlujoAprobacion = {
  id: number
  nombre: string
  /** From 1; the levels of one module follow each other. */
  orden: number
  modulo: 'gastos' | 'facturaciones'
  tipo_etapa: 'aprobacion' | 'marcar_pago' | 'marcar_cobro' | (string & {})
  /** Whoever acts here: one person, or else everybody with the role. */
  user_id?: number | null
  rol_id?: number | null
  /** In pesos; nothing or 0 sets no bound. */
  monto_minimo?: number | null
  monto_maximo?: number | null
  activo: boolean
}

/** What somebody decided about an expense, an invoice or a budget. */
export type Decision = {
  id: number
  modulo: 'gastos' | 'facturaciones' | 'presupuestos' | 'proformas'
  registro_id: number
  /** The level; empty where whoever manages the module decided. */
  flujo_id?: number | null
  accion: 'aprobado' | 'rechazado' | 'pagado' | 'cobrado' | 'revertido' | 'reabierto'
  comentario?: string | null
  user_id: number
  created_at: string
}

export const stageKinds = defineVocabulary({
  aprobacion: { label: 'Aprobación', tone: 'info' },
  marcar_pago: { label: 'Marcar Pago', tone: 'success' },
  marcar_cobro: { label: 'Marcar Cobro', tone: 'success' },
})
