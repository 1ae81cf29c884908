import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { storeFile } from '../../core/storage'
import { file, fileOf, max, oneOf, required, validate } from '../../core/validation'
import { PERMISSION } from './records'

/** What WhatsApp takes: endings, and megabytes at most. */
const KINDS = {
  image: [['jpg', 'jpeg', 'png', 'webp'], 5],
  video: [['mp4', '3gp'], 16],
  audio: [['mp3', 'm4a', 'aac', 'amr', 'ogg'], 16],
  document: [['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'txt'], 100],
} as const

/** Pictures are part of some templates, too. */
const UPLOADERS = [PERMISSION, 'gestionar plantillas whatsapp']

/** Files that go out with a message later: its address comes back. */
export default post('whatsapp.flujos.upload-media', { permission: UPLOADERS }, async () => {
  const { tipo } = validate({ tipo: [required, oneOf('image', 'video', 'audio', 'document')] })
  const [extensions, megabytes] = KINDS[tipo]
  const labels = { file: 'archivo' }
  const { file: sent } = validate({ file: [required, file, fileOf(...extensions)] }, { labels })
  if (sent.size === 0) throw refused('El archivo está vacío.')
  validate({ file: [required, file, max(megabytes * 1024)] }, { labels })
  const url = `/storage/${await storeFile(sent, 'whatsapp')}`
  return { success: true, url, ...(tipo === 'document' && { filename: sent.name }) }
})
