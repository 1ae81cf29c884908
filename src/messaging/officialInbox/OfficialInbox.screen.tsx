import { Head, usePage } from '@inertiajs/react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import type { SharedPageProps } from '@/lib/page'
import type { Channel } from '@/messaging/model/officialInbox'
import { ChatArea } from '@/messaging/officialInbox/ChatArea'
import { ClientPanel } from '@/messaging/officialInbox/client/ClientPanel'
import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { EmptyState } from '@/messaging/officialInbox/header/EmptyState'
import { InboxHeader } from '@/messaging/officialInbox/header/InboxHeader'
import { ConversationSidebar } from '@/messaging/officialInbox/list/ConversationSidebar'
import { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { InboxContext, useInboxState } from '@/messaging/officialInbox/state/useInbox'
import { useInboxRealtime } from '@/messaging/officialInbox/state/useInboxRealtime'
import { FullHeight } from '@/shell/AppLayout'

export type OfficialInboxProps = {
  veTodos?: boolean
  puedeGestionarTags?: boolean
  puedeConfigurarWhatsapp?: boolean
}

/** Where agents answer what customers write to the company's numbers and pages. */
export default function OfficialInbox(rights: OfficialInboxProps) {
  const { props, url } = usePage<SharedPageProps>()
  const user = props.auth?.user ?? null
  const { isMobile } = useDeviceDetection()
  const [store] = useState(() => new InboxStore({ userId: user?.id ?? 0, seesAll: rights.veTodos ?? false }))

  useEffect(() => {
    store.isMobile = isMobile
  }, [store, isMobile])
  useEffect(() => {
    void store.cargarConversaciones()
    return () => store.end()
  }, [store])
  // Notifications, incidents and contacts lead here by a conversation's id, also while the page stands open.
  const follow = useEffectEvent((address: string) => {
    const query = new URL(address, location.origin).searchParams
    const id = Number(query.get('chat') ?? query.get('conversacion'))
    if (id) void store.abrirPorId(id, (query.get('canal') as Channel | null) ?? undefined)
  })
  useEffect(() => follow(url), [url])
  useInboxRealtime(store, user)

  return (
    <InboxContext value={store}>
      <InboxHeader {...rights} />
      <Layout isMobile={isMobile} />
    </InboxContext>
  )
}

/** On a phone the open conversation stands in front of the list; at a desk beside it. */
function Layout({ isMobile }: { isMobile: boolean }) {
  const canal = useInboxState(state => state.canalActivo)
  const openKey = useInboxState(state => state.openKey)
  const showsChat = useInboxState(state => state.mobileShowChat)
  return (
    <FullHeight>
      <Head title={getChannelConfig(canal).headTitle} />
      {(!isMobile || !showsChat) && <ConversationSidebar />}
      {(!isMobile || showsChat) &&
        (openKey === null ? (
          <EmptyState canalActivo={canal} />
        ) : (
          <>
            <ChatArea key={openKey} chatKey={openKey} />
            <ClientPanel />
          </>
        ))}
    </FullHeight>
  )
}
