/*
 * Serves the SMS page, lists accounts and messages, and sends a message from an account. Sending
 * goes through its checks in order: the account must exist, the number and text must be valid, and
 * the account must be active.
 */
import { nowIso } from '../../core/clock'
import { shownMoment } from '../../core/days'
import { filtered } from '../../core/lists'
import { outside } from '../../core/outside'
import { refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { matches, max, required, validate } from '../../core/validation'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { smsAccounts, smsMessages } from '../records'

const permission = MAY.manageSms

/** The mobile network. */
const network = outside<{ to: string }, true>('sms', { after: 300, answer: () => true })

export default [
  get('admin.central.sms.index', { permission }, () => page('callcentre/sms/CentralSmsPage')),
  get(
    'admin.central.api.sms.accounts',
    { permission },
    answered(() => smsAccounts.all()),
  ),
  get(
    'admin.central.api.sms.interactions',
    { permission },
    answered(() =>
      filtered(smsMessages.all(), { sort: '-createdAt' }).map(message => ({
        ...message,
        createdAt: message.createdAt && shownMoment(message.createdAt),
      })),
    ),
  ),
  post(
    'admin.central.api.sms.send',
    { path: '/admin/central/api/sms/accounts/{accountId}/send', permission },
    answered(async ({ params }) => {
      const account = smsAccounts.findOrFail(params.accountId)
      // After an optional plus, the number needs a digit and 6 to 18 more digits, spaces, brackets
      // or hyphens: +56 9 8765 4321 passes, 12345 doesn't.
      const { to, body } = validate(
        { to: [required, max(20), matches(/^\+?\d[\d ()-]{6,18}$/)], body: [required, max(1600)] },
        { labels: { to: 'número destino', body: 'mensaje' } },
      )
      if (!account.active) throw refused('La cuenta SMS está inactiva.')
      // Waits for the network before storing, so a message whose sending throws leaves no row
      // behind.
      await network.ask({ to })
      // The account's number steps in only when its phone is null or undefined.
      const from = account.phone ?? account.number
      return smsMessages.create({ direction: 'outbound', from, to, body, createdAt: nowIso() })
    }),
  ),
]
