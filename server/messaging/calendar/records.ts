import type { Appointment, AvailabilityRule, Professional } from '@/messaging/model/appointments'
import { collection } from '../../core/records'

export const appointments = collection<Appointment>('whatsapp_citas', { defaults: { estado: 'pendiente' } })
export const professionals = collection<Professional>('whatsapp_profesionales')
export const availabilityRules = collection<AvailabilityRule>('whatsapp_disponibilidades', {
  defaults: { activo: true },
})
