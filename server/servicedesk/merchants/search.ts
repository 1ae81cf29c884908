import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { MAY as CHATS } from '../../messaging/permissions'
import { ownMerchants } from '../ownWork'
import { MAY } from '../permissions'
import { merchants } from './records'

const SEE_ALL: string[] = [MAY.seeIncidents, MAY.seePeople, CHATS.readInbox]

/** All that somebody may know of at once: whoever chooses one searches on the spot. */
export default get(
  'qpl.incidentes.search-comercios',
  { path: '/qpl/incidentes/search-comercios', permission: [...SEE_ALL, MAY.work] },
  ({ user }) =>
    permissionsOf(user).some(name => SEE_ALL.includes(name)) ? merchants.all() : ownMerchants(user),
)
