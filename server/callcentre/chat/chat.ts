/*
 * Declares the admin's live chat page and three lists for it, all behind one permission. Each list
 * is handed to `answered` as a function, not as a result, so that `answered` decides when the
 * records are read.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { cannedAnswers, interactions, websites } from '../records'

const permission = MAY.seeChat

export default [
  get('admin.central.chat.index', { permission }, () => page('callcentre/chat/CentralLiveChatPage')),
  get(
    'admin.central.api.chat.websites',
    { permission },
    answered(() => websites.all()),
  ),
  get(
    'admin.central.api.chat.interactions',
    { permission },
    answered(() => interactions.all()),
  ),
  get(
    'admin.central.api.chat.canned-answers',
    { permission },
    answered(() => cannedAnswers.all()),
  ),
]
