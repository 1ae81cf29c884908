/*
 * Filters a list of agents by the typed text, without asking a server. The caller keeps the agents
 * and their loading state and draws each match through the children function; only the text lives
 * here. When nothing matches and nothing is loading, one line explains why, and an error goes
 * before the other reasons.
 */
import { type ReactNode, useState } from 'react'
import type { InboxAgent } from '@/messaging/model/officialInbox'
import { Loading } from '@/ui/Loading'

type AgentSearchProps = {
  agents: InboxAgent[]
  loading: boolean
  /** Why they aren't known. */
  error?: string
  /** Stands above the agents, whatever is searched for. */
  first: ReactNode
  /** Where the company has none. */
  empty?: string
  /**
   * Called through map, so the element it returns must carry its own key.
   */
  children: (agent: InboxAgent) => ReactNode
}

/** The agents whose name or address contains what is typed. */
export function AgentSearch({ agents, loading, error, first, empty, children }: AgentSearchProps) {
  const [text, setText] = useState('')
  // Case and outer spaces don't count: " ANA " finds "Mariana". Empty text is contained in every
  // name, so it keeps all agents.
  const wanted = text.trim().toLowerCase()
  const found = agents.filter(
    ({ full_name, email }) =>
      full_name.toLowerCase().includes(wanted) || email?.toLowerCase().includes(wanted),
  )
  return (
    <>
      <div className="border-border border-b p-2">
        <input
          value={text}
          onChange={event => setText(event.target.value)}
          placeholder="Buscar agente..."
          aria-label="Buscar agente..."
          className="control"
        />
      </div>
      <div className="max-h-72 overflow-y-auto overscroll-contain p-1">
        {first}
        {agents.length > 0 && <hr className="my-1 border-border" />}
        {loading && agents.length === 0 && (
          <div className="flex flex-col items-center text-muted-foreground">
            <Loading size="sm" /> Cargando...
          </div>
        )}
        {found.map(children)}
        {found.length === 0 && !loading && (
          <p className="px-2 py-3 text-center text-muted-foreground empty:hidden">
            {error ?? (wanted ? 'No se encontraron agentes' : agents.length === 0 && empty)}
          </p>
        )}
      </div>
    </>
  )
}
