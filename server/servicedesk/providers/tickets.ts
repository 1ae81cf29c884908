import { fullName } from '@/lib/people'
import { WINDOW_NUMBERS, type WindowNumber } from '@/servicedesk/model/incident'
import {
  isCalledOff,
  mayAnswer,
  mayPickUp,
  type ProviderSlot,
  shownState,
  slotOf,
  slotText,
  visitAddress,
} from '@/servicedesk/model/providerTicket'
import { now } from '../../core/clock'
import type { Visit as Request } from '../../core/context'
import { localTime, shownMoment } from '../../core/days'
import { due } from '../../core/due'
import { madeAt } from '../../core/headers/madeAt'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { invalid, notFound, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, personName, type StaffUser, technicians } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import { fold } from '../../core/text'
import { flag, image, integer, list, matches, max, optional, required, validate } from '../../core/validation'
import { recordActivity } from '../incidents/activities'
import { agreedIn, chosenIn, isOver as isPast } from '../incidents/agreedWindows'
import { announce } from '../incidents/announce'
import { type Incident, incidents, merchantName, shownIncident, type Visit } from '../incidents/records'
import { doubtAbout } from '../inventory/whereabouts'
import { merchantContacts } from '../merchants/records'
import { MAY } from '../permissions'
import { demandSerial, takeBack, terminalSerials } from '../serials/serials'
import { endIncident } from '../tickets/ending'
import { isProvidersOwn, type ProviderTicket, providers, providerTickets } from '../tickets/records'

type Ticket = Saved<ProviderTicket>

const sees = { permission: MAY.seeProviderTickets }
const on = (what: string) => ({ path: `/qpl/proveedor/tickets/{ticket}/${what}`, ...sees })

/** The desk follows all of them, a provider's people those of their company. */
const maySee = (user: StaffUser) => {
  const isDesk = permissionsOf(user).includes(MAY.seeIncidents)
  return (ticket: Ticket) => isDesk || isProvidersOwn(ticket, user)
}

function askedTicket({ params, user }: Request): Ticket {
  const ticket = providerTickets.findOrFail(params.ticket)
  if (!maySee(user)(ticket)) throw notFound()
  return ticket
}

const incidentOf = ({ qpl_incidente_id }: Ticket) => incidents.find(qpl_incidente_id)

function shown({ cambios: _steps, cue: _receipt, ...ticket }: Ticket) {
  const incident = incidentOf(ticket as Ticket)
  return {
    ...ticket,
    id_incidente_velora: ticket.qpl_incidente_id,
    incidente_velora: incident ? shownIncident(incident) : null,
  }
}

const holds = (texts: unknown[], words: string) => fold(texts.join(' ')).includes(fold(words))
const withIncident = (ticket: Ticket) => ({ ...ticket, incidente_velora: incidentOf(ticket) })
const stateOf = (ticket: Ticket) => shownState(withIncident(ticket)) ?? ''
const isOver = (ticket: Ticket) => ['completado', 'atendido', 'cancelado'].includes(stateOf(ticket))
const endedAs = (state: string) => (ticket: Ticket, wanted: string) => {
  const incident = incidentOf(ticket)
  return !isOn(wanted) || incident?.estado === state || incident?.resultado_cierre === state
}
const isOn = (sent: string) => sent === 'true' || sent === '1'

