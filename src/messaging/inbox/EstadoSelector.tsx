/*
 * Shows a conversation's state as a badge that opens a menu, and posts the state chosen there. The
 * badge and the tick follow estadoActual alone, so they change only once the caller takes the
 * returned conversation and passes its state down. The post goes one of two ways, as isQuiet says,
 * but both outcomes are read alike: 'recorded' informs the caller and closes the menu.
 */
import { Check, ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { conversationStates } from '@/messaging/model/conversationStates'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'

type EstadoSelectorProps<Conversation> = {
  /** Takes the new state by POST and answers with the conversation. */
  address: string
  estadoActual: string
  /** Goes with what is sent, where the server keeps several channels. */
  canal?: Channel
  /** After a failure the menu only stays open. */
  isQuiet?: boolean
  onEstadoCambiado?: (conversacion: Conversation) => void
}

type Reply<Conversation> = { conversacion: Conversation }

/** Moves a conversation through its workflow. */
export function EstadoSelector<Conversation = InboxConversation>({
  address,
  estadoActual,
  canal,
  isQuiet = false,
  onEstadoCambiado,
}: EstadoSelectorProps<Conversation>) {
  const [open, setOpen] = useState(false)
  const { busy, run } = useBusy<void>()
  const { label, tone, icon } = conversationStates.term(estadoActual)

  // The items don't close the menu when clicked, so it is still open during the call and a failure
  // leaves the states at hand for another try.
  const change = (estado: string) =>
    run(async () => {
      const body = { ...(canal && { canal }), estado }
      // Only writeJson is given a text for a failure. The two also take the body differently:
      // judgedCall inside its options, writeJson as an argument of its own.
      const outcome = isQuiet
        ? await judgedCall<Reply<Conversation>>('POST', address, { body })
        : await writeJson<Reply<Conversation>>('POST', address, body, {
            failed: 'Error al cambiar el estado',
          })
      if (outcome.kind !== 'recorded') return
      onEstadoCambiado?.(outcome.data.conversacion)
      setOpen(false)
    })

  return (
    <Menu
      open={open}
      onOpenChange={setOpen}
      trigger={
        <Button
          variant="ghost"
          className="group px-1!"
          disabled={busy}
          aria-busy={busy}
          title="Cambiar estado"
        >
          <Badge tone={tone} icon={icon}>
            {label}
          </Badge>
          <ChevronDown className="max-phone:hidden transition-transform group-data-popup-open:rotate-180" />
        </Button>
      }
    >
      {conversationStates.options.map(({ value, label }) => {
        // The current state stays in the list with a tick but is disabled, so no request is sent
        // that would change nothing.
        const isCurrent = value === estadoActual
        return (
          <MenuItem
            key={value}
            icon={conversationStates.term(value).icon}
            disabled={busy || isCurrent}
            closeOnClick={false}
            onClick={() => void change(value)}
          >
            <span className="flex-1">{label}</span>
            {isCurrent && <Check aria-label="Estado actual" />}
          </MenuItem>
        )
      })}
    </Menu>
  )
}
