/*
 * Adds icons to the message kinds of the model, whose labels it reuses, and makes a vocabulary of
 * them for the charts.
 */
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
import type { ReactNode } from 'react'
import { MESSAGE_KINDS, type MessageKind } from '@/messaging/model/messageKinds'
import { defineVocabulary, type Term } from '@/ui/vocabulary'

/**
 * Typed as a full record, so a kind added to the model fails to compile until it has an icon.
 */
const ICONS: Record<MessageKind, ReactNode> = {
  text: <MessageSquare />,
  image: <Image />,
  audio: <Mic />,
  video: <Video />,
  document: <FileText />,
  sticker: <Smile />,
  location: <MapPin />,
  reaction: <SmilePlus />,
  template: <LayoutTemplate />,
  interactive: <MousePointerClick />,
  contacts: <Contact />,
}

/**
 * `Object.entries` and `Object.fromEntries` lose the exact key type, hence the two casts; the
 * record above vouches for the keys.
 */
export const messageKinds = defineVocabulary(
  Object.fromEntries(
    Object.entries(ICONS).map(([kind, icon]) => [
      kind,
      { label: MESSAGE_KINDS[kind as MessageKind].label, tone: 'info' as const, icon },
    ]),
  ) as Record<MessageKind, Term>,
)
