/*
 * Serves the page of schedules and the routes for its two lists, intervals and schedules.
 * catalogue makes the routes of each list, and both lists share one permission and the same rules.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { max, optional, required } from '../../core/validation'
import { catalogue } from '../centre/catalogue'
import { MAY } from '../permissions'
import { intervals, schedules } from '../records'

const permission = MAY.manageSchedules
/**
 * Shared by both lists, so a change here affects intervals as well as schedules.
 */
const rules = { name: [required, max(120)], description: [optional, max(500)] }

export default [
  get('admin.central.schedules.index', { permission }, () =>
    page('callcentre/schedules/CentralSchedulesPage'),
  ),
  ...catalogue('admin.central.api.intervals', {
    permission,
    records: intervals,
    param: 'intervalId',
    can: ['destroy'],
    rules,
  }),
  ...catalogue('admin.central.api.schedules', {
    permission,
    records: schedules,
    param: 'scheduleId',
    can: ['destroy'],
    rules,
  }),
]
