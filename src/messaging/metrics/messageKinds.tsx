import {
  Contact,
  FileText,
  Image,
  LayoutTemplate,
  MapPin,
  MessageSquare,
  Mic,
  MousePointerClick,
  Smile,
  SmilePlus,
  Video,
} from 'lucide-react'
import type { MessageKind } from '@/messaging/model/officialInbox'
import { defineVocabulary } from '@/ui/vocabulary'

export const messageKinds = defineVocabulary<MessageKind>({
  text: { label: 'Texto', tone: 'info', icon: <MessageSquare /> },
  image: { label: 'Imagen', tone: 'info', icon: <Image /> },
  audio: { label: 'Audio', tone: 'info', icon: <Mic /> },
  video: { label: 'Video', tone: 'info', icon: <Video /> },
  document: { label: 'Documento', tone: 'info', icon: <FileText /> },
  sticker: { label: 'Sticker', tone: 'info', icon: <Smile /> },
  location: { label: 'Ubicación', tone: 'info', icon: <MapPin /> },
  reaction: { label: 'Reacción', tone: 'info', icon: <SmilePlus /> },
  template: { label: 'Template', tone: 'info', icon: <LayoutTemplate /> },
  interactive: { label: 'Interactivo', tone: 'info', icon: <MousePointerClick /> },
  contacts: { label: 'Contacto', tone: 'info', icon: <Contact /> },
})
