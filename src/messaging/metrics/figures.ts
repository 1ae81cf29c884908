import { formatNumber } from '@/lib/format'
import type { ChannelMetrics } from '@/messaging/model/channelMetrics'

export type Figure = number | string | null | undefined

/** 12.345 becomes "12.3K": cards and bars have little room. */
export function fmt(value: Figure): string {
  const number = Number(value)
  if (!value || Number.isNaN(number)) return '0'
  if (number >= 1_000_000) return `${(number / 1_000_000).toFixed(1)}M`
  if (number >= 1000) return `${(number / 1000).toFixed(1)}K`
  return formatNumber(number)
}

/** The kinds of messages, the commonest first. */
export const kindsOf = ({ mensajes_por_tipo = {} }: ChannelMetrics) =>
  Object.entries(mensajes_por_tipo)
    .map(([name, value]) => ({ name, value }))
    .sort((one, other) => other.value - one.value)

/** The busiest hour; the earlier one of equals. */
export function peakHour({ actividad_por_hora: hours = [] }: ChannelMetrics) {
  if (!hours.length) return undefined
  const count = Math.max(...hours)
  return { hour: hours.indexOf(count), count }
}

/** "2025-03-07" as an axis shows it. */
export const monthAndDay = (fecha: string) => fecha.slice(5)

export type FrtTrendDay = { fecha: string; promedio: number; mediana: number; muestras: number }

/** How long people waited for the first answer, day by day, in minutes. */
export const frtTrend = ({ tiempos_respuesta }: ChannelMetrics): FrtTrendDay[] =>
  (tiempos_respuesta?.tendencia_diaria ?? []).map(({ fecha, promedio, mediana, muestras }) => ({
    fecha: monthAndDay(fecha),
    promedio: Math.round(promedio / 60),
    mediana: Math.round(mediana / 60),
    muestras,
  }))
