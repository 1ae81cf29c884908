/*
 * Draws the customer's list of commercial proposals. The screen fetches and filters nothing
 * itself: it hands DocumentList the server's page of proposals, the filters in force, the texts
 * and the address of the list. What belongs to proposals alone sits in the row function, which
 * turns each one into an id, number, link, badge, amount and facts. Badge and amount come from
 * proposalBadge and formatPortalMoney.
 */
import type { LinkedData } from '@/lib/page'
import type { Filters } from '@/shell/lists/useServerList'
import { PortalBriefcaseIcon } from '@/shell/portal/icons'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { DocumentList } from '@/support/portal/documents/DocumentList'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import { proposalBadge } from '@/support/portal/documents/states'
import { Badge } from '@/ui/Badge'

export type PortalProposal = {
  id: number
  numero_propuesta: string
  titulo?: string | null
  estado: string
  vencida: boolean
  /**
   * Null or undefined is shown as a dash, while 0 is an amount like another and reads $0.
   */
  valor_total?: number | null
  /** Pesos, unless it says otherwise. */
  moneda?: string | null
  tiene_archivo: boolean
  fecha_creacion: string
}

const STATES = [
  { value: 'todos', label: 'Todos' },
  { value: 'borrador', label: 'Borrador' },
  { value: 'enviada', label: 'Enviada' },
  { value: 'revisada', label: 'Revisada' },
  { value: 'aceptada', label: 'Aceptada' },
  { value: 'rechazada', label: 'Rechazada' },
] as const

type PropuestasProps = { propuestas: LinkedData<PortalProposal>; filters: Filters; sinEmpresa: boolean }

export default function Propuestas({ propuestas, filters, sinEmpresa }: PropuestasProps) {
  // An accepted proposal with vencida set still gets the badge Vencida. Without a titulo the first
  // fact is an empty value rather than left out, so DocumentList is handed two entries either way.
  return (
    <DocumentList
      address={route('soporte.cliente.propuestas.index')}
      heading="Mis Propuestas"
      subtitle="Historial de propuestas comerciales."
      searchText="Buscar por número o título..."
      state={{ name: 'estado', options: STATES }}
      icon={PortalBriefcaseIcon}
      emptyTitle="No se encontraron propuestas"
      emptyText="Aún no tienes propuestas registradas."
      data={propuestas}
      filters={filters}
      sinEmpresa={sinEmpresa}
      row={offer => ({
        id: offer.id,
        number: offer.numero_propuesta,
        href: route('soporte.cliente.propuestas.show', offer.id),
        badge: proposalBadge(offer),
        marks: offer.tiene_archivo && <Badge tone="info">Con archivo</Badge>,
        amount: formatPortalMoney(offer.valor_total, offer.moneda),
        facts: [
          offer.titulo && (
            <span className="inline-block max-w-[200px] truncate align-bottom">{offer.titulo}</span>
          ),
          `Creada: ${offer.fecha_creacion}`,
        ],
      })}
    />
  )
}
// Inertia reads the layout from this property and wraps the screen in it.
Propuestas.layout = SoporteClienteLayout
