/*
 * Gathers the alerts page: deals that stay too long in one stage, overdue tasks and deals that
 * nobody has touched lately. `alerts` joins the stage history with the latest activity per deal,
 * measures both spans once and derives the two deal lists from them. The route then adds the
 * counts for the summary.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import { type Deal, dealIsOpen, dealStage } from '@/crm/model/deals'
import { TASK_KINDS, taskKind } from '@/crm/model/tasks'
import { formatDay } from '@/lib/format'
import { nowIso } from '../../core/clock'
import { localDay } from '../../core/days'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { personName } from '../../core/staff'
import { isOverdue, lastDay } from '../agenda/agenda'
import { inCurrency } from '../currencies/homeCurrency'
import { MAY } from '../permissions'
import { activities, companies, deals, tasks } from '../records'
import { pipeline } from '../stages/pipeline'
import { daysBetween, stagesOfDeals } from './stageHistory'

const STALLED_DAYS = 30
const QUIET_DAYS = 14

/** When each deal was last written about or planned for. */
function lastActivities(): Map<number, string> {
  const last = new Map<number, string>()
  const note = (deal: number, at: string) => {
    // Compares as text, which follows time as long as the values share one ISO format. The empty
    // string lets the first one in.
    if (at > (last.get(deal) ?? '')) last.set(deal, at)
  }
  // An `actividad_id` can belong to another kind of owner, so the type is checked before the id is
  // taken for a deal.
  for (const one of activities.all())
    if (one.actividad_type === ACTIVITY_OWNERS.deal) note(one.actividad_id, one.created_at)
  // A task counts from when it was created, not from the day it is planned for.
  for (const task of tasks.all()) if (task.crm_deal_id) note(task.crm_deal_id, task.created_at)
  return last
}

function alerts() {
  const now = nowIso()
  const ways = stagesOfDeals()
  const spoken = lastActivities()
  const names = new Map(pipeline().map(({ clave, nombre }) => [clave, nombre]))
  const open = deals.where(dealIsOpen).map(deal => {
    // The last entry is the current stage. Each open deal needs at least one entry, otherwise this
    // throws and the page fails.
    const since = ways.get(deal.id)!.at(-1)!.from
    const last = spoken.get(deal.id)
    // Entering a stage counts as activity. With 37 days in the stage, a note 10 days ago gives
    // `quiet` 10, while one 50 days ago gives 37.
    return {
      deal,
      last,
      inStage: Math.floor(daysBetween(since, now)),
      quiet: Math.floor(daysBetween(last && last > since ? last : since, now)),
    }
  })
  // `dias_sin_actividad` carries the days in the stage for stalled deals, and the quiet days for
  // the other list.
  const row = (deal: Deal, dias_sin_actividad: number) => ({
    id: deal.id,
    titulo: deal.titulo,
    empresa: companies.find(deal.crm_empresa_id)?.nombre_empresa ?? null,
    vendedor: personName(deal.asignado_a),
    etapa: names.get(dealStage(deal)),
    valor: deal.valor_estimado ?? null,
    moneda: inCurrency(deal).moneda,
    dias_sin_actividad,
  })
  return {
    dealsEstancados: open
      .filter(({ inStage }) => inStage >= STALLED_DAYS)
      .sort((a, b) => b.inStage - a.inStage)
      .map(({ deal, last, inStage }) => ({
        ...row(deal, inStage),
        ultima_actividad: last ? formatDay(localDay(last)) : null,
      })),
    tareasVencidas: tasks
      .where(isOverdue)
      .sort((a, b) => lastDay(a).localeCompare(lastDay(b)))
      .map(task => ({
        id: task.id,
        titulo: task.titulo,
        tipo: TASK_KINDS[taskKind(task)].label,
        deal: deals.find(task.crm_deal_id)?.titulo ?? null,
        empresa_crm: companies.find(task.crm_empresa_id)?.nombre_empresa ?? null,
        asignadoA: personName(task.asignado_a),
        fecha_inicio: formatDay(task.fecha_inicio),
      })),
    dealsSinActividad: open
      .filter(({ quiet }) => quiet >= QUIET_DAYS)
      .sort((a, b) => b.quiet - a.quiet)
      .map(({ deal, quiet }) => row(deal, quiet)),
  }
}

export default get('crm.herramientas.alertas.index', { permission: MAY.seeAlerts }, () => {
  const found = alerts()
  const counts = {
    deals_estancados: found.dealsEstancados.length,
    tareas_vencidas: found.tareasVencidas.length,
    deals_sin_actividad: found.dealsSinActividad.length,
  }
  // Counts alerts, not deals: one that is 40 days in its stage without activity stands in both
  // lists and adds 2.
  const total_alertas = Object.values(counts).reduce((sum, count) => sum + count, 0)
  return page('crm/tools/alerts/Alertas', { ...found, resumen: { total_alertas, ...counts } })
})
