/*
 * Serves the voicemail screen, its two lists and one change to a message, all under one
 * permission. Mailboxes go out as stored, messages sorted by `-origdate`.
 */
import { filtered } from '../../core/lists'
import { page } from '../../core/replies'
import { get, patch } from '../../core/routes'
import { flag, required, validate } from '../../core/validation'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { mailboxes, voiceMessages } from '../records'

const permission = MAY.manageVoicemail

export default [
  get('admin.central.voicemail.index', { permission }, () =>
    page('callcentre/voicemail/CentralVoicemailPage'),
  ),
  get(
    'admin.central.api.voicemail.mailboxes',
    { permission },
    answered(() => mailboxes.all()),
  ),
  get(
    'admin.central.api.voicemail.all-messages',
    { permission },
    answered(() => filtered(voiceMessages.all(), { sort: '-origdate' })),
  ),
  patch(
    'admin.central.api.voicemail.messages.update',
    { path: '/admin/central/api/voicemail/messages/{messageId}', permission },
    answered(({ params }) => {
      // Looked up before the body is validated, so an unknown message is refused whatever was
      // sent.
      const { id } = voiceMessages.findOrFail(params.messageId)
      // Only `read` is named in the rules, so it is all that a request can change.
      return voiceMessages.update(id, validate({ read: [required, flag] }))
    }),
  ),
]
