/*
 * Works out the figures for the tabs of the WhatsApp dashboard, each tab with a function that
 * takes the period. Message totals come from the traffic by day, while figures about people come
 * from contactDays, where a conversation has an entry for each day with messages. reachedBy and
 * phones turn such entries into distinct phones, and share makes the rates. Daily series run over
 * daysOf(untilToday(period)), so quiet days show zeros and days to come are left out. Nothing is
 * kept between calls.
 */
import { kindOf } from '@/messaging/model/messageKinds'
import { localDay } from '../../../core/days'
import { personName } from '../../../core/staff'
import { flows } from '../../../messaging/flowBuilder/records'
import { addUp, counted, grouped, trafficBetween } from '../../../messaging/metrics/traffic'
import { inboxConversations } from '../../../messaging/officialInbox/records'
import { incidents } from '../../incidents/records'
import { MAY } from '../../permissions'
import { dashboard } from '../dashboard'
import { daysOf, isWithin, type Period, untilToday } from '../period'
import { duration, share } from '../rates'
import { type Contact, contactDays } from './contacts'
import { type FlowDay, flowRuns } from './flowRuns'

/** Messages are counted as on the channel's own page. */
function trafficOn(days: string[]) {
  // A period that hasn't begun has no days. The map below then gives an empty list, whatever these
  // empty bounds bring back.
  const traffic = trafficBetween(days[0] ?? '', days.at(-1) ?? '')
  return days.map(fecha => {
    // Takes however many traffic rows the day has and adds them up; a day with none gets zeros.
    const own = traffic.filter(day => day.fecha === fecha)
    const sum = (figure: (day: (typeof own)[number]) => number) =>
      own.reduce((total, day) => total + figure(day), 0)
    return {
      fecha,
      enviados: sum(({ salientes }) => salientes.total),
      recibidos: sum(({ recibidos }) => recibidos),
      fallidos: sum(({ salientes }) => salientes.fallidos),
      tipos: own.map(({ salientes_por_tipo }) => salientes_por_tipo ?? {}),
    }
  })
}

/**
 * contactDays goes through all records on each call, so a tab that needs the contacts twice keeps
 * the result.
 */
const contactsOf = (period: Period) => contactDays().filter(([fecha]) => isWithin(period, fecha))
const withoutDays = (days: [string, Contact][]) => days.map(([, contact]) => contact)

const isAsked = ({ enviados }: Contact) => enviados > 0
/**
 * Compared with null because a wait of 0 seconds is an answer too.
 */
const hasAnswered = ({ espera }: Contact) => espera !== null
/**
 * A phone counts once however many days it appears on, so the days of a trend can add up to more
 * than the figure for the period.
 */
const phones = (contacts: Contact[], has: (contact: Contact) => boolean) =>
  new Set(contacts.filter(has).map(({ telefono }) => telefono)).size
const sum = <Item>(items: Item[], figure: (item: Item) => number) =>
  items.reduce((total, item) => total + figure(item), 0)

/**
 * A wait starts with a message of the company, so a merchant who merely wrote first isn't counted
 * as answering. The answer belongs to the day of that message: written to on Monday and replying
 * on Wednesday, the phone has answered on Monday. 40 phones contacted and 10 that answered make a
 * rate of 25.
 */
function reachedBy(contacts: Contact[]) {
  const contactados = phones(contacts, isAsked)
  const respondieron = phones(contacts, hasAnswered)
  return { contactados, respondieron, tasa: share(respondieron, contactados) }
}

