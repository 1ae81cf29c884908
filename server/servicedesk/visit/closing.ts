/*
 * Ends visits to an incident or for a field task, and tells the history and the bells. Both
 * handlers check the visit, read the form, store the photos and check again, because other
 * requests can run during the storing; after that nothing waits until the records are written. The
 * visit that visitOf builds feeds the record, the receipt and the messages. A technician from whom
 * the record was taken may still end a visit made before that, and the result is then weighed
 * against what others did since. Provider tickets use visitOf and endingOf as well.
 */
import { fullName } from '@/lib/people'
import { getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import type { Visit as Request } from '../../core/context'
import { madeAt } from '../../core/headers/madeAt'
import { sentPosition } from '../../core/headers/position'
import { refused } from '../../core/refusals'
import { back, redirect } from '../../core/replies'
import { post, urlOf } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { recordActivity } from '../incidents/activities'
import { announce } from '../incidents/announce'
import { type Incident, incidents, merchantName, stageOf, type Visit } from '../incidents/records'
import { MAY } from '../permissions'
import { makeReceipt } from '../receipts/receipts'
import { takeBack } from '../serials/serials'
import { type FieldTask, fieldTasks, ownTask, TASK_PATH, wentUnaware } from '../tasks/fieldTasks'
import { withTaken } from '../tasks/withTaken'
import { formerHand, letGo } from './formerHands'
import { outlivesAccount } from './lastVisits'
import { claimPhotos } from './photos'
import { type Closing, readClosing, uploadedPaths } from './readClosing'
import { ownIncident } from './steps'
import { withLate } from './visitOrder'

/** The visit as its closing describes it. From here on its photos are taken. */
export function visitOf(
  request: Request,
  record: { created_at?: string },
  closing: Closing,
  stored: string[] = [],
): Visit {
  const { user } = request
  const photos = uploadedPaths(closing)
  // Comes before the callers update anything, so a claim that throws leaves their records as they
  // were.
  claimPhotos(user, photos)
  const { entrega, tecnico } = closing.signatures
  // numero_visita is left to the callers, since an incident counts its visits and a task uses its
  // own number.
  return {
    fecha_cierre: madeAt(request, record),
    resultado: closing.result,
    ...sentPosition(),
    cerrado_por_id: user.id,
    cerrado_por_nombre: fullName(user),
    observaciones: closing.notes,
    fotos: [...photos, ...stored],
    series: closing.devices.map(({ serie }) => serie),
    direccion_retiro: closing.pickupAddress,
    entrega: closing.receiver,
    firmas: [entrega, tecnico].filter(Boolean),
  }
}

/**
 * One photo that can't be stored fails the whole closing, before the visit is built.
 */
const storePhotos = ({ photos }: Closing) => Promise.all(photos.map(photo => storePrivate(photo, 'visitas')))

/** The incident at which the visit ended: still at its technician's, or in other hands since. */
function visited(request: Request) {
  const { user, params } = request
  const incident = incidents.findOrFail(params.incidente)
  // No hand in the answer means that the incident is still this technician's; closeIncident takes
  // a hand as the sign of a late visit.
  if (incident.tecnico_qpl_id === user.id && stageOf(incident) === 'en_sitio') return { incident }
  const hand = formerHand('qpl_incidentes', incident, user, madeAt(request, incident))
  if (hand) return { incident, hand }
  const { incidente } = ownIncident(user, params.incidente)
  throw refused(`El incidente ${incidente} no está en sitio: la visita no se puede cerrar.`)
}

const CLOSED = { estado: 'cerrado', estado_tecnico: 'finalizado' }

/**
 * What a visit makes of its incident. In other hands only work that is done ends it, also where somebody has closed it
 * without success meanwhile.
 */
function stateAfter(
  incident: Incident,
  { resultado, fecha_cierre }: Visit,
  isLate: boolean,
): Partial<Incident> {
  // Late, sin_exito and en_espera change nothing. A late exitoso changes nothing either on an
  // incident closed as exitoso or without a resultado_cierre, but it replaces proveedor_sin_exito,
  // which ends in sin_exito. From the incident's present technician each result counts.
  const ends = resultado === 'exitoso' || !isLate
  const isDone = incident.estado === 'cerrado' && !incident.resultado_cierre?.endsWith('sin_exito')
  if (isLate && (!ends || isDone)) return {}
  if (resultado === 'en_espera') return { estado_tecnico: 'en_espera' }
  return { ...CLOSED, resultado_cierre: resultado, fecha_cierre }
}

async function closeIncident(request: Request) {
  // Asked for its refusal alone, so that a visit that can't be closed stores no photos.
  visited(request)
  const closing = readClosing(request.user, request.input)
  const stored = await storePhotos(closing)

  // Another request may have closed the visit while the photos were written.
  const { incident, hand } = visited(request)
  // Read after the wait, so that a visit added meanwhile is counted: with two in the list this one
  // becomes number 3.
  const { visitas } = incident.historial_visitas
  const visit: Visit = { numero_visita: visitas.length + 1, ...visitOf(request, incident, closing, stored) }
  const change = {
    tipo_cambio: closing.result === 'en_espera' ? 'visita_espera' : 'cierre',
    created_at: visit.fecha_cierre!,
    ...(closing.result !== 'exitoso' && { motivo: visit.observaciones }),
  }
  const state = stateAfter(incident, visit, hand !== undefined)
  // A late visit that closes the incident goes to the end of the history like one in time; other
  // late ones are placed by withLate. No late visit adds an entry to cambios.
  const decides = !hand || state.estado === 'cerrado'
  const changed = incidents.update(incident.id, {
    historial_visitas: { visitas: decides ? [...visitas, visit] : withLate(visitas, visit) },
    ...(!hand && { cambios: [...incident.cambios, { id: incident.cambios.length + 1, ...change }] }),
    ...state,
  })
  // Marks the hand as used. formerHand no longer returns it then, so it can't bring in a second
  // visit.
  if (hand) letGo(hand)
  if (closing.result === 'exitoso') {
    takeBack(closing.devices, visit, incident)
    // The receipt is made from the updated incident, which has this visit already, and goes in
    // front of the earlier ones.
    incidents.update(incident.id, { cues: [makeReceipt(changed, visit), ...incident.cues] })
  }
  const late = hand ? '. Terminó antes de que el incidente cambiara de manos' : ''
  const what = `Visita ${visit.numero_visita} ${endingOf(visit)}${late}`
  recordActivity(incident, request.user, 'visita', what)
  tell(changed, visit, state.estado === 'cerrado')
  const place = { incidente: incident.id }
  return leaveCloser('qpl.mi-panel.cierre-incidente', 'qpl.mi-panel.ver-incidente', place)
}

/** The page of the form goes on to the record. What waited on a phone leaves its user where they are by now. */
function leaveCloser(closer: string, record: string, place: Record<string, number>) {
  const origin = back()
  // The query is cut off before comparing, so a form opened with ?corregir=1 still counts as the
  // closer.
  return origin.url.split('?')[0] === urlOf(closer, place) ? redirect(record, place) : origin
}

/**
 * A successful visit doesn't show its notes, and an unsuccessful one without notes gives only the
 * phrase.
 */
const ENDINGS = { exitoso: 'cerrada con éxito', sin_exito: 'cerrada sin éxito', en_espera: 'en espera' }

/** "cerrada sin éxito: Cliente Ausente", for the incident's history and the bells. */
export const endingOf = ({ resultado, observaciones }: Visit): string =>
  [ENDINGS[resultado!], resultado !== 'exitoso' && observaciones].filter(Boolean).join(': ')

/** A visit that came in late may leave the incident as others have it by now. */
function tell(incident: Incident, visit: Visit, isClosing: boolean): void {
  const { resultado, observaciones, cerrado_por_nombre } = visit
  const merchant = merchantName(incident)
  const what = `${incident.incidente} de ${merchant}`
  // isClosing follows from what stateAfter decided, not from the visit's own result: a late
  // sin_exito is announced with the state that the incident has now.
  if (!isClosing) {
    announce(incident, '.ticket.actualizado', {
      estado: resultado === 'en_espera' ? 'En Espera' : getEstadoLabel(incident.estado),
      mensaje: `${what}: visita ${endingOf(visit)}`,
    })
    return
  }
  const reason = resultado === 'sin_exito' && observaciones ? `: ${observaciones}` : ''
  announce(incident, '.ticket.cerrado', {
    resultado,
    comercio_nombre: merchant,
    mensaje: `${what}, cerrado por ${cerrado_por_nombre}${reason}`,
  })
}

/** The task whose visit ended; it may have been called off since, or be in other hands. */
function visitedTask(request: Request) {
  const { user, params } = request
  const found = fieldTasks.findOrFail(params.tarea)
  if (found.tecnico_id === user.id && found.estado === 'en_sitio') return { task: found }
  if (wentUnaware(user, found)) return { task: found }
  const hand = formerHand('qpl_tareas', found, user, madeAt(request, found))
  if (hand) return { task: found, hand }
  // Nothing is accepted from here on. What follows only chooses the refusal, and a cancelled task
  // gives its reason or 'sin motivo'.
  const task = ownTask(request)
  if (task.estado === 'cancelado')
    throw refused(`La tarea fue cancelada antes de tu visita: ${task.motivo_cancelacion ?? 'sin motivo'}`)
  throw refused('La tarea no está en sitio: la visita no se puede cerrar.')
}

/**
 * Looked up by the closing's result, except that a task closed along with its incident is stored
 * as sin_exito when the visit ends in en_espera.
 */
const STATE_OF = { exitoso: 'finalizado', sin_exito: 'sin_exito', en_espera: 'en_espera' }
const WORDS_OF = { exitoso: 'Tarea Finalizada', sin_exito: 'Tarea Sin Éxito', en_espera: 'Tarea En Espera' }

/**
 * evidencias is either a list or an object with fotos. Without photos the result is an empty list,
 * so it can always be spread.
 */
const photosOf = ({ evidencias }: FieldTask) =>
  (Array.isArray(evidencias) ? evidencias : evidencias?.fotos) ?? []

/** The incident stays open for its agent, and gets the receipt for what was taken away. */
async function closeTask(request: Request) {
  visitedTask(request)
  const closing = readClosing(request.user, request.input)
  const stored = await storePhotos(closing)

  const { task, hand } = visitedTask(request)
  const visit: Visit = { numero_visita: task.numero_tarea ?? 1, ...visitOf(request, task, closing, stored) }
  const { fecha_cierre, resultado, direccion_retiro, entrega, firmas, observaciones } = visit
  const isPickup = closing.result === 'exitoso'
  // In other hands only work that is done ends it, and then it was this technician's.
  const isOthers = task.tecnico_id !== request.user.id
  // The other technician's task keeps its state and gets only the photos, behind those it has.
  if (isOthers && !isPickup) fieldTasks.update(task.id, { evidencias: [...photosOf(task), ...visit.fotos!] })
  else
    fieldTasks.update(task.id, {
      // Nobody comes back for an incident that is closed.
      estado: STATE_OF[isPickup || !task.cerrada_con_incidente ? closing.result : 'sin_exito'],
      ...(isOthers && { tecnico_id: request.user.id, nombre_tecnico: fullName(request.user) }),
      fecha_cierre,
      resultado,
      ...((hand || task.cerrada_con_incidente) && {
        motivo_cancelacion: null,
        cancelado_por: null,
        cerrada_con_incidente: false,
      }),
      ...(isPickup
        ? {
            datos_retiro: {
              series: closing.devices,
              fotos: [...closing.paths, ...stored],
              direccion_retiro,
              entrega,
              firmas,
            },
            series_registradas: withTaken(task, closing.devices),
          }
        : { evidencias: visit.fotos, observaciones_cierre: observaciones }),
    })
  if (hand) letGo(hand)
  const incident = incidents.find(task.qpl_incidente_id)
  const leave = leaveCloser('qpl.mi-panel.mis-tareas.cierre', 'qpl.mi-panel.mis-tareas.show', {
    tarea: task.id,
  })
  // The rest needs the incident; without one the task is closed all the same.
  if (!incident) return leave
  if (isPickup) {
    takeBack(closing.devices, visit, incident)
    incidents.update(incident.id, {
      cues: [makeReceipt(incident, { ...visit, tarea_id: task.id }), ...incident.cues],
    })
  }
  const late = isOthers ? '. Terminó antes de que la tarea cambiara de manos' : ''
  const what = `Tarea ${task.numero_tarea ?? task.id} ${endingOf(visit)}${late}`
  recordActivity(incident, request.user, 'tarea', what)
  // A late visit without a pick-up leaves the task with its present technician, so it is announced
  // as Tarea Asignada.
  announce(incident, '.ticket.actualizado', {
    estado: isOthers && !isPickup ? 'Tarea Asignada' : WORDS_OF[closing.result],
    mensaje: `${incident.incidente} de ${merchantName(incident)}: ${what}`,
  })
  return leave
}

export default [
  outlivesAccount(
    post('qpl.mi-panel.cerrar', { path: '{incidente}', permission: MAY.work }, closeIncident),
    incidents.name,
  ),
  outlivesAccount(
    post('qpl.mi-panel.mis-tareas.cerrar', { path: `${TASK_PATH}/cerrar`, permission: MAY.work }, closeTask),
    fieldTasks.name,
  ),
]
