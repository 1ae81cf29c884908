/*
 * Lays out the inbox: list and conversation side by side on a wide screen, one at a time on
 * others. The page makes one GatewayStore, starts it and shares it through context; the parts read
 * from it with useGatewayState and call its methods to change anything. Address ties the browser's
 * address to the open conversation and asks for the first load. The search text and the voice
 * recording live in components here, not in the store.
 */
import { Head, Link } from '@inertiajs/react'
import { Bot, MessageSquareText } from 'lucide-react'
import { type UIEvent, useEffect, useRef, useState } from 'react'
import { dayOf, formatShortDate, formatTime, toDate, today } from '@/lib/format'
import { useWidthClass } from '@/lib/useMediaQuery'
import { useUser } from '@/lib/useUser'
import { useBackStep } from '@/lib/wayBack'
import { useOpenAddress } from '@/messaging/engine/useOpenAddress'
import { ChatConversationSidebar } from '@/messaging/gateway/list/ChatConversationSidebar'
import { NewChatButton } from '@/messaging/gateway/list/NewChatButton'
import type { GatewayRights } from '@/messaging/gateway/panel/ChatMainPanel'
import { RecordingStrip } from '@/messaging/gateway/panel/RecordingStrip'
import { useVoiceNote, type VoiceNote } from '@/messaging/gateway/panel/useVoiceNote'
import { numberOf } from '@/messaging/gateway/state/drafts'
import type { GatewayPageState } from '@/messaging/gateway/state/gatewayState'
import { GatewayStore } from '@/messaging/gateway/state/gatewayStore'
import { GatewayContext, useGatewayState, useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { useGatewayRealtime } from '@/messaging/gateway/state/useGatewayRealtime'
import { type GatewayTag, isTemporary } from '@/messaging/model/gateway'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { EndlessList } from '@/ui/EndlessList'
import { onDemand } from '@/ui/onDemand'
import { useToastsAtTop } from '@/ui/toastPlace'

/** The list comes first; what a conversation consists of loads while somebody reads it. */
const ChatMainPanel = onDemand(
  () => import('@/messaging/gateway/panel/ChatMainPanel').then(file => file.ChatMainPanel),
  () => <div className="flex-1" />,
)

type GatewayInboxProps = GatewayRights & {
  puedeVerTodosLosChats?: boolean
  tagsDisponibles?: GatewayTag[]
}

/** Where agents answer the merchants' messages, beside their incidents. */
export default function GatewayInboxPage(props: GatewayInboxProps) {
  const user = useUser()
  // The initializer runs at the first render only, so one store lasts as long as the page is
  // mounted.
  const [store] = useState(() => new GatewayStore(user?.id ?? 0, props.puedeVerTodosLosChats ?? false))
  // Tablets too: beside the menu there is no room for two.
  const isMobile = useWidthClass() !== 'wide'

  useEffect(() => {
    // Effects run in the order they are written, so at mount the store knows the width before
    // start() below.
    store.isMobile = isMobile
  }, [store, isMobile])
  useEffect(() => {
    // Somebody will press a row soon.
    void Promise.all([ChatMainPanel.fetch(), EndlessList.fetch()])
    // What start() returns serves React as the cleanup when the page goes.
    return store.start()
  }, [store])
  useGatewayRealtime(store, user)
  // Below, they would lie on the composer.
  useToastsAtTop()

  return (
    <GatewayContext value={store}>
      <Address isMobile={isMobile} />
      <Head title="TextMeBot" />
      <InboxHeader isMobile={isMobile} />
      <FullHeight>
        <Columns {...props} isMobile={isMobile} />
      </FullHeight>
    </GatewayContext>
  )
}

/** What the address says while this is on screen. */
function addressOf(state: GatewayPageState, isMobile: boolean): Record<string, string | undefined> {
  // While the list fills a narrow screen the address names no conversation, even if actual is
  // still set. On a wide screen mobileShowChat doesn't count.
  const open = isMobile && !state.mobileShowChat ? null : state.actual
  return {
    telefono: open ? numberOf(open) : undefined,
    // One that begins here is known to nobody else.
    nombre: (open && isTemporary(open) && open.nombre_contacto) || undefined,
    ticket: open?.incidente_codigo || undefined,
  }
}

/** Other pages lead here, also while this one stands open. */
function Address({ isMobile }: { isMobile: boolean }) {
  // A component of its own that draws nothing, so a change of address renders this and not the
  // whole page.
  const store = useGatewayStore()
  // Compared as text, because addressOf builds a new object at each call and would look like a
  // change every time.
  const address = useGatewayState(state => JSON.stringify(addressOf(state, isMobile)))
  const hasAsked = useRef(false)
  useOpenAddress(JSON.parse(address), query => {
    const telefono = query.get('telefono')
    if (telefono) store.abrirEnlace({ telefono, nombre: query.get('nombre'), ticket: query.get('ticket') })
    // The first call loads the list in any case. After that, an address with a telefono just opens
    // that conversation, and one without loads the list again.
    if (telefono || !hasAsked.current) void store.cargarConversaciones()
    hasAsked.current = true
  })
  return null
}

function InboxHeader({ isMobile }: { isMobile: boolean }) {
  const showsChat = useGatewayState(state => state.mobileShowChat)
  // The open conversation has a head of its own.
  if (isMobile && showsChat) return null
  return (
    <HeaderBar>
      <PageHeader
        className="flex-1"
        title="TextMeBot"
        subtitle={isMobile ? undefined : 'Conversaciones con comercios'}
        icon={<Bot />}
      />
      <Link
        href={route('textmebot.respuestas-rapidas.index')}
        aria-label="Respuestas rápidas"
        title="Respuestas rápidas"
        className={buttonClass({ variant: 'outline', size: isMobile ? 'icon' : 'default' })}
      >
        <MessageSquareText /> {!isMobile && 'Respuestas rápidas'}
      </Link>
      <NewChatButton isNarrow={isMobile} />
    </HeaderBar>
  )
}

/** So many pixels before the end, the next page is asked for. */
const NEAR = 800
/**
 * Milliseconds without typing before the search starts, so 'hola' typed quickly asks once instead
 * of four times.
 */
const SEARCH_AFTER = 300

type PartProps = GatewayInboxProps & { isMobile: boolean; voice: VoiceNote }

function Columns(props: Omit<PartProps, 'voice'>) {
  // A recording goes on while the agent looks at another conversation, or for one.
  const voice = useVoiceNote()
  return (
    <>
      <Sidebar {...props} voice={voice} />
      <Conversation {...props} voice={voice} />
    </>
  )
}

function Sidebar({ isMobile, voice, ...rights }: PartProps) {
  const store = useGatewayStore()
  // Takes the whole state, as the list needs most of it, and so renders at every change of the
  // store.
  const state = useGatewayState(state => state)
  const { filtros, conversaciones, actual } = state
  // The text as typed. The store gets it trimmed and later, so the box never waits for a search.
  const [busqueda, setBusqueda] = useState('')

  useEffect(() => {
    const wanted = busqueda.trim()
    // Spaces at the ends change nothing, and neither does a text typed and taken back in time: the
    // cleanup has already cancelled the timer of the previous text.
    if (wanted === store.getState().filtros.busqueda) return
    const timer = setTimeout(() => store.cambiarFiltros({ busqueda: wanted }), SEARCH_AFTER)
    return () => clearTimeout(timer)
  }, [busqueda, store])

  const loadMore = ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent<HTMLElement>) => {
    // With a height of 3000 and 700 in view, scrollTop 1500 leaves exactly 800 and asks for
    // nothing; 1501 leaves 799 and does. This runs at each scroll event within that range, so
    // cargarMas has to bear repeated calls.
    if (scrollHeight - scrollTop - clientHeight < NEAR) store.cargarMas()
  }
  return (
    <ChatConversationSidebar
      conversaciones={conversaciones}
      conversacionActual={actual}
      busqueda={busqueda}
      setBusqueda={setBusqueda}
      filtroSinLeer={filtros.sinLeer}
      setFiltroSinLeer={sinLeer => store.cambiarFiltros({ sinLeer })}
      filtroMisChats={filtros.misChats}
      setFiltroMisChats={misChats => store.cambiarFiltros({ misChats })}
      filtroEstado={filtros.estado}
      setFiltroEstado={estado => store.cambiarFiltros({ estado })}
      filtroTag={filtros.tag}
      setFiltroTag={tag => store.cambiarFiltros({ tag })}
      tagsDisponibles={rights.tagsDisponibles ?? []}
      cargaInicial={state.cargaInicial}
      cargandoMas={state.cargandoMas}
      hayMasPaginas={state.hayMasPaginas}
      handleScrollConversaciones={loadMore}
      seleccionarConversacion={conversation => void store.seleccionarConversacion(conversation)}
      isMobile={isMobile}
      mobileShowChat={state.mobileShowChat}
      puedeVerTodosLosChats={rights.puedeVerTodosLosChats ?? false}
      qplEnabled={rights.qplEnabled ?? false}
      crmEnabled={rights.crmEnabled ?? false}
      formatearFecha={timeOrDay}
      foot={isMobile && !state.mobileShowChat && <RecordingStrip voice={voice} />}
      failure={
        state.isMissing && (
          <EmptyState
            title="No pudimos cargar las conversaciones"
            action={
              <Button variant="outline" onClick={() => void store.cargarConversaciones()}>
                Reintentar
              </Button>
            }
          />
        )
      }
    />
  )
}