function listed(request: Request) {
  const { query, user } = request
  const order = { sort: query.sort_by, direction: query.sort_order }
  const rows = filtered(
    providerTickets.all().filter(maySee(user)),
    {
      search: [
        'numero_ticket',
        ticket => incidentOf(ticket)?.ticket_qpl_interno,
        ticket => incidentOf(ticket)?.incidente,
        ticket => incidentOf(ticket)?.nombre_fantasia,
      ],
      filters: [
        'estado_tecnico',
        {
          estado: (ticket, wanted) => wanted.split(',').includes(stateOf(ticket)),
          buscar_comercio: (ticket, words) => {
            const incident = incidentOf(ticket)
            return holds([incident?.codigo_comercio, incident?.nombre_fantasia], words)
          },
          buscar_ticket: (ticket, words) => {
            const incident = incidentOf(ticket)
            return holds([ticket.numero_ticket, incident?.incidente, incident?.ticket_qpl_interno], words)
          },
          ocultar_cerrados: (ticket, wanted) => !isOn(wanted) || !isOver(ticket),
          solo_retirado_qpl: endedAs('equipo_retirado_qpl'),
          solo_retirado_call: endedAs('equipo_retirado_call'),
        },
      ],
      sort: '-created_at',
      sortable: {
        ticket: ticket => incidentOf(ticket)?.ticket_qpl_interno || ticket.numero_ticket,
        comercio: ticket => incidentOf(ticket)?.nombre_fantasia,
        estado: stateOf,
      },
      fields: ['prioridad', 'created_at'],
    },
    { ...query, ...order },
  )
  const { data, meta } = paginated(rows)
  return {
    data: data.map(ticket => {
      const { incidente_velora, ...row } = shown(ticket)
      const { historial_visitas: _visits, cues: _receipts, ...incident } = incidente_velora ?? {}
      return {
        ...row,
        incidente_velora: incidente_velora && incident,
        proveedor: providers.find(ticket.id_proveedor)?.nombre ?? null,
        tecnico: personName(ticket.tecnico_id),
      }
    }),
    meta,
  }
}

const startOf = (time: string | null | undefined) => time?.slice(0, 5) ?? ''

/** The incident's window of this time, which may have got another number since it was offered, or a new one. */
function confirmed(incident: Incident, slot: ProviderSlot, offered?: WindowNumber): Partial<Incident> {
  const known = WINDOW_NUMBERS.find(
    number =>
      incident[`fecha_agendamiento_${number}`] === slot.fecha &&
      startOf(incident[`hora_inicio_${number}`]) === startOf(slot.hora_inicio),
  )
  if (known) return chosenIn(incident, known)
  const last = WINDOW_NUMBERS.findLast(number => incident[`fecha_agendamiento_${number}`]) ?? 0
  const isFree = offered && !incident[`fecha_agendamiento_${offered}`]
  const next = isFree ? offered : WINDOW_NUMBERS.find(number => number > last)
  const wanted = next ?? WINDOW_NUMBERS.find(number => isPast(incident, number)) ?? 4
  const { number, windows } = agreedIn(incident, wanted, slot)
  return { ...windows, horario_confirmado: number }
}

function ticketToAnswer(request: Request): Ticket {
  const ticket = askedTicket(request)
  if (isCalledOff(withIncident(ticket)))
    throw refused(`El incidente del ticket ${ticket.numero_ticket} ya está cerrado: no hace falta ir.`)
  if (!mayAnswer(ticket)) throw refused(`El ticket ${ticket.numero_ticket} ya no espera un horario.`)
  return ticket
}

function confirm(request: Request) {
  const ticket = ticketToAnswer(request)
  const { horario_seleccionado, observaciones } = validate(
    { horario_seleccionado: [required, integer], observaciones: [optional, max(2000)] },
    { labels: { horario_seleccionado: 'horario' } },
  )
  const window = WINDOW_NUMBERS.find(number => number === horario_seleccionado)
  const slot = window && slotOf(ticket[`fecha_hora_${window}`])
  if (!window || !slot)
    throw invalid({ horario_seleccionado: 'Este horario ya no está entre los propuestos.' })
  providerTickets.update(ticket.id, { horario_seleccionado: window, estado: 'confirmado' })
  const incident = incidentOf(ticket)
  if (incident) {
    const changed = incidents.update(incident.id, confirmed(incident, slot, window))
    const what = [`Proveedor confirmó el ${slotText(slot)}`, observaciones].filter(Boolean).join(': ')
    recordActivity(incident, request.user, 'proveedor', what)
    announce(changed, '.proveedor.confirmo', {
      ticket_id: ticket.id,
      comercio_nombre: merchantName(incident),
      mensaje: `${incident.incidente}: ${what}`,
    })
  }
  return back().with({ success: 'Horario confirmado correctamente' })
}

