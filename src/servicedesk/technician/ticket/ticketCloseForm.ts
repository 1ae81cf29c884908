/*
 * Decides whether a ticket's closing may go out, and builds the form data that carries it. Both
 * functions take the same closing and photos and split on the result: without success only the
 * reason counts, otherwise the devices, their serial numbers, the photos and the person who hands
 * over do. The builder checks nothing itself, so a caller has to ask for the complaint first and
 * send only when there is none.
 */
import { type Field, openingFields } from '@/servicedesk/closing/visitCloseForm'
import { bodyOf, photoPathFields } from '@/servicedesk/visit/uploadedCloseForm'
import { isSafe, type UploadedClosing } from '@/servicedesk/visit/uploadedClosing'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { contactFields, signatureFields } from '@/shell/visits/closing/handover'
import type { Coordinates } from '@/shell/visits/positionWithin'

type Photos = readonly UploadedPhotoEntry[]

const isBlank = (text: string) => text.trim() === ''

/** What keeps a ticket from being closed: the first thing alone. */
export function ticketComplaint(
  { resultado, equipos, motivo, entrega }: UploadedClosing,
  photos: Photos,
): { field: string; text: string } | undefined {
  const { nombre, contacto } = entrega.exitoso
  // A result that isn't chosen yet falls through to the checks for success, in step with the
  // default that the body takes.
  if (resultado === 'sin_exito') {
    if (!isBlank(motivo.sin_exito)) return undefined
    return { field: 'observaciones_asignacion', text: 'Por favor ingresa el motivo del cierre sin éxito' }
  }
  if (equipos.length < 1) {
    return { field: 'cantidad_equipos_retirados', text: 'Debes indicar al menos 1 equipo retirado' }
  }
  if (equipos.some(({ serie }) => isBlank(serie))) {
    return { field: 'series_retiradas', text: 'Debes ingresar el número de serie de todos los equipos' }
  }
  // A failed photo doesn't hold the closing back; one that is neither safe nor failed does. With
  // one failed and one still on its way, the answer is to wait.
  if (photos.some(photo => !isSafe(photo) && photo.state !== 'failed')) {
    return { field: 'fotos_retiro', text: 'Espera a que terminen de subir todas las fotos' }
  }
  if (isBlank(nombre)) {
    return { field: 'nombre_entrega', text: 'Por favor ingresa el nombre de quien entrega' }
  }
  if (!isBlank(contacto)) return undefined
  return { field: 'contacto_entrega', text: 'Por favor ingresa el teléfono o email de quien entrega' }
}

/** The body that closes a ticket. Without success it says why, and nothing else. */
export function ticketCloseForm(
  { resultado, equipos, motivo, entrega }: UploadedClosing,
  photos: Photos,
  position: Coordinates | undefined,
): FormData {
  const result = resultado ?? 'exitoso'
  if (result !== 'exitoso') {
    return bodyOf([...openingFields(result, position), ['observaciones_asignacion', motivo.sin_exito]])
  }
  // The serial number and model of a device share its index, so the second device goes out as
  // series_retiradas[1][serie] and series_retiradas[1][modelo].
  return bodyOf([
    ...openingFields(result, position),
    ['cantidad_equipos_retirados', String(equipos.length)],
    ['nombre_entrega', entrega.exitoso.nombre],
    ...contactFields(entrega.exitoso),
    ['observaciones_asignacion', ''],
    ...signatureFields(entrega.exitoso),
    ...equipos.flatMap(({ serie, modelo }, index): Field[] => [
      [`series_retiradas[${index}][serie]`, serie],
      [`series_retiradas[${index}][modelo]`, modelo],
    ]),
    ...photoPathFields(result, photos),
  ])
}
