/*
 * Lets a user hand a conversation to an agent, to nobody or, where an address for it is given, to
 * whom the server picks. The popover's opening and closing are passed on to useAgents, whose list
 * goes through the search and becomes one choice per match. Every choice ends in the same send,
 * which posts, hands the returned conversation to the caller and closes the popover. The
 * assignment isn't kept here: button and tick follow agenteActual, so the caller must pass the new
 * agent down.
 */
import clsx from 'clsx'
import { Check, ChevronDown, Sparkles, UserX } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { AgentAvatar, AgentLine } from '@/messaging/inbox/AgentLine'
import { AgentSearch } from '@/messaging/inbox/AgentSearch'
import { useAgents } from '@/messaging/inbox/useAgents'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Popover } from '@/ui/Popover'
import { toast } from '@/ui/toast'

type AgentAddresses = {
  /** GET: who can be chosen. */
  agents: string
  /** POST `agente_id`, null for nobody. */
  assign: string
  /** Another name for that id. */
  assignField?: string
  /** Stands above the reason of a refusal. */
  assignFailed?: string
  /** POST: the server finds somebody. Not offered where it can't. */
  automatic?: string
}

type AgenteSelectorProps<Conversation> = {
  addresses: AgentAddresses
  agenteActual?: { id: number; full_name: string } | null
  /** Goes with what is sent, where the server keeps several channels. */
  canal?: Channel
  /**
   * Runs only once the server has recorded the change, just before the popover closes.
   */
  onAgenteAsignado?: (conversacion: Conversation) => void
}

type Reply<Conversation> = { conversacion: Conversation; message?: string }

/** Gives a conversation to an agent, to nobody, or to whom the server chooses. */
export function AgenteSelector<Conversation = InboxConversation>({
  addresses,
  agenteActual,
  canal,
  onAgenteAsignado,
}: AgenteSelectorProps<Conversation>) {
  const { agents, loading, error, open: load } = useAgents(addresses.agents)
  const [open, setOpen] = useState(false)
  const { busy, run } = useBusy<void>()

  // Shared by all kinds of assignment. Any outcome but 'recorded' ends it early: the popover stays
  // open for another try and the caller hears nothing.
  const send = (url: string, body: object, failed: string) =>
    run(async () => {
      // Spreading an undefined canal adds no field. The body comes last, so its fields win over an
      // equal name.
      const sent = { ...(canal && { canal }), ...body }
      const outcome = await writeJson<Reply<Conversation>>('POST', url, sent, { failed })
      if (outcome.kind !== 'recorded') return
      const { conversacion, message } = outcome.data
      onAgenteAsignado?.(conversacion)
      setOpen(false)
      // The address tells which kind of assignment this was. Only the automatic one shows the
      // server's message, since there the user didn't pick the agent himself.
      if (url === addresses.automatic && message) toast.success(message)
    })
  // A null id takes the conversation from its agent. The field name is computed: id 7 is sent as {
  // agente_id: 7 }, or as { user_id: 7 } where assignField is 'user_id'.
  const assign = (id: number | null) => {
    // From here on `assign` means the address, which hides the function of the same name.
    const { assign, assignField = 'agente_id', assignFailed = 'Error al asignar el agente' } = addresses
    void send(assign, { [assignField]: id }, assignFailed)
  }

  return (
    <Popover
      open={open}
      onOpenChange={next => {
        // The popover is controlled, so without this it would neither open nor close. The loader
        // gets the same value, thus false on closing.
        setOpen(next)
        load(next)
      }}
      className="w-72"
      trigger={
        <Button
          variant="outline"
          className="group max-w-36 max-phone:px-1.5"
          disabled={busy}
          aria-busy={busy}
          title="Asignar agente"
        >
          {agenteActual && (
            <span className="contents" aria-hidden>
              <AgentAvatar name={agenteActual.full_name} className="size-7 phone:hidden" />
            </span>
          )}
          <span className={clsx('truncate leading-normal', agenteActual && 'max-phone:sr-only')}>
            {agenteActual?.full_name ?? 'Sin asignar'}
          </span>
          <ChevronDown className="max-phone:hidden transition-transform group-data-popup-open:rotate-180" />
        </Button>
      }
    >
      <AgentSearch
        agents={agents}
        loading={loading}
        error={error}
        empty="No hay agentes disponibles"
        first={
          <>
            <Choice isCurrent={!agenteActual} busy={busy} onChoose={() => assign(null)}>
              <UserX className="mx-1.5 size-4 text-muted-foreground" aria-hidden />
              <Words first="Sin asignar" second="Remover asignación" />
            </Choice>
            {addresses.automatic && (
              <>
                <hr className="my-1 border-border" />
                <Choice
                  busy={busy}
                  onChoose={() => void send(addresses.automatic!, {}, 'Error en la asignación automática')}
                >
                  <Sparkles className="mx-1.5 size-4 text-muted-foreground" aria-hidden />
                  <Words first="Asignar automáticamente" second="Según ticket asociado" />
                </Choice>
              </>
            )}
          </>
        }
      >
        {agent => (
          <Choice
            key={agent.id}
            isCurrent={agent.id === agenteActual?.id}
            busy={busy}
            onChoose={() => assign(agent.id)}
          >
            <AgentLine agent={agent} tellsChats />
          </Choice>
        )}
      </AgentSearch>
    </Popover>
  )
}

type ChoiceProps = { isCurrent?: boolean; busy: boolean; onChoose: () => void; children: ReactNode }

/**
 * The current choice can't be picked again, and busy blocks all choices at once. For a choice that
 * isn't current, undefined leaves aria-current out altogether, where React would write false as
 * text; the styles use the attribute to tint the current choice and to fade those that are
 * disabled only while busy.
 */
function Choice({ isCurrent = false, busy, onChoose, children }: ChoiceProps) {
  return (
    <button
      type="button"
      disabled={busy || isCurrent}
      aria-current={isCurrent || undefined}
      className="choice w-full disabled:not-aria-current:opacity-50 aria-current:bg-primary-soft"
      onClick={onChoose}
    >
      {children}
      {isCurrent && <Check className="size-4 shrink-0 text-primary-ink" aria-label="Asignación actual" />}
    </button>
  )
}

const Words = ({ first, second }: { first: string; second: string }) => (
  <span className="min-w-0 flex-1 text-left">
    <span className="block">{first}</span>
    <span className="block text-muted-foreground text-xs">{second}</span>
  </span>
)