const TIME = matches(/^([01]\d|2[0-3]):[0-5]\d(:\d\d)?$/)
/** How long the merchant takes to look at what the provider offers instead. */
const THINKS_FOR = 45_000

function reject(request: Request) {
  const ticket = ticketToAnswer(request)
  const { motivo_rechazo, horarios_alternativos } = validate(
    {
      motivo_rechazo: [required, max(2000)],
      horarios_alternativos: [required, list, max(4)],
      'horarios_alternativos.*.fecha': [required, matches(/^\d{4}-\d\d-\d\d$/)],
      'horarios_alternativos.*.hora_inicio': [required, TIME],
      'horarios_alternativos.*.hora_fin': [required, TIME],
    },
    { labels: { motivo_rechazo: 'motivo', horarios_alternativos: 'horarios alternativos' } },
  )
  const proposedAt = localTime(madeAt(request))
  for (const [index, { fecha, hora_inicio, hora_fin }] of horarios_alternativos.entries()) {
    const field = `horarios_alternativos.${index}`
    if (hora_fin <= hora_inicio) throw invalid({ [field]: 'Un horario termina antes de comenzar.' })
    if (`${fecha}T${hora_fin}` < proposedAt) throw invalid({ [field]: 'Un horario ya pasó.' })
  }
  const proposed = Object.fromEntries(
    WINDOW_NUMBERS.map((number, index) => [
      `horario_propuesto_${number}`,
      horarios_alternativos[index] ?? null,
    ]),
  )
  providerTickets.update(ticket.id, { ...proposed, motivo_rechazo, estado: 'rechazado' })
  const incident = incidentOf(ticket)
  if (incident) {
    const offered = horarios_alternativos.map(slotText).join('; ')
    const what = `Proveedor rechazó los horarios: ${motivo_rechazo}. Propone ${offered}`
    recordActivity(incident, request.user, 'proveedor', what)
    announce(incident, '.ticket.actualizado', {
      ticket_id: ticket.id,
      mensaje: `${incident.incidente}: ${what}`,
    })
  }
  acceptance.at(new Date(now() + THINKS_FOR).toISOString(), { ticket_id: ticket.id })
  return back()
}

const acceptance = due<{ ticket_id: number }>('qpl.proveedor.acepta', ({ ticket_id: id }) => {
  const ticket = providerTickets.find(id)
  if (ticket?.estado !== 'rechazado' || isCalledOff(withIncident(ticket))) return
  providerTickets.update(id, { estado: 'agendado', horario_alternativo_aceptado: 1 })
  const incident = incidentOf(ticket)
  const slot = slotOf(ticket.horario_propuesto_1)
  if (!incident || !slot) return
  const changed = incidents.update(incident.id, confirmed(incident, slot))
  const mensaje = `${incident.incidente}: ${merchantName(incident)} aceptó el horario del proveedor`
  announce(changed, '.cliente.aprobo.horario', { ticket_id: id, mensaje })
})

function ticketToEnd(request: Request): Ticket {
  const ticket = askedTicket(request)
  if (mayPickUp(ticket)) return ticket
  throw refused(`El ticket ${ticket.numero_ticket} no tiene un retiro por confirmar.`)
}

/** An outside company names any serial: what can't have been at the merchant stays where it is. */
function demandFetched(serie: string, isSure: boolean, ticket: Ticket): void {
  const incident = incidentOf(ticket)
  const doubt = incident && doubtAbout(serie, incident, ticket.created_at)
  if (!doubt) return
  if ('refusal' in doubt) throw invalid({ numero_serie: doubt.refusal })
  if (!isSure) throw invalid({ serie_segura: `${doubt.question} Revísala en el equipo.` })
}

