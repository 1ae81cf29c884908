import { Head, usePage } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { useWidthClass } from '@/lib/useMediaQuery'
import { useUser } from '@/lib/useUser'
import { useBackStep } from '@/lib/wayBack'
import { useOpenAddress } from '@/messaging/engine/useOpenAddress'
import { ClientInfoSidebar } from '@/messaging/inbox/panel'
import { channelOf, isTemporary } from '@/messaging/model/officialInbox'
import { ClientPanel } from '@/messaging/officialInbox/client/ClientPanel'
import { getChannelConfig, knownChannel } from '@/messaging/officialInbox/header/channels'
import { EmptyState } from '@/messaging/officialInbox/header/EmptyState'
import { InboxHeader } from '@/messaging/officialInbox/header/InboxHeader'
import { ConversationSidebar } from '@/messaging/officialInbox/list/ConversationSidebar'
import { overlays } from '@/messaging/officialInbox/overlays'
import type { InboxRights } from '@/messaging/officialInbox/rights'
import { type InboxState, openChat } from '@/messaging/officialInbox/state/inboxState'
import { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { InboxContext, useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { useInboxRealtime } from '@/messaging/officialInbox/state/useInboxRealtime'
import { FullHeight } from '@/shell/AppLayout'
import { EndlessList } from '@/ui/EndlessList'
import { onDemand } from '@/ui/onDemand'
import { useToastsAtTop } from '@/ui/toastPlace'

/** The list comes first; what a conversation consists of loads while somebody reads it. */
const ChatArea = onDemand(
  () => import('@/messaging/officialInbox/ChatArea').then(file => file.ChatArea),
  () => <div className="flex-1" />,
)

type OfficialInboxProps = InboxRights & {
  /** Which of the composer's buttons the company shows; all, where it chose none. */
  botonesVisiblesConfig?: Record<string, boolean> | null
}

/** Where agents answer what customers write to the company's numbers and pages. */
export default function OfficialInbox({ botonesVisiblesConfig, ...rights }: OfficialInboxProps) {
  const { url } = usePage()
  const user = useUser()
  // Tablets too: beside the menu there is no room for two.
  const isMobile = useWidthClass() !== 'wide'
  const [store] = useState(
    () =>
      new InboxStore({
        userId: user?.id ?? 0,
        seesAll: rights.veTodos ?? false,
        canal: knownChannel(new URL(url, location.origin).searchParams.get('canal')),
        buttons: botonesVisiblesConfig,
      }),
  )

  // At the foot they would cover what is being written.
  useToastsAtTop()
  useEffect(() => {
    store.isMobile = isMobile
  }, [store, isMobile])
  useEffect(() => {
    // Somebody will press a row soon.
    void Promise.all([ChatArea.fetch(), EndlessList.fetch(), !store.isMobile && ClientInfoSidebar.fetch()])
    return store.start()
  }, [store])
  useInboxRealtime(store, user)

  return (
    <InboxContext value={store}>
      <Address isMobile={isMobile} />
      <InboxHeader {...rights} isMobile={isMobile} />
      <Layout isMobile={isMobile} />
      {overlays.map(({ key, Part }) => (
        <Part key={key} />
      ))}
    </InboxContext>
  )
}

function Address({ isMobile }: { isMobile: boolean }) {
  const store = useInboxStore()
  const address = useInboxState(state => JSON.stringify(addressOf(state, isMobile)))
  useOpenAddress(JSON.parse(address), query => followLink(store, query))
  return null
}

/** Notifications, incidents and contacts lead here, also while the page stands open. */
function followLink(store: InboxStore, query: URLSearchParams): void {
  const canal = knownChannel(query.get('canal'))
  const id = Number(query.get('chat') ?? query.get('conversacion'))
  const phone = query.get('telefono')
  if (canal && !id && canal !== store.getState().canalActivo) store.cambiarCanal(canal)
  if (id) void store.abrirPorId(id, canal)
  else if (phone) void store.abrirPorTelefono(phone)
}

/** What the address says while this is on screen. */
function addressOf(state: InboxState, isMobile: boolean): Record<string, string | undefined> {
  const open = isMobile && !state.mobileShowChat ? undefined : openChat(state)?.conversation
  const canal = open ? channelOf(open) : state.canalActivo
  return {
    ...{ conversacion: undefined, telefono: undefined },
    chat: open && !isTemporary(open) ? String(open.id) : undefined,
    canal: canal === 'whatsapp' ? undefined : canal,
  }
}

/** On a small screen the open conversation stands in front of the list; at a desk beside it. */
function Layout({ isMobile }: { isMobile: boolean }) {
  const canal = useInboxState(state => state.canalActivo)
  const openKey = useInboxState(state => state.openKey)
  const showsChat = useInboxState(state => state.mobileShowChat) && openKey !== null
  useBackStep(isMobile && showsChat, useInboxStore().volverALista)
  return (
    <FullHeight>
      <Head title={getChannelConfig(canal).headTitle} />
      {(!isMobile || !showsChat) && <ConversationSidebar isMobile={isMobile} />}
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
