/*
 * Shows what the external APIs were used for and what they cost in a chosen period. The period
 * becomes a first and a last day, the rows between them are taken once, and `grouped` then adds up
 * those same rows in three ways: by API, by service and by day. Names without a label are shown as
 * they are stored.
 */
import { type ApiUsageSummary, USAGE_PERIODS } from '@/admin/model/serverTools'
import { sum } from '@/lib/amounts'
import { dayIn, today } from '../../core/days'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { type ApiUsage, apiUsage } from '../records'
import { superAdmin } from '../superAdmin'

const APIS: Record<string, string> = { google_maps: 'Google Maps', google_gemini: 'Google Gemini' }
const SERVICES: Record<string, string> = {
  rutas: 'Rutas de técnicos',
  direcciones: 'Búsqueda de direcciones',
  mapas: 'Mapas de los portales',
  series: 'Lectura de series',
  respuestas: 'Respuestas sugeridas',
}

/**
 * `Date.UTC` carries a month below zero into the year before: '2024-01' with 1 back gives month -1
 * of 2024, hence '2023-12'. Working in UTC throughout keeps the server's time zone from shifting
 * the first of the month.
 */
const monthBefore = (month: string, back: number) => {
  const [year = 0, number = 1] = month.split('-').map(Number)
  return new Date(Date.UTC(year, number - 1 - back, 1)).toISOString().slice(0, 7)
}

/** The first and the last day. */
function daysOf(period: string): [from: string, to: string] {
  const day = today()
  const month = day.slice(0, 7)
  switch (period) {
    case 'hoy':
      return [day, day]
    case 'semana':
      // Back to Monday: `getDay` gives 3 on a Wednesday, (3 + 6) % 7 = 2 days back, and 0 on a
      // Sunday, 6 days back. A date without a time would be read as UTC and could fall on another
      // weekday here.
      return [dayIn(-((new Date(`${day}T12:00`).getDay() + 6) % 7)), day]
    case 'mes_anterior':
      // Days are compared as text, so '-31' closes shorter months too.
      return [`${monthBefore(month, 1)}-01`, `${monthBefore(month, 1)}-31`]
    case 'trimestre':
      // This month and the two before it: on 2024-05-10 it begins at 2024-03-01.
      return [`${monthBefore(month, 2)}-01`, day]
    default:
      return [`${month}-01`, day]
  }
}

/**
 * Groups keep the order in which their first row appears. `first` serves for the fields that were
 * grouped by, as these are equal throughout a group; other fields need `total`.
 */
function grouped<Key extends keyof ApiUsage>(rows: ApiUsage[], ...keys: Key[]) {
  const groups = new Map<string, ApiUsage[]>()
  for (const row of rows) {
    const name = keys.map(key => row[key]).join(' ')
    groups.set(name, [...(groups.get(name) ?? []), row])
  }
  return [...groups.values()].map(group => ({
    first: group[0]!,
    total: (field: 'requests' | 'failed' | 'milliseconds' | 'cost' | 'tokens_input' | 'tokens_output') =>
      sum(group.map(row => row[field])),
  }))
}

export default get('admin.uso-apis.index', { path: '/admin/uso-apis', guard: superAdmin }, ({ query }) => {
  // A missing or unknown period counts as the current month.
  const periodo = USAGE_PERIODS.find(({ value }) => value === query.periodo)?.value ?? 'mes'
  const [from, to] = daysOf(periodo)
  const rows = apiUsage.where(({ date }) => date >= from && date <= to)
  // The average divides all the time by all the requests, so busy rows weigh more: 900 ms over 3
  // requests give 300. At least 1 is divided by, so a group without requests shows 0 for no time.
  return page('admin/serverTools/ApiUsage', {
    periodo,
    resumen: grouped(rows, 'api_name').map(
      ({ first, total }): ApiUsageSummary => ({
        api_name: first.api_name,
        label: APIS[first.api_name] ?? first.api_name,
        total_requests: total('requests'),
        successful_requests: total('requests') - total('failed'),
        failed_requests: total('failed'),
        avg_response_time_ms: Math.round(total('milliseconds') / Math.max(1, total('requests'))),
        total_cost: total('cost'),
        tokens_input_total: total('tokens_input'),
        tokens_output_total: total('tokens_output'),
      }),
    ),
    servicios: grouped(rows, 'api_name', 'service').map(({ first, total }) => ({
      api_name: first.api_name,
      service: first.service,
      label: SERVICES[first.service] ?? first.service,
      total_requests: total('requests'),
      total_cost: total('cost'),
    })),
    diario: grouped(rows, 'date', 'api_name').map(({ first, total }) => ({
      date: first.date,
      api_name: first.api_name,
      requests: total('requests'),
      cost: total('cost'),
    })),
  })
})
