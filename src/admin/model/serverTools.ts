/**
 * Defines what the server tools exchange (log lines, console output, API usage) and sums that
 * usage for display. Daily rows come one per API and date; they are grouped by date in a map, with
 * figures added to the day's totals and to its share per API, then sorted. Figures may arrive as
 * numbers or numeric text, so the sums and the success rate convert them first.
 */
export type LogEntry = { timestamp: string; level: string; message: string; extra?: string | null }

/** From the worst to the least. */
export const LOG_LEVELS = [
  'emergency',
  'alert',
  'critical',
  'error',
  'warning',
  'notice',
  'info',
  'debug',
] as const

export type ConsoleMode = 'sql' | 'artisan'
/**
 * The type field tells the variants apart, so check it before reading rows, affected or output.
 */
export type ConsoleOutputEntry =
  | { type: 'input'; mode: ConsoleMode; cmd: string }
  | {
      type: 'select'
      columns: string[]
      rows: Record<string, unknown>[]
      count: number
      time: number
      /** There was more than is shown. */
      more?: boolean
    }
  | { type: 'write'; affected: number; time: number }
  | { type: 'artisan'; output: string; exitCode?: number }
  | { type: 'error'; message: string }

export type ArtisanCommandOption = { comando: string; descripcion: string }

type Count = number | string
export type ApiUsageSummary = {
  api_name: string
  label: string
  total_requests: Count
  successful_requests: Count
  failed_requests: Count
  avg_response_time_ms: Count
  total_cost: Count
  tokens_input_total?: Count | null
  tokens_output_total?: Count | null
}
export type ApiServiceUsage = {
  api_name: string
  service: string
  label: string
  total_requests: Count
  total_cost: Count
}
export type ApiDailyUsage = { date: string; api_name: string; requests: Count; cost: Count }

export const USAGE_PERIODS = [
  { value: 'hoy', label: 'Hoy' },
  { value: 'semana', label: 'Esta semana' },
  { value: 'mes', label: 'Este mes' },
  { value: 'mes_anterior', label: 'Mes anterior' },
  { value: 'trimestre', label: 'Últimos 3 meses' },
] as const

type UsageDay = { date: string; label: string; total: number; cost: number; byApi: [string, number][] }

/**
 * Without this conversion, adding "10" and "5" would join them as "105". Text that isn't a number,
 * and infinity, count as 0. successRate relies on it as well: "180" of "200" gives 90, and zero
 * requests give 0 instead of a division by zero.
 */
const figure = (value: Count) => (Number.isFinite(Number(value)) ? Number(value) : 0)

/** The days with their sums, oldest first. */
export function agruparUsoDiario(rows: readonly ApiDailyUsage[]): UsageDay[] {
  const days = new Map<string, UsageDay>()
  for (const { date, api_name, requests, cost } of rows) {
    // Expects year-month-day: "2027-03-07" gets the label "07-03".
    const [, month, day] = date.split('-')
    const known = days.get(date) ?? { date, label: `${day}-${month}`, total: 0, cost: 0, byApi: [] }
    const ofApi = known.byApi.find(([name]) => name === api_name)
    // Changes the stored pair in place, so rows of 4 and 6 for one API and day end as a single
    // pair holding 10.
    if (ofApi) ofApi[1] += figure(requests)
    else known.byApi.push([api_name, figure(requests)])
    known.total += figure(requests)
    known.cost += figure(cost)
    days.set(date, known)
  }
  // Comparing as text gives calendar order because year, month and day are zero-padded and run
  // from largest to smallest.
  return [...days.values()].sort((one, other) => one.date.localeCompare(other.date))
}

/** The share that went well, in per cent. */
export const successRate = ({ total_requests, successful_requests }: ApiUsageSummary) =>
  figure(total_requests) > 0 ? (figure(successful_requests) / figure(total_requests)) * 100 : 0
