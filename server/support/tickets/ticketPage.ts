/*
 * Lets support staff view one ticket and act on it: assign it, change its state or priority, close
 * it, answer it, edit its copy addresses, and delete a file or the whole ticket. A handler first
 * looks up the record named in the path, then checks the input, and writes only when nothing was
 * refused. Changes to a ticket go through changeTicket together with a sentence saying who did
 * what, while answers go through answerTicket and deletion through deleteTicket. Notices and mails
 * follow the change they tell about.
 */
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { ticketStates } from '@/support/model/ticket'
import { nowIso } from '../../core/clock'
import type { Visit } from '../../core/context'
import { changedMeanwhile } from '../../core/headers/edits'
import { invalid, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { del, get, patch, post } from '../../core/routes'
import { personName, type StaffUser } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import { email, file, flag, list, max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { assignableAgents } from './agents'
import { mailAbout } from './mails'
import { tellAgent } from './notices'
import { answerTicket, changeTicket, deleteTicket, replies, ticketFiles, tickets } from './records'
import { stateLabel, ticketForAgents } from './shown'

const MB = 1024 * 1024

const asked = ({ params }: Visit<StaffUser>) => tickets.findOrFail(params.ticket)

/**
 * Guards assigning, state, priority, closing and answering. The state route passes through here as
 * well, so a closed ticket can't be reopened by it. Viewing, copy addresses and deletion use asked
 * instead and work on closed tickets too.
 */
function askedOpen(visit: Visit<StaffUser>) {
  const ticket = asked(visit)
  if (ticket.estado === 'cerrado') throw refused('El ticket está cerrado.')
  return ticket
}

/** At most ten of 20 MB each, and none without contents. */
export function checkedFiles(files: File[]): File[] {
  // The checks run in the order count, emptiness, size, and the first that fails is the one
  // reported. An empty list passes them all, so whoever needs a file must ask for it elsewhere.
  if (files.length > 10) throw invalid({ archivos: 'Se admiten como máximo 10 archivos.' })
  const empty = files.find(({ size }) => size === 0)
  // Its ending follows from the contents, which say nothing.
  if (empty) throw invalid({ archivos: `"${empty.name.replace(/\.\w+$/, '')}" está vacío.` })
  // Exactly 20 MB (20,971,520 bytes) still passes, one byte more doesn't. The limit is per file,
  // so ten files may come to 200 MB together.
  const large = files.find(({ size }) => size > 20 * MB)
  if (large) throw invalid({ archivos: `"${large.name}" pesa más de 20 MB.` })
  return files
}

/** A photo alone is an answer, too. */
export function wordsFor(files: File[]): string {
  // Reached only when the answer has no text, so without files this demands mensaje. The lines
  // below count on at least one file: every() is true for an empty list and would lead to "0 fotos
  // adjuntas".
  if (!files.length) validate({ mensaje: [required] })
  // One file of another type turns the whole lot into files: two photos give "2 fotos adjuntas",
  // two photos and a PDF "3 archivos adjuntos".
  const arePhotos = files.every(({ type }) => type.startsWith('image/'))
  if (files.length === 1) return arePhotos ? 'Foto adjunta' : 'Archivo adjunto'
  return `${files.length} ${arePhotos ? 'fotos adjuntas' : 'archivos adjuntos'}`
}

const write = { permission: MAY.editTickets }

export default [
  get('soporte.admin.tickets.show', { permission: [MAY.seeTickets, MAY.seeTicket] }, visit => {
    const ticket = asked(visit)
    return page('support/agent/tickets/TicketShow', {
      ticket: ticketForAgents(ticket),
      agentes: assignableAgents(ticket.agente_asignado_id),
    })
  }),

  post(
    'soporte.admin.tickets.asignar',
    { ...write, path: '/soporte/admin/tickets/{ticket}/asignar' },
    visit => {
      const ticket = askedOpen(visit)
      const { agente_id } = validate({ agente_id: [required] }, { labels: { agente_id: 'agente' } })
      // The posted id is looked up among the agents who may receive tickets, not merely among
      // people. Number() makes "7" match the id 7, and text that isn't a number becomes NaN, which
      // matches nobody.
      const agent = assignableAgents().find(({ id }) => id === Number(agente_id))
      if (!agent) throw refused('Ese agente no puede recibir tickets.')
      // Kept from before the change, because the last notice goes to the agent who loses the
      // ticket.
      const holder = ticket.agente_asignado_id
      if (agent.id === holder) return back()
      // Any key in the result stops the assignment before something is written, so the user
      // decides again knowing who holds the ticket now.
      if (Object.keys(changedMeanwhile(ticket, { agente_asignado_id: agent.id })).length) {
        const news = holder ? `quedó a cargo de ${personName(holder)}` : 'quedó sin agente'
        throw refused(`Mientras mirabas el ticket, ${news}. Elige de nuevo si debe cambiar.`)
      }
      // Assigning a 'nuevo' ticket also opens it. In any other state the spread gets false and
      // adds nothing, so a 'resuelto' ticket stays resolved.
      const changes = {
        agente_asignado_id: agent.id,
        ...(ticket.estado === 'nuevo' && { estado: 'abierto' }),
      }
      changeTicket(visit.user, ticket, changes, {
        accion: 'asignado',
        descripcion: `${fullName(visit.user)} asignó el ticket a ${fullName(agent)}`,
        valor_nuevo: fullName(agent),
      })
      // Nobody is told of their own doing. If user 3 moves a ticket from agent 5 to agent 8, both
      // hear of it; if user 3 takes it over from 5, only 5 does.
      if (agent.id !== visit.user.id)
        tellAgent(agent.id, ticket, `${fullName(visit.user)} te asignó un ticket`)
      if (holder !== visit.user.id) tellAgent(holder, ticket, `${fullName(agent)} quedó a cargo de tu ticket`)
      return back().with({ success: `Ticket asignado a ${fullName(agent)}.` })
    },
  ),

  patch(
    'soporte.admin.tickets.estado',
    { ...write, path: '/soporte/admin/tickets/{ticket}/estado' },
    visit => {
      const ticket = askedOpen(visit)
      const { estado } = validate({ estado: [required] }, { record: ticket })
      if (!ticketStates.has(estado)) throw refused('Ese estado no existe.')
      // Only 'resuelto' carries a resolution time. Going back to 'abierto' writes null, and
      // resolving again later takes the new time.
      const fecha_resolucion = estado === 'resuelto' ? nowIso() : null
      // The arguments are built before changeTicket runs, so valor_anterior still reads the old
      // state from the ticket.
      changeTicket(
        visit.user,
        ticket,
        { estado, fecha_resolucion },
        {
          accion: 'estado_cambiado',
          descripcion: `${fullName(visit.user)} cambió el estado a ${stateLabel(estado)}`,
          valor_anterior: stateLabel(ticket.estado),
          valor_nuevo: stateLabel(estado),
        },
      )
      return back().with({ success: 'Estado actualizado.' })
    },
  ),

  patch(
    'soporte.admin.tickets.prioridad',
    { ...write, path: '/soporte/admin/tickets/{ticket}/prioridad' },
    visit => {
      const ticket = askedOpen(visit)
      const { prioridad } = validate({ prioridad: [required] }, { record: ticket })
      // Checked first, because the value is stored and also looked up for its label.
      if (!priorities.has(prioridad)) throw refused('Esa prioridad no existe.')
      changeTicket(
        visit.user,
        ticket,
        { prioridad },
        {
          accion: 'prioridad_cambiada',
          descripcion: `${fullName(visit.user)} cambió la prioridad a ${priorities.label(prioridad)}`,
          valor_anterior: priorities.label(ticket.prioridad),
          valor_nuevo: priorities.label(prioridad),
        },
      )
      return back().with({ success: 'Prioridad actualizada.' })
    },
  ),

  post(
    'soporte.admin.tickets.cerrar',
    { ...write, path: '/soporte/admin/tickets/{ticket}/cerrar' },
    visit => {
      const ticket = askedOpen(visit)
      const { resolucion } = validate(
        { resolucion: [required, max(5000)] },
        { labels: { resolucion: 'resolución' } },
      )
      // A ticket that was already resolved keeps that time: resolved on Monday and closed on
      // Thursday, it still says Monday. One closed directly gets the present time.
      const changes = { estado: 'cerrado', resolucion, fecha_resolucion: ticket.fecha_resolucion ?? nowIso() }
      changeTicket(visit.user, ticket, changes, {
        accion: 'estado_cambiado',
        descripcion: `${fullName(visit.user)} cerró el ticket: ${resolucion}`,
        valor_anterior: stateLabel(ticket.estado),
        valor_nuevo: 'Cerrado',
      })
      // Comes after changeTicket, so no mail announces a closing that threw an error.
      mailAbout(ticket, `Cerramos tu ticket: ${resolucion}`)
      return back().with({ success: 'Ticket cerrado.' })
    },
  ),

  post(
    'soporte.admin.tickets.responder',
    { ...write, path: '/soporte/admin/tickets/{ticket}/responder' },
    async visit => {
      const ticket = askedOpen(visit)
      // The text is optional because files can stand alone; wordsFor insists on one of the two.
      const { mensaje, es_interno, archivos } = validate({
        mensaje: [optional, max(10_000)],
        es_interno: [flag],
        archivos: [optional, list],
        'archivos.*': [file],
      })
      const files = checkedFiles((archivos ?? []) as File[])
      // An empty mensaje falls through || to wordsFor, which runs while the arguments are built,
      // so an answer with neither text nor files is refused before answerTicket starts.
      await answerTicket(visit.user, ticket, {
        mensaje: mensaje || wordsFor(files),
        es_interno: es_interno ?? false,
        archivos: files,
      })
      return back().with({ success: es_interno ? 'Nota guardada.' : 'Respuesta enviada.' })
    },
  ),

  patch(
    'soporte.admin.tickets.cc-emails',
    { ...write, path: '/soporte/admin/tickets/{ticket}/cc-emails' },
    visit => {
      const ticket = asked(visit)
      const { cc_emails, conocidos } = validate(
        { cc_emails: [optional, list], 'cc_emails.*': [email, max(255)], conocidos: [optional, list] },
        { labels: { 'cc_emails.*': 'correo en copia' } },
      )
      // A missing cc_emails counts as an empty list. Without conocidos the stored list is the
      // point of comparison, and the wanted addresses then simply replace it.
      const wanted = (cc_emails ?? []) as string[]
      const known = (conocidos ?? ticket.cc_emails) as string[]
      // Merges against what the sender knew, so additions by others survive. With ana, beto and
      // carla stored, ana and beto known, and ana and dora wanted, dora is added and beto removed;
      // carla was unknown to the sender and stays. The result is ana, carla, dora.
      const added = wanted.filter(one => !known.includes(one) && !ticket.cc_emails.includes(one))
      const removed = ticket.cc_emails.filter(one => known.includes(one) && !wanted.includes(one))
      if (added.length + removed.length === 0) return back()
      // A side without changes yields false and is filtered out below, so " y " appears only
      // between two real parts.
      const what = [
        added.length > 0 && `agregó ${added.join(', ')} a las copias`,
        removed.length > 0 && `quitó ${removed.join(', ')} de las copias`,
      ]
      const kept = ticket.cc_emails.filter(one => !removed.includes(one))
      changeTicket(
        visit.user,
        ticket,
        { cc_emails: [...kept, ...added] },
        {
          accion: 'copias_cambiadas',
          descripcion: `${fullName(visit.user)} ${what.filter(Boolean).join(' y ')}`,
          es_interno: true,
        },
      )
      return back()
    },
  ),

  del(
    'soporte.admin.tickets.archivos.destroy',
    { ...write, path: '/soporte/admin/archivos/{archivo}' },
    ({ params, user }) => {
      const stored = ticketFiles.findOrFail(params.archivo)
      ticketFiles.remove(stored.id)
      removePrivate(stored.ruta)
      // The empty changes leave the ticket's fields alone and only record the entry. It is
      // internal if the file hung on an internal reply; with no reply found it counts as not
      // internal.
      changeTicket(
        user,
        { id: stored.ticket_id },
        {},
        {
          accion: 'archivo_subido',
          descripcion: `${fullName(user)} eliminó el archivo ${stored.nombre_original}`,
          es_interno: replies.find(stored.respuesta_id)?.es_interno ?? false,
        },
      )
      return back().with({ success: 'Archivo eliminado.' })
    },
  ),

  del('soporte.admin.tickets.destroy', { permission: MAY.removeTickets }, visit => {
    const ticket = asked(visit)
    // Taken out first, since the closing message needs the number after the ticket is gone.
    const { id, numero_ticket } = ticket
    for (const reply of replies.where({ ticket_id: id })) replies.remove(reply.id)
    // Each stored file's contents go along with its record, whose ruta is what leads to them.
    // Replies and files are cleared before the ticket they refer to.
    for (const stored of ticketFiles.where({ ticket_id: id })) {
      ticketFiles.remove(stored.id)
      removePrivate(stored.ruta)
    }
    deleteTicket(visit.user, ticket)
    return backToList('soporte.admin.tickets.index').with({ success: `Ticket #${numero_ticket} eliminado.` })
  }),
]