async function pickUp(request: Request) {
  const open = ticketToEnd(request)
  const { user } = request
  const sent = validate(
    {
      exitoso: [required, flag],
      numero_serie: [optional, max(100)],
      serie_segura: [optional, flag],
      observaciones: [optional, max(2000)],
      evidencias: [optional, list, max(10)],
      'evidencias.*': [image, max(4096)],
    },
    { labels: { numero_serie: 'número de serie', 'evidencias.*': 'evidencia' } },
  )
  const serie = sent.exitoso ? sent.numero_serie?.trim().toUpperCase() : undefined
  const observaciones = sent.observaciones ?? ''
  if (sent.exitoso && !serie) {
    throw invalid({ numero_serie: 'Debe ingresar el número de serie del equipo retirado' })
  }
  if (serie?.includes(',')) throw invalid({ numero_serie: 'Escribe una sola serie, sin comas.' })
  if (!sent.exitoso && !observaciones) {
    throw invalid({ observaciones: 'Debe especificar el motivo del cierre sin éxito' })
  }
  if (serie) demandSerial(serie, 'numero_serie')
  if (serie) demandFetched(serie, sent.serie_segura === true, open)
  const photos = (sent.evidencias ?? []).filter(photo => photo instanceof File)
  const fotos = await Promise.all(photos.map(photo => storePrivate(photo, 'visitas')))

  // Somebody else may have ended it while the photos were written.
  const ticket = ticketToEnd(request)
  const fecha_cierre = madeAt(request, ticket)
  const series = serie ? [serie] : []
  const incident = incidentOf(ticket)
  providerTickets.update(ticket.id, {
    estado: sent.exitoso ? 'completado' : 'atendido',
    estado_tecnico: 'finalizado',
    observaciones,
    datos_retiro: sent.exitoso
      ? {
          direccion_retiro: incident ? visitAddress(incident) : '',
          cantidad_equipos: String(series.length),
          series,
          fotos,
          fecha_retiro: shownMoment(fecha_cierre),
        }
      : null,
  })
  if (!incident) return back()

  const visit: Visit = {
    fecha_cierre,
    resultado: sent.exitoso ? 'exitoso' : 'sin_exito',
    cerrado_por_id: user.id,
    cerrado_por_nombre: fullName(user),
    observaciones,
    fotos,
    series,
  }
  if (serie) takeBack([{ serie, modelo: '' }], visit, incident)
  const what = sent.exitoso ? `Proveedor retiró el equipo ${serie}` : 'Proveedor cerró sin éxito'
  recordActivity(incident, user, 'visita', [what, observaciones].filter(Boolean).join(': '))
  endIncident(incident, ticket, visit, sent.exitoso ? what : `${what}: ${observaciones}`)
  return back()
}

export default [
  get('qpl.proveedor.tickets.index', sees, request =>
    page('servicedesk/providers/ProviderTicketsIndex', {
      tickets: listed(request),
      filters: sentFilters(),
      esMesa: permissionsOf(request.user).includes(MAY.seeIncidents),
    }),
  ),

  get('qpl.proveedor.tickets.show', sees, request => {
    const ticket = askedTicket(request)
    const incident = incidentOf(ticket)
    const { codigo_comercio } = incident ?? {}
    return page('servicedesk/providers/ProviderTicketDetalle', {
      ticket: shown(ticket),
      seriesARetirar: codigo_comercio
        ? terminalSerials
            .where({ codigo_comercio, retirada: false })
            .map(({ id, serie, modelo, ddll }) => ({ id, serie, modelo, ddll }))
        : [],
      contactosComercio: codigo_comercio ? merchantContacts.where({ codigo_comercio }) : [],
      direccionCompleta: incident ? visitAddress(incident) : (ticket.direccion ?? ''),
      tecnicos: technicians().filter(({ id }) => id === ticket.tecnico_id),
    })
  }),

  get('qpl.proveedor.tickets.resumen', on('resumen'), request => {
    const ticket = askedTicket(request)
    return page('servicedesk/providers/TicketProveedorShow', {
      ticket: shown(ticket),
      proveedor: providers.find(ticket.id_proveedor)?.nombre ?? null,
    })
  }),

  post('qpl.proveedor.tickets.confirmar', on('confirmar'), confirm),
  post('qpl.proveedor.tickets.rechazar', on('rechazar'), reject),
  post('qpl.proveedor.tickets.confirmar-retiro', on('confirmar-retiro'), pickUp),
]
