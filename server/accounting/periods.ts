/*
 * Creates fiscal periods, a whole year of months at once or one by one, and moves them between
 * abierto, cerrado and bloqueado. `step` builds the three routes that change the state; each
 * checks the stored state first, and reopening or locking looks at other periods too. Both ways of
 * creating ask `overlapping` before they write, so that no day falls into two periods. Days are
 * compared as YYYY-MM-DD text, which sorts like the calendar only while every value has that form.
 */
import type { FiscalPeriodRecord } from '@/accounting/model/periods'
import { dayIn, today } from '../core/days'
import { linked } from '../core/lists'
import { forbidden, invalid, refused } from '../core/refusals'
import { back, redirect } from '../core/replies'
import { resource } from '../core/resource'
import { post } from '../core/routes'
import { date, integer, max, min, optional, required, unique, validate } from '../core/validation'
import { recentEntries } from './entryRows'
import { requireNoneLockedAfter } from './ledger'
import { MAY } from './permissions'
import { entries, periods } from './records'

export const MONTHS = [
  'Enero',
  'Febrero',
  'Marzo',
  'Abril',
  'Mayo',
  'Junio',
  'Julio',
  'Agosto',
  'Septiembre',
  'Octubre',
  'Noviembre',
  'Diciembre',
]

/**
 * Cuts off a time of day, which would make a text compare as later than the plain day.
 */
const day = (value: string) => value.slice(0, 10)

/** The present one first, back to the oldest; those ahead stand at the end, the next one first. */
export function placeFromNow({ fecha_inicio }: Pick<FiscalPeriodRecord, 'fecha_inicio'>): number {
  // In milliseconds: a start ten days back gives 864,000,000. A start ahead has a negative age, so
  // subtracting it from half the largest safe integer puts it behind all past ones, with the
  // nearest first.
  const age = Date.parse(today()) - Date.parse(fecha_inicio)
  return age >= 0 ? age : Number.MAX_SAFE_INTEGER / 2 - age
}

/**
 * Two ranges share a day when each begins no later than the other ends, end days included. January
 * and February do not: 2024-02-01 <= 2024-01-31 is false.
 */
const overlapping = (from: string, until: string) =>
  periods.first(({ fecha_inicio, fecha_fin }) => fecha_inicio <= until && from <= fecha_fin)

/** The months of a year that no period covers yet. */
export function addMonths(anio: number): number {
  let added = 0
  for (const [index, name] of MONTHS.entries()) {
    const codigo = `${anio}-${String(index + 1).padStart(2, '0')}`
    const fecha_inicio = `${codigo}-01`
    // Day 0 of the next month is the last of this one: for February 2024 `Date.UTC(2024, 2, 0)` is
    // the 29th. Reading it back in UTC keeps the server's time zone from shifting it.
    const fecha_fin = `${codigo}-${new Date(Date.UTC(anio, index + 1, 0)).getUTCDate()}`
    // One shared day is enough to skip the month, so a quarter entered by hand stands for its
    // three months, and a second run for the same year adds nothing.
    if (overlapping(fecha_inicio, fecha_fin)) continue
    periods.create({ nombre: `${name} ${anio}`, codigo, anio, fecha_inicio, fecha_fin, estado: 'abierto' })
    added++
  }
  return added
}

const draftsIn = ({ fecha_inicio, fecha_fin }: FiscalPeriodRecord) =>
  entries.count(({ estado, fecha }) => estado === 'borrador' && fecha_inicio <= fecha && fecha <= fecha_fin)

/** Whoever locks a period too early could publish nothing in those before it any more. */
function requireNoneOpenBefore({ nombre, fecha_inicio }: FiscalPeriodRecord) {
  // Only an open period stands in the way; an earlier one that is closed but not locked does not.
  const open = periods.first(one => one.estado === 'abierto' && one.fecha_inicio < fecha_inicio)
  if (open) throw refused(`Cierra antes ${open.nombre}: sus asientos cambiarían el balance de ${nombre}.`)
}

type State = FiscalPeriodRecord['estado']

