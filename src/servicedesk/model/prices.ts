import { USUAL_KILOMETRE } from '@/shell/visits/expenses/expenseReport'

/** From which the figures of the service desk's money are made. */
export type FinancialParameters = {
  /** Pesos of one UF. */
  valor_uf_clp: number
  /** Withheld from a technician's fee receipt. */
  impuesto_boleta_pct: number
  /** Pesos for a kilometre by car or motorbike. */
  valor_km_rendicion: number
  /** What a successful visit earns and pays where its place has no price. */
  valor_visita_fallback: number
}

export const USUAL_PARAMETERS: FinancialParameters = {
  valor_uf_clp: 39_800,
  impuesto_boleta_pct: 15.3,
  valor_km_rendicion: USUAL_KILOMETRE,
  valor_visita_fallback: 6000,
}

export const PRICE_ZONES = [
  { key: 'cercana', label: 'Zona Cercana', mark: '🟢' },
  { key: 'lejana', label: 'Zona Lejana', mark: '🟡' },
  { key: 'extrema', label: 'Zona Extrema', mark: '🔴' },
] as const
export type PriceZone = (typeof PRICE_ZONES)[number]['key']

export type ZonePrice = {
  /** What the acquirer pays for a successful visit. */
  precio_cliente_uf?: number
  /** The same in pesos. */
  precio_cliente?: number
  /** What the technician gets for it, in pesos. */
  pago_tecnico?: number
}

/** By the region's id. `updated_at`: when somebody set them last. */
export type ZonePrices = Record<
  string,
  { zonas?: Partial<Record<PriceZone, ZonePrice>>; updated_at?: string }
>

export type ClassifiedCity = { id: number; nombre: string; id_region: number; zona: PriceZone }

export type ZonePriceTable = {
  precios?: ZonePrices
  ciudades_clasificadas?: ClassifiedCity[]
  regiones?: { id: number; nombre: string }[]
  estado?: { regiones_con_precio: number; regiones: number }
  valor_uf_clp?: number
}
