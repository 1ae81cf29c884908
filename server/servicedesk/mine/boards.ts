/*
 * Shows technicians their own expense reports, newest first, and the terminals registered under
 * their name, sorted by serial. Both lists are narrowed by the id of the signed-in user and take
 * nothing from the address, so nobody can ask for another person's.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { expenseReports, withPeople } from '../expenses/reports'
import { incidents } from '../incidents/records'
import { merchantOf } from '../merchants/records'
import { MAY } from '../permissions'
import { inventorySerials } from '../serials/inventory'

/** `2025-03-07` as people write it. */
const written = (day: string | null | undefined) => day?.slice(0, 10).split('-').reverse().join('/')

export default [
  get('qpl.mi-panel.mis-rendiciones', { permission: MAY.seeOwnReports }, ({ user }) =>
    page('servicedesk/technician/mine/MisRendiciones', {
      rendiciones: expenseReports
        .where({ user_id: user.id })
        .sort((one, other) => other.created_at.localeCompare(one.created_at))
        .map(withPeople),
    }),
  ),

  get('qpl.mi-panel.mis-series', { permission: MAY.seeOwnSerials }, ({ user }) =>
    page('servicedesk/technician/mine/MisSeries', {
      series: inventorySerials
        .where({ tecnico_id: user.id })
        .sort((one, other) => one.serie.localeCompare(other.serie))
        .map(serial => {
          const incident = incidents.find(serial.id_incidente)
          // merchantOf needs only a codigo_comercio, so the serial itself can be handed in.
          const merchant = merchantOf(serial)
          // The dates must come after the spread to replace the stored ones: 2025-03-07 becomes
          // 07/03/2025. An incident or merchant that isn't found leaves its field empty and the
          // terminal stays listed.
          return {
            ...serial,
            fecha_retiro: written(serial.fecha_retiro),
            fecha_devolucion: written(serial.fecha_devolucion),
            incidente: incident && { id: incident.id, ticket_qpl_interno: incident.ticket_qpl_interno },
            comercio: merchant && {
              codigo_comercio: merchant.codigo_comercio,
              nombre_fantasia: merchant.nombre_fantasia,
            },
          }
        }),
    }),
  ),
]
