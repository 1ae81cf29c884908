/*
 * Computes the sales figures for a range of days: how long deals take to close, how long they stay
 * in a stage and how many go on from it, plus a forecast. The first three come from the stays that
 * stagesOfDeals builds for each deal. The forecast ignores the range: it reads the open deals and
 * starts at the current month.
 */
import { dealIsOpen, dealStage } from '@/crm/model/deals'
import { nowIso } from '../../core/clock'
import { dayIn, localDay, today } from '../../core/days'
import type { Fields } from '../../core/fields'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { defaultCurrency, inCurrency } from '../currencies/homeCurrency'
import { MAY } from '../permissions'
import { deals } from '../records'
import { pipeline } from '../stages/pipeline'
import { daysBetween, type Stay, stagesOfDeals } from './stageHistory'

const USUAL_DAYS = 90
const MONTHS = 6

/**
 * Both days are included. Written as YYYY-MM-DD they sort as text just as they do as dates.
 */
type Range = { desde: string; hasta: string }

/**
 * Never refuses a request: a missing or malformed day gives way to the usual one, and days in the
 * wrong order are swapped. The last day is settled first because the usual first day is counted
 * back from it.
 */
function rangeOf({ desde, hasta }: Fields): Range {
  const dayOr = (sent: unknown, usual: string) => {
    const text = String(sent ?? '')
    // The pattern checks the shape, and the parse rejects what has the shape but is no date, such
    // as month 13.
    return /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text)) ? text : usual
  }
  const last = dayOr(hasta, today())
  const first = dayOr(desde, dayIn(-USUAL_DAYS, last))
  return first > last ? { desde: last, hasta: first } : { desde: first, hasta: last }
}

const round = (value: number) => Math.round(value * 10) / 10
const average = (values: number[]) =>
  values.length ? round(values.reduce((sum, value) => sum + value, 0) / values.length) : 0

function metricsFor({ desde, hasta }: Range) {
  // Moments are turned into local days first, since the range is given in days.
  const isInRange = (moment: string) => localDay(moment) >= desde && localDay(moment) <= hasta
  const ways = [...stagesOfDeals().values()]
  // Taken once, so that all stays still running are measured up to the same moment.
  const now = nowIso()

  /** From the first day of a deal to the one that closed it. */
  const cycles = (closing: Stay['stage']) =>
    ways.flatMap(way => {
      // Only the last stay decides, so a deal that was lost and then reopened doesn't count as
      // lost. A way has at least one stay.
      const last = way.at(-1)!
      return last.stage === closing && isInRange(last.from) ? [daysBetween(way[0]!.from, last.from)] : []
    })
  const won = cycles('ganado')
  const lost = cycles('perdido')

  const stages = pipeline()
  const open = stages.filter(({ clave }) => dealIsOpen({ etapa: clave }))
  const placeOf = new Map(open.map(({ clave }, index) => [clave, index]))
  // Tells whether a deal later got further than this stay. Any later stay counts if it is won or
  // has a higher place in the pipeline, even after a step back. Lost has no place, gets -1 and
  // never counts as progress.
  const goesOn = (way: Stay[], index: number) =>
    way
      .slice(index + 1)
      .some(({ stage }) => stage === 'ganado' || (placeOf.get(stage) ?? -1) > placeOf.get(way[index]!.stage)!)

  return {
    ciclo_promedio: {
      general: average([...won, ...lost]),
      ganados: { dias_promedio: average(won), total: won.length },
      perdidos: { dias_promedio: average(lost), total: lost.length },
    },
    tiempo_por_etapa: open.flatMap(({ clave, nombre, color }) => {
      // A stay belongs to the range in which it ended, or to today's if it still runs. All its
      // days then count, also those before the range.
      const stays = ways.flat().filter(({ stage, until }) => stage === clave && isInRange(until ?? now))
      const dias_promedio = average(stays.map(({ from, until }) => daysBetween(from, until ?? now)))
      return stays.length ? [{ nombre, color, dias_promedio }] : []
    }),
    tasas_conversion: open.flatMap(({ clave, nombre, color }) => {
      const entries = ways.flatMap(way => {
        // Takes the first entry within the range, so a deal that came back to the stage counts
        // once. If 2 of 3 deals went on, the rate is 66.7.
        const index = way.findIndex(({ stage, from }) => stage === clave && isInRange(from))
        return index < 0 ? [] : [goesOn(way, index)]
      })
      const tasa_conversion = entries.length
        ? round((100 * entries.filter(Boolean).length) / entries.length)
        : 0
      return entries.length ? [{ nombre, color, deals_en_etapa: entries.length, tasa_conversion }] : []
    }),
    ...forecast(stages),
  }
}

/**
 * The months are built at midnight UTC and have to be written in UTC too: in a zone behind it, the
 * first of a month would still show the month before.
 */
const MONTH = new Intl.DateTimeFormat('es-CL', { month: 'long', year: 'numeric', timeZone: 'UTC' })
const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/** This month and the next ones. Money of other currencies can't be added: those deals are only counted. */
function forecast(stages: ReturnType<typeof pipeline>) {
  const moneda = defaultCurrency()
  const chances = new Map(stages.map(({ clave, probabilidad }) => [clave, probabilidad / 100]))
  const [year, month] = today().split('-').map(Number) as [number, number]
  // Date.UTC counts months from 0 and carries over the year: from November, index 2 gives month
  // 12, which is January of the next year.
  const months = Array.from({ length: MONTHS }, (_, index) => new Date(Date.UTC(year, month - 1 + index)))
  const keys = months.map(date => date.toISOString().slice(0, 7))
  // A deal without a closing date yields the text 'null', which matches no month. One whose month
  // is already past is left out as well, and not reported as omitted.
  const expected = deals.where(
    deal => dealIsOpen(deal) && keys.includes(String(deal.fecha_cierre_estimada).slice(0, 7)),
  )
  const counted = expected.filter(deal => inCurrency(deal).moneda === moneda)
  const rows = months.map((date, index) => {
    const own = counted.filter(deal => deal.fecha_cierre_estimada?.startsWith(keys[index]!))
    // A deal without a value adds 0 to the money but still counts as a deal of the month.
    const weighted = own.map(deal => (deal.valor_estimado ?? 0) * (chances.get(dealStage(deal)) ?? 0))
    return {
      mes: capital(MONTH.format(date).replace(' de ', ' ')),
      valor_ponderado: Math.round(weighted.reduce((sum, value) => sum + value, 0)),
      deals: own.length,
    }
  })
  // With nothing to add up the page gets an empty list, not six rows of zero. The omitted deals
  // are still told.
  return {
    forecast: counted.length ? rows : [],
    forecast_moneda: moneda,
    forecast_omitidos: expected.length - counted.length,
  }
}

export default get('crm.herramientas.metricas.index', { permission: MAY.seeFigures }, ({ query }) => {
  // The range actually used goes back to the page, after any correction.
  const filtros = rangeOf(query)
  return page('crm/tools/metrics/CrmMetricas', { filtros, metricas: metricsFor(filtros) })
})
