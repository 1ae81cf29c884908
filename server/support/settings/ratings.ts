/*
 * Builds the report of customer ratings: figures for each agent and a general average. Stars go to
 * the agent who was noted when the customer rated, while the counts of assigned and closed tickets
 * go by who holds them now, so the two can differ for one agent.
 */
import { fullName } from '@/lib/people'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { MAY } from '../permissions'
import { assignableAgents } from '../tickets/agents'
import { type Ticket, tickets } from '../tickets/records'

const STARS = [1, 2, 3, 4, 5]
/**
 * Each star gets an entry even without ratings: 5, 5 and 3 give totals of 0, 0, 1, 0 and 2.
 */
const spread = (ratings: number[]) =>
  STARS.map(star => ({ star, total: ratings.filter(rating => rating === star).length }))
/**
 * Null instead of 0 / 0, which would be NaN.
 */
const average = (ratings: number[]) =>
  ratings.length ? ratings.reduce((sum, rating) => sum + rating, 0) / ratings.length : null
/** Nobody inherits the stars of a ticket that he took over later. */
const ratedAgent = ({ agente_calificado_id, agente_asignado_id }: Ticket) =>
  agente_calificado_id === undefined ? agente_asignado_id : agente_calificado_id
/**
 * Leaves out tickets without stars, so that they don't pull the average down.
 */
const ratingsOf = (rows: { calificacion: number | null }[]) =>
  rows.flatMap(({ calificacion }) => (calificacion ? [calificacion] : []))

/** Best average first, then more ratings; agents without one last. */
export default get('soporte.admin.calificaciones.index', { permission: MAY.seeRatings }, () => {
  // Whoever left is still part of the average.
  const rated = tickets.where(({ calificacion }) => Boolean(calificacion))
  const agentes = assignableAgents(...new Set(rated.map(ratedAgent))).map(agent => {
    // After a handover the ticket counts here for the new agent, while its stars stay in the
    // `ratings` of the former one.
    const own = tickets.where({ agente_asignado_id: agent.id })
    const ratings = ratingsOf(rated.filter(ticket => ratedAgent(ticket) === agent.id))
    return {
      id: agent.id,
      nombre: fullName(agent),
      total_asignados: own.length,
      total_cerrados: own.filter(({ estado }) => estado === 'cerrado').length,
      total_calificados: ratings.length,
      promedio: average(ratings),
      distribucion: spread(ratings),
    }
  })
  // A missing average sorts as 0, which lies below any real one because stars start at 1.
  agentes.sort(
    (one, other) =>
      (other.promedio ?? 0) - (one.promedio ?? 0) || other.total_calificados - one.total_calificados,
  )
  // Taken from the tickets themselves, not from the agents' averages, so each rating weighs the
  // same however many an agent has.
  const all = ratingsOf([...tickets.all()])
  return page('support/agent/reports/Ratings', {
    agentes,
    general: { promedio: average(all), total: all.length, distribucion: spread(all) },
  })
})
