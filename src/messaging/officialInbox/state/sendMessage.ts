import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { type Letter, type NewLetter, post } from '@/messaging/engine/outbox'
import { CHANNEL_FILES, type FileKind, kindOf } from '@/messaging/model/messageKinds'
import {
  channelOf,
  chatKey,
  type InboxConversation,
  type InboxMessage,
} from '@/messaging/model/officialInbox'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { toast } from '@/ui/toast'

const PATH = '/whatsapp/chat-oficial'

/** The field of each kind's text. Its address and the field of its file go by its name. */
const TEXT_FIELDS: Record<FileKind, string | null> = {
  image: 'caption',
  video: 'caption',
  audio: null,
  document: 'filename',
}

const LINE = 'whatsapp '
/** Where the unsent messages of a conversation wait. */
export const lineOf = (conversation: Pick<InboxConversation, 'id' | 'canal'>) => LINE + chatKey(conversation)
/** Its `chatKey`, if it is one of this inbox. */
export const keyOfLine = (line: string) => (line.startsWith(LINE) ? line.slice(LINE.length) : undefined)

const isSocial = (conversation: InboxConversation) => channelOf(conversation) !== 'whatsapp'

function send(
  store: InboxStore,
  conversation: InboxConversation,
  path: string,
  letter: Omit<NewLetter, 'url'>,
) {
  const after = store.getState().chats.get(chatKey(conversation))?.messages.at(-1)?.id
  post(lineOf(conversation), { ...letter, url: `${PATH}/${path}`, after })
}

/** From here on it stands in the thread until the server has it. */
export function sendText(store: InboxStore, conversation: InboxConversation, text: string): void {
  const canal = channelOf(conversation)
  const body: Letter['body'] = [
    ['conversacion_id', String(conversation.id)],
    ['mensaje', text],
  ]
  if (isSocial(conversation)) body.push(['canal', canal])
  send(store, conversation, isSocial(conversation) ? 'enviar-mensaje-social-inbox' : 'enviar-mensaje', {
    body,
    text,
  })
}

/** False for what the channel wouldn't take, which is told at once. */
export async function sendFile(
  store: InboxStore,
  conversation: InboxConversation,
  kind: FileKind,
  picked: File | undefined,
  text = '',
): Promise<boolean> {
  const complain = (reason: string) => {
    toast.error(reason)
    return false
  }
  const textField = TEXT_FIELDS[kind]
  if (isSocial(conversation))
    return complain(`Solo mensajes de texto soportados para ${channelOf(conversation)}`)
  if (!picked || textField === undefined) return complain('Tipo de mensaje no soportado')
  const file = kind === 'image' ? await smallEnough(picked) : picked
  const complaint = complaintAbout(file, kind)
  if (complaint) return complain(complaint)

  const word = kindOf(kind).label!.toLowerCase()
  const body: Letter['body'] = [
    ['conversacion_id', String(conversation.id)],
    [word, file],
  ]
  if (textField && text) body.push([textField, text])
  send(store, conversation, `enviar-${word}`, { body, text: kind === 'document' ? '' : text, files: [file] })
  return true
}

/** Under such a name the channel takes what was recorded as a voice note. */
export const sendVoice = (store: InboxStore, conversation: InboxConversation, sound: Blob) =>
  sendFile(
    store,
    conversation,
    'audio',
    new File([sound], `audio_${Date.now()}.ogg`, { type: 'audio/ogg; codecs=opus' }),
  )

const MEGABYTE = 1024 * 1024
/** As sharp as a screen shows it. */
const SHARP = { maxWidth: 2560, maxHeight: 2560, initialQuality: 0.85, targetKB: 4000 }

/** Photos of today's phones are larger than the channel takes. */
async function smallEnough(photo: File): Promise<File> {
  if (photo.size <= CHANNEL_FILES.image.megabytes * MEGABYTE) return photo
  return comprimirImagen(photo, SHARP).catch(() => photo)
}

const endingOf = ({ name }: File) => (/\.(\w+)$/.exec(name)?.[1] ?? '').toLowerCase()

/** Named before it goes out: the channel's own refusal comes late, and says little. */
function complaintAbout(file: File, kind: FileKind): string | undefined {
  const { endings, megabytes } = CHANNEL_FILES[kind]
  const ending = endingOf(file)
  // What was recorded here is converted on its way.
  if (kind !== 'audio' && !endings.includes(ending)) {
    const known = endings.map(one => one.toUpperCase()).join(', ')
    return `WhatsApp no acepta "${file.name}". Envía un archivo ${known}.`
  }
  if (file.size === 0) return `"${file.name}" está vacío: no hay nada que enviar.`
  if (file.size > megabytes * MEGABYTE)
    return `WhatsApp no acepta "${file.name}": pesa más de ${megabytes} MB.`
}

/** For events that bring an own message before the answer to it. */
export const isSameMessage = ({ contenido, mensaje, direccion }: InboxMessage, { text }: Letter) =>
  direccion === 'saliente' && (contenido || mensaje || '') === text
