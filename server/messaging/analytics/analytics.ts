/*
 * Serves the WhatsApp analytics screen and the figures it asks for by period. `analytics` reads
 * the days of traffic between two dates, sums them with `figuresOf`, and does the same for the
 * equally long period just before to get the trends. `pointsOf` cuts the same traffic into months,
 * days or half hours for the chart. Only the number of conversations comes from traffic: their
 * categories and costs are worked out from the fixed shares and prices in `CATEGORIES`.
 */
import { round } from '@/lib/amounts'
import {
  type DailyUse,
  type Granularity,
  HALF_HOUR_DAYS,
  type PricingCategory,
  type PricingType,
  type WhatsAppAnalytics,
} from '@/messaging/model/analytics'
import { numberTitle } from '@/shell/templates/templates'
import { dayIn, today } from '../../core/days'
import { refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { date, oneOf, required, validate } from '../../core/validation'
import { type TrafficDay, trafficBetween } from '../metrics/traffic'
import { inboxConversations } from '../officialInbox/records'
import { MAY } from '../permissions'
import { officialNumbers } from '../templates'

const sees = { permission: MAY.seeAnalytics }

/** Of a day's conversations, with what the platform asks for each in dollars. */
const CATEGORIES: Record<PricingCategory, { share: number; price: number; type: PricingType }> = {
  SERVICE: { share: 0.56, price: 0, type: 'FREE_TIER' },
  UTILITY: { share: 0.24, price: 0.02, type: 'REGULAR' },
  MARKETING: { share: 0.13, price: 0.0889, type: 'REGULAR' },
  AUTHENTICATION: { share: 0.04, price: 0.0527, type: 'REGULAR' },
  REFERRAL_CONVERSION: { share: 0.03, price: 0, type: 'FREE_ENTRY' },
}
/**
 * Given by place in the list: the first number gets GREEN, the second YELLOW, and later ones null.
 */
const QUALITY = ['GREEN', 'YELLOW']
const DAILY_LIMIT = 250

/**
 * For 100 conversations: 24 × 0.02 + 13 × 0.0889 + 4 × 0.0527 = 1.8465, which `figuresOf` rounds
 * to 1.85. The other two categories cost nothing.
 */
const costOf = (conversations: number) =>
  Object.values(CATEGORIES).reduce((sum, { share, price }) => sum + conversations * share * price, 0)

type Figures = {
  enviados: number
  entregados: number
  recibidos: number
  conversaciones: number
  costo: number
}

/**
 * `part` scales each sum before it is rounded, so that a slice of a day can be asked for. The cost
 * follows from the rounded conversations, and no days at all give zeros.
 */
const figuresOf = (days: readonly TrafficDay[], part = 1): Figures => {
  const sum = (figure: (day: TrafficDay) => number) =>
    Math.round(days.reduce((total, day) => total + figure(day), 0) * part)
  const conversaciones = sum(day => day.conversaciones.total)
  return {
    enviados: sum(({ salientes }) => salientes.enviados),
    entregados: sum(({ salientes }) => salientes.entregados),
    recibidos: sum(({ recibidos }) => recibidos),
    conversaciones,
    costo: round(costOf(conversaciones), 2),
  }
}

/** Traffic is kept by the hour: a half hour has half of it. */
const halfHours = (day: TrafficDay) => {
  // A day without any traffic by the hour would divide by zero; with 1 its half hours all come out
  // as 0.
  const all = day.por_hora.reduce((sum, count) => sum + count, 0) || 1
  // An hour with 30 of the day's 120 gets a quarter, and each half of it an eighth: of 80 sent, 10
  // apiece. Since each point is rounded on its own, the points needn't add up to the day.
  return day.por_hora.flatMap((count, hour) =>
    ['00', '30'].map(minutes => ({
      etiqueta: `${day.fecha.slice(8)}/${day.fecha.slice(5, 7)} ${String(hour).padStart(2, '0')}:${minutes}`,
      ...figuresOf([day], count / all / 2),
    })),
  )
}

function pointsOf(traffic: readonly TrafficDay[], granularity: Granularity): WhatsAppAnalytics['puntos'] {
  const byDay = traffic.toSorted((a, b) => a.fecha.localeCompare(b.fecha))
  if (granularity === 'HALF_HOUR') return byDay.flatMap(halfHours)
  // The first 7 characters of a date are its year and month, all 10 the day.
  const length = granularity === 'MONTH' ? 7 : 10
  // The set keeps the order of the sorted days. A day or month without a traffic record gets no
  // point.
  const names = [...new Set(byDay.map(({ fecha }) => fecha.slice(0, length)))]
  // The label turns the date round: `2025-03` becomes `03-2025`, and `2025-03-05` loses its year
  // and becomes `05-03`.
  return names.map(name => ({
    etiqueta: name
      .split('-')
      .slice(granularity === 'MONTH' ? 0 : 1)
      .reverse()
      .join('-'),
    ...figuresOf(byDay.filter(({ fecha }) => fecha.startsWith(name))),
  }))
}

function analytics(desde: string, hasta: string, granularidad: Granularity): WhatsAppAnalytics {
  const traffic = trafficBetween(desde, hasta)
  // Both ends count: from 1 to 7 March is 6 days apart, so 7 long, and the period before runs from
  // 22 to 28 February.
  const length = Math.round((Date.parse(hasta) - Date.parse(desde)) / 86_400_000) + 1
  const now = figuresOf(traffic)
  const before = figuresOf(trafficBetween(dayIn(-length, desde), dayIn(-1, desde)))
  // From 40 to 50 is 25. After a period with 0 there is no percentage, hence undefined.
  const trend = (name: keyof Figures) =>
    before[name] > 0 ? Math.round(((now[name] - before[name]) / before[name]) * 100) : undefined
  const por_tipo: Record<PricingType, number> = { REGULAR: 0, FREE_ENTRY: 0, FREE_TIER: 0 }
  let shares = 0
  let counted = 0
  const por_categoria = Object.fromEntries(
    Object.entries(CATEGORIES).map(([name, { share, price, type }]) => {
      // Whatever is rounded off here counts in the next one: together they are all.
      shares += share
      // Rounds the running total and takes off what was already given. Of 10 conversations the
      // totals are 6, 8, 9, 10 and 10, so the categories get 6, 2, 1, 1 and 0. This adds up only
      // while the shares sum to 1.
      const conversaciones = Math.round(now.conversaciones * shares) - counted
      counted += conversaciones
      por_tipo[type] += conversaciones
      return [name, { conversaciones, costo: round(conversaciones * price, 2) }]
    }),
  ) as WhatsAppAnalytics['por_categoria']
  return {
    periodo: { desde, hasta, granularidad },
    puntos: pointsOf(traffic, granularidad),
    totales: now,
    tendencias: {
      enviados: trend('enviados'),
      entregados: trend('entregados'),
      conversaciones: trend('conversaciones'),
      costo: trend('costo'),
    },
    por_categoria,
    por_tipo,
    numeros: officialNumbers.all().map((number, place) => ({
      nombre: numberTitle(number),
      numero_telefono: number.numero_telefono,
      calidad: QUALITY[place] ?? null,
    })),
  }
}

function usedToday(): DailyUse {
  // Past the limit the rest stays at 0 and the percentage at 100: 300 sent of 250 doesn't show as
  // -50 and 120.
  const sent = figuresOf(trafficBetween(today(), today())).enviados
  return {
    limite_diario: DAILY_LIMIT,
    mensajes_enviados: sent,
    mensajes_restantes: Math.max(0, DAILY_LIMIT - sent),
    porcentaje_usado: Math.min(100, Math.round((sent / DAILY_LIMIT) * 100)),
  }
}

export default [
  get('whatsapp.analiticas.index', sees, () => {
    const isUsed = (canal: 'messenger' | 'instagram') => inboxConversations.first({ canal }) !== undefined
    return page('messaging/analytics/WhatsAppAnalytics', {
      estadisticas: usedToday(),
      canales: {
        messengerActivo: isUsed('messenger'),
        instagramActivo: isUsed('instagram'),
        messengerNombre: 'Servicios Andes',
        instagramNombre: null,
      },
    })
  }),

  get('whatsapp.analiticas.datos', sees, ({ query }) => {
    const { desde, hasta, granularidad } = validate(
      {
        desde: [required, date],
        hasta: [required, date],
        granularidad: [required, oneOf('DAY', 'MONTH', 'HALF_HOUR')],
      },
      { input: query },
    )
    if (desde > hasta) throw refused('El periodo termina antes de comenzar.')
    // The first day counts too, so a period of exactly `HALF_HOUR_DAYS` days still passes.
    if (granularidad === 'HALF_HOUR' && dayIn(HALF_HOUR_DAYS - 1, desde) < hasta)
      throw refused(`Cada 30 minutos se pueden ver hasta ${HALF_HOUR_DAYS} días.`)
    return analytics(desde, hasta, granularidad)
  }),
]
