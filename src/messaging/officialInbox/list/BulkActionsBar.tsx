/*
 * Reassigns the selected conversations through a popover of agents. The selection is split by
 * channel and sent as one request per channel, one after the other. Each outcome adds to two
 * lists: what was left unchanged, with reasons, and which of those conversations still exist. The
 * parent hears of both once, after the last request, so it can report the first and keep the
 * second selected.
 */
import { useState } from 'react'
import { counted } from '@/lib/format'
import { grouped } from '@/lib/grouped'
import { AgentLine } from '@/messaging/inbox/AgentLine'
import { AgentSearch } from '@/messaging/inbox/AgentSearch'
import { useAgents } from '@/messaging/inbox/useAgents'
import { channelOf, type InboxConversation, shownName } from '@/messaging/model/officialInbox'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import type { BulkReply, LeftOut } from '@/shell/lists/useLeftOut'
import { Button } from '@/ui/Button'
import { Popover } from '@/ui/Popover'
import { toast } from '@/ui/toast'

type BulkActionsProps = {
  seleccionadas?: InboxConversation[]
  /** Hears which conversations stayed as they were, with the reasons, and which of them are still there. */
  onReasignacionExitosa: (sinCambios: LeftOut[], quedan: InboxConversation[]) => void
}

/** Gives all chosen conversations to one agent, or to nobody. */
export function BulkActionsBar({ seleccionadas = [], onReasignacionExitosa }: BulkActionsProps) {
  const { agents, loading, error, open } = useAgents()
  const [isOpen, setOpen] = useState(false)
  const [isBusy, setBusy] = useState(false)
  const count = seleccionadas.length
  // Comes after the hooks, which have to run even when nothing is selected.
  if (count === 0) return null

  // Null takes the agent away. The buttons are disabled while this runs, so a second press can't
  // start another round over the same selection.
  const assign = async (agente_id: number | null) => {
    setBusy(true)
    const left: LeftOut[] = []
    const staying: InboxConversation[] = []
    // A failure in one channel doesn't stop the others: with WhatsApp refused and Messenger
    // recorded, there is one toast of each kind and only the WhatsApp conversations stay.
    for (const [canal, conversations] of byChannel(seleccionadas)) {
      const body = { conversacion_ids: conversations.map(({ id }) => id), agente_id, canal }
      const outcome = await judgedCall<{ message?: string } & BulkReply>(
        'POST',
        '/whatsapp/chat-oficial/reasignar-masivo',
        { body },
      )
      if (outcome.kind === 'recorded') {
        toast.success(outcome.data.message ?? 'Conversaciones reasignadas')
        // A recorded request may still have passed over some conversations; no list counts as
        // none.
        const unchanged = outcome.data.sin_cambios ?? []
        left.push(...unchanged)
        // Deleted conversations are reported but not kept. If 7 and 9 were unchanged and 7 is
        // marked `eliminado`, both go to `left` and only 9 goes to `staying`.
        const there = new Set(unchanged.flatMap(({ id, eliminado }) => (eliminado ? [] : id)))
        // The set compares strictly, so the id is made a number first: a text '9' would not be
        // found.
        staying.push(...conversations.filter(({ id }) => there.has(Number(id))))
      } else {
        const motivo = complaintOf(outcome)
        toast.error('Error al reasignar conversaciones', { description: motivo })
        // The request failed as a whole, so each of its conversations is listed with the same
        // reason, in the shape that the server uses for unchanged ones.
        left.push(...conversations.map(one => ({ id: Number(one.id), nombre: shownName(one), motivo })))
        staying.push(...conversations)
      }
    }
    setBusy(false)
    setOpen(false)
    // Also called when everything went through, then with two empty lists.
    onReasignacionExitosa(left, staying)
  }
  return (
    <Popover
      open={isOpen}
      onOpenChange={next => {
        // The open state is kept here so that `assign` can close the popover; the hook has to hear
        // of the change as well, since it supplies the agents.
        setOpen(next)
        open(next)
      }}
      align="center"
      className="w-72"
      trigger={
        <Button
          size="small"
          disabled={isBusy}
          aria-busy={isBusy}
          title={`Reasignar ${counted(count, 'conversación', 'conversaciones')}`}
        >
          {isBusy ? 'Reasignando...' : `Reasignar (${count})`}
        </Button>
      }
    >
      <AgentSearch
        agents={agents}
        loading={loading}
        error={error}
        first={
          <button type="button" disabled={isBusy} className="choice w-full" onClick={() => void assign(null)}>
            <span className="text-left">
              <span className="block">Desasignar</span>
              <span className="block text-muted-foreground text-xs">Quitar agente asignado</span>
            </span>
          </button>
        }
      >
        {agent => (
          <button
            key={agent.id}
            type="button"
            disabled={isBusy}
            className="choice w-full"
            onClick={() => void assign(agent.id)}
          >
            <AgentLine agent={agent} />
          </button>
        )}
      </AgentSearch>
    </Popover>
  )
}

/** An id alone names no conversation: the list of WhatsApp holds those of the other channels too. */
const byChannel = (conversations: InboxConversation[]) => grouped(conversations, channelOf)
