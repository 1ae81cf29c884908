import type { Saved } from '../../core/records'
import { isHoliday } from './holidays'
import { plannedShifts, type StoredShift, scheduleOf } from './records'
import { type Duty, dutyUnder, weekdayOf } from './workday'

/** Planned for somebody on that day; of several the latest. */
export const shiftOn = (userId: number, day: string): Saved<StoredShift> | undefined =>
  plannedShifts
    .where(
      ({ activo, usuarios, dias, fecha_inicio, fecha_fin }) =>
        activo &&
        usuarios.includes(userId) &&
        dias.includes(weekdayOf(day)) &&
        (fecha_inicio ?? '').slice(0, 10) <= day &&
        day <= (fecha_fin ?? '').slice(0, 10),
    )
    .at(-1)

/** What somebody is to work on a day: a shift that was planned for them, also on holidays, else what their schedule says. */
export function dutyOn(userId: number, day: string): Duty | undefined {
  const shift = shiftOn(userId, day)
  if (shift?.hora_inicio && shift.hora_fin)
    return {
      nombre: shift.nombre,
      hora_entrada: shift.hora_inicio.slice(0, 5),
      hora_salida: shift.hora_fin.slice(0, 5),
      colacion: null,
      isDue: true,
    }
  const schedule = scheduleOf(userId)
  if (!schedule) return undefined
  const duty = dutyUnder(schedule, day)
  return { ...duty, isDue: duty.isDue && !isHoliday(day) }
}
