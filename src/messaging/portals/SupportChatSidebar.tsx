/*
 * Puts a customer's conversations and contacts behind two tabs, under a header with the unread
 * total, a search box and, where allowed, a button for a new group. The chosen tab and the search
 * text are state here; conversations, contacts and their loading flags come from the caller.
 * `Chats` filters the conversations by the search text, whereas contacts are searched through the
 * caller's `onBuscarContactos`. Picking a contact can lead back to the chats tab.
 */
import { MessagesSquare, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { ListFailed } from '@/messaging/conversations/ListFailed'
import { RowPlaceholders } from '@/messaging/conversations/RowPlaceholders'
import type { ChatContact, ChatConversation } from '@/messaging/model/chat'
import { SupportConversationRow } from '@/messaging/portals/SupportConversationRow'
import { matches } from '@/messaging/portals/supportNames'
import { NewConversationPicker } from '@/messaging/thread/NewConversationPicker'
import { CountBadge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { SearchBox } from '@/ui/SearchBox'
import { TabList } from '@/ui/Tabs'

type SupportChatSidebarProps = {
  conversaciones: ChatConversation[]
  conversacionActiva: ChatConversation | null
  cargando: boolean
  /** Given when the conversations couldn't be loaded. */
  onReintentar?: () => void
  onSeleccionar: (conversation: ChatConversation) => void
  usuarioId: number
  totalNoLeidos: number
  contactos: ChatContact[]
  cargandoContactos: boolean
  onBuscarContactos: (search: string) => unknown
  /**
   * What it returns, or resolves to, matters: a truthy result switches the sidebar to the chats.
   */
  onSeleccionarContacto: (contact: ChatContact) => unknown
  /** Leave it out where nobody can make a group. */
  onCrearGrupo?: () => void
}

/**
 * The values must match the strings that `tab` is set to and compared with below.
 */
const TABS = [
  { value: 'chats', label: 'Chats' },
  { value: 'contactos', label: 'Contactos' },
]

/** A customer's conversations, and those whom he can write to. */
export function SupportChatSidebar(props: SupportChatSidebarProps) {
  const { conversaciones, totalNoLeidos, onCrearGrupo } = props
  const [tab, setTab] = useState('chats')
  // Kept above the tabs, so the text outlives `Chats`, which is unmounted while the contacts show.
  const [busqueda, setBusqueda] = useState('')
  // Keeps a premature zero out of the header: no conversations while loading or after a failure
  // leaves the line blank, and zero is stated once neither holds. With 4 at hand the count shows
  // even during a reload. It counts them all, not just those the search found.
  const isKnown = conversaciones.length > 0 || !(props.cargando || props.onReintentar)
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <header className="flex flex-col gap-2 px-3 pt-2.5 pb-1">
        <div className="flex items-center gap-2">
          <div className="min-w-0 flex-1">
            <h2 className="flex items-center gap-2 font-semibold">
              Mensajes
              <CountBadge count={totalNoLeidos} />
            </h2>
            <p className="min-h-4 text-muted-foreground text-xs tabular-nums">
              {isKnown && counted(conversaciones.length, 'conversación', 'conversaciones')}
            </p>
          </div>
          {onCrearGrupo && (
            <Button
              variant="outline"
              size="icon"
              aria-label="Crear grupo"
              title="Crear grupo"
              onClick={() => {
                // The people of the dialog take the place of those whom a search found here.
                setTab('chats')
                onCrearGrupo()
              }}
            >
              <UsersRound />
            </Button>
          )}
        </div>
        <SearchBox value={busqueda} onChange={setBusqueda} placeholder="Buscar chat..." label="Buscar chat" />
      </header>
      <TabList stretch value={tab} onChange={setTab} items={TABS} className="border-border border-b px-3" />
      {tab === 'chats' ? (
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
          <Chats {...props} busqueda={busqueda} />
        </div>
      ) : (
        <NewConversationPicker
          embedded
          showOnlineIndicator
          contactos={props.contactos}
          cargando={props.cargandoContactos}
          onBuscar={props.onBuscarContactos}
          onSeleccionar={async contact => {
            // Waits for the caller's answer; a falsy one leaves the customer among the contacts,
            // free to pick again.
            if (await props.onSeleccionarContacto(contact)) setTab('chats')
          }}
        />
      )}
    </div>
  )
}

/**
 * Checks the cases in a fixed order: loading, failure, nothing to show, rows. The first two look
 * at the unfiltered list, so a search without hits during a reload isn't mistaken for a list that
 * hasn't arrived.
 */
function Chats({
  conversaciones,
  conversacionActiva,
  cargando,
  onReintentar,
  onSeleccionar,
  usuarioId,
  busqueda,
}: SupportChatSidebarProps & { busqueda: string }) {
  const shown = conversaciones.filter(conversation => matches(conversation, usuarioId, busqueda))
  if (cargando && conversaciones.length === 0) return <RowPlaceholders />
  if (onReintentar && conversaciones.length === 0) return <ListFailed onReintentar={onReintentar} />
  if (shown.length === 0) {
    // Tells two kinds of empty apart: 5 conversations with no match give "Sin resultados", none at
    // all gives "No tienes conversaciones".
    const title = conversaciones.length ? 'Sin resultados' : 'No tienes conversaciones'
    return <EmptyState icon={MessagesSquare} title={title} />
  }
  // The open conversation is marked by id, so it stays marked when a reload brings new objects;
  // with none open, no row matches.
  return (
    <ul>
      {shown.map(conversation => (
        <SupportConversationRow
          key={conversation.id}
          conversacion={conversation}
          activa={conversation.id === conversacionActiva?.id}
          onSeleccionar={onSeleccionar}
          usuarioId={usuarioId}
        />
      ))}
    </ul>
  )
}
