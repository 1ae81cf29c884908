/*
 * Builds the routes of two boards on which travel expense reports are listed, approved, rejected
 * and marked as paid. `expenseBoard` turns a `Board` value into one set of routes, so whatever
 * differs between the two sides sits in that value. Reading goes through `visibleTo`, which
 * settles whose reports may be seen, and then `found`, which applies the query. Bulk decisions go
 * through `chosen`, which sets aside reports that can no longer take the step, and then `change`,
 * which stores the step and notifies the technician. Both boards read the same collection, and
 * `isMeant` keeps their reports apart.
 */
import { fullName } from '@/lib/people'
import { chosenOf } from '../../core/chosen'
import { currentTenant, type Visit, wantsJson } from '../../core/context'
import { filtered, linked, sentFilters } from '../../core/lists'
import { refused } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { permissionsOf, personName, type StaffUser, users } from '../../core/staff'
import { integer, list, max, required, validate } from '../../core/validation'
import { ownCompany } from '../../fieldservice/ownCompany'
import { MAY as FIELD } from '../../fieldservice/permissions'
import { notify } from '../../shell/notify'
import { MAY } from '../permissions'
import { expenseReports, type StoredReport, withPeople } from './reports'

type Board = {
  /** The family of its routes. */
  prefix: string
  path: string
  modo: 'qpl' | 'fieldservice'
  /** The permission for everybody's reports. */
  see: string
  /** Whether a trip belongs here. */
  isMeant: (report: StoredReport) => boolean
  /** Refuses visits that are out of place. */
  enter?: (visit: Visit) => void
}

/** Technicians see their own alone. */
function visibleTo(user: StaffUser, { see, isMeant }: Board) {
  // The permission is the board's own, so seeing everybody's reports on one board doesn't by
  // itself open the other.
  const seesAll = permissionsOf(user).includes(see)
  return expenseReports.where(report => isMeant(report) && (seesAll || report.user_id === user.id))
}

/**
 * The query narrows what `visibleTo` already allows, so a `user_id` sent by a technician can't
 * bring up a colleague's reports. It takes just the user and the query so that a caller can pass a
 * query it has altered.
 */
const found = (board: Board, { user, query }: Pick<Visit, 'user' | 'query'>) =>
  filtered(
    visibleTo(user, board),
    {
      filters: ['estado', 'pagado', 'user_id'],
      days: { created_at: ['fecha_desde', 'fecha_hasta'] },
      sort: '-created_at',
    },
    query,
  )

const isPending = ({ estado }: StoredReport) => estado === 'pendiente'
const isUnpaid = ({ estado, pagado }: StoredReport) => estado === 'aprobado' && !pagado
/**
 * A report without a worth counts as 0: 12000, null and 3000 add up to 15000.
 */
const sum = (reports: readonly StoredReport[]) =>
  reports.reduce((total, { valor_total }) => total + (valor_total ?? 0), 0)

/** What waits for a decision, and for money. */
function figures(reports: readonly StoredReport[]) {
  // `index` passes all visible reports here, not the filtered ones, so the figures stay put while
  // somebody changes the filters. A rejected or paid report falls in neither group.
  const pending = reports.filter(isPending)
  const unpaid = reports.filter(isUnpaid)
  return {
    pendientes: { cantidad: pending.length, monto: sum(pending) },
    por_pagar: { cantidad: unpaid.length, monto: sum(unpaid) },
  }
}

function index(board: Board, visit: Visit) {
  // A request for JSON ends here with the filtered rows. The page below carries the figures, the
  // filters and the highlighted report, but not the list.
  if (wantsJson(visit)) return { success: true, data: linked(found(board, visit).map(withPeople)) }
  const { user, query, params } = visit
  const { highlight, ...filters } = sentFilters()
  const visible = visibleTo(user, board)
  // Without a highlight, `Number(undefined)` is NaN, which equals no id, so nothing is pointed
  // out. The search runs over the unfiltered reports, so a filter can't hide the highlighted one.
  const pointedOut = visible.find(({ id }) => id === Number(query.highlight))
  // Only the `qpl` board hands a link on. If the other board did so too, a field service report
  // that its visitor can't see would be redirected to the same address again and again.
  if (query.highlight && !pointedOut && board.modo === 'qpl') {
    // Links to one report don't tell whose visit it was for.
    const report = expenseReports.find(Number(query.highlight))
    const empresa = currentTenant()
    if (report && isOfFieldService(report)) {
      return redirect('fieldservice.rendiciones.index', { empresa, highlight: report.id })
    }
  }
  // Taken from the reports before filtering, so that choosing one technician leaves the others on
  // offer.
  const filers = new Set(visible.map(({ user_id }) => user_id))
  return page('servicedesk/expenses/ExpenseApprovalBoard', {
    routePrefix: board.prefix,
    routeParams: params,
    modo: board.modo,
    tecnicos: users
      .where(({ id }) => filers.has(id))
      .map(person => ({ id: person.id, name: fullName(person) })),
    resumen: figures(visible),
    filters,
    puedeDecidir: permissionsOf(user).includes(MAY.approveReports),
    destacada: pointedOut ? withPeople(pointedOut) : null,
  })
}

