/*
 * Takes a file that a later message will carry, checks it against the limits of its kind, stores
 * it privately and registers its address in readyFiles.
 */
import { CHANNEL_FILES } from '@/messaging/model/messageKinds'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { file, fileOf, max, oneOf, required, validate } from '../../core/validation'
import { readyFiles } from '../files'
import { MAY } from '../permissions'

/** Templates and bots send files, too. */
const UPLOADERS = [MAY.readInbox, MAY.writeTemplates, MAY.writeBots]

/** Files that go out with a message later: its address comes back. */
export default post('whatsapp.flujos.upload-media', { permission: UPLOADERS }, async () => {
  const { tipo } = validate({ tipo: [required, oneOf('image', 'video', 'audio', 'document')] })
  const { endings, megabytes } = CHANNEL_FILES[tipo]
  const labels = { file: 'archivo' }
  const { file: sent } = validate({ file: [required, file, fileOf(...endings)] }, { labels })
  if (sent.size === 0) throw refused('El archivo está vacío.')
  // Size is checked in a second pass, after ending and emptiness, so an empty file gets its own
  // message. A limit of 16 megabytes would be passed on as 16384.
  validate({ file: [required, file, max(megabytes * 1024)] }, { labels })
  const url = `/storage/${await storePrivate(sent, 'plantillas')}`
  // Registered once the storing has succeeded, so a failed one leaves no entry behind.
  readyFiles.create({ address: url, nombre: sent.name })
  return { success: true, url, ...(tipo === 'document' && { filename: sent.name }) }
})
