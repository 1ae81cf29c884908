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
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { shortened } from '@/messaging/thread/body/payload'

const common = ({ contenido }: InboxMessage) => shortened(contenido || 'Mensaje', 50)
const captioned =
  (word: string) =>
  ({ contenido }: InboxMessage) =>
    contenido ? `${word}: ${shortened(contenido, 30)}` : word

type Kind = [icon: LucideIcon, summary: (message: InboxMessage) => string]

const KINDS: Record<string, Kind> = {
  image: [Image, captioned('📷 Imagen')],
  audio: [Mic, captioned('🎵 Audio')],
  video: [Video, captioned('🎥 Video')],
  document: [File, message => `📄 Documento: ${message.media_filename || message.contenido || 'Archivo'}`],
  location: [MapPin, message => `📍 Ubicación: ${message.location_name || 'Ubicación compartida'}`],
  reaction: [Heart, common],
  template: [FileText, common],
  interactive: [Pointer, common],
  contacts: [BookUser, common],
}

/** What a message is, in a picture and a line. */
export function summaryOf(message: InboxMessage): { icon: LucideIcon; text: string } {
  const [icon, summary] = (Object.hasOwn(KINDS, message.tipo) && KINDS[message.tipo]) || [
    MessageSquare,
    common,
  ]
  return { icon, text: summary(message) }
}
