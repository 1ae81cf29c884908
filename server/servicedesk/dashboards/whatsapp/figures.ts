import { localDay } from '../../../core/days'
import { personName } from '../../../core/staff'
import { counted, trafficBetween } from '../../../messaging/metrics/traffic'
import { inboxConversations } from '../../../messaging/officialInbox/records'
import { agents as deskAgents } from '../../incidents/agents'
import { incidents } from '../../incidents/records'
import { MAY } from '../../permissions'
import { dashboard } from '../dashboard'
import { daysOf, isWithin, type Period, untilToday } from '../period'
import { duration, seeded, share } from '../seeded'

/** A merchant's phone on one day. */
type Contact = {
  day: string
  phone: number
  agent: number
  sent: number
  received: number
  isDelivered: boolean
  isRead: boolean
  hasAnswered: boolean
  seconds: number
}

const PHONES = 600

/** Messages are counted as on the channel's own page. Which phones they went to is told the same way each time. */
function trafficOf(period: Period) {
  const { first, last } = untilToday(period)
  const traffic = trafficBetween(first, last)
  const people = deskAgents()
    .map(({ id }) => id)
    .slice(0, 5)
  const days = daysOf({ ...period, first, last }).map(fecha => {
    const own = traffic.filter(day => day.fecha === fecha)
    const sum = (figure: (day: (typeof own)[number]) => number) =>
      own.reduce((total, day) => total + figure(day), 0)
    return {
      fecha,
      enviados: sum(({ salientes }) => salientes.total),
      recibidos: sum(({ recibidos }) => recibidos),
      fallidos: sum(({ salientes }) => salientes.fallidos),
    }
  })
  const contacts = days.flatMap(day => contactsOn(day, people))
  return { traffic, days, contacts }
}

type Day = { fecha: string; enviados: number; recibidos: number }

function contactsOn({ fecha, enviados, recibidos }: Day, people: number[]): Contact[] {
  const next = seeded(`whatsapp ${fecha}`)
  const count = Math.ceil(enviados / 3)
  const contacts = Array.from({ length: count }, (_, place) => {
    const phone = Math.floor(next() * PHONES)
    const luck = next()
    return {
      day: fecha,
      phone,
      agent: people[phone % Math.max(1, people.length)] ?? 0,
      sent: Math.floor(enviados / count) + (place < enviados % count ? 1 : 0),
      received: 0,
      isDelivered: luck < 0.94,
      isRead: luck < 0.72,
      hasAnswered: recibidos > 0 && luck < 0.41,
      seconds: 60 + Math.floor(next() ** 2 * 14_000),
    }
  })
  const answering = contacts.filter(({ hasAnswered }) => hasAnswered)
  for (const [place, contact] of answering.entries()) {
    contact.received =
      Math.floor(recibidos / answering.length) + (place < recibidos % answering.length ? 1 : 0)
  }
  return contacts
}

const phones = (contacts: Contact[], has: (contact: Contact) => boolean = () => true) =>
  new Set(contacts.filter(has).map(({ phone }) => phone)).size
const total = (contacts: Contact[], figure: (contact: Contact) => number) =>
  contacts.reduce((sum, contact) => sum + figure(contact), 0)
const answered = ({ hasAnswered }: Contact) => hasAnswered
const reachedBy = (contacts: Contact[]) => {
  const contactados = phones(contacts)
  const respondieron = phones(contacts, answered)
  return { contactados, respondieron, tasa: share(respondieron, contactados) }
}

function addUp(parts: Record<string, number>[]): Record<string, number> {
  const sums: Record<string, number> = {}
  for (const part of parts) {
    for (const [name, count] of Object.entries(part)) sums[name] = (sums[name] ?? 0) + count
  }
  return sums
}

