import { useEffect, useSyncExternalStore } from 'react'
import { call } from '@/lib/http'
import { Watched } from '@/lib/store'
import type { ConversationTag } from '@/messaging/model/officialInbox'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'

/** The company's tags, asked for once by everything on the inbox page that shows them. */
class TagCatalogue extends Watched {
  private tags: ConversationTag[] | undefined
  private asking: Promise<void> | undefined

  getTags = () => this.tags

  /** Whoever needs the tags next asks again if no answer came. */
  load = () => {
    if (this.tags) return
    this.asking ??= this.reload().finally(() => {
      this.asking = undefined
    })
  }
  reload = async () => {
    const url = route('whatsapp.chat-oficial.tags.index')
    const reply = await call<{ tags?: ConversationTag[] }>('GET', url).catch(() => undefined)
    if (!reply) return
    this.tags = reply.tags ?? []
    this.tell()
  }
}

const catalogues = new WeakMap<InboxStore, TagCatalogue>()

function catalogueOf(store: InboxStore): TagCatalogue {
  const known = catalogues.get(store) ?? new TagCatalogue()
  catalogues.set(store, known)
  return known
}

/** Undefined until they are known. `reload` after the catalogue was changed. */
export function useTagCatalogue(): { tags: ConversationTag[] | undefined; reload: () => Promise<void> } {
  const catalogue = catalogueOf(useInboxStore())
  useEffect(catalogue.load, [catalogue])
  return { tags: useSyncExternalStore(catalogue.subscribe, catalogue.getTags), reload: catalogue.reload }
}
