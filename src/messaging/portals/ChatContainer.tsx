/*
 * Lays out a chat in two panes, a list of conversations and the open one, for portal people and
 * internal staff alike. All data and actions come from the one `chat` object that is passed down
 * to both panes; what is kept here is only which view the list pane shows and what is searched
 * for. Choosing a conversation goes through `useChatPanes`, which also says which pane is in view.
 * Who looks on, as `viewer`, decides how names, pictures and online marks are worked out.
 */
import clsx from 'clsx'
import { ArrowLeft, MessageSquare, MessageSquarePlus, Search, X } from 'lucide-react'
import { useState } from 'react'
import { ticketStates } from '@/fieldservice/model/tickets'
import { initialsOf } from '@/lib/people'
import { storageUrl } from '@/lib/storageUrl'
import { FootChatError } from '@/messaging/engine/ChatError'
import { ConversationBody } from '@/messaging/engine/ConversationBody'
import type { ChatContact, ChatConversation } from '@/messaging/model/chat'
import { mayWriteIn } from '@/messaging/model/chat'
import type { ChatPerson } from '@/messaging/model/chatPeople'
import { ChatPanes } from '@/messaging/portals/ChatPanes'
import { FieldConversationList } from '@/messaging/portals/FieldConversationList'
import { FieldMessageList } from '@/messaging/portals/FieldMessageList'
import {
  findOtherParticipant,
  getFieldConversationName,
  isCounterpartOnline,
  isFound,
} from '@/messaging/portals/fieldNames'
import { PortalChatComposer } from '@/messaging/portals/PortalChatComposer'
import { TicketBadge } from '@/messaging/portals/TicketBadge'
import { useChatPanes } from '@/messaging/portals/useChatPanes'
import type { FieldChat } from '@/messaging/portals/useFieldChat'
import { NewConversationPicker } from '@/messaging/thread/NewConversationPicker'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { CountBadge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { SearchBox } from '@/ui/SearchBox'

type ChatContainerProps = {
  chat: FieldChat
  /** Which kind of person looks on. */
  tipo: 'portal_fs' | 'interno'
  /**
   * Taken together with `tipo`: the two make up the `viewer` against which the other participant
   * is found.
   */
  usuario: { id: number }
  className?: string
}

/** The chat between the people of a service point and the company that looks after it. */
export function ChatContainer({ chat, tipo, usuario, className }: ChatContainerProps) {
  const { vista, abrir, abrirNueva, volver } = useChatPanes(chat)
  // While true, the list pane holds the picker for a new conversation in place of the list.
  const [isStarting, setStarting] = useState(false)
  // Kept here and not in `Conversations`, which is unmounted while the picker stands; the search
  // would otherwise be lost on the way back.
  const [search, setSearch] = useState('')
  const viewer: ChatPerson = { tipo, id: usuario.id }
  // The `tipo` here is the contact's and hides the viewer's of the same name. It is passed on only
  // if the contact has one. The picker closes only when `abrirNueva` answers with something
  // truthy; otherwise it stays, and another contact can be chosen.
  const start = async ({ id, tipo }: ChatContact) => {
    if (await abrirNueva(chat.crearDirecta(id, tipo ? { tipo } : {}))) setStarting(false)
  }
  // An error of the chat is shown at the foot only while no conversation is active.
  return (
    <ChatPanes
      vista={vista}
      className={className}
      lista={
        isStarting ? (
          <NewConversationPicker
            contactos={chat.contactos}
            cargando={chat.cargandoContactos}
            onBuscar={chat.cargarContactos}
            onSeleccionar={start}
            onCerrar={() => setStarting(false)}
            showOnlineIndicator
            getSubtitle={({ es_portal, punto_servicio, email }) =>
              es_portal ? punto_servicio || 'Portal' : email || 'Staff'
            }
          />
        ) : (
          <Conversations
            {...{ chat, viewer, search, setSearch }}
            onOpen={abrir}
            onStart={() => setStarting(true)}
          />
        )
      }
      conversacion={<Conversation chat={chat} viewer={viewer} onBack={volver} />}
    >
      {!chat.conversacionActiva && <FootChatError error={chat.error} onCerrar={() => chat.setError(null)} />}
    </ChatPanes>
  )
}

/**
 * What both panes need: the shared chat and the person for whom it is drawn.
 */
type PartProps = { chat: FieldChat; viewer: ChatPerson }
type ConversationsProps = PartProps & {
  search: string
  setSearch: (search: string) => void
  onOpen: (one: ChatConversation) => void
  onStart: () => void
}

/**
 * The list pane: title with the unread count, buttons for a new conversation and the search, and
 * the list itself. The filter is applied on each render to the conversations already held by
 * `chat`. A retry is offered only if loading the list has failed.
 */
function Conversations({ chat, viewer, search, setSearch, onOpen, onStart }: ConversationsProps) {
  // Says only whether the box is visible. Hiding it leaves `search` as it is, so the list stays
  // filtered and the button is tinted as a reminder. Coming back from the picker starts with the
  // box hidden, too.
  const [isSearching, setSearching] = useState(false)
  return (
    <>
      <header className="flex h-14 shrink-0 items-center gap-1 border-border border-b pr-2 pl-4">
        <MessageSquare className="size-4 text-muted-foreground" aria-hidden />
        <h2 className="ml-1 flex flex-1 items-center gap-2 font-semibold">
          Chat <CountBadge count={chat.totalNoLeidos} />
        </h2>
        <Button
          variant="ghost"
          size="icon"
          aria-label="Nueva conversación"
          title="Nueva conversación"
          onClick={onStart}
        >
          <MessageSquarePlus />
        </Button>
        <Button
          variant="ghost"
          size="icon"
          aria-label={isSearching ? 'Ocultar búsqueda' : 'Buscar'}
          title={isSearching ? 'Ocultar búsqueda' : 'Buscar'}
          onClick={() => setSearching(!isSearching)}
          // A hidden text goes on searching.
          className={clsx(search && !isSearching && 'bg-primary-soft text-primary-ink')}
        >
          {isSearching ? <X /> : <Search />}
        </Button>
      </header>
      {isSearching && (
        <div className="border-border border-b p-2">
          <SearchBox autoFocus value={search} onChange={setSearch} placeholder="Buscar conversación..." />
        </div>
      )}
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
        <FieldConversationList
          conversaciones={chat.conversaciones.filter(one => isFound(one, search))}
          conversacionActiva={chat.conversacionActiva}
          cargando={chat.cargandoConversaciones}
          onReintentar={chat.listaFallida ? () => void chat.cargarConversaciones() : undefined}
          onSeleccionar={onOpen}
          viewer={viewer}
          usuariosOnline={chat.usuariosOnline}
        />
      </div>
    </>
  )
}

/**
 * The pane of the open conversation. `ConversationBody` supplies the props for the thread and the
 * composer, and this function adds what is particular to this chat: the viewer, dropping files,
 * sending a location, and whether writing is allowed.
 */
function Conversation({ chat, viewer, onBack }: PartProps & { onBack: () => void }) {
  const { conversaciones, conversacionActiva } = chat
  // As the list has it: it may have been closed since it was opened.
  const open = conversaciones.find(({ id }) => id === conversacionActiva?.id) ?? conversacionActiva
  // If the list doesn't hold the active conversation, the active one itself is used. The
  // invitation to choose appears only when there is neither.
  if (!open) {
    return (
      <div className="flex flex-1 items-center justify-center bg-background">
        <EmptyState
          icon={MessageSquare}
          title="Selecciona una conversación"
          description="Elige una conversación de la lista para comenzar a chatear"
        />
      </div>
    )
  }
  // Nobody counts as an administrator here, internal staff included. The result governs both ways
  // in: without it files can't be dropped on the thread, and the composer is disabled.
  const mayWrite = mayWriteIn(open, { isAdministrator: false })
  return (
    <>
      <Head
        conversation={open}
        viewer={viewer}
        isOnline={isCounterpartOnline(open, viewer, chat.usuariosOnline)}
        onBack={onBack}
      />
      <ConversationBody
        chat={chat}
        conversacionId={open.id}
        thread={messages => (
          <FieldMessageList
            {...messages}
            viewer={viewer}
            onDrop={mayWrite ? files => void chat.enviarAdjuntos(files) : undefined}
          />
        )}
        composer={writing => (
          <PortalChatComposer {...writing} onEnviarUbicacion={chat.enviarUbicacion} disabled={!mayWrite} />
        )}
      />
    </>
  )
}

type HeadProps = {
  conversation: ChatConversation
  viewer: ChatPerson
  isOnline: boolean
  onBack: () => void
}

/**
 * Names the conversation and sums up its circumstances in one line. The button back is hidden on
 * large screens. For the title an empty text counts as missing: first the name worked out for the
 * viewer, then `titulo`, and last the number, such as `Conversación #7`.
 */
function Head({ conversation, viewer, isOnline, onBack }: HeadProps) {
  const { id, titulo, punto_servicio, ticket } = conversation
  // Missing facts are left as falsy entries and filtered out before joining, so no stray dots
  // appear. Someone online with ticket 12 and no service point gives `En línea • Ticket #12`.
  const facts = [isOnline && 'En línea', punto_servicio?.nombre, ticket && `Ticket #${ticket.numero_ticket}`]
  return (
    <header className="chat-head flex min-h-14 shrink-0 items-center gap-2.5 border-border border-b px-4 max-phone:px-2 max-phone:py-1.5">
      <Button variant="ghost" size="icon" aria-label="Volver" onClick={onBack} className="lg:hidden">
        <ArrowLeft />
      </Button>
      <FieldConversationAvatar conversation={conversation} viewer={viewer} />
      <div className="min-w-0 flex-1">
        <h3 className="truncate font-semibold">
          {getFieldConversationName(conversation, viewer) || titulo || `Conversación #${id}`}
        </h3>
        {/* The ticket comes last, and several can be with the same person. */}
        <p className="text-muted-foreground text-xs max-phone:line-clamp-2 phone:truncate">
          {facts.filter(Boolean).join(' • ')}
        </p>
      </div>
      <TicketBadge ticket={ticket} states={ticketStates} />
    </header>
  )
}

/**
 * The picture stands for the other participant, but its tone follows the viewer: internal staff
 * see `success`, portal people see `info`.
 */
function FieldConversationAvatar({ conversation, viewer }: Pick<HeadProps, 'conversation' | 'viewer'>) {
  const other = findOtherParticipant(conversation, viewer)
  // A participant's person can stand under either of two fields, and the internal user goes first.
  // With no participant at all this is undefined, and a question mark takes the place of the
  // initials.
  const person = other?.usuario ?? other?.usuario_portal_fs
  // The two kinds of person keep their picture under different names. With `||` an empty address
  // also moves on to the next one, and without any picture `storageUrl` isn't called.
  const photo = other?.usuario?.foto_perfil_url || other?.usuario_portal_fs?.avatar_path
  return (
    <PersonCircle tone={viewer.tipo === 'interno' ? 'success' : 'info'} src={photo && storageUrl(photo)}>
      {initialsOf(person) || '?'}
    </PersonCircle>
  )
}
