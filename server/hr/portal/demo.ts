import { today } from '../../core/days'
import { employeeFiles, fileOf } from '../records'

/** Birthdays of this month: one today, one soon, and one later or past, as far as the month has room. */
export default function demo() {
  const [year, month, day] = today().split('-').map(Number)
  const last = new Date(Date.UTC(year!, month!, 0)).getUTCDate()
  const days = [day!, Math.min(last, day! + 4), day! + 12 > last ? 2 : day! + 12]
  for (const [index, user_id] of [4, 3, 95].entries()) {
    // In leap years, which have a 29 February.
    const fecha_nacimiento = `${1988 + index * 4}-${String(month).padStart(2, '0')}-${String(days[index]).padStart(2, '0')}`
    const file = fileOf(user_id)
    if (file) employeeFiles.update(file.id, { fecha_nacimiento })
    else employeeFiles.create({ user_id, fecha_nacimiento })
  }
}
