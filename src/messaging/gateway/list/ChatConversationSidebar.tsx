/*
 * Draws the column of conversations: unread count, search box, filters, rows and whatever the page
 * puts at the foot. It keeps no state; values and setters come in as props, which go on whole to
 * Filters and Rows. Nothing is filtered or sorted here: a control reports the new choice, and the
 * rows show the conversations as they are given, in that order.
 */
import clsx from 'clsx'
import type { ReactNode, RefObject, UIEventHandler } from 'react'
import { GatewayRow } from '@/messaging/gateway/list/GatewayRow'
import { CHIP_ROW, chipClass, chipSelectClass } from '@/messaging/inbox/chip'
import type { GatewayConversation, GatewayTag } from '@/messaging/model/gateway'
import { CountBadge } from '@/ui/Badge'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

type ChatConversationSidebarProps = {
  conversaciones: readonly GatewayConversation[]
  conversacionActual: GatewayConversation | null
  /**
   * The text as it stands in the box, spaces included, since it is the input's value.
   */
  busqueda: string
  setBusqueda: (text: string) => void
  filtroSinLeer: boolean
  setFiltroSinLeer: (isOn: boolean) => void
  filtroMisChats: boolean
  setFiltroMisChats: (isOn: boolean) => void
  /** Empty for all. */
  filtroEstado: string
  setFiltroEstado: (state: string) => void
  /** A tag's id, or empty for all. */
  filtroTag: string
  setFiltroTag: (tag: string) => void
  tagsDisponibles: GatewayTag[]
  cargaInicial: boolean
  cargandoMas: boolean
  hayMasPaginas: boolean
  /**
   * Given to the box that scrolls, for a parent that needs the element itself.
   */
  conversacionesListRef?: RefObject<HTMLDivElement | null>
  /**
   * Gets the scroll events of the list; how near the end is near enough is for the caller to
   * decide.
   */
  handleScrollConversaciones: UIEventHandler<HTMLElement>
  seleccionarConversacion: (conversation: GatewayConversation) => void
  isMobile: boolean
  /**
   * Counts only together with isMobile; on a wide screen the column stays in view.
   */
  mobileShowChat: boolean
  /**
   * Decides whether the button that switches between one's own chats and all of them is shown.
   */
  puedeVerTodosLosChats: boolean
  qplEnabled: boolean
  crmEnabled: boolean
  formatearFecha: (moment: string | null) => string
  /** Stands in the place of an empty list that couldn't be loaded. */
  failure?: ReactNode
  /** Stays below the list. */
  foot?: ReactNode
}

/**
 * Pairs of the value given to setFiltroEstado and the text shown. The empty value is the one for
 * no filter, and the select is highlighted for any other.
 */
const STATES = [
  ['', '📊 Todos los estados'],
  ['abierta', '🟢 Abierta'],
  ['en_proceso', '🟡 En Proceso'],
  ['resuelta', '🔵 Resuelta'],
  ['cerrada', '⚫ Cerrada'],
] as const

/** The merchants' conversations, and what narrows them down. The page has the data. */
export function ChatConversationSidebar(props: ChatConversationSidebarProps) {
  const { conversaciones, isMobile, mobileShowChat } = props
  // Adds up the conversations given, not all that exist: 2, 0 and 3 unread make 5, and the sum can
  // grow as further pages arrive.
  const unread = conversaciones.reduce((sum, { no_leidos }) => sum + no_leidos, 0)
  // On a narrow screen the column is hidden behind the open chat, not unmounted. The
  // [&[hidden]]:hidden class is needed because flex sets display and would override what the
  // browser does for the hidden attribute.
  return (
    <aside
      aria-label="Conversaciones"
      hidden={isMobile && mobileShowChat}
      className={clsx(
        'flex shrink-0 flex-col border-border bg-card [&[hidden]]:hidden',
        isMobile ? 'w-full' : 'w-72 border-r 2xl:w-88',
      )}
    >
      <div className="flex flex-col gap-2 border-border border-b px-3 py-2.5">
        <h2 className="flex items-center gap-2 font-semibold">
          💬 {isMobile ? 'Chats' : 'Chats WhatsApp'}
          <CountBadge count={unread} />
        </h2>
        <input
          type="search"
          value={props.busqueda}
          onChange={event => props.setBusqueda(event.target.value)}
          placeholder="🔍 Buscar conversación..."
          aria-label="Buscar conversación"
          className="control"
        />
        <Filters {...props} />
      </div>
      <div
        ref={props.conversacionesListRef}
        onScroll={props.handleScrollConversaciones}
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain"
      >
        <Rows {...props} />
      </div>
      {props.foot}
    </aside>
  )
}

