/*
 * Subscribes to two realtime channels and passes what they bring to the callbacks in Hearing,
 * either directly or as a change of ChatState. The company channel lasts from connect until the
 * function it returned is called; the conversation channel is replaced at each join. connect has
 * to come first, since join takes the connection and the prefix from it.
 */
import type { Realtime, Subscription } from '@/lib/realtime'
import {
  type ChatState,
  deleted,
  deletedSomewhere,
  edited,
  editedSomewhere,
  pollChanged,
} from '@/messaging/engine/chatState'
import type { ChatMessage } from '@/messaging/model/chat'
import type { ChatTyping, CompanyChatEvents, ConversationEvents } from '@/messaging/model/chatEvents'

type Hearing = {
  /** A message of any conversation. */
  inCompany: (event: CompanyChatEvents['.mensaje.enviado']) => void
  /** A message of the open one. */
  inConversation: (id: number, message: ChatMessage) => void
  /**
   * `id` is the conversation: company events carry it themselves, while on a conversation's
   * channel it is the one joined.
   */
  receipt: (
    list: 'entregado_por' | 'leido_por',
    reader: ConversationEvents['.mensaje.leido'],
    id: number,
  ) => void
  typing: (who: ChatTyping) => void
  change: (change: (state: ChatState) => ChatState) => void
}

/** The company's channel and that of the open conversation, as long as there is a connection. */
export class ChatChannels {
  private connection: { realtime: Realtime; prefix: string } | undefined
  private conversation: Subscription | undefined

  constructor(private readonly hearing: Hearing) {}

  /**
   * Opens no conversation by itself: whoever connects again has to call join again too.
   */
  connect(realtime: Realtime, prefix: string, tenant: number | null | undefined): () => void {
    // Taken out of the object and called without it, so the callbacks can't rely on `this`.
    const { inCompany, receipt, change } = this.hearing
    this.connection = { realtime, prefix }
    // Without a tenant there is no company channel, but the connection is kept, so join still
    // works.
    const company = tenant ? realtime.join('private', `${prefix}-empresa.${tenant}`) : undefined
    company
      ?.listen('.mensaje.enviado', inCompany)
      .listen<CompanyChatEvents['.mensaje.entregado']>('.mensaje.entregado', event =>
        receipt('entregado_por', event, event.conversacion_id),
      )
      .listen<CompanyChatEvents['.mensaje.leido']>('.mensaje.leido', event =>
        receipt('leido_por', event, event.conversacion_id),
      )
      .listen<CompanyChatEvents['.mensaje.editado']>('.mensaje.editado', event =>
        change(state => editedSomewhere(state, event)),
      )
      .listen<CompanyChatEvents['.mensaje.eliminado']>('.mensaje.eliminado', event =>
        change(state => deletedSomewhere(state, event)),
      )
    // Ends both channels and forgets the connection, after which join subscribes to nothing until
    // the next connect.
    return () => {
      company?.leave()
      this.leave()
      this.connection = undefined
    }
  }

  /**
   * The handlers close over `id`, so a message or receipt is reported for the conversation whose
   * channel brought it.
   */
  join(id: number): void {
    // Comes before the check for a connection, so the earlier conversation is left in either case
    // and two are never heard at once.
    this.leave()
    if (!this.connection) return
    const { inConversation, receipt, typing, change } = this.hearing
    const { realtime, prefix } = this.connection
    this.conversation = realtime
      .join('private', `${prefix}.${id}`)
      .listen<ConversationEvents['.mensaje.enviado']>('.mensaje.enviado', ({ mensaje }) =>
        inConversation(id, mensaje),
      )
      .listen<ConversationEvents['.mensaje.entregado']>('.mensaje.entregado', event =>
        receipt('entregado_por', event, id),
      )
      .listen<ConversationEvents['.mensaje.leido']>('.mensaje.leido', event =>
        receipt('leido_por', event, id),
      )
      .listen<ChatTyping>('.usuario.tipeando', typing)
      .listen<ConversationEvents['.mensaje.editado']>('.mensaje.editado', event =>
        change(state => edited(state, event)),
      )
      .listen<ConversationEvents['.mensaje.eliminado']>('.mensaje.eliminado', event =>
        change(state => deleted(state, event)),
      )
      .listen<ConversationEvents['.encuesta.actualizada']>('.encuesta.actualizada', event =>
        change(state => pollChanged(state, event)),
      )
  }

  /**
   * Can be called repeatedly, or with nothing joined.
   */
  leave(): void {
    this.conversation?.leave()
    this.conversation = undefined
  }
}