/**
 * Shared by the single and the bulk rejection, so both ask for a reason under the same limit.
 */
const reason = { motivo_rechazo: [required, max(500)] } as const
const REASON_LABEL = { labels: { motivo_rechazo: 'motivo del rechazo' } }

/** The chosen reports that can take this step; others may have been judged by somebody else meanwhile. */
function chosen({ isMeant }: Board, mayGoOn: (report: StoredReport) => boolean) {
  const { ids } = validate({ ids: [required, list], 'ids.*': [integer] })
  // One that its technician took back meanwhile keeps nobody from judging the others.
  const here = ids.filter(id => {
    const report = expenseReports.find(id)
    // A report of the other board is dropped silently and isn't listed in `sin_cambios` either. An
    // id without a report stays in and is left to `chosenOf`.
    return !report || isMeant(report)
  })
  const { ready, sin_cambios } = chosenOf(expenseReports, here, {
    name: ({ id, user_id }) => `#${id} de ${personName(user_id) ?? 'un técnico'}`,
    hindrance: report => !mayGoOn(report) && 'Ya fue revisada: se muestra como está ahora.',
  })
  // Refused only if no report is left to act on: with three of five ready, the step goes on for
  // those three.
  if (!ready.length) throw refused('Estas rendiciones ya fueron revisadas.')
  return { reports: ready, sin_cambios }
}

/**
 * Stores the changes first and writes the notice from the updated record, so a reason that came
 * with the changes is already in `motivo_rechazo`. Each call sends its own notice, also within a
 * bulk step.
 */
function change(report: StoredReport, changes: Partial<StoredReport>, titulo: string): void {
  const { id, user_id, valor_total, motivo_rechazo, ...trip } = expenseReports.update(report.id, changes)
  // Chilean grouping, so 12500 reads "12.500"; a missing worth reads "0".
  const pesos = new Intl.NumberFormat('es-CL').format(valor_total ?? 0)
  // A payment changes `pagado` alone, so `changes.estado` is undefined and the notice goes out as
  // `aprobacion`, with `titulo` telling it from an approval.
  notify({
    usuario_id: user_id,
    tipo: changes.estado === 'rechazado' ? 'rechazo' : 'aprobacion',
    titulo,
    mensaje: changes.estado === 'rechazado' ? `$${pesos}: ${motivo_rechazo}` : `$${pesos} · rendición #${id}`,
    url: visitedPage(trip),
    valores: { monto: `$${pesos}`, mensaje_contenido: motivo_rechazo ?? `rendición #${id}` },
  })
}

/** Where its technician finds the visit. */
function visitedPage({
  qpl_incidente_id,
  qpl_tarea_id,
  qpl_ticket_proveedor_id,
  field_service_ticket_id,
}: Partial<StoredReport>): string | undefined {
  // The first id that is set wins: a report with both an incident and a task leads to the
  // incident. With none of the four the notice has no link.
  if (qpl_incidente_id) return urlOf('qpl.mi-panel.ver-incidente', { incidente: qpl_incidente_id })
  if (qpl_tarea_id) return urlOf('qpl.mi-panel.mis-tareas.show', { tarea: qpl_tarea_id })
  if (qpl_ticket_proveedor_id) return urlOf('qpl.mi-panel.ver-ticket', { id: qpl_ticket_proveedor_id })
  if (!field_service_ticket_id) return undefined
  return urlOf('fieldservice.tecnico.ver-ticket', {
    empresa: currentTenant(),
    ticket: field_service_ticket_id,
  })
}

const reject = (report: StoredReport, motivo_rechazo: string) =>
  change(report, { estado: 'rechazado', motivo_rechazo }, 'Rendición rechazada')

/**
 * With 1 report it gives "1 rendición aprobada", with 3 "3 rendiciones aprobadas". Zero doesn't
 * occur, as `chosen` refuses an empty result.
 */
