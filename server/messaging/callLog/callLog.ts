/*
 * Shows and exports the log of WhatsApp calls, and keeps the rates per country from which their
 * costs are worked out. The page and the export both select calls through asked, so they agree on
 * search and filters. A cost is stored in the call itself: adding, replacing or removing a rate
 * changes no call until the recalculation route runs. Reading needs one permission, and whatever
 * changes rates or costs another.
 */
import { round, sum } from '@/lib/amounts'
import { csvText } from '@/lib/csv'
import { counted, formatNumber } from '@/lib/format'
import { type CallRate, callStatuses, type WhatsAppCallStats } from '@/messaging/model/callLog'
import { shownMoment, today } from '../../core/days'
import { filtered, linked, sentFilters } from '../../core/lists'
import { download, page, redirect } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { matches, max, min, number, required, validate } from '../../core/validation'
import { calls, type StoredCall } from '../officialInbox/calls'
import { MAY } from '../permissions'
import { officialNumbers, shownNumber } from '../templates'
import { callRates, costOf, countryOf } from './prices'

const sees = { permission: MAY.seeCalls }
const changes = { permission: MAY.configure }

const pad = (part: number) => String(part).padStart(2, '0')
/**
 * Hours appear only when there are some: 65 gives 01:05, and 3725 gives 01:02:05. No seconds at
 * all gives 00:00.
 */
function inWords(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  return [...(hours ? [pad(hours)] : []), pad(minutes), pad(seconds % 60)].join(':')
}
/**
 * Rounds first, then pads with zeros, so 0.5 with four decimals reads $0.5000 USD.
 */
const dollars = (amount: number, decimals = 2) => `$${round(amount, decimals).toFixed(decimals)} USD`

/** For the log, a call that is being set up rings. */
const statusOf = ({ status }: StoredCall) => (status === 'calling' ? 'ringing' : status)

/**
 * A call of no length has no duration to show, but a cost of 0 is still written out: only a
 * missing cost becomes null. Four decimals keep the small price of one call visible.
 */
const shown = ({ id, direction, from, to, created_at, ...call }: StoredCall & { created_at: string }) => ({
  ...{ id, direction, from, to, created_at },
  status: statusOf(call as StoredCall),
  duracion_formateada: call.duration_seconds ? inWords(call.duration_seconds) : null,
  pais_codigo: call.pais_codigo ?? null,
  costo_formateado: call.costo == null ? null : dollars(call.costo, 4),
})

const asked = (search: unknown) => {
  const text = String(search ?? '').trim()
  // Keeps only the digits, so "+54 911" looks for 54911. A text without digits is searched as it
  // stands, and an empty one is contained in every number and so leaves all calls in.
  const wanted = text.replace(/\D/g, '') || text
  // Status is compared as the log shows it, so asking for 'ringing' also finds the calls stored as
  // 'calling'.
  return filtered(
    calls.where(({ from, to }) => from.includes(wanted) || to.includes(wanted)),
    {
      filters: ['direction', 'phone_number_id', { status: (call, status) => statusOf(call) === status }],
      sort: '-created_at',
    },
  )
}

/**
 * Expects the whole selection, not one page of it. Calls without a cost add 0, and dollars rounds
 * the total to two decimals, where a single call shows four.
 */
function statsOf(rows: readonly StoredCall[]): WhatsAppCallStats {
  const count = (test: (call: StoredCall) => boolean) => rows.filter(test).length
  return {
    total: rows.length,
    entrantes: count(({ direction }) => direction === 'inbound'),
    salientes: count(({ direction }) => direction === 'outbound'),
    perdidas: count(({ status }) => status === 'missed'),
    duracion_total_formateada: inWords(rows.reduce((total, call) => total + call.duration_seconds, 0)),
    costo_total_formateado: dollars(sum(rows.map(({ costo }) => costo ?? 0))),
  }
}

/**
 * The rates offered to a company as a start, each per minute. The codes have the two capitals that
 * the form asks for, and are what tells whether a rate is already there.
 */
const USUAL: [code: string, name: string, rate: number][] = [
  ['CL', 'Chile', 0.0385],
  ['AR', 'Argentina', 0.0412],
  ['PE', 'Perú', 0.0298],
  ['CO', 'Colombia', 0.0224],
  ['MX', 'México', 0.0317],
  ['EC', 'Ecuador', 0.1105],
  ['BR', 'Brasil', 0.0336],
  ['US', 'Estados Unidos', 0.0104],
  ['ES', 'España', 0.0289],
]