function summary(period: Period) {
  const days = trafficOn(daysOf(untilToday(period)))
  const contacts = withoutDays(contactsOf(period))
  const { contactados, respondieron, tasa } = reachedBy(contacts)
  const leidos = phones(contacts, ({ leido }) => leido)
  const [sent, failed] = [sum(days, ({ enviados }) => enviados), sum(days, ({ fallidos }) => fallidos)]
  // The total sent comes from the traffic and this part from the contacts. What remains is shown
  // as manual: 120 sent with 45 by flows leave 75.
  const byFlow = sum(contacts, ({ por_flujo }) => por_flujo)
  // The states are those of all conversations as they stand now, whatever the period; the other
  // figures here keep to it.
  return {
    kpis: {
      contactos_contactados: contactados,
      contactos_respondieron: respondieron,
      tasa_contactabilidad: tasa,
      tasa_lectura: share(leidos, contactados),
      mensajes_enviados: sent,
      mensajes_recibidos: sum(days, ({ recibidos }) => recibidos),
      mensajes_fallidos: failed,
      tasa_fallo: share(failed, sent),
      contactos_leidos: leidos,
    },
    tendencia: days.map(({ fecha, enviados, recibidos }) => ({ fecha, enviados, recibidos })),
    conversaciones_por_estado: counted(inboxConversations.all().map(({ estado }) => String(estado))),
    mensajes_por_tipo: Object.entries(addUp(days.flatMap(({ tipos }) => tipos)))
      .map(([tipo, total]) => ({ tipo: kindOf(tipo).label ?? tipo, total }))
      .sort((a, b) => b.total - a.total),
    mensajes_por_origen: { manual: sent - byFlow, flujo: byFlow },
  }
}

function contactability(period: Period) {
  const reached = contactsOf(period)
  const contacts = withoutDays(reached)
  const { contactados, respondieron } = reachedBy(contacts)
  // Each entry gives a wait of its own, so a phone that answered on two days weighs twice in the
  // average. Waits of 60 and 180 seconds make 2m 00s.
  const answers = contacts.filter(hasAnswered)
  const byDay = grouped(reached, ([fecha]) => fecha)
  // An agent's people are counted apart from those of others, so a phone that two agents wrote to
  // counts for both. Entries without an agent form a group of their own, and whoever contacted
  // nobody is dropped.
  return {
    embudo: {
      contactados,
      entregados: phones(contacts, ({ entregado }) => entregado),
      leidos: phones(contacts, ({ leido }) => leido),
      respondieron,
    },
    por_dia: daysOf(untilToday(period)).map(fecha => {
      const { tasa: _share, ...ofDay } = reachedBy(withoutDays(byDay.get(fecha) ?? []))
      return { fecha, ...ofDay }
    }),
    por_agente: [...grouped(contacts, ({ agente }) => agente)]
      .map(([asignado_a, own]) => ({
        asignado_a,
        agente_nombre: personName(asignado_a) ?? 'Sin asignar',
        ...reachedBy(own),
        mensajes_enviados: sum(own, ({ enviados }) => enviados),
      }))
      .filter(({ contactados }) => contactados > 0)
      .sort((a, b) => b.tasa - a.tasa),
    tiempo_respuesta_promedio: {
      formato: answers.length ? duration(sum(answers, ({ espera }) => espera ?? 0) / answers.length) : '—',
    },
  }
}

const MOST_FLOWS = 10

function runsOfFlows(period: Period) {
  // Holds the runs themselves, not people, so nothing is made distinct here and the days of the
  // trend add up to the totals.
  const runs = flowRuns.where(({ fecha }) => isWithin(period, fecha))
  const count = (
    of: readonly FlowDay[],
    name: 'total' | 'completadas' | 'activas' | 'expiradas' | 'errores',
  ) => sum([...of], run => run[name])
  const [total, completadas] = [count(runs, 'total'), count(runs, 'completadas')]
  const byDay = grouped(runs, ({ fecha }) => fecha)
  return {
    sesiones: {
      total,
      completadas,
      activas: count(runs, 'activas'),
      expiradas: count(runs, 'expiradas'),
      tasa_completado: share(completadas, total),
    },
    tendencia: daysOf(untilToday(period)).map(fecha => {
      const ofDay = byDay.get(fecha) ?? []
      return { fecha, total: count(ofDay, 'total'), completadas: count(ofDay, 'completadas') }
    }),
    respuestas_recopiladas: sum([...runs], ({ formularios }) => formularios),
    top_flujos: [...grouped(runs, ({ flujo_id }) => flujo_id)]
      .flatMap(([id, own]) => {
        const flow = flows.find(id)
        // A flow that is gone has no name to show and leaves the ranking, though its runs still
        // count in the totals above.
        if (!flow) return []
        const [total_sesiones, completed] = [count(own, 'total'), count(own, 'completadas')]
        return {
          id,
          nombre: flow.nombre,
          activo: flow.activo,
          total_sesiones,
          completadas: completed,
          errores: count(own, 'errores'),
          tasa_completado: share(completed, total_sesiones),
        }
      })
      .sort((a, b) => b.total_sesiones - a.total_sesiones)
      .slice(0, MOST_FLOWS),
  }
}

