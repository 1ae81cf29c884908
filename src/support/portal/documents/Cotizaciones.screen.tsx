/*
 * Lists the client's quotes by describing them to DocumentList, which does the searching,
 * filtering and drawing. What belongs to quotes is given here: the route, the texts, the states to
 * filter by and the function that turns a quote into a row. The row type is exported because the
 * page for a single quote extends it.
 */
import type { LinkedData } from '@/lib/page'
import type { Filters } from '@/shell/lists/useServerList'
import { PortalDocumentIcon } from '@/shell/portal/icons'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { DocumentList } from '@/support/portal/documents/DocumentList'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import { quoteBadge } from '@/support/portal/documents/states'
import { Badge } from '@/ui/Badge'

export type PortalQuote = {
  id: number
  numero: string
  titulo?: string | null
  estado: string
  vencida: boolean
  convertido: boolean
  moneda?: string | null
  /**
   * Can be missing or null, and goes to formatPortalMoney as it is, together with the currency.
   */
  total?: number | null
  fecha_emision: string
  fecha_vencimiento?: string | null
}

/**
 * The values are what the filter named estado takes, the labels what the client reads. Declared as
 * const, the list is readonly, which the options of DocumentList accept.
 */
const STATES = [
  { value: 'todos', label: 'Todos' },
  { value: 'borrador', label: 'Borrador' },
  { value: 'enviado', label: 'Enviado' },
  { value: 'aceptado', label: 'Aceptado' },
  { value: 'rechazado', label: 'Rechazado' },
] as const

/**
 * With sinEmpresa true, DocumentList shows a notice about the missing company and leaves the
 * quotes and filters unused.
 */
type CotizacionesProps = { cotizaciones: LinkedData<PortalQuote>; filters: Filters; sinEmpresa: boolean }

export default function Cotizaciones({ cotizaciones, filters, sinEmpresa }: CotizacionesProps) {
  // The row function may leave falsy entries in facts: a quote without title or expiry date yields
  // null, undefined or '' there, and DocumentList filters these out before drawing. The title is
  // cut off at 200 pixels, so a long one cannot crowd out the dates beside it.
  return (
    <DocumentList
      address={route('soporte.cliente.cotizaciones.index')}
      heading="Mis Cotizaciones"
      subtitle="Historial de cotizaciones y presupuestos."
      searchText="Buscar por número o título..."
      state={{ name: 'estado', options: STATES }}
      icon={PortalDocumentIcon}
      emptyTitle="No se encontraron cotizaciones"
      emptyText="Aún no tienes cotizaciones registradas."
      data={cotizaciones}
      filters={filters}
      sinEmpresa={sinEmpresa}
      row={quote => ({
        id: quote.id,
        number: quote.numero,
        href: route('soporte.cliente.cotizaciones.show', quote.id),
        badge: quoteBadge(quote),
        marks: quote.convertido && <Badge tone="success">Convertida</Badge>,
        amount: formatPortalMoney(quote.total, quote.moneda),
        facts: [
          quote.titulo && (
            <span className="inline-block max-w-[200px] truncate align-bottom">{quote.titulo}</span>
          ),
          `Emitida: ${quote.fecha_emision}`,
          quote.fecha_vencimiento && `Vence: ${quote.fecha_vencimiento}`,
        ],
      })}
    />
  )
}
Cotizaciones.layout = SoporteClienteLayout
