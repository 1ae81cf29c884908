/*
 * Answers the CRM dashboard with counts, the value of the open deals, today's tasks and the deals
 * expected to close this week. The figures are worked out from the records on each request.
 * Amounts aren't converted: the total adds up only deals in the default currency.
 */
import { dealIsOpen } from '@/crm/model/deals'
import { dayIn, localDay, today } from '../../core/days'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { lastDay, shownTask } from '../agenda/agenda'
import { defaultCurrency, inCurrency } from '../currencies/homeCurrency'
import { MAY } from '../permissions'
import { companies, contacts, deals, tasks } from '../records'
import { stagesOfDeals } from '../tools/stageHistory'

/** Monday to Sunday. */
function thisWeek(): [first: string, last: string] {
  // Sunday is 0 for getUTCDay; adding 6 modulo 7 makes Monday 0 and Sunday 6. On a Wednesday, 3
  // becomes 2, so the week runs from dayIn(-2) to dayIn(4). Parsing and reading in UTC keep the
  // server's time zone out.
  const day = (new Date(`${today()}T12:00:00Z`).getUTCDay() + 6) % 7
  return [dayIn(-day), dayIn(6 - day)]
}

export default get('crm.dashboard', { path: '/crm/dashboard', permission: MAY.seeDashboard }, () => {
  const now = today()
  const moneda = defaultCurrency()
  // Deals without a currency get the default here; otherwise the comparison in valor_abierto would
  // leave them out.
  const open = deals.where(dealIsOpen).map(inCurrency)
  const [first, last] = thisWeek()
  // Only the last stage of a deal counts, so one that was won this month and then moved on is not
  // included. The month is compared by its first seven characters, such as 2031-04.
  const won = [...stagesOfDeals().values()].filter(way => {
    const { stage, from } = way.at(-1)!
    return stage === 'ganado' && localDay(from).startsWith(now.slice(0, 7))
  })
  return page('crm/dashboard/CrmDashboard', {
    cifras: {
      empresas: companies.count(),
      contactos: contacts.count(),
      deals_abiertos: open.length,
      valor_abierto: open.reduce(
        (sum, deal) => sum + (deal.moneda === moneda ? (deal.valor_estimado ?? 0) : 0),
        0,
      ),
      moneda,
      ganados_mes: won.length,
    },
    tareasHoy: tasks
      .where(
        task =>
          (task.fecha_inicio ?? '') <= now &&
          lastDay(task) >= now &&
          !['completada', 'cancelada'].includes(task.estado),
      )
      .sort((a, b) => (a.hora_inicio ?? '').localeCompare(b.hora_inicio ?? ''))
      .map(shownTask),
    cierresSemana: open
      .filter(({ fecha_cierre_estimada: day }) => day && day >= first && day <= last)
      .sort((a, b) => a.fecha_cierre_estimada!.localeCompare(b.fecha_cierre_estimada!))
      .map(({ id, titulo, valor_estimado, moneda, fecha_cierre_estimada, crm_empresa_id }) => ({
        id,
        titulo,
        valor_estimado,
        moneda,
        fecha_cierre_estimada,
        empresa: companies.find(crm_empresa_id)?.nombre_empresa ?? null,
      })),
  })
})