function linked(period: Period) {
  // Contacts of all days, not just the period's: an incident created on its last day may be spoken
  // of only afterwards. Those without an incident gather under null, which no incident's id
  // matches.
  const contacts = grouped(withoutDays(contactDays()), ({ incidente }) => incidente)
  // A conversation tied to an incident links it even where it has no messages, and so no contact.
  const talks = new Set(inboxConversations.all().map(({ qpl_incidente_id }) => qpl_incidente_id))
  const created = incidents
    .all()
    .filter(({ created_at }) => isWithin(period, localDay(created_at)))
    .map(({ id, created_at, medio_coordinacion }) => {
      // One contact that was asked, has read or has answered is enough for the incident. These
      // figures count incidents, not phones.
      const own = contacts.get(id) ?? []
      return {
        fecha: localDay(created_at),
        medio: medio_coordinacion,
        isLinked: own.length > 0 || talks.has(id),
        isAsked: own.some(isAsked),
        isRead: own.some(({ leido }) => leido),
        hasAnswered: own.some(hasAnswered),
      }
    })
  const count = (state: 'isLinked' | 'isAsked' | 'isRead' | 'hasAnswered', of = created) =>
    of.filter(incident => incident[state]).length
  // Grouped by the day the incident was created, so the trend shows what became of that day's
  // incidents and not when the messages were sent.
  const byDay = grouped(created, ({ fecha }) => fecha)
  return {
    total_incidentes: created.length,
    incidentes_con_whatsapp: count('isLinked'),
    cobertura_whatsapp: share(count('isLinked'), created.length),
    contactados: count('isAsked'),
    leidos: count('isRead'),
    respondieron: count('hasAnswered'),
    tasa_contactabilidad: share(count('hasAnswered'), count('isAsked')),
    medio_coordinacion: counted(created.flatMap(({ medio }) => medio ?? [])),
    tendencia: daysOf(untilToday(period)).map(fecha => {
      const ofDay = byDay.get(fecha) ?? []
      return { fecha, contactados: count('isAsked', ofDay), respondieron: count('hasAnswered', ofDay) }
    }),
  }
}

function agents(period: Period) {
  const isOpen = ({ estado, asignado_a }: { estado: string; asignado_a: number | null }) =>
    asignado_a !== null && (estado === 'abierta' || estado === 'en_proceso')
  // Open conversations are counted as of now. An agent without contacts in the period has no row
  // below, yet their open ones are in total_activas, which can therefore exceed the sum of the
  // rows.
  const open = inboxConversations.where(isOpen)
  const contacts = withoutDays(contactsOf(period)).filter(({ agente }) => agente !== null)
  const agentes = [...grouped(contacts, ({ agente }) => agente)].map(([id, own]) => {
    const { contactados, respondieron, tasa } = reachedBy(own)
    return {
      agente_id: id,
      nombre: personName(id) ?? 'Agente anterior',
      conversaciones_atendidas: phones(own, () => true),
      conversaciones_activas: open.filter(({ asignado_a }) => asignado_a === id).length,
      mensajes_enviados: sum(own, ({ enviados }) => enviados),
      mensajes_recibidos: sum(own, ({ recibidos }) => recibidos),
      contactos_contactados: contactados,
      contactos_respondieron: respondieron,
      tasa_contactabilidad: tasa,
    }
  })
  return {
    agentes: agentes.sort((a, b) => b.mensajes_enviados - a.mensajes_enviados),
    total_activas: open.length,
  }
}

export default dashboard('qpl.dashboard-whatsapp', {
  permission: MAY.seeWhatsAppFigures,
  screen: 'servicedesk/dashboards/whatsapp/DashboardWhatsApp',
  tabs: {
    resumen: { label: 'Resumen', figures: summary },
    contactabilidad: { label: 'Contactabilidad', figures: contactability },
    flujos: { label: 'Flujos', figures: runsOfFlows },
    incidentes: { label: 'Incidentes', figures: linked },
    agentes: { label: 'Agentes', figures: agents },
  },
})