function summary(period: Period) {
  const { traffic, days, contacts } = trafficOf(period)
  const sum = (name: 'enviados' | 'recibidos' | 'fallidos') => days.reduce((all, day) => all + day[name], 0)
  const { contactados, respondieron, tasa } = reachedBy(contacts)
  const leidos = phones(contacts, ({ isRead }) => isRead)
  const sent = sum('enviados')
  const byFlow = Math.round(sent * 0.35)
  return {
    kpis: {
      contactos_contactados: contactados,
      contactos_respondieron: respondieron,
      tasa_contactabilidad: tasa,
      tasa_lectura: share(leidos, contactados),
      mensajes_enviados: sent,
      mensajes_recibidos: sum('recibidos'),
      mensajes_fallidos: sum('fallidos'),
      tasa_fallo: share(sum('fallidos'), sent),
      contactos_leidos: leidos,
    },
    tendencia: days.map(({ fecha, enviados, recibidos }) => ({ fecha, enviados, recibidos })),
    conversaciones_por_estado: counted(inboxConversations.all().map(({ estado }) => String(estado))),
    mensajes_por_tipo: Object.entries(addUp(traffic.map(({ salientes_por_tipo }) => salientes_por_tipo)))
      .map(([tipo, total]) => ({ tipo, total }))
      .sort((a, b) => b.total - a.total),
    mensajes_por_origen: { manual: sent - byFlow, flujo: byFlow },
  }
}

function contactability(period: Period) {
  const { days, contacts } = trafficOf(period)
  const { contactados, respondieron } = reachedBy(contacts)
  const answers = contacts.filter(answered)
  return {
    embudo: {
      contactados,
      entregados: phones(contacts, ({ isDelivered }) => isDelivered),
      leidos: phones(contacts, ({ isRead }) => isRead),
      respondieron,
    },
    por_dia: days.map(({ fecha }) => {
      const { tasa: _share, ...reached } = reachedBy(contacts.filter(({ day }) => day === fecha))
      return { fecha, ...reached }
    }),
    por_agente: byAgent(contacts)
      .map(({ id, own }) => ({
        asignado_a: id,
        agente_nombre: personName(id) ?? 'Sin asignar',
        ...reachedBy(own),
        mensajes_enviados: total(own, ({ sent }) => sent),
      }))
      .sort((a, b) => b.tasa - a.tasa),
    tiempo_respuesta_promedio: {
      formato: answers.length ? duration(total(answers, ({ seconds }) => seconds) / answers.length) : '—',
    },
  }
}

const byAgent = (contacts: Contact[]) =>
  [...new Set(contacts.map(({ agent }) => agent))].map(id => ({
    id,
    own: contacts.filter(({ agent }) => agent === id),
  }))

const FLOWS = [
  { id: 1, nombre: 'Coordinar retiro', activo: true, weight: 0.45, ends: 0.78 },
  { id: 2, nombre: 'Confirmar visita', activo: true, weight: 0.3, ends: 0.66 },
  { id: 3, nombre: 'Encuesta de satisfacción', activo: true, weight: 0.17, ends: 0.44 },
  { id: 4, nombre: 'Actualizar contacto', activo: false, weight: 0.08, ends: 0.31 },
]

function flows(period: Period) {
  const used = incidents.count() > 0 ? FLOWS : []
  const runs = daysOf(untilToday(period)).flatMap(fecha =>
    used.map(flow => {
      const next = seeded(`flujo ${flow.id} ${fecha}`)
      const total = Math.round(40 * flow.weight * (0.5 + next()))
      const completadas = Math.min(total, Math.round(total * flow.ends * (0.85 + next() * 0.3)))
      const errores = Math.round((total - completadas) * next() * 0.3)
      return { fecha, flow, total, completadas, errores }
    }),
  )
  const sum = (of: typeof runs, name: 'total' | 'completadas' | 'errores') =>
    of.reduce((all, run) => all + run[name], 0)
  const [all, completadas, errores] = [sum(runs, 'total'), sum(runs, 'completadas'), sum(runs, 'errores')]
  const activas = runs
    .filter(({ fecha }) => fecha === runs.at(-1)?.fecha)
    .reduce((open, run) => open + Math.floor((run.total - run.completadas - run.errores) / 2), 0)
  return {
    sesiones: {
      total: all,
      completadas,
      activas,
      expiradas: all - completadas - errores - activas,
      tasa_completado: share(completadas, all),
    },
    tendencia: daysOf(untilToday(period)).map(fecha => {
      const ofDay = runs.filter(run => run.fecha === fecha)
      return { fecha, total: sum(ofDay, 'total'), completadas: sum(ofDay, 'completadas') }
    }),
    respuestas_recopiladas: sum(
      runs.filter(({ flow }) => flow.id === 3),
      'completadas',
    ),
    top_flujos: FLOWS.map(({ id, nombre, activo }) => {
      const own = runs.filter(({ flow }) => flow.id === id)
      const total_sesiones = sum(own, 'total')
      const completed = sum(own, 'completadas')
      return {
        id,
        nombre,
        activo,
        total_sesiones,
        completadas: completed,
        errores: sum(own, 'errores'),
        tasa_completado: share(completed, total_sesiones),
      }
    }).filter(({ total_sesiones }) => total_sesiones > 0),
  }
}

