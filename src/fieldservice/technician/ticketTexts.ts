import { workPlace } from '@/fieldservice/model/place'
import {
  type FieldServiceTicketRecord,
  type ServicePointContactRecord,
  ticketStates,
} from '@/fieldservice/model/tickets'
import { visitsOf } from '@/fieldservice/model/visits'
import { dateAs } from '@/lib/dates'
import { type DateInput, toDate } from '@/lib/format'
import { joined } from '@/servicedesk/model/address'
import { defineVocabulary } from '@/ui/vocabulary'

type Placed = Pick<FieldServiceTicketRecord, 'punto_servicio' | 'cliente' | 'ubicacion_descripcion'>

export const placeName = ({ punto_servicio, cliente }: Placed) =>
  punto_servicio?.nombre || cliente?.nombre || 'Sin asignar'

/** Street and number, or the words about the place; nothing when nobody entered either. */
export const streetOf = (ticket: Placed) => {
  const place = workPlace(ticket)
  return joined([place?.direccion, place?.numero_direccion], ' ') || ticket.ubicacion_descripcion || ''
}

/** "7 mar 2025, 10:00"; nothing for a visit that nobody has agreed. */
export function scheduledText(moment: DateInput): string | undefined {
  const date = toDate(moment)
  return date ? dateAs('5 may 2025, 14:30', date) : undefined
}

export const visitCount = ({ historial_visitas }: Pick<FieldServiceTicketRecord, 'historial_visitas'>) =>
  visitsOf(historial_visitas).filter(({ resultado }) => resultado).length

/** In the day's order, with some colours of its own. */
export const dayStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  asignado: { label: 'Asignado', tone: 'info' },
  en_ruta: { label: 'En Ruta', tone: 'info' },
  en_sitio: { label: 'En Sitio', tone: 'primary' },
  en_progreso: { label: 'Trabajando', tone: 'warning' },
  resuelto: { label: 'Resuelto', tone: 'success' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
  cancelado: { label: 'Cancelado', tone: 'error' },
  pausado: ticketStates.term('pausado'),
  en_espera: ticketStates.term('en_espera'),
  resuelto_exitoso: ticketStates.term('resuelto_exitoso'),
  resuelto_sin_exito: ticketStates.term('resuelto_sin_exito'),
})

/** How a finished ticket ended; other states show as they are stored. */
export const endings = defineVocabulary({
  resuelto_exitoso: { label: '✅ Exitoso', tone: 'success' },
  resuelto_sin_exito: { label: '❌ Sin Éxito', tone: 'warning' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
  en_espera: { label: '⏳ En Espera', tone: 'warning' },
})

/** The first telephone, whatever it is for, and the first e-mail. */
export const reachOf = ({ datos }: Pick<ServicePointContactRecord, 'datos'>) => ({
  phone: datos.find(({ tipo }) => tipo === 'telefono' || tipo === 'whatsapp')?.valor,
  email: datos.find(({ tipo }) => tipo === 'email')?.valor,
})
