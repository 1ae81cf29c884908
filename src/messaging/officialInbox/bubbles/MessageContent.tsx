/*
 * Chooses what fills a bubble by the message's type and guards it with an error boundary. Types
 * outside the table go to SocialContent. If the chosen component throws while rendering,
 * TextContent takes its place, the same component that draws ordinary text.
 */
import { Component, type ComponentType, type ReactNode } from 'react'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { ContactsContent } from '@/messaging/officialInbox/bubbles/kinds/ContactsContent'
import { DocumentContent } from '@/messaging/officialInbox/bubbles/kinds/DocumentContent'
import { InteractiveContent, ReplyButtons } from '@/messaging/officialInbox/bubbles/kinds/InteractiveContent'
import { LocationContent } from '@/messaging/officialInbox/bubbles/kinds/LocationContent'
import { Audio, Picture, Sticker, Video } from '@/messaging/officialInbox/bubbles/kinds/media'
import { SocialContent } from '@/messaging/officialInbox/bubbles/kinds/SocialContent'
import { TemplateContent } from '@/messaging/officialInbox/bubbles/kinds/TemplateContent'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { fieldsOf, listOf, textOf } from '@/messaging/thread/body/payload'

export type ContentProps = { message: InboxMessage }

/**
 * TextContent is declared further down; function declarations are hoisted, so the table can
 * already name it here.
 */
const KINDS: Record<string, ComponentType<ContentProps>> = {
  text: TextContent,
  image: Picture,
  video: Video,
  audio: Audio,
  sticker: Sticker,
  document: DocumentContent,
  location: LocationContent,
  contacts: ContactsContent,
  interactive: InteractiveContent,
  template: TemplateContent,
}

export function MessageContent({ message }: ContentProps) {
  // A plain lookup would also find inherited members: a type called `constructor` would yield a
  // function that is no component.
  const Kind = Object.hasOwn(KINDS, message.tipo) ? KINDS[message.tipo]! : SocialContent
  return (
    <OrText fallback={<TextContent message={message} />}>
      <Kind message={message} />
    </OrText>
  )
}

/**
 * `mensaje` steps in when `contenido` is missing or empty.
 */
function TextContent({ message: { contenido, mensaje, webhook_payload } }: ContentProps) {
  // Quick replies are read from the webhook's payload; without one there are no buttons, and
  // titles that come out empty are filtered away below.
  const options = webhook_payload ? listOf(fieldsOf(webhook_payload).quick_replies) : []
  return (
    <>
      <WrittenText text={contenido || mensaje} />
      <ReplyButtons buttons={options.map(({ title }) => textOf(title)).filter(Boolean)} />
    </>
  )
}

/** A message that can't be drawn shows its text; the others around it stay as they are. */
class OrText extends Component<{ fallback: ReactNode; children: ReactNode }, { failed: boolean }> {
  /**
   * Nothing sets this back to false, so a message that failed keeps showing its text until it is
   * mounted anew.
   */
  override state = { failed: false }
  /**
   * React calls this when a child throws during rendering; errors in event handlers or in promises
   * don't arrive here.
   */
  static getDerivedStateFromError = () => ({ failed: true })
  override render = () => (this.state.failed ? this.props.fallback : this.props.children)
}