function linked(period: Period) {
  const created = incidents
    .all()
    .map(({ id, created_at, medio_coordinacion }) => {
      const luck = seeded(`incidente ${id}`)()
      return {
        day: localDay(created_at),
        medium:
          medio_coordinacion ??
          (luck < 0.35 ? 'whatsapp' : luck < 0.55 ? 'llamada' : luck < 0.7 ? 'ambas' : 'sin registro'),
        luck,
      }
    })
    .filter(({ day }) => isWithin(period, day))
  const count = (below: number) => created.filter(({ luck }) => luck < below).length
  const [talks, contactados, leidos, respondieron] = [count(0.72), count(0.64), count(0.49), count(0.31)]
  return {
    total_incidentes: created.length,
    incidentes_con_whatsapp: talks,
    cobertura_whatsapp: share(talks, created.length),
    contactados,
    leidos,
    respondieron,
    tasa_contactabilidad: share(respondieron, contactados),
    medio_coordinacion: counted(created.map(({ medium }) => medium)),
    tendencia: daysOf(untilToday(period)).map(fecha => {
      const ofDay = created.filter(({ day }) => day === fecha)
      return {
        fecha,
        contactados: ofDay.filter(({ luck }) => luck < 0.64).length,
        respondieron: ofDay.filter(({ luck }) => luck < 0.31).length,
      }
    }),
  }
}

function agents(period: Period) {
  const { contacts } = trafficOf(period)
  const isOpen = ({ estado }: { estado?: unknown }) => estado === 'abierta' || estado === 'en_proceso'
  const open = inboxConversations.all().filter(isOpen)
  const rows = byAgent(contacts).map(({ id, own }) => {
    const { contactados, respondieron, tasa } = reachedBy(own)
    return {
      agente_id: id,
      nombre: personName(id) ?? 'Sin asignar',
      conversaciones_atendidas: contactados,
      conversaciones_activas: open.filter(({ asignado_a }) => asignado_a === id).length,
      mensajes_enviados: total(own, ({ sent }) => sent),
      mensajes_recibidos: total(own, ({ received }) => received),
      contactos_contactados: contactados,
      contactos_respondieron: respondieron,
      tasa_contactabilidad: tasa,
    }
  })
  return {
    agentes: rows.sort((a, b) => b.mensajes_enviados - a.mensajes_enviados),
    total_activas: rows.reduce((sum, { conversaciones_activas }) => sum + conversaciones_activas, 0),
  }
}

export default dashboard('qpl.dashboard-whatsapp', {
  permission: MAY.seeWhatsAppFigures,
  screen: 'servicedesk/dashboards/whatsapp/DashboardWhatsApp',
  tabs: {
    resumen: { label: 'Resumen', figures: summary },
    contactabilidad: { label: 'Contactabilidad', figures: contactability },
    flujos: { label: 'Flujos', figures: flows },
    incidentes: { label: 'Incidentes', figures: linked },
    agentes: { label: 'Agentes', figures: agents },
  },
})
