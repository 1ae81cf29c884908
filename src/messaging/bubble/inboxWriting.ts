/*
 * Describes, for each inbox, where drafts are kept, which outbox line a chat uses and how an
 * answer is turned into a request, so that the small conversation can send without knowing the
 * inbox.
 */
import type { InboxKind } from '@/messaging/bubble/inboxRequests'
import type { NewLetter } from '@/messaging/engine/outbox'
import * as gateway from '@/messaging/gateway/state/drafts'
import { chatKey } from '@/messaging/model/officialInbox'
import type { UnreadInboxChat } from '@/messaging/model/unreadChats'
import * as inbox from '@/messaging/officialInbox/composer/drafts'
import { lineOf } from '@/messaging/officialInbox/state/sendMessage'
import type { KeptInput } from '@/offline/typed/keptInput'

type Writing = {
  /** Where what is half written waits, and what is on its way: the same as in the whole chat. */
  drafts: KeptInput<string>
  /**
   * Finds the draft in the store, while the line below names the chat's queue in the outbox.
   */
  key: string
  line: string
  letterWith: (text: string) => NewLetter
}

/** How each inbox takes an answer. */
export const inboxWriting: Record<InboxKind, (chat: UnreadInboxChat) => Writing> = {
  whatsapp: ({ id }) => ({
    drafts: inbox.drafts,
    key: chatKey({ id }),
    line: lineOf({ id }),
    // The text is repeated beside the body because the thread compares it with arriving messages.
    letterWith: text => ({
      url: route('whatsapp.chat-oficial.enviar-mensaje'),
      body: { conversacion_id: id, mensaje: text },
      text,
    }),
  }),
  textmebot: ({ id, telefono }) => {
    // Drafts and lines go by phone number here. A chat without one uses its id as text, 42
    // becoming '42'.
    const number = { telefono: telefono ?? String(id) }
    return {
      drafts: gateway.drafts,
      key: gateway.numberOf(number),
      line: gateway.lineOf(number),
      letterWith: texto => ({ url: route('textmebot.enviar', id), body: { texto }, text: texto }),
    }
  },
}
