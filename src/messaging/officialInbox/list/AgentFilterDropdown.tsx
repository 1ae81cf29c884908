/*
 * Lets the user filter by any number of agents, and by conversations without one, from a popover
 * with checkboxes. The selection belongs to the parent: each tick passes a whole new list up, and
 * the boxes and the count on the trigger follow from the list that comes back down. The popover
 * reports its opening to the agents' hook, which supplies the rows and their chat counts.
 */
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { AgentLine } from '@/messaging/inbox/AgentLine'
import { AgentSearch } from '@/messaging/inbox/AgentSearch'
import { chipClass } from '@/messaging/inbox/chip'
import { useAgents } from '@/messaging/inbox/useAgents'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'
import { Popover } from '@/ui/Popover'

type AgentFilterProps = {
  /** `sin_asignar`, or agents' ids as texts, in the order in which they were ticked. */
  agentesSeleccionados?: string[]
  /**
   * Gets the complete new selection, not just the value that changed; an empty list means that
   * nothing is filtered.
   */
  onCambiar: (selection: string[]) => void
}

/**
 * Stands in the same list as the agents' ids. Those are numbers turned into texts, so the two
 * can't collide.
 */
const UNASSIGNED = 'sin_asignar'

export function AgentFilterDropdown({ agentesSeleccionados = [], onCambiar }: AgentFilterProps) {
  const { agents, unassigned, loading, error, open } = useAgents('/whatsapp/chat-oficial/agentes-con-chats')
  const count = agentesSeleccionados.length
  // Removes a value that is there and appends one that isn't, in a new array each time. From ['4',
  // '9'], ticking '4' gives ['9'], and ticking '2' gives ['4', '9', '2'].
  const tick = (value: string) =>
    onCambiar(
      agentesSeleccionados.includes(value)
        ? agentesSeleccionados.filter(other => other !== value)
        : [...agentesSeleccionados, value],
    )
  // One shape for the "Sin asignar" row and for the agents. `value` has to be a text, as
  // `includes` compares strictly and a number 4 would never match '4'; hence the String() around
  // the agent's id below.
  const row = (value: string, chats: number | undefined, words: ReactNode) => (
    <label key={value} htmlFor={`agente-${value}`} className="choice cursor-pointer">
      <Checkbox
        id={`agente-${value}`}
        checked={agentesSeleccionados.includes(value)}
        onCheckedChange={() => tick(value)}
      />
      {words}
      <span className="text-muted-foreground text-xs tabular-nums">{chats}</span>
    </label>
  )
  return (
    <Popover
      align="center"
      className="w-72"
      onOpenChange={open}
      trigger={
        <button
          type="button"
          title="Filtrar por agente asignado"
          className={clsx(chipClass(count > 0), 'inline-flex items-center gap-1')}
        >
          Agentes {count > 0 && <b className="tabular-nums">{count}</b>}
          <ChevronDown className="size-3.5" aria-hidden />
        </button>
      }
    >
      <AgentSearch
        agents={agents}
        loading={loading}
        error={error}
        first={row(UNASSIGNED, unassigned, <span className="flex-1">Sin asignar</span>)}
      >
        {agent => row(String(agent.id), agent.chats_count, <AgentLine agent={agent} />)}
      </AgentSearch>
      {count > 0 && (
        <div className="border-border border-t p-1">
          <Button variant="ghost" size="small" className="w-full" onClick={() => onCambiar([])}>
            Limpiar selección ({count})
          </Button>
        </div>
      )}
    </Popover>
  )
}
