/*
 * Offers the active quick replies in a popover and applies the chosen one to the conversation. The
 * button owns the open state and mounts Replies just while it is open; Replies looks up the list
 * and hands the choice to the store by id, not by text. When the store is done, control goes back
 * up: the popover closes and the owner of the button hears of it through onApplied.
 */
import { Link } from '@inertiajs/react'
import { Zap } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import type { GatewayConversation, GatewayQuickReply } from '@/messaging/model/gateway'
import { useBusy } from '@/shell/forms/useBusy'
import { Button, buttonClass } from '@/ui/Button'
import { Looked } from '@/ui/Looked'
import { Popover } from '@/ui/Popover'

type QuickReplyButtonProps = { conversation: GatewayConversation; onApplied: () => void }

/** Texts that the desk keeps, filled in by the server for this conversation. */
export function QuickReplyButton({ conversation, onApplied }: QuickReplyButtonProps) {
  const [isOpen, setOpen] = useState(false)
  return (
    <Popover
      open={isOpen}
      onOpenChange={setOpen}
      align="start"
      side="top"
      className="w-80"
      title="Respuestas rápidas"
      trigger={
        <Button size="icon" variant="ghost" aria-label="Usar respuesta rápida" title="Respuestas rápidas">
          <Zap />
        </Button>
      }
    >
      {isOpen && (
        <Replies
          conversation={conversation}
          onChosen={() => {
            // Closing comes first, because onApplied is where the composer moves the focus to its
            // field, a frame later.
            setOpen(false)
            onApplied()
          }}
        />
      )}
    </Popover>
  )
}

type RepliesProps = { conversation: GatewayConversation; onChosen: () => void }

function Replies({ conversation, onChosen }: RepliesProps) {
  const store = useGatewayStore()
  // The lookup belongs to a component that is mounted anew with each opening.
  const list = useLookup<{ respuestas: GatewayQuickReply[] }>(route('textmebot.respuestas-rapidas.activas'))
  // One flag for the whole list: while one reply is being applied, the buttons of all the others
  // are disabled too.
  const { busy, run } = useBusy<void>()
  const apply = (id: number) =>
    run(async () => {
      // If this rejects, onChosen is not reached and the list stays open for another try.
      await store.aplicarRespuestaRapida(conversation, id)
      onChosen()
    })
  return (
    <div className="flex max-h-80 flex-col">
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-1">
        <Looked of={list}>
          {({ respuestas }) =>
            respuestas.length === 0 ? (
              <p className="px-3 py-4 text-center text-muted-foreground">No hay respuestas rápidas activas</p>
            ) : (
              respuestas.map(({ id, nombre, mensaje }) => (
                <button
                  key={id}
                  type="button"
                  disabled={busy}
                  onClick={() => void apply(id)}
                  className="choice w-full text-left hover:bg-muted disabled:opacity-50"
                >
                  <span className="min-w-0">
                    <span className="block font-medium">{nombre}</span>
                    <span className="line-clamp-2 text-muted-foreground text-xs">{mensaje}</span>
                  </span>
                </button>
              ))
            )
          }
        </Looked>
      </div>
      <Link
        href={route('textmebot.respuestas-rapidas.index')}
        className={buttonClass({ variant: 'ghost', className: 'm-1' })}
      >
        Administrar respuestas
      </Link>
    </div>
  )
}
