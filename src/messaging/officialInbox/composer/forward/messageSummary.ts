/*
 * Turns a message into an icon and one short line of text. `summaryOf` finds the pair for its
 * `tipo` in `KINDS`, whose function builds the line from the kind's words, the caption, a file
 * name or a place.
 */
import {
  BookUser,
  File,
  FileText,
  Heart,
  Image,
  type LucideIcon,
  MapPin,
  MessageSquare,
  Mic,
  Pointer,
  Video,
} from 'lucide-react'
import { kindOf } from '@/messaging/model/messageKinds'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { shortened } from '@/messaging/thread/body/payload'

const common = ({ contenido }: InboxMessage) => shortened(contenido || 'Mensaje', 50)
const wordOf = ({ tipo }: InboxMessage) => {
  const { words, forwardedWords = words } = kindOf(tipo)
  return forwardedWords
}
/**
 * A caption `Hola` follows the kind's word after a colon; without one the filter drops the empty
 * part, and the colon with it.
 */
const captioned = (message: InboxMessage) =>
  [wordOf(message), message.contenido && shortened(message.contenido, 30)].filter(Boolean).join(': ')

type Kind = [icon: LucideIcon, summary: (message: InboxMessage) => string]

const KINDS: Record<string, Kind> = {
  image: [Image, captioned],
  audio: [Mic, captioned],
  video: [Video, captioned],
  document: [File, one => `${wordOf(one)}: ${one.media_filename || one.contenido || 'Archivo'}`],
  location: [MapPin, one => `${wordOf(one)}: ${one.location_name || 'Ubicación compartida'}`],
  reaction: [Heart, common],
  template: [FileText, common],
  interactive: [Pointer, common],
  contacts: [BookUser, common],
}

/** What a message is, in a picture and a line. */
export function summaryOf(message: InboxMessage): { icon: LucideIcon; text: string } {
  // `Object.hasOwn` keeps a type named like an inherited property, such as `constructor`, from
  // matching. Unlisted types get the plain pair.
  const [icon, summary] = (Object.hasOwn(KINDS, message.tipo) && KINDS[message.tipo]) || [
    MessageSquare,
    common,
  ]
  return { icon, text: summary(message) }
}
