/*
 * Keeps a draggable bubble on screen while chats are unread, and opens it into a panel with either
 * the list of those chats or one small conversation. Two pieces of state decide what is drawn:
 * whether the panel is open, and which chat is chosen, null meaning the list. Chat events and
 * reconnections refresh the unread list, which in turn decides whether the bubble appears at all.
 * Internal chats are not shown in the panel but lead to their own page.
 */
import { router } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowLeft, Maximize2, MessageCircle, X } from 'lucide-react'
import { type CSSProperties, type ReactNode, useRef, useState } from 'react'
import { counted } from '@/lib/format'
import { useRealtime, useReconnected } from '@/lib/useChannel'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useUser } from '@/lib/useUser'
import { chatPage } from '@/messaging/bubble/chatKinds'
import type { InboxKind } from '@/messaging/bubble/inboxRequests'
import { UnreadList } from '@/messaging/bubble/UnreadList'
import { isSameChat, type UnreadChat } from '@/messaging/bubble/unreadChat'
import { useChatEvents } from '@/messaging/bubble/useChatEvents'
import { type Position, useDragging } from '@/messaging/bubble/useDragging'
import { useUnreadChats } from '@/messaging/bubble/useUnreadChats'
import { Floating } from '@/shell/frame/Floating'
import { CountBadge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

/**
 * The conversation's code is imported separately from the bubble's, with a loading sign in its
 * place until it arrives. The import picks out the named export.
 */
const SmallChat = onDemand(
  () => import('@/messaging/bubble/SmallChat').then(file => file.SmallChat),
  () => <Loading />,
)

type InboxChat = UnreadChat & { tipo: InboxKind }
/**
 * Narrows the type for the small conversation, which looks up its requests and its way of writing
 * by kind; neither table has an entry for internal chats.
 */
const isInboxChat = (chat: UnreadChat): chat is InboxChat => chat.tipo !== 'chat-interno'

/** Floats over every screen while somebody waits for an answer in one of the user's chats. */
export default function ChatBubble() {
  const user = useUser()
  const unread = useUnreadChats(user)
  const [isOpen, setOpen] = useState(false)
  // Null while the panel is open means the list. Closing resets it, so the next opening starts
  // from the list again.
  const [chat, setChat] = useState<InboxChat | null>(null)
  const box = useRef<HTMLDivElement>(null)
  const isPhone = useMediaQuery('(width < 48rem)')
  const { position, isDragging, startDragging, wasDragged } = useDragging(box)

  // With WhatsApp chat 7 open, an event for WhatsApp 7 is passed over, while one for TextMeBot 7
  // reloads the list because the kinds differ. Events without an id, such as a read notice, always
  // reload, since they do not tell which chat they concern.
  useChatEvents(user, (tipo, id) => {
    // The open conversation looks after itself.
    const isOnScreen = isOpen && chat && id !== undefined && isSameChat(chat, { tipo, id })
    if (!isOnScreen) unread.loadSoon()
  })

  // Events that passed while the connection was down did not reach the handler above, so the list
  // is asked for again.
  useReconnected(useRealtime(), unread.loadSoon)

  /** What was pressed goes away with the change, and the keyboard would have to start again at the top of the page. */
  const keepFocus = () => box.current?.focus({ preventScroll: true })
  // Focus can move before the panel is drawn, because the box wraps both the bubble and the panel.
  // It has a tab index of -1 to accept focus from code without being a stop for the Tab key.
  const open = () => {
    setOpen(true)
    keepFocus()
  }
  const close = () => {
    setOpen(false)
    setChat(null)
    keepFocus()
  }
  /** The page shows the conversation: a panel over it would only be in the way. */
  const leaveFor = (page: string | null | undefined) => {
    // Without a page nothing happens and the panel stays as it is.
    if (!page) return
    close()
    router.visit(page)
  }
  // Internal chats go to their page. The other two kinds open in the panel and are marked as read
  // without waiting for the answer; a chat with nothing unread is spared that request.
  const openChat = (next: UnreadChat) => {
    if (!isInboxChat(next)) {
      leaveFor(chatPage(next))
      return
    }
    setChat(next)
    keepFocus()
    if (next.no_leidos > 0) void unread.markRead(next)
  }
  const showList = () => {
    setChat(null)
    keepFocus()
  }

  // An open panel stays even when the count falls to zero, as it does once the last waiting chat
  // is read inside it. Hooks must stay above this return, or their order would change between
  // renders.
  if (!isOpen && unread.total === 0) return null
  // An open panel fills a phone, so there is nowhere to drag it.
  const canDrag = !(isOpen && isPhone)
  // The box is placed in one of four ways: docked while closed and never moved, at the dragged
  // position, in the lower right corner when open without one, or across the width of a phone when
  // open there. The widths 384 and 44 match the panel's w-96 and the bubble's size-11. A click
  // that ends a drag must not open the panel, hence the question to wasDragged.
  return (
    <Floating docked={!isOpen && !position}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: dragging is for pointers; everything inside works with keys */}
      <div
        ref={box}
        tabIndex={-1}
        onPointerDown={canDrag ? startDragging : undefined}
        onKeyDown={event => event.key === 'Escape' && close()}
        style={canDrag ? placeAt(position, isOpen ? 384 : 44) : undefined}
        className={clsx(
          'select-none outline-none',
          (isOpen || position) && 'fixed',
          !isDragging && 'transition-[left,top] duration-150',
          isOpen && canDrag && !position && 'right-(--dock) bottom-6',
          !canDrag && 'inset-x-2 bottom-[calc(var(--foot)+max(var(--band),var(--lift)+var(--end))+0.25rem)]',
        )}
      >
        {isOpen ? (
          <Panel chat={chat} total={unread.total} onBack={showList} onClose={close} onLeave={leaveFor}>
            {chat ? (
              <SmallChat
                key={`${chat.tipo}-${chat.id}`}
                chat={chat}
                user={user}
                onChange={() => void unread.load()}
              />
            ) : (
              <UnreadList chats={unread.chats} onOpen={openChat} />
            )}
          </Panel>
        ) : (
          <Bubble total={unread.total} hasNews={unread.hasNews} onOpen={() => !wasDragged() && open()} />
        )}
      </div>
    </Floating>
  )
}

