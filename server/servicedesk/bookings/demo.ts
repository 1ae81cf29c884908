/*
 * Fills the demo calendar with bookings around today and lets Coordinador see both calendars.
 * Everything follows from the index through remainders of different divisors, so the mix of
 * states, kinds, hours and technicians is the same on each run and only the dates move with today.
 */
import type { VisitBooking } from '@/servicedesk/model/booking'
import { CHILE_ID, communes, regionsOf } from '../../accounts/geography/records'
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { DEMO_SHOPS } from '../merchants/demoShops'
import { MAY } from '../permissions'
import { bookings } from './bookings'

/**
 * The pick shifts by one place after six bookings. Otherwise all bookings by weekdays would share
 * one state; as it is, index 5 gets cancelada and index 11 confirmada.
 */
const STATES = ['confirmada', 'pendiente', 'completada', 'confirmada', 'reprogramada', 'cancelada']
/**
 * Used in turn by the bookings without a date: index 5 takes the first pair, 11 the second, 17 the
 * single day.
 */
const WEEKDAYS = [['lunes', 'miercoles'], ['martes', 'jueves'], ['viernes']]
const COUNT = 46

/** Visits around today, one day fuller than a month has room for. */
export default function demo() {
  grant('Coordinador', [MAY.seeBookings, MAY.seePriorities])
  for (let index = 0; index < COUNT; index++) {
    // The same as that of the incident for which the visit was agreed.
    const shop = DEMO_SHOPS[(index * 7) % 52]!
    const isOpen = index % 5 < 3
    const region = regionsOf(CHILE_ID).find(({ nombre }) => nombre === shop.region)
    const isFixed = index % 6 !== 5
    // From 9 to 16, so the end two hours later lies between 11 and 18 and needs no padding.
    const hour = 9 + (index % 8)
    // The fixed ones among the first six share the day after tomorrow, which makes it the full
    // one. The others spread from 14 days back to 19 ahead: index 7 gives 35 % 34 - 14, or 13 days
    // ago.
    const when: Partial<VisitBooking> = isFixed
      ? { tipo_agendamiento: 'fecha_fija', fecha_reserva: dayIn(index < 6 ? 2 : ((index * 5) % 34) - 14) }
      : { tipo_agendamiento: 'rango_dias', dias_semana_rango: WEEKDAYS[Math.floor(index / 6) % 3] }
    // Ids run one ahead of the index, so booking 2 belongs to incident 1001. The spread of when
    // replaces the kind set just above it.
    bookings.create({
      id: index + 1,
      tipo_agendamiento: 'fecha_fija',
      ...when,
      estado: STATES[(index + Math.floor(index / 6)) % STATES.length]!,
      hora_inicio: `${String(hour).padStart(2, '0')}:00`,
      hora_fin: `${hour + 2}:00`,
      codigo_comercio: shop.codigo_comercio,
      nombre_comercio: shop.nombre_fantasia,
      direccion_comercio: index % 9 ? (shop.dir_concat ?? null) : null,
      contacto_nombre: 'Encargado de turno',
      telefono_contacto: `+5698220${String(1000 + index)}`,
      id_incidente: isOpen && index % 3 ? 1000 + index : null,
      id_tecnico: index % 4 ? 5 + (index % 2) : null,
      id_proveedor: index % 5 ? null : 1,
      id_region: region?.id ?? null,
      id_comuna: communes.first({ nombre: shop.comuna ?? '' })?.id ?? null,
      texto_original_cliente: index % 2 ? 'Pueden pasar en la mañana, antes de las 12' : null,
    })
  }
}
