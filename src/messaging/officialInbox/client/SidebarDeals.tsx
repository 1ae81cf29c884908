/*
 * Lists the deals or incidents related to a customer, one card each. The context type settles
 * which of the two they are, and isCrm carries that choice to State and Details. In the incident
 * case a card can also offer to link its record, which it leaves to the caller through onVincular.
 */
import { dealStages } from '@/crm/model/deals'
import { formatMoney } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import type { RelatedRecord } from '@/messaging/model/clientData'
import { capital, humanised } from '@/messaging/officialInbox/client/humanised'
import { getEstadoBadgeClass } from '@/servicedesk/model/QPLEstados'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

/**
 * Without onVincular the list is for reading only.
 */
type SidebarDealsProps = {
  incidentes?: RelatedRecord[]
  tipoContexto: string
  /** The one that the conversation is about. */
  incidenteActualId?: number | null
  onVincular?: (id: number) => void
  /** The one that is being linked. */
  vinculando?: number | null
}

/** What else there is of this customer: deals in the CRM, elsewhere incidents. */
export function SidebarDeals({
  incidentes = [],
  tipoContexto,
  incidenteActualId,
  onVincular,
  vinculando,
}: SidebarDealsProps) {
  const isCrm = tipoContexto === 'crm'
  // The linked incident has its own section, so it is left out here: with 12 linked, 12 and 15
  // give just 15. Deals are all kept, since a deal whose id happens to be 12 is a different
  // record.
  const others = incidentes.filter(({ id }) => isCrm || id !== incidenteActualId)
  // Counts after the filter, so a list holding nothing but the linked incident also shows the
  // empty text.
  if (others.length === 0)
    return (
      <p className="text-muted-foreground">{isCrm ? 'Sin deals relacionados' : 'Sin tickets relacionados'}</p>
    )
  // The link button needs an incident list, a callback and a conversation with no incident yet.
  // Once one is linked, the buttons go from all cards.
  return (
    <ul className="flex flex-col gap-2">
      {others.map(one => (
        <li key={one.id} className="flex flex-col gap-1 rounded-md border border-border p-2.5">
          <div className="flex items-center justify-between gap-2">
            <span className="font-medium tabular-nums">#{one.numero || one.id}</span>
            <State record={one} isCrm={isCrm} />
          </div>
          <p className="wrap-anywhere line-clamp-2">{one.titulo || one.descripcion || 'Sin descripción'}</p>
          <Details record={one} isCrm={isCrm} />
          {!isCrm && !incidenteActualId && onVincular && (
            <Button
              variant="outline"
              size="small"
              className="mt-1"
              disabled={vinculando === one.id}
              onClick={() => onVincular(one.id)}
            >
              {vinculando === one.id ? 'Vinculando...' : 'Vincular a esta conversación'}
            </Button>
          )}
        </li>
      ))}
    </ul>
  )
}

type PartProps = { record: RelatedRecord; isCrm: boolean }

/**
 * A deal without etapa falls through to its estado, and a record with neither gets no badge.
 */
function State({ record: { etapa, estado }, isCrm }: PartProps) {
  if (isCrm && etapa) return <Badge tone={dealStages.term(etapa).tone}>{capital(etapa)}</Badge>
  if (!estado) return null
  return <Badge look={getEstadoBadgeClass(estado)}>{humanised(estado)}</Badge>
}

/**
 * Missing parts become falsy entries that the map skips. The probability is tested by type, so 0
 * still shows as '0%', whereas an amount of 0 is dropped.
 */
function Details({ record, isCrm }: PartProps) {
  const { valor, moneda, probabilidad, responsable, prioridad, agente } = record
  const details = isCrm
    ? [
        Number(valor) > 0 && formatMoney(valor, moneda),
        typeof probabilidad === 'number' && `${probabilidad}%`,
        responsable && `👤 ${responsable}`,
      ]
    : [prioridad && `⚡ ${priorities.label(prioridad)}`, agente && `👤 ${agente}`]
  return (
    <p className="flex flex-wrap gap-x-3 text-muted-foreground text-xs">
      {details.map(detail => detail && <span key={detail}>{detail}</span>)}
    </p>
  )
}
