/** As the inboxes name them. */
export type MessageKind =
  | 'text'
  | 'image'
  | 'audio'
  | 'video'
  | 'document'
  | 'sticker'
  | 'location'
  | 'reaction'
  | 'template'
  | 'interactive'
  | 'contacts'
export type FileKind = 'image' | 'audio' | 'video' | 'document'
/** As the chats of staff and customers name them. */
export type ChatMessageKind = 'texto' | 'imagen' | 'video' | 'audio' | 'archivo' | 'ubicacion'

type Kind = {
  label: string
  /** What stands in lists for a message without words. */
  words?: string
  /** Where the chats of staff and customers, the portals among them, and the dialog that forwards say it otherwise. */
  chatWords?: string
  portalWords?: string
  forwardedWords?: string
  chatName?: ChatMessageKind
  /** It goes on to another conversation as it is; of the others only their text does. */
  isForwarded?: boolean
}

/** What is known of each kind of message. How it is drawn is its chat's own. */
export const MESSAGE_KINDS: Readonly<Record<MessageKind, Kind>> = {
  text: { label: 'Texto', chatName: 'texto' },
  image: {
    label: 'Imagen',
    words: '📷 Imagen',
    chatName: 'imagen',
    isForwarded: true,
  },
  audio: {
    label: 'Audio',
    words: '🎤 Audio',
    chatWords: '🎙 Audio',
    forwardedWords: '🎵 Audio',
    chatName: 'audio',
    isForwarded: true,
  },
  video: {
    label: 'Video',
    words: '🎥 Video',
    portalWords: '🎬 Video',
    chatName: 'video',
    isForwarded: true,
  },
  document: {
    label: 'Documento',
    words: '📄 Documento',
    chatWords: '📎 Archivo',
    chatName: 'archivo',
    isForwarded: true,
  },
  sticker: { label: 'Sticker', words: 'Sticker', isForwarded: true },
  location: { label: 'Ubicación', words: '📍 Ubicación', chatName: 'ubicacion', isForwarded: true },
  reaction: { label: 'Reacción' },
  template: { label: 'Template' },
  interactive: { label: 'Interactivo' },
  contacts: { label: 'Contacto', words: '👤 Contacto', isForwarded: true },
}

/** What the channel takes of a file, by its ending and its size. */
export const CHANNEL_FILES: Readonly<Record<FileKind, { endings: readonly string[]; megabytes: number }>> = {
  image: { endings: ['jpg', 'jpeg', 'png', 'webp'], megabytes: 5 },
  video: { endings: ['mp4', '3gp'], megabytes: 16 },
  audio: { endings: ['mp3', 'm4a', 'aac', 'amr', 'ogg'], megabytes: 16 },
  document: { endings: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'txt'], megabytes: 100 },
}

type Name = string | null | undefined

/** Servers may send kinds that nobody here knows: of those nothing is known. */
export const kindOf = (name: Name): Partial<Kind> =>
  name && Object.hasOwn(MESSAGE_KINDS, name) ? MESSAGE_KINDS[name as MessageKind] : {}

/** What a file is sent as, by its MIME type. */
export function fileKindOf(type: string): FileKind {
  const kind = type.split('/')[0]
  return kind === 'image' || kind === 'audio' || kind === 'video' ? kind : 'document'
}

/** The files that the TextMeBot gateway takes, by its names. */
const GATEWAY_FILES = { imagen: 'image', audio: 'audio', documento: 'document' } as const

export type GatewayFileKind = keyof typeof GATEWAY_FILES
export const gatewayKindOf = (name: GatewayFileKind): FileKind => GATEWAY_FILES[name]

/** By its name in the chats of staff and customers. */
export const chatKindOf = (name: Name): Partial<Kind> =>
  Object.values(MESSAGE_KINDS).find(({ chatName }) => chatName && chatName === name) ?? {}
