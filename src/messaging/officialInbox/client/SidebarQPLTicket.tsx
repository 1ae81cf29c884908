/*
 * Shows the incident linked to a conversation, with a link to its page and a button to unlink it.
 * The unlinking itself, with its confirmation, is the caller's; this card just reports the press
 * and shows that it is busy.
 */
import { ExternalLink, Unlink } from 'lucide-react'
import { routeIfKnown } from '@/lib/routes'
import type { LinkedIncident } from '@/messaging/model/officialInbox'
import { humanised } from '@/messaging/officialInbox/client/humanised'
import { getEstadoBadgeClass } from '@/servicedesk/model/QPLEstados'
import { Badge } from '@/ui/Badge'
import { buttonClass, SubmitButton } from '@/ui/Button'

type SidebarQPLTicketProps = {
  incidente?: LinkedIncident | null
  /**
   * Left out, the card has no unlink button.
   */
  onDesvincular?: () => void
  desvinculando?: boolean
}

/** The incident that the conversation is about. */
export function SidebarQPLTicket({ incidente, onDesvincular, desvinculando = false }: SidebarQPLTicketProps) {
  if (!incidente) return null
  // The field incidente is renamed because the prop has the same name. It is the number people
  // see, with the id in its place when it is empty.
  const { id, incidente: number, estado, descripcion } = incidente
  // The link is drawn only if this gives an address, so without one the card still shows and can
  // still unlink.
  const page = routeIfKnown('qpl.incidentes.show', [id])
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center justify-between gap-2">
        <span className="font-semibold tabular-nums">🎫 #{number || id}</span>
        {estado && <Badge look={getEstadoBadgeClass(estado)}>{humanised(estado)}</Badge>}
      </div>
      {descripcion && <p className="wrap-anywhere line-clamp-2">{descripcion}</p>}
      <div className="flex flex-wrap gap-2">
        {page && (
          <a
            href={page}
            target="_blank"
            rel="noopener"
            className={buttonClass({ variant: 'outline', size: 'small' })}
          >
            <ExternalLink /> Ir al ticket
          </a>
        )}
        {onDesvincular && (
          <SubmitButton
            type="button"
            variant="ghost"
            size="small"
            busy={desvinculando}
            busyText="Desvinculando..."
            onClick={onDesvincular}
          >
            <Unlink /> Desvincular ticket
          </SubmitButton>
        )}
      </div>
    </div>
  )
}
