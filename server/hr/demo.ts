/*
 * Grants the demo roles their HR permissions and fills the national lists. Every role but the
 * outsiders gets the portal; human resources and the technicians get more on top.
 */
import { grant } from '../core/demo'
import { roles } from '../core/staff'
import { fillNationalLists } from './firstDay'
import { MAY } from './permissions'

const OUTSIDERS = ['Cliente', 'Proveedor', 'Técnico Externo']

const FOR_ALL = [
  MAY.seePortal,
  MAY.seeNews,
  MAY.seeEvents,
  MAY.seeDocuments,
  MAY.seeCourses,
  MAY.seeAgreements,
  MAY.seeLinks,
  MAY.clockIn,
  'marcar asistencia',
]

/** Who reads the portal, who runs it, and the lists behind the employees' files. */
export default function demo() {
  for (const { name } of roles.all()) if (!OUTSIDERS.includes(name)) grant(name, FOR_ALL)
  // Takes all of MAY but the one exception, so a permission added there reaches this role by
  // itself.
  grant('Recursos Humanos', [
    ...Object.values(MAY).filter(name => name !== MAY.seeOwnReceipts),
    'ver asistencia rrhh',
    'ver horarios rrhh',
    'ver turnos rrhh',
    'ver horas extra rrhh',
    'ver puntos qr rrhh',
  ])
  grant('Técnico', [MAY.seeOwnReceipts])

  fillNationalLists()
}
