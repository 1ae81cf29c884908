import type { ChatLinkPreview, ChatMention } from '@/messaging/model/chat'
import { nameOf } from './people'
import type { StoredChat } from './records'

/** The people whom a text names, in its order: portals send no list of them. */
export function mentionedIn(chat: StoredChat, text: string): ChatMention[] {
  const found = chat.participantes.map(({ id, persona }) => {
    const nombre = nameOf(persona)
    return { id, nombre, at: text.indexOf(`@${nombre}`) }
  })
  return found
    .filter(({ at }) => at >= 0)
    .sort((one, other) => one.at - other.at)
    .map(({ id, nombre }) => ({ id, nombre }))
}

const WEB_ADDRESS = /https?:\/\/[^\s<]+/i

/** The first address of a text. What stands behind it is the world outside. */
export function linkPreviewOf(text: string): ChatLinkPreview | null {
  // What ends a sentence or a mark isn't the address's.
  const url = WEB_ADDRESS.exec(text)?.[0].replace(/[.,;:!?*`)]+$/, '')
  return url && URL.canParse(url) ? { url, sitio_nombre: new URL(url).hostname, titulo: url } : null
}
