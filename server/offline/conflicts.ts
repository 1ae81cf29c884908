import { page } from '../core/replies'
import { get } from '../core/routes'

/** The screen reads everything from the device. */
export default get('offline.conflicts', { path: '/offline/conflicts' }, () =>
  page('shell/conflicts/Conflicts'),
)