const counted = (reports: StoredReport[], one: string, many: string) =>
  reports.length === 1 ? `1 rendición ${one}` : `${reports.length} rendiciones ${many}`

/** The routes of a board on which trips are judged and paid. */
function expenseBoard(board: Board) {
  const { prefix, path, see, isMeant, enter } = board
  const at = (last: string, permission: string | string[]) => ({ path: `${path}${last}`, permission })
  // Runs the board's own check before the answer reads or changes anything. What `enter` returns
  // is ignored, so it can stop a visit only by throwing. A route added to the list needs this
  // wrapper too.
  const entered =
    <Reply>(answer: (visit: Visit) => Reply) =>
    (visit: Visit) => {
      enter?.(visit)
      return answer(visit)
    }
  return [
    get(
      `${prefix}.index`,
      at('', [see, MAY.work, FIELD.work]),
      entered(visit => index(board, visit)),
    ),

    get(
      `${prefix}.ids-seleccionables`,
      at('/ids-seleccionables', see),
      entered(({ user, query }) => {
        // The `pagado` filter is left out because the two groups decide about payment themselves;
        // asking for paid reports would otherwise empty the second group. The other filters still
        // hold, so `estado` can empty one of them.
        const { pagado: _, ...rest } = query
        const reports = found(board, { user, query: rest })
        const idsOf = (rows: StoredReport[]) => rows.map(({ id }) => id)
        return {
          success: true,
          pendientes: idsOf(reports.filter(isPending)),
          aprobadas_sin_pagar: idsOf(reports.filter(isUnpaid)),
        }
      }),
    ),

    post(
      `${prefix}.rechazar`,
      at('/{id}/rechazar', MAY.approveReports),
      entered(({ params }) => {
        const report = expenseReports.findOrFail(params.id)
        const { motivo_rechazo } = validate(reason, REASON_LABEL)
        // A report of the other board gets the same refusal as one that was already judged.
        if (!isMeant(report) || !isPending(report)) throw refused('Esta rendición ya fue revisada.')
        reject(report, motivo_rechazo)
        return { success: true, message: 'Rendición rechazada' }
      }),
    ),

    post(
      `${prefix}.aprobar-masivo`,
      at('/aprobar-masivo', MAY.approveReports),
      entered(() => {
        const { reports, sin_cambios } = chosen(board, isPending)
        for (const report of reports) change(report, { estado: 'aprobado' }, 'Rendición aprobada')
        return { success: true, message: counted(reports, 'aprobada', 'aprobadas'), sin_cambios }
      }),
    ),

    post(
      `${prefix}.rechazar-masivo`,
      at('/rechazar-masivo', MAY.approveReports),
      entered(() => {
        // The reason is validated before the reports are looked at, so nothing is rejected without
        // one.
        const { motivo_rechazo } = validate(reason, REASON_LABEL)
        const { reports, sin_cambios } = chosen(board, isPending)
        for (const report of reports) reject(report, motivo_rechazo)
        return { success: true, message: counted(reports, 'rechazada', 'rechazadas'), sin_cambios }
      }),
    ),

    post(
      `${prefix}.marcar-pagado-masivo`,
      at('/marcar-pagado-masivo', MAY.approveReports),
      entered(() => {
        // Paying leaves `estado` at `aprobado` but makes `isUnpaid` false, so sending the same ids
        // again doesn't pay them twice.
        const { reports, sin_cambios } = chosen(board, isUnpaid)
        for (const report of reports) change(report, { pagado: true }, 'Rendición pagada')
        return {
          success: true,
          message: counted(reports, 'marcada como pagada', 'marcadas como pagadas'),
          sin_cambios,
        }
      }),
    ),
  ]
}

/**
 * It must stand above the export below, which reads it while the module loads.
 */
const isOfFieldService = ({ field_service_ticket_id }: StoredReport) => Boolean(field_service_ticket_id)

export default [
  ...expenseBoard({
    prefix: 'qpl.rendiciones',
    path: '/qpl/rendiciones',
    modo: 'qpl',
    see: MAY.seeReports,
    // The exact negation of the other board's rule, so each report belongs to one board and none
    // to both.
    isMeant: report => !isOfFieldService(report),
  }),
  ...expenseBoard({
    prefix: 'fieldservice.rendiciones',
    path: '/fieldservice/{empresa}/rendiciones',
    modo: 'fieldservice',
    see: FIELD.seeReports,
    isMeant: isOfFieldService,
    enter: ownCompany,
  }),
]
