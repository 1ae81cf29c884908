/*
 * Draws the chat sidebar: a header with the count, the presence, the search and the menu for new
 * chats, then a tab of chats and one of contacts. The chosen tab is the only state held here; the
 * parts below change it through `onOpenContacts` and `onClose`, and everything else goes back to
 * the page by callbacks. The chats are split into pinned and others, and each becomes a line with
 * a key and a draw function. ConversationRows then calls those functions, for a long list only
 * near the part in sight.
 */
import { MessageSquarePlus, MessagesSquare, Pin, Plus, UsersRound } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { counted } from '@/lib/format'
import {
  ChatConversationRow,
  type ChatConversationRowProps,
} from '@/messaging/conversations/ChatConversationRow'
import { ConversationRows, type Line } from '@/messaging/conversations/ConversationRows'
import { ListFailed } from '@/messaging/conversations/ListFailed'
import { PresenceMenu } from '@/messaging/conversations/PresenceMenu'
import { RowPlaceholders } from '@/messaging/conversations/RowPlaceholders'
import type { ChatContact, ChatConversation } from '@/messaging/model/chat'
import { ownParticipant } from '@/messaging/model/chatPeople'
import type { ChatPresenceState } from '@/messaging/model/presence'
import { NewConversationPicker } from '@/messaging/thread/NewConversationPicker'
import { CountBadge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Menu, MenuItem } from '@/ui/Menu'
import { SearchBox } from '@/ui/SearchBox'
import { TabList } from '@/ui/Tabs'

/**
 * All that a row takes except the two props that differ from row to row. A prop added to the row
 * thus becomes one of the list too, but it must also be handed on where the rows are drawn.
 */
type RowActions = Omit<ChatConversationRowProps, 'conv' | 'isActiva'>

export type ChatConversationListProps = RowActions & {
  /** In the order to show, already narrowed down by the search. */
  conversaciones: readonly ChatConversation[]
  /**
   * Only the id is compared, so an older copy of the conversation still marks the right row.
   */
  conversacionActiva: Pick<ChatConversation, 'id'> | null
  /**
   * Placeholders appear only while there are no conversations yet; a reload leaves the rows in
   * place.
   */
  cargando: boolean
  /** Given when the conversations couldn't be loaded. */
  onReintentar?: () => void
  onNuevaConversacion: () => void
  onNuevoGrupo: () => void
  /**
   * Taken as given, not summed up from `conversaciones`, which a search narrows down.
   */
  totalNoLeidos: number
  busqueda: string
  onBusquedaChange: (text: string) => void
  /** Before the button for a new chat. */
  extraActions?: ReactNode
  /**
   * The directory is optional. Without contacts the picker gets an empty list, and without the
   * callbacks a search does nothing and a choice merely leads back to the chats.
   */
  contactos?: ChatContact[]
  cargandoContactos?: boolean
  onBuscarContactos?: (text: string) => void
  onSeleccionarContacto?: (contact: ChatContact) => void
  miEstado?: ChatPresenceState | null
  /** Without it nobody chooses a presence here. */
  onActualizarEstado?: (estado: ChatPresenceState) => void
}

type Tab = 'chats' | 'contactos'

/**
 * `satisfies` makes a misspelt tab fail to compile. The cast where the tab changes relies on these
 * being the only values TabList can hand back.
 */
const TABS = [
  { value: 'chats', label: 'Chats' },
  { value: 'contactos', label: 'Contactos' },
] satisfies { value: Tab; label: string }[]

/** A colleague's chats, the pinned ones first, and the directory from which new ones begin. The page has the data. */
export function ChatConversationList(props: ChatConversationListProps) {
  // Kept above the tabs' contents because the header's menu and the empty state of the chats both
  // switch to the contacts.
  const [tab, setTab] = useState<Tab>('chats')
  const openContacts = () => setTab('contactos')
  return (
    <aside
      aria-label="Conversaciones"
      className="flex h-full min-h-0 w-full flex-col border-border bg-card phone:w-80 phone:shrink-0 phone:border-r"
    >
      <Header {...props} onOpenContacts={openContacts} />
      <TabList
        stretch
        value={tab}
        onChange={next => setTab(next as Tab)}
        items={TABS}
        className="border-border border-b px-3"
      />
      {tab === 'chats' ? (
        <Chats {...props} onOpenContacts={openContacts} />
      ) : (
        <Contacts {...props} onClose={() => setTab('chats')} />
      )}
    </aside>
  )
}

type HeaderProps = ChatConversationListProps & { onOpenContacts: () => void }

function Header(props: HeaderProps) {
  const { conversaciones, totalNoLeidos, busqueda, onBusquedaChange, miEstado, onActualizarEstado } = props
  // Tells whether the count may be shown. Any rows at all settle it, even during a reload or after
  // a failure. With no rows, loading or a retry callback means the number isn't known: 0 rows
  // while loading gives false and leaves the line blank, 0 rows after a good load gives true and
  // is counted.
  const isKnown = conversaciones.length > 0 || !(props.cargando || props.onReintentar)
  return (
    <header className="flex flex-col gap-2 px-3 pt-2.5 pb-1">
      <div className="flex items-center gap-2">
        <MessagesSquare className="size-5 shrink-0 text-primary-ink" aria-hidden />
        <div className="min-w-0 flex-1">
          <h2 className="flex items-center gap-2 font-semibold">
            Mensajes
            <CountBadge count={totalNoLeidos} />
          </h2>
          <p className="min-h-4 text-muted-foreground text-xs tabular-nums">
            {isKnown && counted(conversaciones.length, 'conversación', 'conversaciones')}
          </p>
        </div>
        {props.extraActions}
        <NewChatMenu {...props} />
      </div>
      {onActualizarEstado && <PresenceMenu estado={miEstado} onChoose={onActualizarEstado} />}
      <SearchBox
        value={busqueda}
        onChange={onBusquedaChange}
        placeholder="Buscar chat o contacto..."
        label="Buscar chat o contacto"
      />
    </header>
  )
}

