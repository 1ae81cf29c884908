import { type Visit, wantsJson } from '../core/context'
import { filtered, linked, sentFilters } from '../core/lists'
import { refused } from '../core/refusals'
import { page } from '../core/replies'
import { get, post } from '../core/routes'
import { users } from '../core/staff'
import { integer, list, max, required, validate } from '../core/validation'
import { notify } from '../shell/notify'
import { APPROVE, expenseReports, type StoredReport, withPeople } from './expenseReports'
import { localDay } from './localDay'

const PREFIX = 'qpl.rendiciones'
const SEE = 'ver rendiciones'

const found = (query?: Visit['query']) =>
  filtered(
    expenseReports.all(),
    {
      filters: [
        'pagado',
        'user_id',
        {
          estado: (report, states) => states.split(',').includes(report.estado),
          fecha_desde: (report, day) => localDay(report.created_at) >= day,
          fecha_hasta: (report, day) => localDay(report.created_at) <= day,
        },
      ],
      sort: '-created_at',
    },
    query,
  )

const isUnpaid = ({ estado, pagado }: StoredReport) => estado === 'aprobado' && !pagado
const sum = (reports: readonly StoredReport[]) =>
  reports.reduce((total, { valor_total }) => total + (valor_total ?? 0), 0)

/** What waits for a decision, and for money. */
function figures() {
  const pending = expenseReports.where({ estado: 'pendiente' })
  const unpaid = expenseReports.where(isUnpaid)
  return {
    pendientes: { cantidad: pending.length, monto: sum(pending) },
    por_pagar: { cantidad: unpaid.length, monto: sum(unpaid) },
  }
}

function index(visit: Visit) {
  if (wantsJson(visit)) return { success: true, data: linked(found().map(withPeople)) }
  const filers = new Set(expenseReports.all().map(({ user_id }) => user_id))
  return page('servicedesk/expenses/ExpenseApprovalBoard', {
    routePrefix: PREFIX,
    routeParams: {},
    modo: 'qpl',
    tecnicos: users
      .where(({ id }) => filers.has(id))
      .map(({ id, nombre, apellido }) => ({ id, name: `${nombre} ${apellido}` })),
    resumen: figures(),
    filters: sentFilters(),
  })
}

const reason = { motivo_rechazo: [required, max(500)] } as const
const REASON_LABEL = { labels: { motivo_rechazo: 'motivo del rechazo' } }

/** The chosen reports that can take this step; others may have been judged by somebody else meanwhile. */
function chosen(mayGoOn: (report: StoredReport) => boolean): StoredReport[] {
  const { ids } = validate({ ids: [required, list], 'ids.*': [integer] })
  const reports = expenseReports.where(report => ids.includes(report.id) && mayGoOn(report))
  if (!reports.length) throw refused('Estas rendiciones ya fueron revisadas.')
  return reports
}

const isPending = ({ estado }: StoredReport) => estado === 'pendiente'

function change(report: StoredReport, changes: Partial<StoredReport>, titulo: string): void {
  const { id, user_id, valor_total, motivo_rechazo, qpl_incidente_id } = expenseReports.update(
    report.id,
    changes,
  )
  const pesos = new Intl.NumberFormat('es-CL').format(valor_total ?? 0)
  notify({
    usuario_id: user_id,
    tipo: changes.estado === 'rechazado' ? 'rechazo' : 'aprobacion',
    titulo,
    mensaje: changes.estado === 'rechazado' ? `$${pesos}: ${motivo_rechazo}` : `$${pesos} · rendición #${id}`,
    ...(qpl_incidente_id && { url: `/qpl/mi-panel/incidentes/${qpl_incidente_id}` }),
  })
}

const reject = (report: StoredReport, motivo_rechazo: string) =>
  change(report, { estado: 'rechazado', motivo_rechazo }, 'Rendición rechazada')

const counted = (reports: StoredReport[], one: string, many: string) =>
  reports.length === 1 ? `1 rendición ${one}` : `${reports.length} rendiciones ${many}`

const judge = { permission: APPROVE }

export default [
  get(`${PREFIX}.index`, { permission: SEE }, index),

  get(`${PREFIX}.ids-seleccionables`, { permission: SEE }, ({ query }) => {
    const { pagado: _, ...rest } = query
    const reports = found(rest)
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
    const { motivo_rechazo } = validate(reason, REASON_LABEL)
    const reports = chosen(isPending)
    for (const report of reports) reject(report, motivo_rechazo)
    return { success: true, message: counted(reports, 'rechazada', 'rechazadas') }
  }),

  post(`${PREFIX}.marcar-pagado-masivo`, judge, () => {
    const reports = chosen(isUnpaid)
    for (const report of reports) change(report, { pagado: true }, 'Rendición pagada')
    return { success: true, message: counted(reports, 'marcada como pagada', 'marcadas como pagadas') }
  }),
]
