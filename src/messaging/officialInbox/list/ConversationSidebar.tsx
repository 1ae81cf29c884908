/*
 * Shows the list of conversations with its channel tabs, filters, count and bulk actions. The
 * rows, the open key and the total come from the inbox store, while the choosing mode, the ticks
 * and the number of rows drawn live here. Scrolling near the end first draws more of the loaded
 * rows and asks the store for a further page once those run out. When nothing is listed, NoRows
 * tells loading, failure, filters and a missing number apart.
 */
import clsx from 'clsx'
import { ListChecks, Smartphone } from 'lucide-react'
import { type UIEvent, useState } from 'react'
import { counted } from '@/lib/format'
import { useMinute } from '@/lib/useMinute'
import { can } from '@/lib/user'
import { useSelection } from '@/lib/useSelection'
import { useUser } from '@/lib/useUser'
import { chatKey, isTemporary } from '@/messaging/model/officialInbox'
import { isUnset, useNumbersState } from '@/messaging/officialInbox/header/ConnectionState'
import { BulkActionsBar } from '@/messaging/officialInbox/list/BulkActionsBar'
import { ChannelTabs } from '@/messaging/officialInbox/list/ChannelTabs'
import { ConversationRow } from '@/messaging/officialInbox/list/ConversationRow'
import { ListFilters } from '@/messaging/officialInbox/list/ListFilters'
import { NO_FILTERS } from '@/messaging/officialInbox/state/inboxState'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { LeftOutRows } from '@/shell/lists/LeftOutRows'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { Button, ButtonLink } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'
import { EmptyState } from '@/ui/EmptyState'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/** So many pixels before the end, more rows come: loaded ones first, then the next page. */
const NEAR = 800
/** Of hundreds that are loaded only the first ones stand there: each message that comes in moves all rows above its own. */
const ROWS = 60

/**
 * The store's list is the source for everything here: choosable, keys and chosen are worked out
 * from it on each render, so they follow it without being kept in step by hand.
 */
