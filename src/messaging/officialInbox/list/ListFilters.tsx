/*
 * Lets the user narrow the conversation list by text, switches, agents, state and label, or turn
 * to the closed ones. The filters live in the inbox store: each control shows the value from there
 * and hands back only the part it changes through cambiarFiltros. The search field is the
 * exception, as it holds its own text and passes it on after a pause. The controls therefore need
 * no knowledge of each other.
 */
import { History, Search, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { CHIP_ROW, chipClass, chipSelectClass } from '@/messaging/inbox/chip'
import { tagTitle } from '@/messaging/inbox/tagLook'
import { conversationStates } from '@/messaging/model/conversationStates'
import { AgentFilterDropdown } from '@/messaging/officialInbox/list/AgentFilterDropdown'
import type { InboxFilters } from '@/messaging/officialInbox/state/inboxState'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { useTagCatalogue } from '@/messaging/officialInbox/tags/tagCatalogue'

/**
 * The filters that are plain on or off. The names double as keys of the stored filters, so a chip
 * can read and flip its own value by name.
 */
type Switch = 'mis_chats' | 'no_leidos' | 'sin_respuesta' | 'con_incidente'

/**
 * Chips appear in this order. A further switch needs its name in Switch as well as an entry here.
 */
const SWITCHES: [Switch, string][] = [
  ['mis_chats', 'Mis chats'],
  ['no_leidos', 'No leídos'],
  ['sin_respuesta', 'Sin respuesta'],
  ['con_incidente', 'Con incidente'],
]

/**
 * The state filter is taken away while the history is shown; the other filters remain in both
 * views.
 */
export function ListFilters() {
  const store = useInboxStore()
  const filters = useInboxState(state => state.filtros)
  const history = useInboxState(state => state.history)
  const unread = useInboxState(state => state.totalNoLeidos)
  return (
    <div className="flex flex-col gap-2 border-border border-b px-3 py-2.5">
      <div className="flex gap-2">
        <SearchField value={filters.buscar} />
        <button
          type="button"
          aria-pressed={history}
          title="Historial: conversaciones cerradas"
          onClick={() => store.verHistorial(!history)}
          className={`${chipClass(history)} inline-flex h-control! items-center gap-1.5`}
        >
          <History className="size-4" aria-hidden /> Historial
        </button>
      </div>
      <div className={CHIP_ROW}>
        {SWITCHES.map(([key, label]) => (
          <button
            key={key}
            type="button"
            aria-pressed={filters[key]}
            onClick={() => store.cambiarFiltros({ [key]: !filters[key] })}
            className={chipClass(filters[key])}
          >
            {label}
            {key === 'no_leidos' && unread > 0 && <b className="ml-1 tabular-nums">{unread}</b>}
          </button>
        ))}
        <AgentFilterDropdown
          agentesSeleccionados={filters.agentes_ids}
          onCambiar={agentes_ids => store.cambiarFiltros({ agentes_ids })}
        />
        {!history && <StateFilter value={filters.estado} />}
        <TagFilter value={filters.tag_id} />
      </div>
    </div>
  )
}

/**
 * Milliseconds without a keystroke before the search is passed on.
 */
const WAIT = 300

/** Asks once the typing pauses. */
function SearchField({ value }: { value: string }) {
  const store = useInboxStore()
  const [text, setText] = useState(value)
  // The last value seen from the store, kept to notice when it changes from outside the field.
  const [asked, setAsked] = useState(value)
  // Adjusted during rendering, so the old text is never painted after a reset. A new value that
  // isn't empty leaves the text alone: if 'ana' arrives while the user has already typed 'ana m',
  // the typing stays.
  if (value !== asked) {
    setAsked(value)
    // Somebody took all filters away.
    if (value === '') setText('')
  }
  useEffect(() => {
    const wanted = text.trim()
    // Reading the store here, not the value from the render, compares with what holds right now.
    // Adding a space after 'ana' trims to the same search and starts no timer.
    if (wanted === store.getState().filtros.buscar) return
    const timer = setTimeout(() => store.cambiarFiltros({ buscar: wanted }), WAIT)
    // Each keystroke cancels the timer before it, so typing 'ana' quickly asks once, not three
    // times. Leaving the list drops a pending search too.
    return () => clearTimeout(timer)
  }, [text, store])
  return (
    <div className="control flex flex-1 items-center gap-2 pr-1!">
      <Search className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <input
        value={text}
        onChange={event => setText(event.target.value)}
        placeholder="Buscar conversación..."
        aria-label="Buscar conversación..."
        className="min-w-0 flex-1 bg-transparent outline-none"
      />
      {text && (
        <button type="button" aria-label="Borrar la búsqueda" onClick={() => setText('')} className="p-1">
          <X className="size-4 text-muted-foreground" aria-hidden />
        </button>
      )}
    </div>
  )
}

/**
 * The first option stands for no state filter and leaves the chip unmarked. The cast is needed
 * because a select gives back a plain string; its options come from conversationStates.
 */
function StateFilter({ value }: { value: InboxFilters['estado'] }) {
  const store = useInboxStore()
  return (
    <select
      aria-label="Estado"
      value={value}
      onChange={event => store.cambiarFiltros({ estado: event.target.value as InboxFilters['estado'] })}
      className={chipSelectClass(value !== '')}
    >
      <option value="">Estado</option>
      {conversationStates.options.map(({ value, label }) => (
        <option key={value} value={value}>
          {label}
        </option>
      ))}
    </select>
  )
}

/**
 * Options carry their id as text, so the choice is turned back into a number: '7' becomes 7. The
 * first option has no id and ends up as null through the || null, which removes the filter.
 */
function TagFilter({ value }: { value: number | null }) {
  const store = useInboxStore()
  const { tags = [] } = useTagCatalogue()
  // Without labels to choose from, also while the catalogue has no data yet, there is no control
  // at all.
  if (tags.length === 0) return null
  return (
    <select
      aria-label="Etiqueta"
      value={value ?? ''}
      onChange={event => store.cambiarFiltros({ tag_id: Number(event.target.value) || null })}
      className={`${chipSelectClass(value !== null)} max-w-36`}
    >
      <option value="">Etiqueta</option>
      {tags.map(({ id, nombre }) => (
        <option key={id} value={id}>
          {tagTitle({ nombre })}
        </option>
      ))}
    </select>
  )
}
