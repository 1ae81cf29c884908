/*
 * Serves the page of the automations and the catalogue behind it, which lists them and adds new
 * ones for one of four channels. Without `can`, the catalogue makes no routes to change or delete
 * them.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { max, oneOf, optional, required } from '../../core/validation'
import { catalogue } from '../centre/catalogue'
import { MAY } from '../permissions'
import { automations } from '../records'

const permission = MAY.manageAutomations

export default [
  get('admin.central.automations.index', { permission }, () =>
    page('callcentre/automations/CentralAutomationsPage'),
  ),
  ...catalogue('admin.central.api.automations', {
    permission,
    records: automations,
    param: 'automationId',
    rules: {
      name: [required, max(120)],
      channel: [required, oneOf('voice', 'chat', 'sms', 'email')],
      description: [optional, max(500)],
    },
  }),
]
