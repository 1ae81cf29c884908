/*
 * Finds open incidents that are late, nearly due, untouched or agreed for today, and mails them as
 * plain text lists at a set time. All settings sit in one stored record, which also keeps the
 * handle of the next planned sending. Saving the settings and running the job both end in the same
 * planning step, which cancels the earlier sending and stores a new one. The pages and the test
 * mails build their lists with the same functions as the job.
 */
import {
  type AlertEmailConfig,
  type AlertRecipient,
  type AlertTicket,
  alertState,
  withUsual,
} from '@/servicedesk/model/alerts'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { VISIT_DAYS, WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { now } from '../../core/clock'
import { dayIn, localDay, momentOf, shownDay, today } from '../../core/days'
import { due } from '../../core/due'
import { sendMail } from '../../core/outbox'
import { collection } from '../../core/records'
import { invalid } from '../../core/refusals'
import { page } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { personName, users } from '../../core/staff'
import {
  email,
  flag,
  integer,
  list,
  matches,
  max,
  min,
  oneOf,
  required,
  validate,
} from '../../core/validation'
import { type Incident, incidents, merchantName } from '../incidents/records'
import { MAY } from '../permissions'

/**
 * envio_id is the handle of the planned sending, kept so that a later plan can cancel it; null
 * means that none is planned.
 */
type Stored = Partial<AlertEmailConfig> & { id: number; envio_id?: number | null }

const settings = collection<Stored>('qpl_alertas_correo')
const permission = MAY.keepAlerts

/**
 * Creates the record when there is none, so that callers have an id to update; config() only reads
 * and creates nothing.
 */
const stored = (): Stored => settings.all()[0] ?? settings.create({})
const config = () => withUsual(settings.all()[0])

/** Mails go out through a Google account that somebody of the company has linked. */
const hasMailAccount = () => users.first({ google_linked: true, estado_usuario: 'Activo' }) !== undefined

/**
 * Monday is 1 and Sunday 7, the range that dias_envio allows: getUTCDay() gives 0 for Sunday,
 * which || turns into 7. Parsing and reading both in UTC keeps the server's time zone from
 * shifting the day.
 */
const weekdayOf = (day: string) => new Date(`${day}T00:00:00Z`).getUTCDay() || 7

/** The latest agreed day, or the weekdays that were named in its place. */
function agreedOn(incident: Incident): string | null {
  // With windows 1 and 2 filled and the later ones empty, the text of window 2 counts.
  const window = WINDOW_NUMBERS.findLast(number => incident[`fecha_agendamiento_${number}`])
  return (window && incident[`fecha_agendamiento_${window}`]) || null
}

/** Nothing for weekdays. */
const dateIn = (text: string | null | undefined) => /^\d{4}-\d\d-\d\d/.exec(text ?? '')?.[0]

/**
 * A text that begins with a date is cut to its ten characters; weekdays stay as they were written.
 */
function rowOf(incident: Incident, motivo: string): AlertTicket {
  const fecha = agreedOn(incident)
  return {
    id: incident.id,
    numero: incident.ticket_qpl_interno || incident.incidente,
    comercio: merchantName(incident),
    estado: incident.estado,
    fecha: dateIn(fecha) ?? fecha,
    tecnico: personName(incident.tecnico_qpl_id),
    motivo,
  }
}

const open = () => incidents.all().filter(({ estado }) => !countsAsClosed(estado))

/**
 * An incident gets one row at most, with the first reason that fits: late, soon due, untouched.
 * One that has only weekdays has no day to compare, so it can only appear as untouched.
 */
function overdue(): AlertTicket[] {
  const { incluir_vencidos, incluir_proximos_vencer, incluir_sin_gestion, ...rest } = config()
  // The last day that still counts: with 3, from today up to and including the third day ahead.
  // With 0 nothing is listed as soon due, not even a visit of today.
  const soon = dayIn(rest.dias_anticipacion)
  // With 7, an incident last touched exactly seven days ago already counts as untouched.
  const idle = dayIn(-rest.dias_sin_gestion)
  return open()
    .flatMap(incident => {
      const day = dateIn(agreedOn(incident))
      if (incluir_vencidos && day && day < today()) return rowOf(incident, 'Vencido')
      if (incluir_proximos_vencer && rest.dias_anticipacion && day && day >= today() && day <= soon)
        return rowOf(incident, 'Por vencer')
      // Without any time stamp the incident passes for touched today, and so is not listed.
      const touched = localDay(incident.updated_at || incident.created_at || now())
      if (incluir_sin_gestion && touched <= idle) return rowOf(incident, 'Sin gestión')
      return []
    })
    .sort((a, b) => String(a.fecha ?? '9').localeCompare(String(b.fecha ?? '9')))
}

function ofToday(): AlertTicket[] {
  // weekdayOf() counts from 1 and the list from 0, with Monday first.
  const name = VISIT_DAYS[weekdayOf(today()) - 1]!
  return open().flatMap(incident => {
    const fecha = agreedOn(incident)
    const day = dateIn(fecha)
    // A date decides alone; the weekday's name is looked for only in a text without one.
    const isToday = day ? day === today() : fecha?.toLowerCase().includes(name)
    return isToday ? rowOf(incident, 'Hoy') : []
  })
}

/**
 * Empty parts drop out together with their separator. Only a date goes through shownDay; weekdays
 * are shown as written.
 */
const line = ({ numero, comercio, estado, fecha, motivo }: AlertTicket) =>
  [numero, comercio, alertState(estado), dateIn(fecha) ? shownDay(fecha) : fecha, motivo]
    .filter(Boolean)
    .join(' · ')

/**
 * An empty list still makes a letter, with a sentence in place of the rows.
 */
const letter = (intro: string, tickets: AlertTicket[]) =>
  `${intro}\n\n${tickets.map(line).join('\n') || 'No hay tickets para informar.'}`

function sendOverdue(to: string) {
  const { asunto_email, mensaje_intro } = config()
  sendMail(to, asunto_email, letter(mensaje_intro, overdue()))
}

function sendToday(to: string) {
  const { asunto_email_tickets_del_dia: subject, mensaje_intro_tickets_del_dia: intro } = config()
  sendMail(to, subject, letter(intro, ofToday()))
}

const addressOf = (recipient: AlertRecipient | string) =>
  typeof recipient === 'string' ? recipient : recipient.email

/**
 * The settings are read when the job runs, not when it was planned, so recipients changed in
 * between are respected.
 */
const sending = due('qpl.alertas', () => {
  const { alertas_activas, emails_destinatarios, incluir_tickets_del_dia } = config()
  if (alertas_activas && hasMailAccount()) {
    for (const address of emails_destinatarios.map(addressOf)) {
      sendOverdue(address)
      if (incluir_tickets_del_dia) sendToday(address)
    }
  }
  // Stands outside the condition: without a linked account this run sends nothing, but the next
  // one is still planned.
  plan()
})

/** The next mail takes the place of the one that was planned before. */
function plan() {
  const { id, envio_id } = stored()
  // Must come before the new handle is stored over the old one, or the earlier sending would still
  // run with nothing left to cancel it by.
  sending.cancel(envio_id)
  const { alertas_activas, hora_envio, frecuencia_envio, dias_envio } = config()
  const isSendingDay = (day: string) =>
    frecuencia_envio !== 'dias_especificos' || dias_envio.includes(weekdayOf(day))
  // Today has to be among the days, as the hour may still lie ahead. If Tuesday is the only day
  // and its hour has passed, the next one is at index 7, within the nine days. A run at the hour
  // itself does not find its own moment again, because the comparison is strict.
  const next = Array.from({ length: 9 }, (_, index) => dayIn(index)).find(
    day => isSendingDay(day) && Date.parse(momentOf(day, hora_envio)) > now(),
  )
  settings.update(id, {
    envio_id: alertas_activas && next ? sending.at(momentOf(next, hora_envio), {}) : null,
  })
}

/**
 * Hours need two digits: 09:00 passes, 9:00 and 24:00 do not. That specific days need at least one
 * day depends on two fields, so the route checks it after these rules.
 */
const rules = {
  alertas_activas: [required, flag],
  hora_envio: [required, matches(/^([01]\d|2[0-3]):[0-5]\d$/)],
  frecuencia_envio: [required, oneOf('diario', 'dias_especificos')],
  dias_envio: [list],
  'dias_envio.*': [integer, min(1), max(7)],
  dias_anticipacion: [required, integer, min(0), max(60)],
  incluir_vencidos: [required, flag],
  incluir_proximos_vencer: [required, flag],
  incluir_sin_gestion: [required, flag],
  incluir_tickets_del_dia: [required, flag],
  dias_sin_gestion: [required, integer, min(1), max(365)],
  asunto_email: [required, max(200)],
  asunto_email_tickets_del_dia: [required, max(200)],
  mensaje_intro: [required, max(5000)],
  mensaje_intro_tickets_del_dia: [required, max(5000)],
} as const

const labels = {
  hora_envio: 'hora de envío',
  dias_anticipacion: 'días de anticipación',
  dias_sin_gestion: 'días sin gestión',
  asunto_email: 'asunto',
  asunto_email_tickets_del_dia: 'asunto',
  mensaje_intro: 'mensaje',
  mensaje_intro_tickets_del_dia: 'mensaje',
}

/**
 * Sends at once to the address in the request, even while the alerts are switched off, and leaves
 * the plan as it is.
 */
function test(send: (to: string) => void) {
  const { email: to } = validate({ email: [required, email] }, { labels: { email: 'correo' } })
  if (!hasMailAccount()) return { success: false, message: 'La cuenta de Gmail no está configurada.' }
  send(to)
  return { success: true, message: `Correo de prueba enviado a ${to}` }
}

/**
 * The index page reads the record without creating it, so configuracionAlertas is null until there
 * is one. Its previews hold five rows at most.
 */
export default [
  get('qpl.acciones.index', { permission }, () =>
    page('servicedesk/alerts/AccionesIndex', {
      configuracionAlertas: settings.all()[0] ?? null,
      gmailConfigurado: hasMailAccount(),
      previewTickets: overdue().slice(0, 5),
      previewTicketsDelDia: ofToday().slice(0, 5),
    }),
  ),

  // Recipients are stored by calls of their own: an old window would bring back whom somebody removed.
  post('qpl.acciones.guardar-configuracion', { permission }, () => {
    const values = validate(rules, { labels, record: stored(), shown: config() })
    const days = (values.dias_envio ?? []) as number[]
    if (values.frecuencia_envio === 'dias_especificos' && days.length === 0) {
      throw invalid({ dias_envio: 'Elige al menos un día de envío.' })
    }
    settings.update(stored().id, { ...values, dias_envio: days })
    // Only after the update, since plan() reads the hour and days from the record again.
    plan()
    return { success: true }
  }),

  post('qpl.acciones.agregar-email', { permission }, () => {
    const sent = validate(
      { email: [required, email, max(200)], tipo: [required, oneOf('to', 'cc')] },
      { labels: { email: 'correo' } },
    )
    const { id, emails_destinatarios: emails = [] } = stored()
    // Capital letters make no second recipient, so nobody gets the same alert twice for a
    // different spelling.
    if (emails.some(known => addressOf(known).toLowerCase() === sent.email.toLowerCase())) {
      return { success: false, emails, message: `${sent.email} ya recibe las alertas.` }
    }
    const next = [...emails, sent]
    settings.update(id, { emails_destinatarios: next })
    return { success: true, emails: next, message: 'Email agregado' }
  }),

  del('qpl.acciones.eliminar-email', { permission }, () => {
    const { email: gone } = validate({ email: [required, max(200)] })
    const { id, emails_destinatarios: emails = [] } = stored()
    // Goes by the exact stored text; an address that is not on the list changes nothing and still
    // answers with success.
    const next = emails.filter(known => addressOf(known) !== gone)
    settings.update(id, { emails_destinatarios: next })
    return { success: true, emails: next }
  }),

  get('qpl.acciones.tickets-vencidos', { permission }, () => ({ success: true, tickets: overdue() })),
  get('qpl.acciones.tickets-del-dia', { permission }, () => ({ success: true, tickets: ofToday() })),
  post('qpl.acciones.enviar-prueba', { permission }, () => test(sendOverdue)),
  post('qpl.acciones.enviar-prueba-tickets-del-dia', { permission }, () => test(sendToday)),
]