/** A change of state happens only from where it is offered: of two people who press at once, one learns why not. */
const step = (name: string, from: State, to: State, done: string) =>
  post(
    `contabilidad.periodos.${name}`,
    { path: `/contabilidad/periodos/{periodo}/${name}`, permission: MAY.seePeriods },
    ({ params, user }) => {
      const period = periods.findOrFail(params.periodo)
      // Reopening has two starting states: cerrado, which is its `from`, and bloqueado, which
      // needs the Admin role and is therefore let past the check of `from` below.
      const isUnlocking = name === 'reabrir' && period.estado === 'bloqueado'
      if (isUnlocking && !user.roles.includes('Admin'))
        throw forbidden('Solo un administrador puede reabrir un período bloqueado.')
      if (period.estado !== from && !isUnlocking)
        throw refused(`El período ${period.nombre} ya está ${period.estado}.`)
      // These checks come before the update, so a refusal leaves the state as it was.
      if (to === 'abierto') requireNoneLockedAfter(period.fecha_fin)
      if (to === 'bloqueado') requireNoneOpenBefore(period)
      periods.update(period.id, { estado: to })
      // Drafts do not hinder closing or locking; they are only counted for the message.
      const waiting = to === 'abierto' ? 0 : draftsIn(period)
      const rest =
        waiting > 0
          ? ` ${waiting === 1 ? 'Queda 1 borrador' : `Quedan ${waiting} borradores`} sin publicar.`
          : ''
      return back().with({ success: `Período ${period.nombre} ${done}.${rest}` })
    },
  )

export default [
  post('contabilidad.periodos.generar-anual', { permission: MAY.seePeriods }, () => {
    const { anio } = validate(
      { anio: [required, integer, min(2000), max(2099)] },
      { labels: { anio: 'año' } },
    )
    const added = addMonths(anio)
    const reply = redirect('contabilidad.periodos.index', { anio })
    return added > 0
      ? reply.with({ success: `Se crearon ${added} períodos de ${anio}.` })
      : reply.with({ info: `Todos los meses de ${anio} ya tienen su período.` })
  }),
  step('cerrar', 'abierto', 'cerrado', 'cerrado'),
  step('reabrir', 'cerrado', 'abierto', 'reabierto'),
  step('bloquear', 'cerrado', 'bloqueado', 'bloqueado'),
  ...resource('contabilidad.periodos', {
    records: periods,
    permission: MAY.seePeriods,
    only: ['index', 'create', 'store', 'show'],
    screens: {
      index: 'accounting/periods/FiscalPeriodsIndex',
      create: 'accounting/periods/FiscalPeriodCreate',
      show: 'accounting/periods/FiscalPeriodShow',
    },
    props: { list: 'periodos', record: 'periodo' },
    search: ['nombre', 'codigo'],
    filters: ['estado', 'anio'],
    sort: 'cercania',
    sortable: { cercania: placeFromNow },
    shape: (rows, options) => linked(rows, { ...options, size: 12 }),
    rules: {
      nombre: [required, max(100), unique(periods, 'nombre')],
      codigo: [optional, max(20), unique(periods, 'codigo')],
      anio: [required, integer, min(2000), max(2099)],
      fecha_inicio: [required, date],
      fecha_fin: [required, date],
    },
    labels: {
      anio: 'año fiscal',
      codigo: 'código',
      fecha_inicio: 'fecha de inicio',
      fecha_fin: 'fecha de fin',
    },
    texts: { stored: 'Período creado exitosamente.' },
    // Entries are matched by their date alone, with both end days included.
    showProps: (_, period) => ({
      periodo: {
        ...period,
        asientos: recentEntries(
          ({ fecha }) => period.fecha_inicio <= fecha && fecha <= period.fecha_fin,
          Number.POSITIVE_INFINITY,
        ),
      },
    }),
    saving: values => {
      const [from, until] = [day(values.fecha_inicio!), day(values.fecha_fin!)]
      if (until < from) throw invalid({ fecha_fin: 'El período termina antes de comenzar.' })
      // Nobody can change or delete one any more: a slip in its year would take the place of others for good.
      if (dayIn(366, from) <= until) throw invalid({ fecha_fin: 'Un período dura a lo más un año.' })
      // The start may lie one calendar year off: fiscal year 2024 accepts starts from 2023 to
      // 2025.
      if (Math.abs(Number(from.slice(0, 4)) - Number(values.anio)) > 1)
        throw invalid({ fecha_inicio: `Esa fecha no es del año fiscal ${values.anio}.` })
      const other = overlapping(from, until)
      if (other) throw invalid({ fecha_inicio: `Esos días ya están en el período ${other.nombre}.` })
      // Stores the cut days, because `overlapping` and `draftsIn` compare them as text. No state
      // is set here: the collection's default makes a new period abierto.
      return { ...values, codigo: values.codigo?.toUpperCase(), fecha_inicio: from, fecha_fin: until }
    },
  }),
]
