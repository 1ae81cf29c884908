/*
 * Serves the HR events: lists of coming and past ones, a page for each, and routes to enrol and to
 * cancel. Whether an event is over follows from its computed end, and that one test splits the
 * lists and closes both enrolment routes. Answers are separate records tied by evento_id, and
 * shownEvent joins them to the event for the reader who is asking.
 */
import { eventKind, type HrEventRecord, type ShownEvent } from '@/hr/model/events'
import { nowIso } from '../../core/clock'
import { currentTenant } from '../../core/context'
import { localTime } from '../../core/days'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { personName } from '../../core/staff'
import { MAY } from '../permissions'
import { hrEvents } from '../records'
import { mayNow, reader } from '../rights'
import { eventAnswers } from './records'

/**
 * The zone is UTC because startInWords reads the local time as if it were UTC: 09:30 goes in as
 * 09:30Z and comes out as 09:30. Changing only one side would shift the hours. The h23 cycle
 * writes midnight as 00.
 */
const words = new Intl.DateTimeFormat('es-CL', {
  weekday: 'short',
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
  timeZone: 'UTC',
})
const dayWords = new Intl.DateTimeFormat('es-CL', {
  weekday: 'short',
  day: 'numeric',
  month: 'short',
  timeZone: 'UTC',
})

/** "vie, 7 mar, 09:30" of a local time, whatever the machine's own zone. */
export const startInWords = (start: string, isWholeDay = false) =>
  (isWholeDay ? dayWords : words).format(new Date(`${start.slice(0, 16)}:00Z`))

/**
 * A whole-day event, or one without an end, lasts until 23:59 of its last known day: a meeting at
 * 09:00 with no fecha_fin still counts as coming that afternoon. Otherwise the given end holds.
 */
const endOf = ({ fecha_inicio, fecha_fin, todo_el_dia }: HrEventRecord) => {
  const last = fecha_fin ?? fecha_inicio
  return todo_el_dia || !fecha_fin ? `${last.slice(0, 10)}T23:59` : last
}

/**
 * A comparison of texts, so both sides have to be local times written with the year first.
 */
const isOver = (event: HrEventRecord) => endOf(event) < localTime(nowIso())

/**
 * Counts all answers of the event, whatever they say; mi_respuesta is null when the reader has
 * none.
 */
export function shownEvent(event: HrEventRecord): ShownEvent {
  const answers = eventAnswers.where({ evento_id: event.id })
  const { id } = reader()
  return {
    ...event,
    empresa_id: currentTenant(),
    tipo_label: eventKind(event.tipo).label,
    fecha_inicio_formateada: startInWords(event.fecha_inicio, event.todo_el_dia),
    confirmados: answers.length,
    mi_respuesta: answers.find(({ user_id }) => user_id === id)?.respuesta ?? null,
  }
}

/** What lies ahead, the next one first. */
export const comingEvents = () =>
  hrEvents
    .where(event => !isOver(event))
    .sort((one, other) => one.fecha_inicio.localeCompare(other.fecha_inicio))

const path = '/rrhh/eventos/{evento}/inscripcion'

export default [
  get('rrhh.eventos.index', { permission: MAY.seeEvents }, ({ query }) => {
    // Any other value of cuando, or none, gives the coming events.
    const past = query.cuando === 'pasados'
    const rows = past
      ? hrEvents.where(isOver).sort((one, other) => other.fecha_inicio.localeCompare(one.fecha_inicio))
      : comingEvents()
    // Paging comes before shownEvent, so the answers are looked up only for the events on this
    // page.
    const { data, ...place } = paginated(
      filtered(rows, { search: ['titulo', 'descripcion'], filters: ['tipo'] }),
    )
    return page('hr/events/HrEventIndex', {
      eventos: { ...place, data: data.map(shownEvent) },
      filters: sentFilters(),
    })
  }),
  get('rrhh.eventos.show', { permission: MAY.seeEvents }, ({ params }) => {
    const event = hrEvents.findOrFail(params.evento)
    return page('hr/events/HrEventShow', {
      evento: shownEvent(event),
      haTerminado: isOver(event),
      // Who organises it counts heads by name; everybody else by number.
      asistentes: mayNow(MAY.seeEmployees)
        ? eventAnswers.where({ evento_id: event.id }).map(({ user_id }) => ({
            id: user_id,
            nombre: personName(user_id) ?? '—',
          }))
        : [],
    })
  }),
  post('rrhh.eventos.inscribirse', { path, permission: MAY.seeEvents }, ({ params, user }) => {
    const event = hrEvents.findOrFail(params.evento)
    if (!event.requiere_confirmacion) throw refused('Este evento no pide inscripción.')
    if (isOver(event)) throw refused('El evento ya terminó.')
    const own = { evento_id: event.id, user_id: user.id }
    // Enrolling again finds the earlier answer and adds no second one, so nobody is counted twice;
    // the reply is the same.
    if (!eventAnswers.first(own)) eventAnswers.create({ ...own, respuesta: 'confirmado' })
    return back().with({ success: `Te inscribiste en ${event.titulo}.` })
  }),
  del('rrhh.eventos.cancelar-inscripcion', { path, permission: MAY.seeEvents }, ({ params, user }) => {
    const event = hrEvents.findOrFail(params.evento)
    if (isOver(event)) throw refused('El evento ya terminó.')
    const own = eventAnswers.first({ evento_id: event.id, user_id: user.id })
    // With no answer to remove, cancelling still succeeds.
    if (own) eventAnswers.remove(own.id)
    return back().with({ success: `Ya no estás inscrito en ${event.titulo}.` })
  }),
]
