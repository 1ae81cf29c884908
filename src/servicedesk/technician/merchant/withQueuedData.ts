/*
 * Lays requests that still wait in the queue over an incident and its contacts. Requests are
 * picked by the path they are addressed to, then their data becomes fields of the incident or
 * extra contacts. The result is a new object and a new list; what was passed in stays unchanged.
 */
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'

/**
 * The part of a queued visit that is read here, under the names that AgregarAgendamientoDialog
 * sends.
 */
type Sent = {
  numero_fecha?: string
  fecha?: string
  dias_semana?: string[]
  hora_inicio?: string
  hora_fin?: string
}

type MerchantData = { incidente: IncidentRecord; contacts: MerchantContactRecord[] }

/**
 * The merchant's data with what was entered here and waits for a connection: otherwise a second agreed visit would
 * take the window of the first.
 */
export function withQueuedData({ incidente, contacts }: MerchantData, queue: QueuedRequest[]): MerchantData {
  const { id, codigo_comercio } = incidente
  // A refused request no longer counts, but one that failed in another way is still waiting.
  const waiting = queue.filter(({ failure }) => !failure?.refused)
  // Both addresses are made absolute and compared by path alone, so a relative and a full URL
  // match and a query makes no difference.
  const sentTo = (name: string) => {
    const { pathname } = new URL(route(name, id), location.href)
    return waiting.filter(({ url }) => new URL(url, location.href).pathname === pathname)
  }
  const addresses = sentTo('qpl.mi-panel.actualizar-direccion').map(({ data }) => data)
  const windows = sentTo('qpl.mi-panel.agregar-agendamiento').map(({ data }) => windowOf(data as Sent))
  // The server hasn't given this person an id yet, so the negated timestamp stands in and can't
  // meet a positive one. The phone number is used for WhatsApp too.
  const people = sentTo('qpl.mi-panel.agregar-contacto').map(({ data, timestamp }) => {
    const person = data as Pick<MerchantContactRecord, 'contacto' | 'telefono' | 'email' | 'cargo'>
    return { ...person, id: -timestamp, codigo_comercio, whatsapp: person.telefono }
  })
  // Later sources win: of two waiting corrections to the address, the one further on in the queue
  // shows.
  return {
    incidente: Object.assign({}, incidente, ...addresses, ...windows),
    contacts: [...contacts, ...people],
  }
}

/**
 * For numero_fecha '2' this fills fecha_agendamiento_2, hora_inicio_2 and hora_fin_2. Without a
 * date the days are joined, so ['lunes', 'jueves'] becomes 'lunes,jueves'.
 */
const windowOf = ({ numero_fecha, fecha, dias_semana, hora_inicio, hora_fin }: Sent) => ({
  [`fecha_agendamiento_${numero_fecha}`]: fecha ?? dias_semana?.join(','),
  [`hora_inicio_${numero_fecha}`]: hora_inicio,
  [`hora_fin_${numero_fecha}`]: hora_fin,
})
