/*
 * Lists the client's invoices through DocumentList, giving it the route, the texts, the payment
 * states and the mapping from an invoice to a row. It also exports the invoice's row type and the
 * overdue mark, which the page for a single invoice uses again. The component holds no state;
 * search and filters live in DocumentList.
 */
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import type { Filters } from '@/shell/lists/useServerList'
import { PortalDocumentIcon } from '@/shell/portal/icons'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { DocumentList } from '@/support/portal/documents/DocumentList'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import { invoiceBadge } from '@/support/portal/documents/states'

export type PortalInvoice = {
  id: number
  numero_factura: string
  estado_cobro: string
  /**
   * Separate from estado_cobro: it adds the overdue mark beside the state's badge instead of
   * replacing it.
   */
  vencida: boolean
  total?: number | null
  moneda?: string | null
  tipo_comprobante?: string | null
  fecha_emision: string
  fecha_vencimiento?: string | null
  items_count: number
  /**
   * Decides on the small "PDF" hint in the list and on the download button in the invoice's page.
   */
  tiene_pdf: boolean
}

/**
 * Shared by list and page, so that an overdue invoice looks the same in both.
 */
export const OverdueMark = () => (
  <span className="inline-flex h-[1.375rem] items-center rounded-[6px] bg-error-fill px-2 font-medium text-white text-xs">
    Vencida
  </span>
)

/**
 * These values belong to the filter estado_cobro, the name passed along with them below. The
 * quotes filter by another name and with other states, so the two lists are not interchangeable.
 */
const STATES = [
  { value: 'todos', label: 'Todos' },
  { value: 'pendiente', label: 'Pendientes' },
  { value: 'parcial', label: 'Pago Parcial' },
  { value: 'pagado', label: 'Pagados' },
] as const

type FacturasProps = { facturas: LinkedData<PortalInvoice>; filters: Filters; sinEmpresa: boolean }

export default function Facturas({ facturas, filters, sinEmpresa }: FacturasProps) {
  // The type of document sits inside the amount, in small print, and is left out when empty. A
  // missing items_count counts as 0 instead of reaching counted as undefined. The "PDF" hint is
  // plain text within the row's link, so pressing it opens the invoice rather than the file, and
  // it is hidden on phones.
  return (
    <DocumentList
      address={route('soporte.cliente.facturas.index')}
      heading="Mis Facturas"
      subtitle="Historial de facturación y estados de pago."
      searchText="Buscar por número, contacto o RUT..."
      state={{ name: 'estado_cobro', options: STATES }}
      icon={PortalDocumentIcon}
      emptyTitle="No se encontraron facturas"
      emptyText="Aún no tienes facturas registradas."
      data={facturas}
      filters={filters}
      sinEmpresa={sinEmpresa}
      row={factura => ({
        id: factura.id,
        number: factura.numero_factura,
        href: route('soporte.cliente.facturas.show', factura.id),
        badge: invoiceBadge(factura),
        marks: factura.vencida && <OverdueMark />,
        amount: (
          <>
            {formatPortalMoney(factura.total, factura.moneda)}
            {factura.tipo_comprobante && (
              <span className="ml-2 font-normal text-muted-foreground text-xs">
                {factura.tipo_comprobante}
              </span>
            )}
          </>
        ),
        facts: [
          `Emitida: ${factura.fecha_emision}`,
          factura.fecha_vencimiento && `Vence: ${factura.fecha_vencimiento}`,
          counted(factura.items_count ?? 0, 'ítem'),
        ],
        aside: factura.tiene_pdf && (
          <span className="font-medium text-primary-ink text-xs max-phone:hidden">PDF</span>
        ),
      })}
    />
  )
}
Facturas.layout = SoporteClienteLayout
