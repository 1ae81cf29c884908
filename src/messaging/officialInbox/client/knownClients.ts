import { call } from '@/lib/http'
import type { CrmContext, InboxActivity, InboxChatNote, InboxClientData } from '@/messaging/model/clientData'
import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { KeptAnswers } from '@/messaging/officialInbox/client/keptAnswers'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'

type Which = Pick<InboxConversation, 'id' | 'canal'>

const address = (action: string, { id }: Which) =>
  route(`whatsapp.chat-oficial.conversacion.${action}`, { conversacion: id })

/** What this page knows of the customers behind its conversations. */
class KnownClients {
  readonly clients = new KeptAnswers<InboxClientData>()
  readonly histories = new KeptAnswers<InboxActivity[]>()
  readonly contexts = new KeptAnswers<CrmContext>()
  /** Notes written or heard of here, which the client's data may not hold yet. */
  readonly freshNotes = new KeptAnswers<readonly InboxChatNote[]>()

  async loadClient(which: Which, signal?: AbortSignal): Promise<void> {
    const key = chatKey(which)
    const before = this.freshNotes.read(key).data ?? []
    const question = call<InboxClientData>('GET', address('datos-cliente', which), { signal })
    if (await this.clients.load(key, question, signal))
      this.freshNotes.change(key, (notes = []) => notes.filter(note => !before.includes(note)))
  }

  /** After the conversation was tied to somebody else: what was known is theirs no longer, even if nothing new comes. */
  async refresh(which: Which): Promise<void> {
    const key = chatKey(which)
    this.contexts.forget(key)
    await this.loadClient(which)
    if (this.clients.read(key).hasFailed) this.clients.change(key, () => undefined)
  }

  loadHistory(which: Which, signal?: AbortSignal): Promise<unknown> {
    const question = call<{ actividades?: InboxActivity[] }>('GET', address('actividades', which), {
      query: { canal: channelOf(which), limit: 50 },
      signal,
    })
    return this.histories.load(
      chatKey(which),
      question.then(({ actividades = [] }) => actividades),
      signal,
    )
  }

  loadContext(which: Which, signal?: AbortSignal): Promise<unknown> {
    const question = call<{ contexto?: CrmContext | null }>('GET', address('datos-crm', which), { signal })
    return this.contexts.load(
      chatKey(which),
      question.then(({ contexto }) => contexto ?? {}),
      signal,
    )
  }

  /** A note comes once, whether as an answer or as news. */
  agregarNotaBroadcast(key: string, note: InboxChatNote): void {
    this.freshNotes.change(key, (notes = []) =>
      notes.some(({ id }) => id === note.id) ? notes : [...notes, note],
    )
  }
}

const known = new WeakMap<InboxStore, KnownClients>()

/** Lives as long as the inbox page. */
export function useKnownClients(): KnownClients {
  const store = useInboxStore()
  const clients = known.get(store) ?? new KnownClients()
  known.set(store, clients)
  return clients
}

/** The client's notes, each once, the newest last. */
export function mergedNotes(
  loaded: readonly InboxChatNote[] = [],
  fresh: readonly InboxChatNote[] = [],
): readonly InboxChatNote[] {
  const ids = new Set(loaded.map(({ id }) => id))
  return [...loaded, ...fresh.filter(({ id }) => !ids.has(id))]
}