function NewChatMenu({ onNuevaConversacion, onNuevoGrupo, onOpenContacts }: HeaderProps) {
  // Tells the page first, then opens the contacts, where the person is chosen. A new group only
  // calls the page and leaves the tab as it is.
  const newConversation = () => {
    onNuevaConversacion()
    onOpenContacts()
  }
  return (
    <Menu
      trigger={
        <Button size="icon" aria-label="Nuevo chat" title="Nuevo chat">
          <Plus />
        </Button>
      }
    >
      <MenuItem icon={<MessageSquarePlus />} onClick={newConversation}>
        Nueva conversación
      </MenuItem>
      <MenuItem icon={<UsersRound />} onClick={onNuevoGrupo}>
        Nuevo grupo
      </MenuItem>
    </Menu>
  )
}

/**
 * Each substitute for the list requires that it be empty, so rows already loaded survive a reload
 * or a failure. Loading is tested before failure: a retry shows placeholders even while
 * `onReintentar` is still given. Only when neither holds is the list declared empty.
 */
function Chats(props: HeaderProps) {
  const { conversaciones, cargando, onReintentar, usuarioId, onOpenContacts } = props
  if (cargando && conversaciones.length === 0) return <RowPlaceholders />
  if (onReintentar && conversaciones.length === 0) return <ListFailed onReintentar={onReintentar} />
  if (conversaciones.length === 0) {
    return (
      <EmptyState
        icon={MessagesSquare}
        title="Sin conversaciones"
        description="Inicia un nuevo chat desde el directorio de contactos"
        action={<Button onClick={onOpenContacts}>Nuevo chat</Button>}
      />
    )
  }
  // Pinning belongs to each participant, not to the conversation, so the mark is read from the
  // viewer's own record. Without such a record the result is undefined and the chat counts as not
  // pinned.
  const isPinned = (conversation: ChatConversation) =>
    ownParticipant(conversation, { tipo: 'interno', id: usuarioId })?.anclado
  // Filtering keeps the order given by the page within each part: 1, 2, 3 with 2 pinned becomes 2,
  // then 1, 3.
  const pinned = conversaciones.filter(isPinned)
  const others = conversaciones.filter(conversation => !isPinned(conversation))
  // Drawing is put off in a function so that a long list builds only the rows it needs. The
  // callbacks go to the memoised row as they came; wrapping them in new functions here would
  // redraw every row each time.
  const rows = (conversations: readonly ChatConversation[]): Line[] =>
    conversations.map(conversation => ({
      key: conversation.id,
      draw: () => (
        <ChatConversationRow
          conv={conversation}
          isActiva={conversation.id === props.conversacionActiva?.id}
          onSeleccionar={props.onSeleccionar}
          onToggleAnclado={props.onToggleAnclado}
          onToggleSilenciado={props.onToggleSilenciado}
          onArchivar={props.onArchivar}
          usuarioId={usuarioId}
          estadosUsuarios={props.estadosUsuarios}
        />
      ),
    }))
  // With nothing pinned there is just one part, and it needs no heading.
  if (pinned.length === 0) return <ConversationRows lines={rows(others)} />
  // The title serves as the key, so no two headings may share one. It can't collide with a row's
  // key, which is a numeric id.
  const heading = (title: string, icon?: ReactNode): Line => ({
    key: title,
    isHeading: true,
    draw: () => (
      <h3 className="flex items-center gap-1 px-3 pt-3 pb-1 font-semibold text-2xs text-muted-foreground uppercase tracking-wide">
        {icon} {title}
      </h3>
    ),
  })
  // The second heading depends on there being other chats; when all are pinned it would stand over
  // nothing.
  return (
    <ConversationRows
      lines={[
        heading('Fijadas', <Pin className="size-3" aria-hidden />),
        ...rows(pinned),
        ...(others.length > 0 ? [heading('Todos los chats'), ...rows(others)] : []),
      ]}
    />
  )
}

function Contacts(props: ChatConversationListProps & { onClose: () => void }) {
  const {
    contactos = [],
    cargandoContactos = false,
    onBuscarContactos,
    onSeleccionarContacto,
    onClose,
  } = props
  return (
    <NewConversationPicker
      embedded
      contactos={contactos}
      cargando={cargandoContactos}
      onBuscar={text => onBuscarContactos?.(text)}
      onSeleccionar={contact => {
        // The page learns of the choice before the tab returns to the chats. Nothing is awaited,
        // so the tab changes even if the page is still opening the conversation.
        onSeleccionarContacto?.(contact)
        onClose()
      }}
      getSubtitle={subtitleOf}
    />
  )
}

/**
 * Portal is tested before external, so a contact with both marks reads as portal. An external one
 * with the post 'Ventas' and no company gives 'Ventas · Externo', without a post just 'Externo'.
 * Colleagues show their post, else their email, else nothing.
 */
function subtitleOf({ cargo, email, empresa, es_portal, es_externo }: ChatContact): string {
  if (es_portal) return `Portal · ${empresa || 'Cliente'}`
  if (es_externo) return [cargo, empresa || 'Externo'].filter(Boolean).join(' · ')
  return cargo || email || ''
}
