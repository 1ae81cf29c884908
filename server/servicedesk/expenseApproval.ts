/*
 * Shows expense reports and takes them from pending to approved or rejected, and from approved to
 * paid. visibleTo limits what a user sees, and the list, the totals and the choice of technicians
 * start from it. Decisions and payments run through change, which stores the new values and then
 * notifies whoever filed the report. isPending and isUnpaid serve twice, to count what is waiting
 * and to admit a report to its next step.
 */
import { type Visit, wantsJson } from '../core/context'
import { filtered, linked, sentFilters } from '../core/lists'
import { refused } from '../core/refusals'
import { page } from '../core/replies'
import { get, post } from '../core/routes'
import { permissionsOf, type StaffUser, users } from '../core/staff'
import { integer, list, max, required, validate } from '../core/validation'
import { notify } from '../shell/notify'
import { APPROVE, expenseReports, type StoredReport, withPeople } from './expenseReports'
import { PANEL } from './visitSteps'

const PREFIX = 'qpl.rendiciones'
const SEE = 'ver rendiciones'

/** Technicians see their own alone. */
function visibleTo(user: StaffUser) {
  const seesAll = permissionsOf(user).includes(SEE)
  return seesAll ? expenseReports.all() : expenseReports.where({ user_id: user.id })
}

/**
 * A query is handed in only where it differs from the sent one, as for the selectable ids.
 */
const found = (user: StaffUser, query?: Visit['query']) =>
  filtered(
    visibleTo(user),
    {
      filters: ['estado', 'pagado', 'user_id'],
      days: { created_at: ['fecha_desde', 'fecha_hasta'] },
      sort: '-created_at',
    },
    query,
  )

const isPending = ({ estado }: StoredReport) => estado === 'pendiente'
/**
 * Payment doesn't change the state: a paid report remains 'aprobado', so both fields have to be
 * asked.
 */
const isUnpaid = ({ estado, pagado }: StoredReport) => estado === 'aprobado' && !pagado
/**
 * A report without a worth counts as 0.
 */
const sum = (reports: readonly StoredReport[]) =>
  reports.reduce((total, { valor_total }) => total + (valor_total ?? 0), 0)

/** What waits for a decision, and for money. */
function figures(user: StaffUser) {
  // Counted over everything the user may see, whatever filters were sent, so the totals stay put
  // while the list is narrowed.
  const pending = visibleTo(user).filter(isPending)
  const unpaid = visibleTo(user).filter(isUnpaid)
  return {
    pendientes: { cantidad: pending.length, monto: sum(pending) },
    por_pagar: { cantidad: unpaid.length, monto: sum(unpaid) },
  }
}

/**
 * One route with two answers: a JSON request gets the filtered reports and nothing else, while the
 * page gets totals, filters and technicians but no list.
 */
function index(visit: Visit) {
  if (wantsJson(visit)) return { success: true, data: linked(found(visit.user).map(withPeople)) }
  const { user, query } = visit
  // highlight is taken out because it points at one report and isn't a filter to be shown as set.
  const { highlight, ...filters } = sentFilters()
  // Searched among the visible reports, so somebody else's id gives null to a user who sees only
  // his own. Without the parameter Number gives NaN, which equals no id.
  const pointedOut = visibleTo(user).find(({ id }) => id === Number(query.highlight))
  // Only people with at least one visible report are offered as a choice.
  const filers = new Set(visibleTo(user).map(({ user_id }) => user_id))
  return page('servicedesk/expenses/ExpenseApprovalBoard', {
    routePrefix: PREFIX,
    routeParams: {},
    modo: 'qpl',
    tecnicos: users
      .where(({ id }) => filers.has(id))
      .map(({ id, nombre, apellido }) => ({ id, name: `${nombre} ${apellido}` })),
    resumen: figures(user),
    filters,
    puedeDecidir: permissionsOf(user).includes(APPROVE),
    destacada: pointedOut ? withPeople(pointedOut) : null,
  })
}

const reason = { motivo_rechazo: [required, max(500)] } as const
const REASON_LABEL = { labels: { motivo_rechazo: 'motivo del rechazo' } }

