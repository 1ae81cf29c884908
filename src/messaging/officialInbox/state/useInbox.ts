import { createContext, use, useSyncExternalStore } from 'react'
import type { FileKind } from '@/messaging/model/messageKinds'
import type { Channel, InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { changedInList, isOpenTo } from '@/messaging/officialInbox/state/events'
import { type Chat, type InboxState, openChat } from '@/messaging/officialInbox/state/inboxState'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { sendFile, sendText } from '@/messaging/officialInbox/state/sendMessage'

export const InboxContext = createContext<InboxStore | null>(null)

export function useInboxStore(): InboxStore {
  const store = use(InboxContext)
  if (!store) throw new Error('Only parts of the inbox page know its state')
  return store
}

/** A part of the inbox's state; the caller is drawn again only when that part changes. */
export function useInboxState<Part>(part: (state: InboxState) => Part): Part {
  const store = useInboxStore()
  return useSyncExternalStore(store.subscribe, () => part(store.getState()))
}

export const useOpenChat = (): Chat | undefined => useInboxState(openChat)

/** False once a conversation was handed on to somebody whose chats this user may not open. */
export const useMayAnswer = (conversation: InboxConversation | undefined): boolean =>
  isOpenTo(useInboxStore().options, conversation ?? {})

/** Where the composer takes texts from tools. It sets this while it is on screen. */
export const composer: { insertText: (text: string) => void } = { insertText: () => undefined }

/**
 * What controls, composer tools and dialogs of the open conversation work with. Whatever takes time keeps the
 * `conversation` it began with: another one may be open when it ends.
 */
export function useInbox() {
  const store = useInboxStore()
  const conversation = useInboxState(state => openChat(state)?.conversation ?? null)
  return {
    store,
    conversation,
    /** What it takes stands in the thread until the server has it. */
    enviarMensaje: (text: string, kind: 'text' | FileKind = 'text', file?: File): void => {
      if (!conversation) return
      if (kind === 'text') sendText(store, conversation, text)
      else void sendFile(store, conversation, kind, file, text)
    },
    /** Puts a message that a tool sent into its own conversation, once. */
    fileMessage: (mensaje: InboxMessage, change?: Partial<InboxConversation>): void =>
      store.fileMessage(mensaje, conversation ?? { id: mensaje.conversacion_id }, change),
    /** Takes over what a control changed, for the conversation of that id, open or not. */
    changeConversation: (id: number | string, canal: Channel, change: Partial<InboxConversation>): void =>
      store.set(state => changedInList(state, { id, canal }, change, store.viewer())),
    insertText: (text: string): void => composer.insertText(text),
  }
}
