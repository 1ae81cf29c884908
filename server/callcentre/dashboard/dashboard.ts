/*
 * Serves the dashboard page and its realtime data under one permission; `snapshot` is passed on
 * uncalled, for `answered` to run.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { answered } from '../centre/connection'
import { snapshot } from '../centre/live'
import { MAY } from '../permissions'

const permission = MAY.seeDashboard

export default [
  get('admin.central.dashboard', { permission }, () => page('callcentre/dashboard/CentralDashboardPage')),
  get('admin.central.api.realtime', { permission }, answered(snapshot)),
]
