/*
 * Closes a technician's visit to an incident, and makes its receipt anew on request. The posted
 * form goes through readClosing, which throws the complaints or gives a Closing; close then stores
 * the photos, adds the visit to the history and sets the incident's new state. A successful visit
 * also takes the devices back and puts a receipt at the front of cues, where regenerar-cue later
 * replaces it. The announcement comes last, once the records are written.
 */
import type { VisitResult } from '@/servicedesk/model/incident'
import type { Visit as Request } from '../core/context'
import type { Fields } from '../core/fields'
import { madeAt } from '../core/madeAt'
import { sentPosition } from '../core/position'
import { type FieldErrors, invalid, refused } from '../core/refusals'
import { back } from '../core/replies'
import { post } from '../core/routes'
import type { StaffUser } from '../core/staff'
import { storeFile } from '../core/storage'
import { announce, type Incident, incidents, merchantName, stageOf, type Visit } from './incidents'
import { makeReceipt } from './receipts'
import { takeBack } from './serials'
import { ownIncident, PANEL } from './visitSteps'

const MAX_PHOTO_KB = 4096

type Closing = {
  result: VisitResult
  notes: string
  photos: File[]
  /** Photos that were uploaded before the visit was closed. */
  paths: string[]
  devices: { serie: string; modelo: string }[]
  pickupAddress: string
  receiver: { nombre: string | null; contacto: string | null; tipo: string | null }
  signatures: string[]
}

const PHOTO_FIELDS: Record<VisitResult, string> = {
  exitoso: 'fotos_retiro',
  sin_exito: 'fotos_sin_exito',
  en_espera: 'fotos_espera',
}

/**
 * Missing, blank and non-string input all become '', so one falsy test covers them.
 */
const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
const rows = (value: unknown) => (Array.isArray(value) ? value : [])

function readClosing(input: Fields): Closing {
  const result = text(input.resultado_cierre) as VisitResult
  // This check is what makes the cast above true, and it must come before the lookup: with an
  // unknown result, field would be undefined and the photos would be sought under the wrong names.
  // Object.hasOwn also turns away inherited names such as 'toString'.
  if (!Object.hasOwn(PHOTO_FIELDS, result))
    throw invalid({ resultado_cierre: 'Indica cómo terminó la visita.' })
  const field = PHOTO_FIELDS[result]
  // Blank observations fall back to the reason for failure. Blank signatures are dropped, so if
  // only the technician signed, that signature stands first in the list.
  const closing: Closing = {
    result,
    notes: text(input.observaciones_asignacion) || text(input.motivo_cierre_sin_exito),
    photos: rows(input[field]).filter(file => file instanceof File),
    paths: rows(input[`${field}_paths`]).map(String),
    devices: rows(input.series_retiradas).map((row: Fields) => ({
      serie: text(row.serie),
      modelo: text(row.modelo),
    })),
    pickupAddress: text(input.direccion_retiro),
    receiver: {
      nombre: text(input.nombre_entrega) || null,
      contacto: text(input.contacto_entrega) || null,
      tipo: text(input.tipo_contacto) || null,
    },
    signatures: [input.firma_entrega, input.firma_tecnico].map(text).filter(Boolean),
  }
  const errors = complaints(closing, field)
  if (Object.keys(errors).length) throw invalid(errors)
  return closing
}

function complaints(
  { result, notes, photos, paths, devices, receiver }: Closing,
  field: string,
): FieldErrors {
  const errors: FieldErrors = {}
  // Both checks write to the same field, and the later one wins: a PDF of 5000 KB gets the message
  // about size. Neither can fire without a photo, so the messages about a missing one replace
  // nothing.
  if (photos.some(photo => !photo.type.startsWith('image/'))) errors[field] = 'Solo se admiten imágenes.'
  if (photos.some(photo => photo.size > MAX_PHOTO_KB * 1024)) {
    errors[field] = `Cada foto admite como máximo ${MAX_PHOTO_KB} kilobytes.`
  }
  if (result !== 'exitoso') {
    if (!notes) errors.observaciones_asignacion = 'Indica el motivo.'
    if (result === 'sin_exito' && !photos.length && !paths.length) errors[field] = 'Falta una foto del lugar.'
    return errors
  }
  if (!photos.length && !paths.length) errors[field] = 'Falta una foto del retiro.'
  // The length is tested separately because some() is false for an empty list. A blank modelo is
  // accepted.
  if (!devices.length || devices.some(({ serie }) => !serie)) {
    errors.series_retiradas = 'Falta el número de serie de un equipo.'
  }
  if (!receiver.nombre) errors.nombre_entrega = 'Indica quién entrega.'
  if (!receiver.contacto) errors.contacto_entrega = 'Indica el teléfono o correo de quien entrega.'
  return errors
}

