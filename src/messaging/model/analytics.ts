/*
 * Describes the analytics payload of the channel and the words for its codes. The category and
 * type vocabularies are the source of their union types, which in turn key the breakdowns in
 * `WhatsAppAnalytics`. A code added to a vocabulary thus becomes a required key there as well.
 */
import { defineVocabulary } from '@/ui/vocabulary'

export type Granularity = 'DAY' | 'MONTH' | 'HALF_HOUR'

/**
 * The finest step yields 48 points a day, so the 7 days allowed below come to 336.
 */
export const granularities: { value: Granularity; label: string }[] = [
  { value: 'DAY', label: 'Diario' },
  { value: 'MONTH', label: 'Mensual' },
  { value: 'HALF_HOUR', label: '30 minutos' },
]
/** More half hours than these fit no chart. */
export const HALF_HOUR_DAYS = 7

export const pricingCategories = defineVocabulary({
  AUTHENTICATION: { label: 'Autenticación', tone: 'info' },
  MARKETING: { label: 'Marketing', tone: 'success' },
  UTILITY: { label: 'Utilidad', tone: 'warning' },
  SERVICE: { label: 'Servicio', tone: 'primary' },
  REFERRAL_CONVERSION: { label: 'Referral', tone: 'neutral' },
})
export type PricingCategory = (typeof pricingCategories.values)[number]

export const pricingTypes = defineVocabulary({
  REGULAR: { label: 'Regular', tone: 'primary' },
  FREE_ENTRY: { label: 'Entrada Gratis', tone: 'success' },
  FREE_TIER: { label: 'Tier Gratis', tone: 'info' },
})
export type PricingType = (typeof pricingTypes.values)[number]

export type WhatsAppAnalytics = {
  /** Which days these figures are of. */
  periodo: { desde: string; hasta: string; granularidad: Granularity }
  puntos: {
    etiqueta: string
    enviados: number
    entregados: number
    recibidos: number
    conversaciones: number
    costo: number
  }[]
  totales: { enviados: number; entregados: number; conversaciones: number; costo: number }
  /** In percent, against as many days before; none where there was nothing then. */
  tendencias: Partial<Record<'enviados' | 'entregados' | 'conversaciones' | 'costo', number>>
  /**
   * Complete records, unlike `tendencias`: a category or type without any use still needs its
   * entry, with zeros.
   */
  por_categoria: Record<PricingCategory, { conversaciones: number; costo: number }>
  por_tipo: Record<PricingType, number>
  numeros: { nombre: string; numero_telefono: string; calidad?: string | null }[]
}

/**
 * Limit, remainder and percentage arrive as separate numbers; the type doesn't make them agree.
 */
export type DailyUse = {
  limite_diario: number
  mensajes_enviados: number
  mensajes_restantes: number
  porcentaje_usado: number
}
