import clsx from 'clsx'
import type { UIEvent } from 'react'
import { formatRelative } from '@/lib/relativeTime'
import { chatKey, contactName, type InboxConversation } from '@/messaging/model/officialInbox'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { Avatar } from '@/ui/Avatar'
import { CountBadge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

export function ConversationSidebar() {
  const store = useInboxStore()
  const conversations = useInboxState(state => state.conversaciones)
  const status = useInboxState(state => state.listStatus)
  const openKey = useInboxState(state => state.openKey)

  const loadMore = ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent<HTMLElement>) => {
    if (scrollHeight - scrollTop - clientHeight < 400) void store.cargarMas()
  }
  return (
    <aside
      aria-label="Conversaciones"
      className="conversation-sidebar flex w-80 shrink-0 flex-col border-border border-r bg-card max-phone:w-full max-phone:border-r-0"
    >
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain" onScroll={loadMore}>
        {conversations.length > 0 ? (
          <ul>
            {conversations.map(conversation => (
              <li key={chatKey(conversation)}>
                <ConversationRow
                  conversation={conversation}
                  isOpen={chatKey(conversation) === openKey}
                  onOpen={() => void store.seleccionarConversacion(conversation)}
                />
              </li>
            ))}
          </ul>
        ) : status === 'loading' ? (
          <PlaceholderRows rows={8} className="h-16" />
        ) : status === 'failed' ? (
          <EmptyState
            title="No pudimos cargar las conversaciones"
            action={
              <Button variant="outline" onClick={() => void store.cargarConversaciones()}>
                Reintentar
              </Button>
            }
          />
        ) : (
          <EmptyState title="No hay conversaciones" />
        )}
      </div>
    </aside>
  )
}

type ConversationRowProps = { conversation: InboxConversation; isOpen: boolean; onOpen: () => void }

function ConversationRow({ conversation, isOpen, onOpen }: ConversationRowProps) {
  const { ultimo_mensaje, ultimo_mensaje_at, no_leidos } = conversation
  const name = contactName(conversation)
  return (
    <button
      type="button"
      aria-current={isOpen || undefined}
      onClick={onOpen}
      className={clsx(
        'flex w-full items-center gap-3 border-border border-b px-3 py-2.5 text-left hover:bg-muted',
        isOpen && 'bg-primary-soft hover:bg-primary-soft',
      )}
    >
      <Avatar name={name} />
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2">
          <span className={clsx('min-w-0 flex-1 truncate', no_leidos > 0 ? 'font-semibold' : 'font-medium')}>
            {name}
          </span>
          <span className="shrink-0 text-2xs text-muted-foreground">
            {formatRelative(ultimo_mensaje_at, '')}
          </span>
        </span>
        <span className="flex items-center gap-2 text-muted-foreground">
          <span className="min-w-0 flex-1 truncate">{ultimo_mensaje}</span>
          <CountBadge count={no_leidos} />
        </span>
      </span>
    </button>
  )
}
