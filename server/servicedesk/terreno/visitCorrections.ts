/*
 * Corrects what a visit already on record says: its serials and its photos. Each handler calls
 * named to get the incident, the visit and a change function, which writes the whole list of
 * visits back with that one visit replaced. For serials the order is visit first, then the
 * terminal records, the activity and finally the receipt, whose message is joined to the reply.
 * Photos change only the visit and the stored file.
 */
import type { Visit as Request } from '../../core/context'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { image, integer, max, optional, required, validate } from '../../core/validation'
import { recordActivity } from '../incidents/activities'
import { type Incident, incidents, type Visit } from '../incidents/records'
import { MAY } from '../permissions'
import { correctReceipt } from '../receipts/receipts'
import { asStored, forgetPhoto, leaveThere, takeBack, takeInstead } from '../serials/serials'

const PREFIX = 'qpl.terreno.tickets'
const OF_TICKET = { path: '{ticket}', permission: MAY.editEquipment }

/**
 * Visits without a number of their own count by position: the one at index 0 is visit 1. Recorded
 * activities and receipts use the same number.
 */
const numberOf = (visit: Visit, index: number) => visit.numero_visita ?? index + 1

/** The visit that the request names, and the way to change it. */
function named({ params }: Request) {
  const incident = incidents.findOrFail(params.ticket)
  const { numero_visita } = validate({ numero_visita: [required, integer] })
  const { visitas } = incident.historial_visitas
  const place = visitas.findIndex((visit, index) => numberOf(visit, index) === numero_visita)
  const visit = visitas[place]
  if (!visit) throw refused(`El incidente ${incident.incidente} no tiene una visita ${numero_visita}.`)
  // Builds on the visit as it was read by named, so a second change through the same function
  // would drop the first. with() copies the list and leaves the stored one alone until the update.
  const change = (changes: Partial<Visit>) =>
    incidents.update(incident.id, {
      historial_visitas: { visitas: visitas.with(place, { ...visit, ...changes }) },
    })
  return { incident, visit, numero_visita, change }
}

/** Serials are told by what they say: places move up when one above them goes. */
function placeOf({ series = [] }: Visit, serial: string): number {
  const place = series.findIndex(other => asStored(other) === asStored(serial))
  if (place >= 0) return place
  throw refused(`La serie ${serial} ya no está en esta visita. Revisa la lista y repite el cambio.`)
}

/**
 * The field read differs between adding and correcting, but a duplicate is always reported under
 * serie.
 */
function newSerial({ series = [] }: Visit, field: 'serie' | 'serie_nueva'): string {
  const serie = asStored(validate({ [field]: [required, max(100)] } as const)[field] as string)
  if (!series.some(other => asStored(other) === serie)) return serie
  throw invalid({ serie: 'Esta serie ya está en la visita.' })
}

/** The receipt certifies what the visit now says. Whoever handed the terminals over has the old one until it is sent. */
const corrected = (text: string, incident: Incident, numero_visita: number) =>
  back().with({ success: [text, correctReceipt(incident.id, { numero_visita })].filter(Boolean).join(' ') })

export default [
  post(`${PREFIX}.agregar-serie-historial`, OF_TICKET, request => {
    const { incident, visit, numero_visita, change } = named(request)
    const serie = newSerial(visit, 'serie')
    const { modelo } = validate({ modelo: [optional, max(100)] })
    // A visit may have no series yet, so the list starts empty here.
    change({ series: [...(visit.series ?? []), serie] })
    takeBack([{ serie, modelo: modelo ?? '' }], visit, incident)
    recordActivity(incident, request.user, 'serie', `Serie ${serie} agregada a la visita ${numero_visita}`)
    return corrected(`Serie ${serie} agregada a la visita ${numero_visita}.`, incident, numero_visita)
  }),

  put(`${PREFIX}.actualizar-serie-historial`, OF_TICKET, request => {
    const { incident, visit, numero_visita, change } = named(request)
    const { serie_anterior } = validate({ serie_anterior: [required] })
    // Looked up before the comparison below, so a serial that has left the visit is refused even
    // when the correction would change nothing.
    const place = placeOf(visit, serie_anterior)
    // The same serial in another spelling, such as ab-1 for AB-1, ends here; newSerial would call
    // it a duplicate.
    if (asStored(String(request.input.serie_nueva ?? '')) === asStored(serie_anterior)) return back()
    const serie = newSerial(visit, 'serie_nueva')
    // The new serial keeps the position of the old one. placeOf has found a match, so series
    // exists.
    change({ series: visit.series!.with(place, serie) })
    takeInstead(serie_anterior, serie, visit, incident)
    const what = `Serie ${serie_anterior} de la visita ${numero_visita} corregida: ${serie}`
    recordActivity(incident, request.user, 'serie', what)
    return corrected(`Serie corregida: ${serie}.`, incident, numero_visita)
  }),

  del(`${PREFIX}.eliminar-serie-historial`, OF_TICKET, request => {
    const { incident, visit, numero_visita, change } = named(request)
    const { serie } = validate({ serie: [required] })
    // placeOf throws for a serial that is not there, before anything is written; its result is
    // never -1, which toSpliced would take as the last item.
    change({ series: visit.series!.toSpliced(placeOf(visit, serie), 1) })
    leaveThere(serie, incident)
    recordActivity(incident, request.user, 'serie', `Serie ${serie} eliminada de la visita ${numero_visita}`)
    return corrected(`Serie ${serie} eliminada de la visita ${numero_visita}.`, incident, numero_visita)
  }),

  post(`${PREFIX}.agregar-foto-historial`, OF_TICKET, async request => {
    const { foto } = validate({ foto: [required, image, max(20_000)] })
    // Called only for its refusals: an unknown incident or visit number must stop the request
    // before a file is written.
    named(request)
    const path = await storePrivate(foto, 'visitas')
    // Others may have changed the visit while the photo was written.
    const { visit, change } = named(request)
    // Appends to the photos as they are after the wait. Using a visit read before it would
    // overwrite photos that others added meanwhile.
    change({ fotos: [...(visit.fotos ?? []), path] })
    return back()
  }),

  del(`${PREFIX}.eliminar-foto-historial`, OF_TICKET, request => {
    const { visit, change } = named(request)
    const { foto_path } = validate({ foto_path: [required] })
    // Only a path listed in this visit may go on to forgetPhoto, since the path comes from the
    // request.
    if (!visit.fotos?.includes(foto_path)) throw refused('Esta foto ya no está en la visita.')
    // The visit lets go of the photo before the file is dropped, so it does not list a file that
    // is already gone.
    change({ fotos: visit.fotos.filter(path => path !== foto_path) })
    forgetPhoto(foto_path)
    return back()
  }),
]