function Filters(props: ChatConversationSidebarProps) {
  const { filtroSinLeer, filtroMisChats, tagsDisponibles } = props
  // The hint names the present state and what a click will change; the button's label names the
  // state alone.
  const mineHint = filtroMisChats
    ? 'Mostrando solo tus chats. Click para ver todos.'
    : 'Mostrando todos los chats. Click para ver solo los tuyos.'
  // The two buttons report the opposite of their present value, and the selects report their new
  // one. A select gives text, so a tag with id 7 arrives as '7' and filtroTag has to be text too.
  // Without tags that select is left out, as 'all' would be its only option.
  return (
    <div className={CHIP_ROW}>
      <button
        type="button"
        aria-pressed={filtroSinLeer}
        title="Mostrar solo conversaciones no leídas"
        onClick={() => props.setFiltroSinLeer(!filtroSinLeer)}
        className={chipClass(filtroSinLeer)}
      >
        ✉️ Sin leer
      </button>
      {props.puedeVerTodosLosChats && (
        <button
          type="button"
          title={mineHint}
          onClick={() => props.setFiltroMisChats(!filtroMisChats)}
          className={chipClass(filtroMisChats)}
        >
          {filtroMisChats ? '👤 Mis chats' : '👥 Todos'}
        </button>
      )}
      <select
        aria-label="Estado"
        value={props.filtroEstado}
        onChange={event => props.setFiltroEstado(event.target.value)}
        className={chipSelectClass(props.filtroEstado !== '')}
      >
        {STATES.map(([value, label]) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      </select>
      {tagsDisponibles.length > 0 && (
        <select
          aria-label="Etiqueta"
          value={props.filtroTag}
          onChange={event => props.setFiltroTag(event.target.value)}
          className={`${chipSelectClass(props.filtroTag !== '')} max-w-40 shrink-0 max-phone:max-w-56`}
        >
          <option value="">🏷️ Todos los tags</option>
          {tagsDisponibles.map(({ id, nombre }) => (
            <option key={id} value={id}>
              {nombre}
            </option>
          ))}
        </select>
      )}
    </div>
  )
}

function Rows(props: ChatConversationSidebarProps) {
  const { conversaciones, conversacionActual, qplEnabled, crmEnabled, formatearFecha } = props
  // Has to come before the check for an empty list: during the first load the list may be empty
  // too, and people would read that there are no conversations.
  if (props.cargaInicial) return <PlaceholderRows rows={8} className="h-20" />
  // A failure is shown only in place of an empty list; rows that are already there stay. The page
  // passes false when nothing failed, and || then falls through to the usual text.
  if (conversaciones.length === 0) {
    return (
      props.failure || (
        <EmptyState title="No hay conversaciones" description="Las nuevas conversaciones aparecerán aquí" />
      )
    )
  }
  // The open row is found by id, not by object, so it stays marked when the store holds a newer
  // copy of the conversation. With none open the id is undefined and no row matches. The line
  // below the rows has a minimum height, so the list doesn't jump when its text comes and goes.
  return (
    <>
      <ul>
        {conversaciones.map(conversation => (
          <GatewayRow
            key={conversation.id}
            conversation={conversation}
            isOpen={conversation.id === conversacionActual?.id}
            moment={formatearFecha(conversation.ultimo_mensaje_at)}
            qplEnabled={qplEnabled}
            crmEnabled={crmEnabled}
            onOpen={props.seleccionarConversacion}
          />
        ))}
      </ul>
      <div className="flex min-h-12 items-center justify-center gap-2 text-muted-foreground text-xs">
        {props.cargandoMas && (
          <>
            <Loading size="sm" /> Cargando más...
          </>
        )}
        {!props.hayMasPaginas && 'No hay más conversaciones'}
      </div>
    </>
  )
}