/** The chosen reports that can take this step; others may have been judged by somebody else meanwhile. */
function chosen(mayGoOn: (report: StoredReport) => boolean): StoredReport[] {
  // Reports that no longer qualify are left out silently, and only an empty rest is refused. Of
  // five ids with two judged already, three go on, and the reply counts three.
  const { ids } = validate({ ids: [required, list], 'ids.*': [integer] })
  const reports = expenseReports.where(report => ids.includes(report.id) && mayGoOn(report))
  if (!reports.length) throw refused('Estas rendiciones ya fueron revisadas.')
  return reports
}

/**
 * The message is built from the record after the update, so it holds the reason just stored.
 * Marking as paid sends no estado and is therefore notified as 'aprobacion' as well. Without an
 * incident the spread adds nothing and the notice has no url.
 */
function change(report: StoredReport, changes: Partial<StoredReport>, titulo: string): void {
  const { id, user_id, valor_total, motivo_rechazo, qpl_incidente_id } = expenseReports.update(
    report.id,
    changes,
  )
  // Chilean format puts a point between thousands: 12500 reads 12.500.
  const pesos = new Intl.NumberFormat('es-CL').format(valor_total ?? 0)
  notify({
    usuario_id: user_id,
    tipo: changes.estado === 'rechazado' ? 'rechazo' : 'aprobacion',
    titulo,
    mensaje: changes.estado === 'rechazado' ? `$${pesos}: ${motivo_rechazo}` : `$${pesos} · rendición #${id}`,
    ...(qpl_incidente_id && { url: `/qpl/mi-panel/incidentes/${qpl_incidente_id}` }),
  })
}

/**
 * Shared by the single and the bulk rejection, so state, reason and title are the same in both.
 */
const reject = (report: StoredReport, motivo_rechazo: string) =>
  change(report, { estado: 'rechazado', motivo_rechazo }, 'Rendición rechazada')

const counted = (reports: StoredReport[], one: string, many: string) =>
  reports.length === 1 ? `1 rendición ${one}` : `${reports.length} rendiciones ${many}`

const judge = { permission: APPROVE }

export default [
  get(`${PREFIX}.index`, { permission: [SEE, PANEL] }, index),

  get(`${PREFIX}.ids-seleccionables`, { permission: SEE }, ({ user, query }) => {
    // The pagado filter is dropped, or it would decide the outcome: asking for paid reports would
    // leave the list of unpaid ones empty.
    const { pagado: _, ...rest } = query
    const reports = found(user, rest)
    const idsOf = (rows: StoredReport[]) => rows.map(({ id }) => id)
    return {
      success: true,
      pendientes: idsOf(reports.filter(isPending)),
      aprobadas_sin_pagar: idsOf(reports.filter(isUnpaid)),
    }
  }),

  post(`${PREFIX}.rechazar`, { path: '/qpl/rendiciones/{id}/rechazar', ...judge }, ({ params }) => {
    const report = expenseReports.findOrFail(params.id)
    const { motivo_rechazo } = validate(reason, REASON_LABEL)
    // Checked here because a single report doesn't go through chosen. A missing reason is reported
    // first, even for a report that was already judged.
    if (!isPending(report)) throw refused('Esta rendición ya fue revisada.')
    reject(report, motivo_rechazo)
    return { success: true, message: 'Rendición rechazada' }
  }),

  post(`${PREFIX}.aprobar-masivo`, judge, () => {
    const reports = chosen(isPending)
    for (const report of reports) change(report, { estado: 'aprobado' }, 'Rendición aprobada')
    return { success: true, message: counted(reports, 'aprobada', 'aprobadas') }
  }),

  post(`${PREFIX}.rechazar-masivo`, judge, () => {
    // The reason is validated once, before the reports are picked, and then stored with each of
    // them.
    const { motivo_rechazo } = validate(reason, REASON_LABEL)
    const reports = chosen(isPending)
    for (const report of reports) reject(report, motivo_rechazo)
    return { success: true, message: counted(reports, 'rechazada', 'rechazadas') }
  }),

  post(`${PREFIX}.marcar-pagado-masivo`, judge, () => {
    // Once marked, a report fails isUnpaid, so sending the same ids again is refused and notifies
    // nobody twice.
    const reports = chosen(isUnpaid)
    for (const report of reports) change(report, { pagado: true }, 'Rendición pagada')
    return { success: true, message: counted(reports, 'marcada como pagada', 'marcadas como pagadas') }
  }),
]
