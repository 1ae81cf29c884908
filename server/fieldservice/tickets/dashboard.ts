/*
 * Builds the coordinator's dashboard: counts of the present state, tickets without a technician,
 * critical ones and the load of each technician. The tickets are read once, and the counts and the
 * three deferred lists share that reading. Open work is counted for whoever has the ticket now,
 * finished work for whoever made the last successful visit.
 */
import { isFinished } from '@/fieldservice/model/tickets'
import { now } from '../../core/clock'
import { localDay, today } from '../../core/days'
import type { Saved } from '../../core/records'
import { deferred, page } from '../../core/replies'
import { get } from '../../core/routes'
import { technicians } from '../../core/staff'
import { COORDINATOR, inOwnCompany } from '../addresses'
import { MAY } from '../permissions'
import { type FieldTicket, fieldTickets, shownTicket } from '../records'
import { unassigned } from './unassigned'

/**
 * In milliseconds, like the difference of two moments it is compared with: a critical ticket is
 * late after 28,800,000, another one after 172,800,000.
 */
const HOUR = 3_600_000
const WEEK = 7 * 24 * HOUR

/** Critical ones have to be done within a shift, the others within two days. */
const isLate = ({ created_at, prioridad }: Saved<FieldTicket>) =>
  now() - Date.parse(created_at) > (prioridad === 'critica' ? 8 : 48) * HOUR

/** A colleague may have got it before the end of the visit came in. */
const doneBy = ({ historial_visitas, tecnico_id }: FieldTicket) =>
  historial_visitas.findLast(({ resultado }) => resultado === 'exitoso')?.tecnico_datos?.id ?? tecnico_id

/**
 * An ending without success, resuelto_sin_exito, does not count; cerrado has its own figure.
 */
const isResolved = ({ estado }: FieldTicket) => estado === 'resuelto' || estado === 'resuelto_exitoso'
/**
 * The date is checked first because an open ticket may have none. There is no fallback to the last
 * change, so an ended ticket without a closing date is not counted for today.
 */
const endedToday = ({ fecha_cierre }: FieldTicket) =>
  Boolean(fecha_cierre) && localDay(fecha_cierre!) === today()

export default get(
  'fieldservice.coordinador.dashboard',
  { path: `${COORDINATOR}/dashboard`, permission: MAY.seeDashboard },
  visit => {
    inOwnCompany(visit)
    const all = fieldTickets.all()
    const open = all.filter(ticket => !isFinished(ticket))
    // unassigned() is called once and returns the test that is applied to each ticket.
    const waiting = open.filter(unassigned())
    const people = technicians()

    return page('fieldservice/tickets/CoordinadorDashboard', {
      metricas: {
        tickets_abiertos: open.length,
        tickets_pendientes_asignacion: waiting.length,
        tickets_en_proceso: open.filter(({ estado }) =>
          ['en_ruta', 'en_sitio', 'en_progreso'].includes(estado),
        ).length,
        tickets_vencidos_sla: open.filter(isLate).length,
        tickets_resueltos_hoy: all.filter(ticket => isResolved(ticket) && endedToday(ticket)).length,
        tickets_cerrados_hoy: all.filter(ticket => ticket.estado === 'cerrado' && endedToday(ticket)).length,
      },
      ticketsSinAsignar: deferred(() =>
        waiting.map(ticket => {
          const { id, numero_ticket, titulo, prioridad, servicio } = shownTicket(ticket)
          return { id, numero_ticket, titulo, prioridad, servicio }
        }),
      ),
      ticketsCriticos: deferred(() =>
        open
          .filter(({ prioridad }) => prioridad === 'critica')
          .map(ticket => {
            const { id, numero_ticket, titulo, prioridad, tecnico_id } = ticket
            // Null where nobody is assigned, or where the id belongs to no one in technicians().
            const tecnico_asignado = people.find(person => person.id === tecnico_id) ?? null
            return { id, numero_ticket, titulo, prioridad, sla_vencido: isLate(ticket), tecnico_asignado }
          }),
      ),
      tecnicos: deferred(() =>
        people.flatMap(({ id, name }) => {
          // If technician 5 made the successful visit and the ticket then passed to 6 and was
          // closed, it counts for 5. While it is still open, it counts for 6.
          const own = all.filter(ticket => (isFinished(ticket) ? doneBy(ticket) : ticket.tecnico_id) === id)
          // The last 168 hours up to now, not the calendar week.
          const isRecent = ({ fecha_cierre }: FieldTicket) =>
            Boolean(fecha_cierre) && now() - Date.parse(fecha_cierre!) < WEEK
          const tickets_activos = own.filter(ticket => !isFinished(ticket)).length
          const done = own.filter(
            ticket => (isResolved(ticket) || ticket.estado === 'cerrado') && isRecent(ticket),
          )
          // Whoever has no tickets is left out; someone whose work ended longer ago stays, with
          // zeros.
          if (own.length === 0) return []
          return { id, name, tickets_activos, tickets_resueltos_semana: done.length }
        }),
      ),
    })
  },
)