/** Smaller windows than the one it was put in still show all of it. */
function placeAt(position: Position | null, width: number): CSSProperties | undefined {
  // Without a position the classes alone place the box.
  if (!position) return undefined
  // The width also tells which of the two is shown, as the bubble is square. A stored x of 1500 in
  // a window 1024 wide puts the open panel at 1024 - 384 = 640. In a window narrower than the
  // panel the lower bound of clamp wins, and it starts at 0.
  const height = width === 44 ? '44px' : PANEL_HEIGHT
  return {
    left: `clamp(0px, ${position.x}px, calc(100vw - ${width}px))`,
    top: `clamp(0px, ${position.y}px, calc(100dvh - ${height}))`,
  }
}

/**
 * Used for the panel's real height and for the limit in placeAt. If the two differed, the panel
 * could reach below the window.
 */
const PANEL_HEIGHT = 'min(28rem, 100dvh)'

function Bubble({ total, hasNews, onOpen }: { total: number; hasNews: boolean; onOpen: () => void }) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a press on a button never drags, and this one has to
    <div
      role="button"
      tabIndex={0}
      aria-label={counted(total, 'chat sin leer', 'chats sin leer')}
      onClick={onOpen}
      onKeyDown={event => {
        // A div with a button role gets no click from the keyboard by itself, so Enter and Space
        // are handled here.
        if (event.key !== 'Enter' && event.key !== ' ') return
        // Space would otherwise scroll the page.
        event.preventDefault()
        onOpen()
      }}
      className={clsx(
        'relative flex size-11 cursor-grab touch-none items-center justify-center rounded-full bg-primary-fill text-primary-foreground shadow-float active:cursor-grabbing',
        hasNews && 'animate-bounce',
      )}
    >
      <MessageCircle className="size-5" aria-hidden />
      <CountBadge
        count={total}
        className="absolute -top-1 -left-1 h-5 min-w-5 text-xs ring-2 ring-background"
      />
    </div>
  )
}

type PanelProps = {
  chat: UnreadChat | null
  total: number
  onBack: () => void
  onClose: () => void
  onLeave: (page: string) => void
  children: ReactNode
}

/**
 * The header serves as the handle for dragging, except for its buttons. The body opts out through
 * data-no-drag, so text can be selected and the list scrolled.
 */
function Panel({ chat, total, onBack, onClose, onLeave, children }: PanelProps) {
  // Empty for the list, and for a chat whose page this server does not have; the button for the
  // full conversation is then left out.
  const page = chat && chatPage(chat)
  const icon = buttonClass({ variant: 'ghost', size: 'icon' })
  return (
    <section
      aria-label="Mensajes sin leer"
      style={{ height: PANEL_HEIGHT }}
      className="chat-window floating flex w-96 flex-col overflow-hidden max-phone:w-full"
    >
      <header className="chat-head flex min-h-12 touch-none items-center gap-1 border-border border-b py-1 pr-2 pl-2 phone:cursor-grab">
        {chat && (
          <button type="button" aria-label="Volver a la lista" onClick={onBack} className={icon}>
            <ArrowLeft />
          </button>
        )}
        <h2 className={clsx('mr-auto truncate font-semibold', !chat && 'pl-2')}>
          {chat ? chat.nombre : 'Mensajes sin leer'}
        </h2>
        {!chat && <CountBadge count={total} className="mr-1" />}
        {page && (
          <button
            type="button"
            aria-label="Abrir la conversación completa"
            title="Abrir la conversación completa"
            onClick={() => onLeave(page)}
            className={icon}
          >
            <Maximize2 />
          </button>
        )}
        <button type="button" aria-label="Cerrar" onClick={onClose} className={icon}>
          <X />
        </button>
      </header>
      <div data-no-drag className="flex min-h-0 flex-1 select-text flex-col">
        {children}
      </div>
    </section>
  )
}
