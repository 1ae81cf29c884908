/*
 * Serves the page of queues and, on a second route under the same permission, the queues
 * themselves as data.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { queues } from '../records'

const permission = MAY.seeQueues

export default [
  get('admin.central.colas.index', { permission }, () => page('callcentre/queues/CentralQueuesPage')),
  get(
    'admin.central.api.colas',
    { permission },
    answered(() => queues.all()),
  ),
]