export function ConversationSidebar({ isMobile }: { isMobile: boolean }) {
  const store = useInboxStore()
  const conversations = useInboxState(state => state.conversaciones)
  const openKey = useInboxState(state => state.openKey)
  // The count on the whole list, as the store tells it; it may exceed the number of loaded rows.
  const total = useInboxState(state => state.total)
  const now = useMinute()
  const selection = useSelection()
  const [isChoosing, setChoosing] = useState(false)
  const leftOut = useLeftOut('conversaciones')
  // How many of the loaded conversations are drawn. It grows by ROWS at a time and falls back to
  // ROWS at the top.
  const [room, setRoom] = useState(ROWS)
  // What left the list meanwhile is no longer meant.
  const choosable = conversations.filter(one => !isTemporary(one))
  // Keys for the checkbox that chooses all: it covers the loaded conversations, also those not
  // drawn yet, but no temporary ones, which have no checkbox of their own either.
  const keys = isChoosing ? choosable.map(chatKey) : []
  // The selection may still hold keys of conversations that are gone. Filtering the present list
  // by it, instead of counting its keys, keeps those out of the count and out of the bulk actions.
  const chosen = isChoosing ? choosable.filter(one => selection.has(chatKey(one))) : []

  // Both go together: if the ticks stayed, they would be back the next time choosing starts.
  const stopChoosing = () => {
    selection.clear()
    setChoosing(false)
  }
  // With a height of 3840, a view of 600 and a scroll position of 2500, 740 pixels remain, which
  // is under NEAR, so room goes from 60 to 120. With 100 loaded, 120 is more than there are and
  // the next page is asked for; with 120 loaded, the drawn rows just suffice and nothing is
  // fetched yet.
  const follow = ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent<HTMLElement>) => {
    // Back at the top the rows further down are dropped again. In a list so short that its end is
    // near as well, the later setRoom wins and room grows all the same.
    if (scrollTop === 0) setRoom(ROWS)
    if (scrollHeight - scrollTop - clientHeight >= NEAR) return
    setRoom(room + ROWS)
    if (room + ROWS > conversations.length) void store.cargarMas()
  }
  return (
    <aside
      aria-label="Conversaciones"
      className={clsx(
        'conversation-sidebar flex shrink-0 flex-col border-border bg-card',
        isMobile ? 'w-full' : 'w-72 border-r 2xl:w-88',
      )}
    >
      <ChannelTabs />
      <ListFilters />
      <div className="flex min-h-10 items-center gap-2 border-border border-b px-3 text-muted-foreground text-xs">
        {isChoosing && (
          <Checkbox
            aria-label="Elegir todas las cargadas"
            checked={selection.hasAll(keys)}
            mixed={selection.hasSome(keys)}
            onCheckedChange={all => selection.setAll(keys, all)}
          />
        )}
        <span className="mr-auto tabular-nums" aria-live="polite">
          {isChoosing && chosen.length > 0
            ? counted(chosen.length, 'elegida')
            : counted(total, 'conversación', 'conversaciones')}
        </span>
        <BulkActionsBar
          seleccionadas={chosen}
          onReasignacionExitosa={(left, staying) => {
            // Kept before the list is loaded again, so that these rows can still be shown above
            // the list until the user closes them.
            leftOut.keep(left)
            // Those alone remain chosen.
            if (staying.length > 0) selection.replace(staying.map(chatKey))
            else stopChoosing()
            // Runs whether or not some stay chosen. A row missing from the new list then drops out
            // of chosen even if its key is still ticked.
            void store.cargarConversaciones(false)
          }}
        />
        {isChoosing ? (
          <Button variant="ghost" size="small" onClick={stopChoosing}>
            Cancelar
          </Button>
        ) : (
          conversations.length > 0 && (
            <Button variant="ghost" size="small" onClick={() => setChoosing(true)}>
              <ListChecks /> Elegir
            </Button>
          )
        )}
      </div>
      {leftOut.rows.length > 0 && (
        <div className="px-3">
          <LeftOutRows rows={leftOut.rows} onClose={leftOut.forget} />
        </div>
      )}
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain" onScroll={follow}>
        {conversations.length === 0 && <NoRows />}
        <ul>
          {conversations.slice(0, room).map(conversation => {
            // One key serves three uses: React's identity for the row, the comparison with the
            // open conversation and the lookup in the selection.
            const key = chatKey(conversation)
            return (
              <ConversationRow
                key={key}
                conversation={conversation}
                isOpen={key === openKey}
                now={now}
                isChosen={isChoosing && !isTemporary(conversation) ? selection.has(key) : null}
                onChoose={selection.toggle}
              />
            )
          })}
        </ul>
      </div>
    </aside>
  )
}

/**
 * Stands in for the rows only when the list is empty. The order of the checks matters: an empty
 * list says nothing about filters or numbers while it is loading or after it failed.
 */
function NoRows() {
  const store = useInboxStore()
  const status = useInboxState(state => state.listStatus)
  // Compares by identity, not by content: any filters object other than NO_FILTERS itself counts
  // as filtered, even with equal values.
  const isFiltered = useInboxState(state => state.filtros !== NO_FILTERS)
  if (status === 'loading') return <PlaceholderRows rows={8} className="h-16" />
  if (status === 'failed') {
    return (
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
  if (isFiltered) {
    return (
      <EmptyState
        title="No hay conversaciones"
        action={
          <Button variant="outline" onClick={store.quitarFiltros}>
            Quitar filtros
          </Button>
        }
      />
    )
  }
  return <NoneYet />
}

/** Nobody can write to a company without a number: that comes first. */
function NoneYet() {
  const canal = useInboxState(state => state.canalActivo)
  const { data } = useNumbersState(canal)
  // Without this right the invitation to connect a number is still shown, but without its button.
  const mayConnect = can(useUser(), 'conectar numeros whatsapp')
  if (!isUnset(data)) {
    return (
      <EmptyState
        title="No hay conversaciones"
        description="Cuando un cliente te escriba, su conversación aparece aquí."
      />
    )
  }
  return (
    <EmptyState
      title="Conecta tu número"
      description="Con él, tus clientes te escriben por WhatsApp y todo el equipo les responde desde aquí."
      action={
        mayConnect && (
          <ButtonLink href={route('whatsapp.embedded-signup.index')}>
            <Smartphone /> Conectar número
          </ButtonLink>
        )
      }
    />
  )
}