/** The time of today's messages, the day of others. */
function timeOrDay(moment: string | null): string {
  const date = toDate(moment)
  if (!date) return ''
  const day = dayOf(date)
  // Calendar days count, not hours: at 00:10 a message from 23:50 already reads 'Ayer'.
  if (day === today()) return formatTime(date)
  return day === today(-1) ? 'Ayer' : formatShortDate(date)
}

function Conversation({ isMobile, voice, qplEnabled, crmEnabled, tagsDisponibles }: PartProps) {
  // Just the id, so that other changes to the open conversation don't render this part again.
  const id = useGatewayState(state => state.actual?.id)
  const showsChat = useGatewayState(state => state.mobileShowChat)
  // Hooks must run in the same order at every render, so this stands above the early returns and
  // is switched by its first argument. volverALista is handed over unbound and must work without
  // being called on the store.
  useBackStep(isMobile && showsChat, useGatewayStore().volverALista)
  if (isMobile && !showsChat) return null
  // The recording strip stands here too: with no conversation open there is no ChatMainPanel to
  // take the voice note, and the sidebar shows the strip only on narrow screens.
  if (id === undefined) {
    return (
      <div className="flex flex-1 flex-col bg-background">
        <div className="flex flex-1 items-center justify-center">
          <EmptyState
            icon={MessageSquareText}
            title="Elige una conversación"
            description="Aquí verás sus mensajes y el incidente del comercio"
          />
        </div>
        <RecordingStrip voice={voice} />
      </div>
    )
  }
  return <ChatMainPanel {...{ qplEnabled, crmEnabled, tagsDisponibles, voice }} />
}