function atTheMerchant(user: StaffUser, id: string | undefined): Incident {
  const incident = ownIncident(user, id)
  if (stageOf(incident) === 'en_sitio') return incident
  throw refused(`El incidente ${incident.incidente} no está en sitio: la visita no se puede cerrar.`)
}

async function close(request: Request) {
  const { user, params, input } = request
  atTheMerchant(user, params.incidente)
  const closing = readClosing(input)
  const position = sentPosition()
  // Nothing on the incident has changed yet, so if one photo can't be stored the visit stays open.
  // The earlier check keeps photos from being written for a visit that can't be closed anyway.
  const stored = await Promise.all(closing.photos.map(photo => storeFile(photo, 'visitas')))

  // Another request may have closed the visit while the photos were written.
  const incident = atTheMerchant(user, params.incidente)
  // The list comes from the incident as read after the wait, since the update below replaces the
  // whole of it. No await follows, so no other request of this process can slip in between: with
  // two visits on record this one gets number 3.
  const { visitas } = incident.historial_visitas
  const at = madeAt(request)
  const visit: Visit = {
    numero_visita: visitas.length + 1,
    fecha_cierre: at,
    resultado: closing.result,
    ...position,
    cerrado_por_nombre: `${user.nombre} ${user.apellido}`,
    observaciones: closing.notes,
    fotos: [...closing.paths, ...stored],
    series: closing.devices.map(({ serie }) => serie),
    direccion_retiro: closing.pickupAddress,
    entrega: closing.receiver,
    firmas: closing.signatures,
  }
  // Waiting leaves estado and the closing fields alone and only moves the technician's state.
  const isClosed = closing.result !== 'en_espera'
  const change = { tipo_cambio: isClosed ? 'cierre' : 'visita_espera', created_at: at }
  const changed = incidents.update(incident.id, {
    historial_visitas: { visitas: [...visitas, visit] },
    cambios: [...incident.cambios, { id: incident.cambios.length + 1, ...change }],
    ...(isClosed
      ? {
          estado: 'cerrado',
          resultado_cierre: closing.result,
          estado_tecnico: 'finalizado',
          fecha_cierre: at,
        }
      : { estado_tecnico: 'en_espera' }),
  })
  if (closing.result === 'exitoso') {
    for (const device of closing.devices) takeBack(device, incident.codigo_comercio)
    incidents.update(incident.id, { cues: [makeReceipt(changed, visit), ...incident.cues] })
  }
  tell(changed, visit)
  return back()
}

function tell(incident: Incident, { resultado, cerrado_por_nombre }: Visit): void {
  if (resultado === 'en_espera') {
    announce(incident, '.ticket.actualizado', { estado: 'En Espera' })
    return
  }
  const merchant = merchantName(incident)
  announce(incident, '.ticket.cerrado', {
    resultado,
    comercio_nombre: merchant,
    mensaje: `${incident.incidente} de ${merchant}, cerrado por ${cerrado_por_nombre}`,
  })
}

export default [
  post('qpl.mi-panel.cerrar', { path: '{incidente}', permission: PANEL }, close),

  post('qpl.mi-panel.regenerar-cue', { path: '{incidente}', permission: PANEL }, ({ user, params }) => {
    const incident = ownIncident(user, params.incidente)
    const visit = incident.historial_visitas.visitas.findLast(({ resultado }) => resultado === 'exitoso')
    if (!visit) throw invalid({ error: 'Este incidente no tiene un retiro que certificar.' })
    // Only the front receipt is replaced: [A, B] becomes [new, B], and an empty list gets its
    // first. The visit is the latest successful one, even if others followed it.
    incidents.update(incident.id, { cues: [makeReceipt(incident, visit), ...incident.cues.slice(1)] })
    return back()
  }),
]