export default [
  get('whatsapp.llamadas.index', sees, ({ query }) => {
    const rows = asked(query.search)
    // Only data is formatted for the list, and the rest of what linked returns goes along
    // untouched. The figures below still come from all the rows.
    const { data, ...place } = linked(rows)
    return page('messaging/callLog/WhatsAppCalls', {
      llamadas: { ...place, data: data.map(shown) },
      estadisticas: statsOf(rows),
      numerosDisponibles: officialNumbers.all().map(shownNumber),
      filtros: sentFilters(),
    })
  }),

  get('whatsapp.llamadas.exportar', sees, ({ query }) => {
    // Takes the duration and country from shown, but not its cost, whose text carries a dollar
    // sign and USD; the heading already names the currency.
    const rows = asked(query.search).map(call => {
      const { duracion_formateada, pais_codigo } = shown(call)
      return [
        call.direction === 'inbound' ? 'Entrante' : 'Saliente',
        call.from,
        call.to,
        callStatuses.label(statusOf(call)),
        duracion_formateada,
        pais_codigo,
        // Spreadsheets set to Spanish take a point for thousands.
        formatNumber(call.costo, '', 4),
        shownMoment(call.created_at),
      ]
    })
    const heading = ['Dirección', 'Desde', 'Hacia', 'Estado', 'Duración', 'País', 'Costo USD', 'Fecha']
    return download(csvText(heading, rows), `llamadas_whatsapp_${today()}.csv`, 'text/csv;charset=utf-8')
  }),

  get('whatsapp.llamadas.tarifas', sees, () =>
    page('messaging/callLog/WhatsAppCallRates', {
      tarifas: callRates.all().toSorted((a, b) => a.pais_nombre.localeCompare(b.pais_nombre, 'es')),
    }),
  ),

  post('whatsapp.llamadas.tarifas.store', changes, () => {
    const rate = validate(
      {
        pais_codigo: [required, matches(/^[A-Z]{2}$/)],
        pais_nombre: [required, max(100)],
        tarifa_por_minuto: [required, number, min(0), max(100)],
      },
      {
        labels: {
          pais_codigo: 'código de país',
          pais_nombre: 'nombre del país',
          tarifa_por_minuto: 'tarifa',
        },
      },
    )
    // Four decimals are kept, so 0.03856 is stored as 0.0386.
    const sent = { ...rate, tarifa_por_minuto: round(rate.tarifa_por_minuto, 4) }
    // The country code decides between replacing and adding, which keeps this form from making a
    // second rate for a country.
    const known = callRates.first({ pais_codigo: sent.pais_codigo })
    if (known) callRates.update(known.id, sent)
    else callRates.create(sent)
    const success = known
      ? `La tarifa de ${sent.pais_codigo} reemplaza a la anterior, de $${known.tarifa_por_minuto}.`
      : 'Tarifa agregada.'
    return redirect('whatsapp.llamadas.tarifas').with({ success })
  }),

  post('whatsapp.llamadas.tarifas.crear-defecto', changes, () => {
    // Rates the company has already set are left alone, and pressing again creates nothing. After
    // removing Chile, for instance, only CL would come back.
    const missing = USUAL.filter(([pais_codigo]) => !callRates.first({ pais_codigo }))
    for (const [pais_codigo, pais_nombre, tarifa_por_minuto] of missing)
      callRates.create({ pais_codigo, pais_nombre, tarifa_por_minuto } satisfies Omit<CallRate, 'id'>)
    const success = missing.length
      ? `${counted(missing.length, 'tarifa creada', 'tarifas creadas')}.`
      : 'Ya estaban todas las tarifas por defecto.'
    return redirect('whatsapp.llamadas.tarifas').with({ success })
  }),

  post('whatsapp.llamadas.recalcular-costos', changes, () => {
    let changed = 0
    // Calls without a duration are passed over and keep whatever cost they have.
    for (const call of calls.where(({ duration_seconds }) => duration_seconds > 0)) {
      // A country stored earlier wins; it is worked out from the call only when there is none.
      const pais_codigo = call.pais_codigo ?? countryOf(call)
      const costo = costOf(pais_codigo, call.duration_seconds)
      // An absent cost is compared as null, so a call that had none and still gets none is not
      // counted for its cost. A changed country alone is enough to save the call.
      if (costo === (call.costo ?? null) && pais_codigo === call.pais_codigo) continue
      calls.update(call.id, { pais_codigo, costo })
      changed++
    }
    return redirect('whatsapp.llamadas.tarifas').with({
      success: `${counted(changed, 'llamada')} con un costo nuevo.`,
    })
  }),

  del('whatsapp.llamadas.tarifas.destroy', changes, ({ params }) => {
    // Read before removal, because the message needs the name. Costs already stored in calls stay
    // as they are.
    const { id, pais_nombre } = callRates.findOrFail(params.tarifa)
    callRates.remove(id)
    return redirect('whatsapp.llamadas.tarifas').with({ success: `Tarifa de ${pais_nombre} eliminada.` })
  }),
]

/** For a company that begins: the same as the page's own button. */
export const usualRates = USUAL
