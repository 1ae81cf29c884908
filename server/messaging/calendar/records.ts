/*
 * Declares the collections that the calendar works on, with the defaults a new record takes, and
 * registers a person's coming appointments as open work.
 */
import {
  type Appointment,
  type AvailabilityRule,
  type Professional,
  takesPlace,
} from '@/messaging/model/appointments'
import { holdsWork } from '../../accounts/users/openWork'
import { today } from '../../core/days'
import { collection } from '../../core/records'

export const appointments = collection<Appointment>('whatsapp_citas', { defaults: { estado: 'pendiente' } })
export const professionals = collection<Professional>('whatsapp_profesionales')
export const availabilityRules = collection<AvailabilityRule>('whatsapp_disponibilidades', {
  defaults: { activo: true },
})

// A person is reached through the professionals linked to them, and today's appointments count.
// Those without a professional are looked up as 0.
holdsWork('cita agendada', 'citas agendadas', person => {
  const own = new Set(professionals.where({ id_usuario: person }).map(({ id }) => id))
  return appointments.count(
    one => own.has(one.id_profesional ?? 0) && one.fecha >= today() && takesPlace(one),
  )
})
