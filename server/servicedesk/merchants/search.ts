import { get } from '../../core/routes'
import { MAY as CHATS } from '../../messaging/permissions'
import { MAY } from '../permissions'
import { merchants } from './records'

/** All merchants at once: whoever chooses one searches on the spot. */
export default get(
  'qpl.incidentes.search-comercios',
  {
    path: '/qpl/incidentes/search-comercios',
    permission: [MAY.seeIncidents, MAY.seePeople, MAY.work, CHATS.readInbox],
  },
  () => merchants.all(),
)
