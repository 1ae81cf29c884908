/*
 * Types the data behind a project's summary, with its CRM links, achievements, ranking and
 * figures, and writes amounts of money for it.
 */
import { formatNumber } from '@/lib/format'

type Text = string | null

export type ProjectGamification = {
  puntos_total: number
  progreso: number
  logros_desbloqueados: UnlockedAchievement[]
}
export type UnlockedAchievement = {
  nombre: string
  descripcion: string
  icono: string
  desbloqueado_en: string
  puntos: number
}
export type ProjectRankingEntry = { user_id: number; nombre: string; logros_count: number; puntos: number }

/**
 * `monto` may be a number or text; `formatProjectAmount` converts either with `Number`.
 */
export type LinkedDeal = { nombre: string; monto?: number | string | null; moneda?: Text }

export type CrmChoices = {
  crmContactos: { id: number; nombre: string; apellido?: Text }[]
  crmEmpresas: { id: number; nombre: string }[]
  crmDeals: ({ id: number } & LinkedDeal)[]
}

/**
 * Null means that nothing is linked.
 */
export type CrmLinks = {
  cliente_id: number | null
  crm_empresa_id: number | null
  crm_deal_id: number | null
}

export type SummaryProps = CrmChoices & {
  /**
   * The ids from CrmLinks say what is linked, and the `crm_*` objects below carry the names to
   * show for them.
   */
  proyecto: CrmLinks & {
    descripcion?: Text
    objetivos?: Text
    alcance?: Text
    responsable?: string | null
    crm_contacto?: { nombre: string; apellido?: Text } | null
    crm_empresa?: { nombre: string } | null
    crm_deal?: LinkedDeal | null
    /** The company's own lists and fields, as they are read. */
    datos: { nombre: string; tipo: string; valor: string }[]
  }
  canEdit: boolean
  gamificacion: ProjectGamification
  ranking: ProjectRankingEntry[]
  cifras: {
    tareas: number
    /**
     * Keyed by code; a state without tasks may have no entry, so read it with a fallback.
     */
    porEstado: Record<string, number>
    porPrioridad: Record<string, number>
    atrasadas: number
    horas: number
    hitos: number
    hitosCompletados: number
    miembros: number
  }
}

/**
 * A missing currency or one not listed here is written with "$". For example, 12.5 with EUR
 * becomes "€ 12,5".
 */
const SYMBOLS: Record<string, string> = { USD: 'US$', EUR: '€' }

/** "$ 1.500.000", "US$ 12,5"; nothing and 0 are "—". */
export const formatProjectAmount = (amount: number | string | null | undefined, currency?: Text): string =>
  Number(amount) ? `${SYMBOLS[currency ?? ''] ?? '$'} ${formatNumber(Number(amount))}` : '—'
